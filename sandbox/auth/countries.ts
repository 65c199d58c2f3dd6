/*
 * Serves the countries with their calling codes, and one fixed country as the visitor's own.
 */
import { countries } from "countries-list";
import { part } from "../frame/part";

/**
 * Built once on loading; ids count from 1.
 */
const list = Object.entries(countries).map(([alpha2, country], index) => ({
	id: index + 1,
	alpha2,
	name: country.name,
	countryCallingCodes: country.phone.map(String),
}));

export default part({
	api: "auth",
	path: "countries",
	calls: { GET: () => ({ countries: list }) },
	pages: {
		// The look-up of the visitor's country by address.
		"GET /geo-ip": () => ({ country_code: "IN" }),
	},
});
