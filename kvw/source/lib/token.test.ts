import { expect, test } from "vitest";
import { StrictToken, Token } from "./token";

test("address tokens", () => {
	expect(Token.encode({})).toBe("e30=");
	// A link may have caught whatever stood beside it.
	for (const data of [{ c: 5, f: [1, 2] }, { t: "8968”é😀" }])
		expect(Token.decode(Token.encode(data))).toEqual(data);
	for (const text of [
		"e30",
		"e30=",
		"",
		undefined,
		"%%%",
		btoa("5"),
		btoa("{"),
	])
		expect(Token.decode(text)).toEqual({});
	expect(StrictToken.decode("e30")).toEqual({});
	for (const text of ["", "%%%", btoa("{")])
		expect(() => StrictToken.decode(text)).toThrow();
});

test("a login token's payload, in both alphabets and with names in any script", () => {
	const payload = { id: 4, username: "Zoë?>~ Łukasz" };
	for (const alphabet of ["base64", "base64url"] as const) {
		const text = Buffer.from(JSON.stringify(payload)).toString(alphabet);
		expect(Token.decodeJwt(`head.${text}.sign`)).toEqual(payload);
	}
	expect(Token.decodeJwt("no token")).toEqual({});
});
