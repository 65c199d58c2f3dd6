import qs from "qs";

export type Query = Record<string, unknown>;

/** Reads a query whose values arrive plain or percent-encoded. */
export function readQuery(text: string): Query {
	return qs.parse(text, {
		decoder: decode,
		arrayLimit: 10_000,
		parameterLimit: 10_000,
	});
}

/** A plain "+" and a plain "%" mean themselves. */
export function decode(text: string): string {
	return text.replace(/(%[0-9a-f]{2})+/gi, (bytes) => {
		try {
			return decodeURIComponent(bytes);
		} catch {
			return bytes;
		}
	});
}
