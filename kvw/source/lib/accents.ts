// Letters that no combining mark makes.
const letters: Readonly<Record<string, string>> = {
	æ: "ae",
	œ: "oe",
	ß: "ss",
	ø: "o",
	ð: "d",
	đ: "d",
	ħ: "h",
	ı: "i",
	ł: "l",
	ŧ: "t",
	þ: "th",
};

/**
 * The text as one types it in a search: in lower case, with plain letters for those with accents, and
 * with single blanks between its words.
 */
export const searchable = (text: string): string =>
	text
		.trim()
		.replace(/\s+/g, " ")
		.toLowerCase()
		.normalize("NFD")
		.replace(/\p{M}/gu, "")
		.replace(/[æœßøðđħıłŧþ]/g, (letter) => letters[letter] ?? letter);
