const names = new Map(
	Object.entries({
		en: "English",
		es: "Espanõl",
		et: "Estonian",
		pl: "Polish",
		pt: "Portuguuês",
		no: "Norsk",
		de: "Deutch",
		nl: "Dutch",
		ru: "ру́сский язы́к",
		fi: "Suomi",
		sv: "Svenska",
		sk: "Slovak",
		cs: "Czech",
		tr: "Turkish",
	}),
);

const aliases = new Map([
	["nb", "no"],
	["nn", "no"],
]);

/** The code under which we have a language, if we have it: "nb" is our "no". */
export const getAlias = (code: string): string | undefined =>
	names.has(code) ? code : aliases.get(code);

/** A language's own name. */
export const localeName = (code: string): string | undefined => names.get(code);

export const countryLocale = (country: string): string => country.toLowerCase();
