/*
 * Fills placeholders in texts, first as plain text and then with values escaped for markup.
 */
import { expect, test } from "vitest";
import { escapeHtml, fill } from "./markup";

// 0 and an empty string are values, null is none and leaves the placeholder. A value is neither
// filled again nor read as a replacement pattern such as "$&". After "Jr." one of the three dots
// is dropped, as the value brings its own.
test.each([
	["Hello {name}", { name: "Anna" }, "Hello Anna"],
	[
		"{user.name} and {user.age}",
		{ user: { name: "Anna" } },
		"Anna and {user.age}",
	],
	["{a}{b}{c}", { a: 0, b: "", c: null }, "0{c}"],
	["{a}", { a: "{b} $& $1", b: "never" }, "{b} $& $1"],
	["no {} place {", {}, "no {} place {"],
	["Until {day}. {name}...", { day: "ma.", name: "Jr." }, "Until ma. Jr...."],
	["Until {day}.", { day: "Monday" }, "Until Monday."],
])("fills %j from %j", (text, data, result) => {
	expect(fill(text, data)).toBe(result);
});

test("values are escaped only when the text becomes markup", () => {
	const data = { name: `R&B <b onclick='x("1")'>` };
	// Without a writer the value goes in unchanged.
	expect(fill("<i>{name}</i>", data)).toBe(`<i>${data.name}</i>`);
	expect(fill("<i>{name}</i>", data, escapeHtml)).toBe(
		"<i>R&amp;B &lt;b onclick=&#39;x(&quot;1&quot;)&#39;&gt;</i>",
	);
});
