import { fromBase64 } from "./base64";

type Payload = Record<string, unknown>;

function read(text: () => string): Payload {
	try {
		const data = JSON.parse(text());
		return typeof data === "object" && data !== null ? data : {};
	} catch {
		return {};
	}
}

/**
 * The tokens that travel in addresses: base64 of an object's JSON text ("e30=" is the empty one).
 * Whatever can't be read gives an empty object.
 */
export const Token = {
	encode: (data: object): string => btoa(JSON.stringify(data)),

	decode: (text?: string | null): Payload => read(() => atob(text ?? "")),

	/** The payload of a login or invitation token. Only the servers verify these. */
	decodeJwt: (token?: string | null): Payload =>
		read(() =>
			new TextDecoder().decode(fromBase64(token?.split(".")[1] ?? "")),
		),
};
