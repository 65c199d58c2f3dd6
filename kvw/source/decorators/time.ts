import type { Dayjs } from "dayjs";
import utcTime from "dayjs/plugin/utc.js";
import dates from "../services/texts/dates";

dates.extend(utcTime);

type Time = string | number | Date | Dayjs | null | undefined;

// Without a value the date facility would take the present moment.
const unless = (parse: (value: Time) => Dayjs) => (value: Time) =>
	value === null || value === undefined ? undefined : parse(value);

/** The type of a date-time field in the user's time zone: `@property(time)`. */
export const time = unless((value) => dates(value));

/** The type of a date-time field in UTC. */
export const utc = unless((value) => dates.utc(value));
