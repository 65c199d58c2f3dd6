/*
 * Checks that the sprite holds one well-formed element for each name, and that the search in code
 * reports only whole names.
 */
import { expect, test } from "vitest";
import { missingIcons } from "./plugin.mjs";
import { names, sprite } from "./sprite";

test("every icon is a complete picture of its own", () => {
	// Drops the outer tags. Each icon must fill exactly one line, so a line break inside a drawing
	// fails the count.
	const entries = sprite().trim().split("\n").slice(1, -1);
	expect(entries).toHaveLength(names.size);
	for (const entry of entries) {
		expect(entry).toMatch(
			/^<svg xmlns="[^"]+" id="[\w-]+" viewBox="[-\d. ]+" fill="currentColor"><.+><\/svg>$/,
		);
	}
});

test("code that names an icon which the sprite lacks is found", () => {
	const code = `
		icon("ui--tick", 'ui--no-such-icon');
		icon("events--" + event, \`ui--\${sport}-game\`, "ui--app-icon-");
		style["--icon-size"] = "1em";`;
	expect(missingIcons(code, names)).toEqual(["ui--no-such-icon"]);
});
