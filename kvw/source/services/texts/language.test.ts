/*
 * Maps browser language codes to the known ones; "constructor" guards against finding a name that
 * plain objects inherit.
 */
import { expect, test } from "vitest";
import { getAlias } from "./language";

test.each([
	["en", "en"],
	["nb", "no"],
	["nn", "no"],
	["da", undefined],
	["constructor", undefined],
])("the browser's %s is our %s", (code, ours) => {
	expect(getAlias(code)).toBe(ours);
});
