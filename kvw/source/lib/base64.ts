/** The bytes of a base64 text, in the standard alphabet or in that for addresses. */
export const fromBase64 = (text: string): Uint8Array<ArrayBuffer> =>
	Uint8Array.from(
		atob(text.replaceAll("-", "+").replaceAll("_", "/")),
		(byte) => byte.charCodeAt(0),
	);
