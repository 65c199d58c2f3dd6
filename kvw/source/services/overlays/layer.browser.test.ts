/*
 * Drives openLayer in a real browser, mostly with real keys and clicks, and checks what closes a
 * layer, where the focus goes and what stays out of reach. Each test starts from a fresh page with
 * the focus on the opener, which is therefore the place that a closing layer leads back to. The
 * element "above" lies inside "below", so the two can be stacked as layers, and a press on "below"
 * counts as one on the page around "above".
 */
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { frames, place } from "../../lib/testing";
import { openLayer } from "./layer";

const page = `<section>
	<button id="opener">Open</button><button id="next">Next</button>
	<div id="below" tabindex="-1">
		<input aria-label="Name"><input aria-label="Search" type="search"><select aria-label="Sport"></select>
		<div id="above" tabindex="-1"><button>Yes</button></div>
	</div>
</section>`;

const find = (id: string) => document.getElementById(id) as HTMLElement;
const isHeld = () => document.body.style.position === "fixed";

beforeEach(async () => {
	await place(page);
	find("opener").focus();
});

test("Escape closes the topmost alone, unless what has the focus uses it", async () => {
	const closed = vi.fn();
	openLayer(find("below"), () => closed("below"));
	const [field, search, select] = find("below")
		.children as unknown as HTMLInputElement[];
	openLayer(find("above"), () => closed("above"));
	expect(document.activeElement).toBe(find("above"));
	await userEvent.keyboard("{Escape}");
	expect(closed.mock.calls).toEqual([["above"]]);
	// The lower layer still holds the page, and had the focus when the upper one opened.
	expect([document.activeElement, isHeld()]).toEqual([find("below"), true]);

	select?.focus();
	await userEvent.keyboard("{Escape}");
	search?.focus();
	// The search holds "x" when Escape comes, so the browser empties it and the layer stays. In
	// the plain field further down the same keys close it.
	await userEvent.keyboard("x{Escape}");
	expect([search?.value, closed.mock.calls.length]).toEqual(["", 1]);
	field?.focus();
	// It gives up the word that an input method composes.
	field?.dispatchEvent(
		new KeyboardEvent("keydown", {
			key: "Escape",
			keyCode: 229,
			bubbles: true,
		}),
	);
	expect(closed).toHaveBeenCalledOnce();
	await userEvent.keyboard("x{Escape}");
	expect(closed).toHaveBeenLastCalledWith("below");
	expect([document.activeElement, isHeld()]).toEqual([find("opener"), false]);
});

test("a press on the covered page closes a layer, and does nothing else there", async () => {
	const [closed, pressed] = [vi.fn(), vi.fn()];
	find("next").addEventListener("click", pressed);
	openLayer(find("above"), closed, { beside: find("opener") });
	await userEvent.click(find("opener"));
	await userEvent.click(find("above"));
	expect(closed).not.toHaveBeenCalled();
	// The button is inert, so the click lands on the section around it, which closes the layer.
	// Without force the click would wait for a button that can't be hit.
	await userEvent.click(find("next"), { force: true });
	expect(closed).toHaveBeenCalledExactlyOnceWith("press");
	expect(pressed).not.toHaveBeenCalled();
});

test("marking text to beyond a layer, or from there into it, leaves it open", async () => {
	const closed = vi.fn();
	openLayer(find("above"), closed);
	const [inside, outside] = [find("above"), find("below")];
	const send = (target: Element, name: string) =>
		target.dispatchEvent(
			new PointerEvent(name, { bubbles: true, composed: true }),
		);
	for (const [from, to] of [
		[inside, outside],
		[outside, inside],
	] as const) {
		send(from, "pointerdown");
		send(to, "pointerup");
		// After a drag, browsers send the click to the nearest element around both ends, which is
		// "below" in either direction.
		outside.click();
	}
	expect(closed).not.toHaveBeenCalled();
	// A finger that scrolled the layer has pressed nothing, and the next press is another one.
	send(inside, "pointerdown");
	await userEvent.click(outside, { position: { x: 1, y: 1 }, force: true });
	expect(closed).toHaveBeenCalledOnce();
});

test("a double click on what opens a layer leaves it open", async () => {
	const closed = vi.fn();
	const open = () => openLayer(find("above"), closed);
	// The second click finds the opener inert and falls to the section, where only the check for a
	// double click keeps the layer open.
	find("opener").addEventListener("click", open, { once: true });
	await userEvent.dblClick(find("opener"));
	expect(closed).not.toHaveBeenCalled();
});

test("a quick second Enter doesn't begin again what the first has ended, but after Escape it is meant", async () => {
	const [yes] = find("above").children as unknown as HTMLElement[];
	const open = vi.fn(() => {
		const close = openLayer(find("above"), () => {});
		yes?.addEventListener("click", close, { once: true });
	});
	find("opener").addEventListener("click", open);
	const press = async (keys: string) => {
		await userEvent.keyboard(keys);
		return open.mock.calls.length;
	};
	await press("{Enter}{Tab}");
	expect(document.activeElement).toBe(yes);
	// The first Enter presses "Yes", which closes the layer and brings the focus to the opener.
	// The second Enter and the space then meet a button at rest.
	expect(await press("{Enter}{Enter} ")).toBe(1);
	expect(document.activeElement).toBe(find("opener"));
	// Tab and back ends the rest at once, since the latest key is no longer a press.
	expect(await press("{Tab}{Shift>}{Tab}{/Shift}{Enter}")).toBe(2);
	expect(await press("{Escape}{Enter}")).toBe(3);
});

test("what the covered page draws later is out of reach as well, but no new layer", async () => {
	const close = openLayer(find("below"), () => {});
	const [row, layer] = [1, 2].map(() => document.createElement("button"));
	find("below").before(row as Element, layer as Element);
	// Must open before the first await: observers run later, and by then this element has to be
	// known as a layer to be spared.
	const closeLayer = openLayer(layer as Element, () => {});
	await frames();
	expect([row?.inert, layer?.inert]).toEqual([true, false]);
	closeLayer();
	// Both layers have shut the row, so it is free only when the second of them lets go.
	expect(row?.inert).toBe(true);
	close();
	expect(row?.inert).toBe(false);
});

test("the focus goes to the fallback when what had it is gone", async () => {
	const close = openLayer(find("above"), () => {}, {
		fallback: () => find("next"),
	});
	find("opener").remove();
	close();
	expect(document.activeElement).toBe(find("next"));
});

test("what leaves the page frees it, whatever goes with it", async () => {
	const closed = vi.fn();
	openLayer(find("above"), closed);
	// Takes away the parent, not the layer itself, which is noticed because the parents of all
	// places around the layer are watched, too.
	find("above").parentElement?.remove();
	await frames();
	expect(closed).toHaveBeenCalledExactlyOnceWith("gone");
	expect(isHeld()).toBe(false);
});
