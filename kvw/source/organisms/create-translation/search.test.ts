/*
 * Runs the search over a small index to check both ways of finding, exact for quoted queries and
 * by resemblance for others, along with the order of the keys.
 */
import { expect, test } from "vitest";
import { entriesOf, namedOf, search } from "./search";

const many = Object.fromEntries(
	Array.from({ length: 12 }, (_, index) => [`form.field_${index}`, "Address"]),
);
const defaults = entriesOf({
	"prompt.yes": "Yes",
	"prompt.no": "No",
	"team.save": "Save your team",
	...many,
});
const index = {
	defaults,
	named: namedOf(defaults),
	others: [
		[{ key: "team.save", value: "Lagre lag" }],
		entriesOf({ "prompt.no": "Não", "old.ghost": "Ja, prompt.yes er her" }),
	],
};
const all = defaults.map(({ key }) => key);

// The key old.ghost has no default text, so queries under three letters, which list the defaults,
// leave it out; longer ones reach it through its other text.
test.each([
	["", all],
	["ye", all],
	['"ye"', all],
	['"prompt.yes"', ["old.ghost", "prompt.yes"]],
	['"LAG"', ["team.save"]],
	['"save save"', []],
	["yes prompt", ["prompt.yes", "old.ghost"]],
	["nao", ["prompt.no"]],
	["lagre", ["team.save"]],
])("%s finds the right keys", (query, keys) => {
	expect(search(query, index)).toEqual(keys);
});

test("more than the ten best are found", () => {
	expect(search("field address", index)).toHaveLength(12);
});
