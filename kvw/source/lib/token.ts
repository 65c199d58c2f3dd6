import { fromBase64 } from "./base64";

type Payload = Record<string, unknown>;

/** `btoa` takes Latin letters alone; JSON can write all others with these. */
const inLatin = (json: string) =>
	json.replace(
		/[\u0100-\uffff]/g,
		(sign) => `\\u${sign.charCodeAt(0).toString(16).padStart(4, "0")}`,
	);

/**
 * The tokens that travel in addresses: base64 of an object's JSON text ("e30=" is the empty one).
 * Reading fails on what is no token.
 */
export const StrictToken = {
	encode: (data: object): string => btoa(inLatin(JSON.stringify(data))),

	decode: (text: string): Payload => JSON.parse(atob(text)),

	/** The payload of a login or invitation token. Only the servers verify these. */
	decodeJwt: (token: string): Payload =>
		JSON.parse(new TextDecoder().decode(fromBase64(token.split(".")[1] ?? ""))),
};

const orEmpty =
	(read: (text: string) => unknown) =>
	(text?: string | null): Payload => {
		try {
			const data = read(text ?? "");
			return typeof data === "object" && data !== null ? (data as Payload) : {};
		} catch {
			return {};
		}
	};

/** The same, but whatever can't be read gives an empty object. */
export const Token = {
	encode: StrictToken.encode,
	decode: orEmpty(StrictToken.decode),
	decodeJwt: orEmpty(StrictToken.decodeJwt),
};
