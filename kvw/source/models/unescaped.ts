/** A name without its percent escapes: "%20" is a blank, "%u0161" an "š". Others stay as they are. */
export const unescaped = (name?: string | null): string =>
	(name ?? "").replace(
		/%u([0-9a-f]{4})|%([0-9a-f]{2})/gi,
		(_, unit?: string, code?: string) =>
			String.fromCharCode(Number.parseInt(unit ?? code ?? "", 16)),
	);
