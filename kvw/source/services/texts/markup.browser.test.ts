/*
 * Runs the cleaning of markup in a real browser, since it needs a page to parse with. The tests
 * say what stays, what goes, and how markup is reduced to plain text.
 */
import { expect, test } from "vitest";
import { clean, plain } from "./markup";

test("formatting and links stay", () => {
	const html = `<p class="lead">A <b>bold</b> <a href="/terms" target="_blank">link</a> &amp; more</p>`;
	expect(clean(html)).toBe(html);
	// Text without "<" or "&" is returned before any parsing.
	expect(clean("plain text")).toBe("plain text");
});

// Forbidden form tags go but their words stay, while a script or style sheet goes with its
// content. Of the inline style only the listed properties remain, here text-align.
test.each([
	["a script", "<b>x</b><script>boom()</script>", "<b>x</b>"],
	["a listener", `<img src="x.png" onerror="boom()">`, `<img src="x.png">`],
	["a script address", `<a href="javascript:boom()">x</a>`, "<a>x</a>"],
	[
		"what would take over the window",
		`<style>* { inset: 0 }</style><p style="position: fixed; text-align: center; width: 1034px">x</p>`,
		`<p style="text-align: center">x</p>`,
	],
	[
		"what would ask for a password",
		`<form action="https://x.test">Yours: <input type="password"><button>Send</button></form>`,
		"Yours: Send",
	],
	["one of our elements", "<kv-prompt question='x'></kv-prompt>y", "y"],
])("%s goes", (_, html, result) => {
	expect(clean(html)).toBe(result);
});

test("our elements stay where a template in code needs them, without listeners", () => {
	// The element's name has a permitted prefix, and its attributes pass unless they begin with
	// "on".
	const html = `<kv-player-profile player="12" onclick="boom()"></kv-player-profile>`;
	expect(clean(html, { elements: true })).toBe(
		`<kv-player-profile player="12"></kv-player-profile>`,
	);
	expect(clean("<x-other></x-other>", { elements: true })).toBe("");
});

test("what is left without markup reads as before", () => {
	// A line break becomes a space, so that words do not run together; the one at the end is
	// trimmed.
	expect(plain("Thank <b>you</b>!<br>You can go &amp; play.<br />")).toBe(
		"Thank you! You can go & play.",
	);
});
