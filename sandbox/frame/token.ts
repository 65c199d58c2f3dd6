import { createHmac, timingSafeEqual } from "node:crypto";

/** Signs the tokens of the services, which hold sample data alone. */
const KEY = process.env.SERVICES_KEY ?? "local services";

const encode = (value: object): string =>
	Buffer.from(JSON.stringify(value)).toString("base64url");

const sign = (text: string): string =>
	createHmac("sha256", KEY).update(text).digest("base64url");

/** Three texts joined by dots: head, payload and signature. */
export function issue(payload: object): string {
	const text = `${encode({ alg: "HS256", typ: "JWT" })}.${encode(payload)}`;
	return `${text}.${sign(text)}`;
}

/** The payload of a token that was issued here, whatever its age. */
export function read<T>(token: unknown): T | undefined {
	if (typeof token !== "string") return undefined;
	const [head, payload, signature, ...rest] = token.split(".");
	if (!head || !payload || !signature || rest.length) return undefined;
	const given = Buffer.from(signature);
	const right = Buffer.from(sign(`${head}.${payload}`));
	if (given.length !== right.length || !timingSafeEqual(given, right)) {
		return undefined;
	}
	return JSON.parse(Buffer.from(payload, "base64url").toString()) as T;
}
