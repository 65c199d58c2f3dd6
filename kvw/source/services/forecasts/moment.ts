import type { Dayjs } from "dayjs";

/** When something begins or is known, such as "14 Jun 2027 21:00". */
export const moment = (at?: Dayjs): string | undefined =>
	at?.format("DD MMM YYYY HH:mm");
