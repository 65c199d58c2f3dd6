import { randomBytes, scryptSync, timingSafeEqual } from "node:crypto";

// Cheaper than a real service would have it: every start hashes the sample passwords.
const COST = { N: 1024 };
const LENGTH = 32;

export function hash(password: string): string {
	const salt = randomBytes(8).toString("hex");
	const key = scryptSync(password, salt, LENGTH, COST).toString("hex");
	return `${salt}:${key}`;
}

export function matches(password: unknown, stored: string | undefined) {
	const [salt, key] = (stored ?? "").split(":");
	if (typeof password !== "string" || !salt || !key) return false;
	const given = scryptSync(password, salt, LENGTH, COST);
	return timingSafeEqual(given, Buffer.from(key, "hex"));
}
