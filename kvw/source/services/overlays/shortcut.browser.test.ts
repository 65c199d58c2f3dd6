/*
 * Presses keys in a browser and reads from `called` which methods ran on two elements of one
 * class, and in which order. The router's `openDialog` is a mock, so the list of shortcuts is
 * examined through the arguments it was given. The test of that list has to stay last: the
 * shortcut module keeps the dialog once it is opened, and the tests before it expect that the mock
 * has not been called.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { Component, ComponentElement } from "../../lib/component";
import { e } from "../../lib/e";
import { ROUTER } from "../router";
import { openLayer } from "./layer";
import Shortcut from "./shortcut";

/**
 * It has to give a promise, because `toggleHelp` calls `catch` on the result.
 */
const toggle = vi.fn(() => Promise.resolve());
const modal = vi.fn((_content: Node[]) => ({ toggle }));
ROUTER.openDialog = modal as never;

let called: string[];

/**
 * Decorators apply from the bottom up, so "escape" is bound first and "j" is then put before it.
 * The list of shortcuts is expected in the order written here.
 */
@Component("test")
@Shortcut("j", "Go to next match", "next")
@Shortcut("escape", "Close", "close")
class KeyedList extends ComponentElement {
	next() {
		called.push(`next ${this.id}`);
	}
	close() {
		called.push(`close ${this.id}`);
	}
}

beforeEach(() => {
	called = [];
	document.body.replaceChildren(
		e("test-keyed-list", { id: "a" }),
		e("test-keyed-list", { id: "b" }),
	);
});

test("a key reaches the attached elements of its class alone", async () => {
	expect(KeyedList.className).toBe("KeyedList");
	await userEvent.keyboard("j");
	expect(called.splice(0)).toEqual(["next a", "next b"]);
	document.querySelector("#a")?.remove();
	// Only Escape counts here: a key with Control is left to the browser, and "x" is bound to
	// nothing.
	await userEvent.keyboard("{Escape}{Control>}j{/Control}x");
	expect(called).toEqual(["close b"]);
});

test("whatever has the focus keeps its keys, unless it is only read from there", async () => {
	// Outside a shadow root the event's target is the host, a plain div that takes no keys. The
	// focused element within is found only through `composedPath`.
	const root = e("div").attachShadow({ mode: "open" });
	document.body.append(root.host);
	const focus = (element: HTMLElement) => {
		root.replaceChildren(element);
		element.focus();
	};
	focus(e("input"));
	await userEvent.keyboard("j?");
	focus(e("select"));
	await userEvent.keyboard("j");
	const picker = e("div", { tabIndex: 0 });
	picker.addEventListener("keydown", (event) => event.preventDefault());
	focus(picker);
	await userEvent.keyboard("{Escape}");
	expect(called).toEqual([]);

	focus(e("button"));
	await userEvent.keyboard("j?");
	expect(called).toEqual([]);
	// A tabIndex of -1 lets a script focus the heading, but `isTaken` counts only 0 and above, so
	// the key gets through.
	focus(e("h1", { tabIndex: -1 }));
	await userEvent.keyboard("j");
	expect(called.splice(0)).toEqual(["next a", "next b"]);
	// Removing the focused input leaves the focus with the page, so the shortcuts work again.
	focus(e("input"));
	root.replaceChildren();
	await userEvent.keyboard("j");
	expect(called).toEqual(["next a", "next b"]);
	expect(modal).not.toHaveBeenCalled();
});

test("behind a layer nothing hears a key; what stands in it does", async () => {
	const layer = document.querySelector("#b") as HTMLElement;
	layer.tabIndex = -1;
	// The layer is the second element itself, so "a" falls out of reach and "b" still hears the
	// key. The question mark does nothing, as the page is covered and no help is open.
	const close = openLayer(layer, () => {});
	await userEvent.keyboard("j?");
	expect(called.splice(0)).toEqual(["next b"]);
	expect(modal).not.toHaveBeenCalled();
	close();
	await userEvent.keyboard("j");
	expect(called).toEqual(["next a", "next b"]);
});

test("the question mark opens one list of all shortcuts, and closes and opens it again", async () => {
	await userEvent.keyboard("?");
	expect(modal).toHaveBeenCalledOnce();
	const content = e("div", modal.mock.calls[0]?.[0]);
	expect(content.querySelector("h3")?.textContent).toBe("KeyedList");
	expect(
		[...content.querySelectorAll("td")].map((cell) => cell.textContent),
	).toEqual(["j", "Go to next match", "escape", "Close"]);
	// The dialog is kept after the first press: one press closes it and the next opens it again,
	// both through `toggle`.
	await userEvent.keyboard("??");
	expect(toggle).toHaveBeenCalledTimes(2);
	expect(modal).toHaveBeenCalledOnce();
});
