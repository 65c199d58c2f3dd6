/*
 * Draws the guide with different button lists, presses each control and compares its text and the
 * event it sends. A last test reads the icon's name under two brands.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import guides from "../../../../sandbox/texts/en/guides_kelvane.json";
import { expectAccessible, frames, useTexts } from "../../lib/testing";
import { config } from "../../services/config";

// The name of the text table is read from the brand when the guide's module is evaluated. A static
// import would run before this line, hence the dynamic one below.
config.whiteLabel = "ottervik";
const { default: create } = await import("./guide");

beforeAll(() =>
	useTexts({
		guides_kelvane: guides,
		// A new brand has few texts of its own.
		guides_ottervik: { end: "Ready" },
		header: { back: "Back" },
	}),
);

const EVENTS = ["guide:next", "guide:prev", "guide:pause", "guide:target"];

/** Each control with what it tells the tour. */
async function controls(fields: object) {
	const guide = create({
		titleStep: "title_1",
		message: "message_1",
		...fields,
	});
	document.body.replaceChildren(guide);
	await frames(2);
	await expectAccessible(guide);
	let heard = "";
	for (const name of EVENTS)
		guide.addEventListener(name as "guide:next", ({ type }) => {
			heard = type.replace("guide:", "");
		});
	const found =
		guide.shadowRoot?.querySelectorAll<HTMLElement>("kv-button, button") ?? [];
	return [...found].map((control) => {
		// Cleared before each press, so a control that sends nothing can't pass with the event of
		// the one before.
		heard = "";
		// A button that holds a link in its shadow root is pressed on that link.
		(control.shadowRoot?.querySelector("a") ?? control).click();
		return `${control.textContent || "←"}: ${heard}`;
	});
}

test.each([
	["no list", undefined, ["←: prev", "Skip: pause", "Next: next"]],
	["only a way back", [{ href: "prev" }], ["←: prev", "Skip: pause"]],
	["an empty list", [], ["Skip: pause"]],
	[
		"one of each kind",
		[
			{ href: "next", title: "start" },
			{ href: "target" },
			{ href: "end" },
			{ href: "close" },
			{ href: "#lobby", title: "go_to_end" },
		],
		[
			"Skip: pause",
			"Show me: next",
			"Next: target",
			"Ready: pause",
			"Close: pause",
			"Back to the lobby: next",
		],
	],
])("%s", async (_, buttons, expected) => {
	config.navigate = () => {};
	expect(await controls({ buttons })).toEqual(expected);
});

test("a brand has its own icon", () => {
	expect(create({ icon: "tours--man" }).iconByClient).toBe(
		"tours--man-ottervik",
	);
	// `client` reads the brand at each access, so the icon follows without a new import.
	config.whiteLabel = "yarsk";
	expect(create({ icon: "tours--man" }).iconByClient).toBe(
		"tours--trophy-yarsk",
	);
});
