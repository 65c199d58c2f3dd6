import { beforeEach, expect, test } from "vitest";
import { page, userEvent } from "vitest/browser";
import { frames, place } from "../../lib/testing";
import emitter from "../../services/emitter";
import type { Popover } from "./popover";
import "./popover";

beforeEach(() => page.viewport(1280, 800));

const point = (target: Element | null, type: string, x = 0, y = 0) =>
	target?.dispatchEvent(new PointerEvent(type, { clientX: x, clientY: y }));

async function card(height = 80) {
	const owner = await place(
		`<div>Player<kv-popover><div style="width:198px;height:${height - 2}px">Card</div></kv-popover></div>`,
	);
	const popover = owner.querySelector("kv-popover") as Popover;
	return { owner, popover };
}

test.each([
	[80, 100, 10, 124, 64],
	[80, 1200, 300, 1056, 300],
	[80, 300, 790, 324, 696],
	[80, 10, 300, 100, 300],
])(
	"a card %i px high for a pointer at %i, %i stands at %i, %i",
	async (height, x, y, left, top) => {
		const { owner, popover } = await card(height);
		point(owner, "pointerenter", x, y);
		await frames();
		expect(popover.parentElement).toBe(document.body);
		expect([popover.x, popover.y]).toEqual([left, top]);
	},
);

test.each<[string, (owner: Element) => unknown]>([
	["the pointer leaves", (owner) => point(owner, "pointerleave")],
	["another page comes", () => emitter.emit("route:changed", { path: "/" })],
	[
		"its owner is gone",
		(owner) => {
			owner.remove();
			dispatchEvent(new PointerEvent("pointermove"));
		},
	],
])("the card goes back when %s", async (_, leave) => {
	const { owner, popover } = await card();
	point(owner, "pointerenter", 300, 300);
	await frames();
	leave(owner);
	await expect.poll(() => popover.parentElement).toBe(owner);
	await frames();
	expect(popover.shadowRoot?.querySelector(".open")).toBeNull();
});

test("a card that lies below the pointer stays, and takes no press", async () => {
	const { owner, popover } = await card();
	Object.assign((owner as HTMLElement).style, {
		margin: "300px",
		height: "60px",
	});
	const seen: string[] = [];
	for (const type of ["click", "open:popover", "close:popover"])
		owner.addEventListener(type, () => seen.push(type));
	const at = { position: { x: 100, y: 10 } };
	await userEvent.hover(owner, at);
	await expect.poll(() => popover.state).toBe("opened");
	const { left, top } = popover.getBoundingClientRect();
	expect([left < 400, top < 340]).toEqual([true, true]);
	await userEvent.click(owner, { position: { x: 102, y: 40 } });
	await frames();
	expect(seen).toEqual(["open:popover", "click"]);
	await userEvent.unhover(owner);
	await expect.poll(() => popover.parentElement).toBe(owner);
});

test("a card that was held back doesn't show after the pointer has left", async () => {
	const { owner, popover } = await card();
	let resume = () => {};
	popover.addEventListener("open:popover", (event) =>
		(event as Event & { wait(callback: (go: () => void) => void): void }).wait(
			(go) => {
				resume = go;
			},
		),
	);
	point(owner, "pointerenter", 300, 300);
	popover.close();
	resume();
	await frames();
	expect(popover.parentElement).toBe(owner);
	expect(popover.state).toBe("closed");
});
