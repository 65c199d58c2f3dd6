import type { Dayjs } from "dayjs";
import dates from "../../services/texts/dates";

export const clock = (at: Dayjs | undefined) => at?.format("HH:mm");
export const day = (at: Dayjs | undefined) => at?.format("DD/MM");

/** Day and time as the language writes them. */
export const inFull = (at: Dayjs | undefined) =>
	at?.locale(dates.locale()).format("lll");
