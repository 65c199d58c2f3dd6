import { config } from "../config";

const suffixes = ["th", "st", "nd", "rd"];

/** What the present language writes after the number of a place. */
export function indicator(place: number): string {
	if (["cs", "sv", "no"].includes(config.lang)) return ".";
	const isTeen = place % 100 >= 10 && place % 100 <= 20;
	return (!isTeen && suffixes[place % 10]) || "th";
}

/** A place such as "1st". */
export const ordinal = (place: number): string => `${place}${indicator(place)}`;

export default ordinal;
