type Payload = Record<string, unknown>;

function read(text: () => string): Payload {
	try {
		const data = JSON.parse(text());
		return typeof data === "object" && data !== null ? data : {};
	} catch {
		return {};
	}
}

function utf8(base64url: string): string {
	const bytes = atob(base64url.replaceAll("-", "+").replaceAll("_", "/"));
	return new TextDecoder().decode(
		Uint8Array.from(bytes, (byte) => byte.charCodeAt(0)),
	);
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
		read(() => utf8(token?.split(".")[1] ?? "")),
};
