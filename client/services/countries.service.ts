import { Country } from "../../kvw/source/models/country";
import { config } from "../../kvw/source/services/config";
import http from "../../kvw/source/services/http";
import { readAnswer, request } from "../../kvw/source/services/network/request";

declare module "../../kvw/source/services/config" {
	interface Configuration {
		/** The service that tells a visitor's country by the network address. */
		geoIpUrl?: string;
	}
}

let kept: Country[] = [];

/** The countries of the world, loaded once. */
export async function getCountries(): Promise<{ countries: Country[] }> {
	if (kept.length === 0) {
		const answer = await http.get<object>("/countries");
		kept = Country.resolve(answer).countries ?? [];
	}
	return { countries: kept };
}

/** The country of a two-letter code in capitals. */
export async function findByCode(alpha2: string): Promise<Country | undefined> {
	const { countries } = await getCountries();
	return countries.find((country) => country.alpha2 === alpha2);
}

/** Guesses where the visitor is; gives nothing where nobody knows. */
export async function geoIP(): Promise<{
	country?: string;
	phoneCountryCode?: string;
}> {
	if (!config.geoIpUrl) return {};
	const answer = await request(config.geoIpUrl);
	const { country_code: country } = await readAnswer<{
		country_code?: string;
	}>(answer);
	if (!country) return {};
	const found = await findByCode(country);
	if (!found) throw new Error(`No country has the code "${country}".`);
	return { country, phoneCountryCode: found.countryCallingCodes[0] };
}

export default getCountries;
