import { beforeAll, expect, test } from "vitest";
import { cdp } from "vitest/browser";
import "../atoms/chip/chip";
import "../atoms/switch/switch";
import "../atoms/tabs/tabs";
import "../atoms/toggle/toggle";
import { place } from "../lib/testing";
import "./theme.css";

const force = (value: string) =>
	cdp().send("Emulation.setEmulatedMedia", {
		features: [{ name: "forced-colors", value }],
	});

beforeAll(async () => {
	await force("active");
	return () => force("none");
});

test.each([
	["kv-chip", "checked", ".chip", undefined],
	["kv-tab", "active", ".tab", "::after"],
	["kv-toggle", "checked", ".toggle", undefined],
	["kv-switch", 'value="1"', ".handle", undefined],
])(
	"%s with %s stands out in forced colours",
	async (tag, state, part, pseudo) => {
		const box = await place(
			`<div><${tag} ${state}>All</${tag}><i style="background:Highlight"></i></div>`,
		);
		const [control, mark] = box.children;
		const chosen = control?.shadowRoot?.querySelector(part) as Element;
		expect(getComputedStyle(chosen, pseudo).backgroundColor).toBe(
			getComputedStyle(mark as Element).backgroundColor,
		);
	},
);

test("a letter in the colour of the bars can be read in forced colours", async () => {
	const letter = await place(`<b style="color: var(--chrome)">C</b>`);
	const text = await place(`<b style="color: CanvasText">C</b>`);
	expect(getComputedStyle(letter).color).toBe(getComputedStyle(text).color);
});
