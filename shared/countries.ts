import { countries as table } from "countries-list";

export interface CountryData {
	/** The two-letter code. */
	readonly alpha2: string;
	readonly name: string;
	readonly countryCallingCodes: readonly string[];
}

/** Every country by its English name. */
export const countries: readonly CountryData[] = Object.entries(table)
	.map(([alpha2, { name, phone }]) => ({
		alpha2,
		name,
		countryCallingCodes: phone.map(String),
	}))
	.sort((a, b) => a.name.localeCompare(b.name, "en"));
