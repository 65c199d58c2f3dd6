/*
 * Tests dialogs, and the questions asked in them, with keys and clicks of the browser as well as
 * with dispatched events. A test opens a dialog, waits some frames until it is drawn, acts on it,
 * and looks at what its promise turns into or at the state of the page. Focus, inertness and the
 * body's position belong to the whole document, so each test ends by closing the dialogs and
 * waiting until they are gone. Where second presses matter, the clock is stopped and moved by
 * hand.
 */
import {
	afterEach,
	beforeEach,
	describe,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page, userEvent } from "vitest/browser";
import { e } from "../../lib/e";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { focusedElement } from "../../services/overlays/focus";
import { type Dialog, modal, prompt } from "../../services/overlays/modal";
import { notify } from "../../services/overlays/notify";
import type { Modal } from "./modal";
import "./modal";
import "../../molecules/prompt/prompt";

beforeEach(() =>
	useTexts({
		modal: { close: "Close" },
		prompt: {
			yes: "Yes",
			no: "No",
			ok: "OK",
			submit: "Send",
			cancel: "Cancel",
		},
	}),
);

// A closed dialog stays in the page for a moment to catch a second tap. Without the wait it would
// lie over the next test's page.
afterEach(async () => {
	for (const dialog of document.querySelectorAll("kv-modal")) dialog.close();
	await vi.waitFor(() => expect(document.querySelector("kv-modal")).toBeNull());
});

const inside = (dialog: Element, selector: string) =>
	dialog.shadowRoot?.querySelector(selector) as HTMLElement;

/** Lets time pass only as the test says: a busy machine takes longer for a frame than people for a second press. */
function stopTime() {
	// Only timers and the performance clock are faked. Animation frames still come by themselves,
	// so the page can draw after each step in time.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout", "performance"] });
	onTestFinished(() => void vi.useRealTimers());
	return async (time: number) => {
		vi.advanceTimersByTime(time);
		await frames();
	};
}

/** What a dialog that is closed in some way turns into. */
async function outcome(dialog: Dialog): Promise<unknown> {
	// A rejection is returned like a value, so one comparison serves for both ways in which a
	// dialog can end.
	try {
		return await dialog;
	} catch (error) {
		return error;
	}
}

describe("a dialog", () => {
	const closed = new Error("closed");

	// Each row has the way's name, the options, the act and the expected outcome. The cross and a
	// click beside the dialog give the error "closed", Escape gives undefined, and what the
	// content hands to `close` comes out as it is, an error too.
	test.each<[string, object, (dialog: Dialog) => unknown, unknown]>([
		["its cross", {}, (dialog) => inside(dialog, "button").click(), closed],
		[
			"a click beside it",
			{},
			(dialog) => inside(dialog, ".modal-overlay").click(),
			closed,
		],
		["Escape", {}, async () => await userEvent.keyboard("{Escape}"), undefined],
		["its content", {}, (dialog) => dialog.close({ id: 3 }), { id: 3 }],
		[
			"an error of its content",
			{},
			(dialog) => dialog.close(new Error("rejected")),
			new Error("rejected"),
		],
	])("closed by %s", async (_way, options, close, expected) => {
		const dialog = modal("content", { header: "Title", ...options });
		await frames();
		const result = close(dialog);
		if (result instanceof Promise) await result;
		expect(await outcome(dialog)).toEqual(expected);
		expect(dialog.isConnected).toBe(false);
		// An open dialog sets the body's position to "fixed"; an empty inline style shows that the
		// page is free again.
		expect(document.body.style.position).toBe("");
	});

	test("stays for clicks inside it, and beside it where it should be kept open", async () => {
		const dialog = modal(e("p", "text"), { keepOpen: true });
		await frames();
		dialog.querySelector("p")?.click();
		inside(dialog, ".modal-overlay").click();
		expect(dialog).toHaveProperty("isOpen", true);
	});

	test("stays when somebody marks text in it, and lets go beside it", async () => {
		const dialog = modal(e("p", "To mark"));
		await frames();
		const overlay = inside(dialog, ".modal-overlay");
		// Stands for marking text with a hand that slips out: the press lands on the content, the
		// click that follows on the overlay.
		const press = new PointerEvent("pointerdown", {
			bubbles: true,
			composed: true,
		});
		dialog.querySelector("p")?.dispatchEvent(press);
		overlay.click();
		await frames();
		expect(dialog.isOpen).toBe(true);
		// A press inside excuses one click only. This one has none before it, so it closes the
		// dialog.
		overlay.click();
		expect(await outcome(dialog)).toEqual(closed);
	});

	test("closes by a link that is a way out, although links stop their clicks", async () => {
		const link = e("a", "Log in", { href: "#there" });
		link.dataset.modalAction = "close";
		// The click never bubbles up to the dialog, so a listener there that waits for bubbling
		// would miss it.
		link.addEventListener("click", (event) => event.stopPropagation());
		const dialog = modal(link);
		await frames();
		link.click();
		expect(await outcome(dialog)).toEqual(closed);
	});

	test("without a header is called by the heading that its content draws", async () => {
		// The dialog is closed only by the clean-up, which may reject the question; the empty
		// handler keeps that from counting as an unhandled rejection.
		prompt("<b>Save?", { type: "yesno" }).catch(() => {});
		await frames();
		const dialog = document.querySelector("kv-modal") as Modal;
		const name = () => inside(dialog, ".modal").ariaLabel;
		await expect.poll(name).toBe("<b>Save?");
		await expectAccessible(dialog);
		const body = dialog.querySelector("kv-prompt");
		// The heading changes while the dialog is open, and its name has to follow without being
		// opened again.
		body?.setAttribute("question", "Delete?");
		await expect.poll(name).toBe("Delete?");
	});

	test("holds the focus and gives it back", async () => {
		const opener = await place<HTMLButtonElement>("<button>Open</button>");
		opener.focus();
		const dialog = modal(e("button", "Inside"), { header: "Title" });
		await frames();
		// The box of the dialog gets the focus first, not one of the buttons in it.
		expect(focusedElement()).toBe(inside(dialog, ".modal"));
		await expectAccessible(dialog);
		// Four steps are more than the cross and the one button inside, so the focus would get to
		// the opener if nothing held it.
		for (let index = 0; index < 4; index++) {
			await userEvent.tab();
			expect(document.activeElement).not.toBe(opener);
		}
		inside(dialog, "button").click();
		await outcome(dialog);
		expect(document.activeElement).toBe(opener);
	});

	test("opens once for a double click, which doesn't close it either", async () => {
		const opener = await place<HTMLButtonElement>("<button>Open</button>");
		opener.addEventListener("click", () => modal("content"));
		// Time stands still from here, so the second click surely falls into the moment in which
		// the new dialog takes no presses, however slow the machine is.
		const pass = stopTime();
		await userEvent.dblClick(opener, { force: true });
		await frames(3);
		expect(document.querySelectorAll("kv-modal")).toHaveLength(1);
		const dialog = document.querySelector("kv-modal") as Modal;
		expect(dialog.isOpen).toBe(true);
		const takesPresses = () =>
			getComputedStyle(inside(dialog, ".modal-overlay")).pointerEvents;
		expect(takesPresses()).toBe("none");
		await pass(300);
		expect(takesPresses()).toBe("auto");
	});

	test("catches the second tap on an answer, which would reach the page behind", async () => {
		const behind = await place<HTMLButtonElement>(
			`<button style="position: fixed; inset: 0">Behind</button>`,
		);
		const pass = stopTime();
		const dialog = modal("content");
		const closing = vi.fn();
		dialog.addEventListener("closing:modal", closing);
		await pass(300);
		dialog.close();
		await frames();
		// What lies in a shadow root is reported as its host. The closing dialog still covers the
		// point, so a second tap ends here and not on the button behind.
		expect(document.elementFromPoint(9, 9)).toBe(dialog);
		inside(dialog, ".modal-overlay").click();
		// The tap on a dialog that is closing already must not start the closing again.
		expect(closing).toHaveBeenCalledTimes(1);
		await pass(300);
		await dialog;
		expect(document.elementFromPoint(9, 9)).toBe(behind);
	});

	test("of two, the one below can't be reached, and the page is freed with the last", async () => {
		const opener = await place<HTMLButtonElement>("<button>Open</button>");
		const [below, above] = [modal("below"), modal("above")];
		await frames();
		expect(below.inert).toBe(true);
		above.close();
		await above;
		expect(below.inert).toBe(false);
		// One dialog is still open, so the page behind stays inert and fixed. Only the closing of
		// the last may free it.
		expect(opener.closest("[inert]")).not.toBeNull();
		expect(document.body.style.position).toBe("fixed");
	});
});

describe("a question", () => {
	// Gives back the act instead of doing it, because the rows below are built before any question
	// is open.
	const press = (text: string) => () => {
		const body = document.querySelector("kv-prompt") as HTMLElement;
		const buttons = [...(body.shadowRoot?.querySelectorAll("kv-button") ?? [])];
		buttons.find((button) => button.textContent === text)?.click();
	};
	const type = (keys: string) => () => userEvent.keyboard(keys);

	// Escape answers "ok" with true, as there is nothing to refuse, and cancels the other types.
	// Text comes back without the spaces around it: " late goal " turns into "late goal".
	test.each([
		["yesno", press("Yes"), true],
		["yesno", press("No"), "cancelled"],
		["yesno", type("{Enter}"), true],
		["yesno", type("{Escape}"), "cancelled"],
		["ok", type("{Escape}"), true],
		["ok", press("OK"), true],
		["custom", press("Keep it"), "cancelled"],
		["text", type(" late goal {Enter}"), "late goal"],
		["text", type("x{Escape}"), "cancelled"],
	])("of type %s", async (kind, answer, expected) => {
		const answered = prompt("Sure?", { type: kind, cancelBtnName: "Keep it" });
		// Handled before the first wait, so that a refusal becomes the value that is compared
		// below.
		const result = answered.catch((reason) => reason);
		await frames(3);
		await answer();
		expect(await result).toBe(expected);
	});

	test("takes no second press that was meant for what has opened it", async () => {
		const opener = await place<HTMLButtonElement>("<button>Enter</button>");
		const answered = vi.fn();
		opener.addEventListener("click", () =>
			prompt("Pay?", { type: "yesno", context: "confirm" }).then(answered),
		);
		opener.focus();
		const pass = stopTime();
		await userEvent.keyboard("{Enter}");
		await frames(3);
		// The clock hasn't moved since the question opened, so this Enter counts as the second
		// press on the opener and must not pay.
		await userEvent.keyboard("{Enter}");
		// A key that is held sends more keydowns, marked with `repeat`; they must not answer
		// either.
		const held = { key: "Enter", repeat: true, bubbles: true };
		await pass(400);
		document.body.dispatchEvent(new KeyboardEvent("keydown", held));
		const body = document.querySelector("kv-prompt") as HTMLElement;
		const yes = body.shadowRoot?.querySelector("kv-button[accent]");
		const { left, top } = yes?.getBoundingClientRect() ?? new DOMRect();
		// The point lies 5 px inside the button for yes. When that can be pressed, the document
		// reports its host, the question's body; until then something else is hit. That is so
		// after 400 ms, and no longer after 800.
		const isInReach = () =>
			document.elementFromPoint(left + 5, top + 5) === body;
		expect(isInReach()).toBe(false);
		await pass(400);
		expect(isInReach()).toBe(true);
		expect(answered).not.toHaveBeenCalled();
		await userEvent.keyboard("{Enter}");
		await vi.waitFor(() => expect(answered).toHaveBeenCalledWith(true));
	});

	test("on a phone stands at the bottom, above a keyboard, and clear of toasts", async () => {
		await page.viewport(390, 800);
		const toast = notify("Saved");
		prompt("Sure?", { type: "yesno" }).catch(() => {});
		// Gives -1 for a part that isn't drawn yet, which equals none of the expected edges, so
		// the polls go on.
		const edgeOf = (
			element: Element | null,
			name: string,
			edge: "top" | "bottom",
		) =>
			Math.round(
				element?.shadowRoot?.querySelector(name)?.getBoundingClientRect()[
					edge
				] ?? -1,
			);
		const bottom = () =>
			edgeOf(document.querySelector("kv-modal"), ".modal", "bottom");
		await expect.poll(bottom).toBe(800);
		await expect.poll(() => edgeOf(toast, ".kvs-notification", "top")).toBe(0);

		// A keyboard on the screen makes the visual viewport smaller. Here its height falls from
		// 800 to 500, and the question's lower edge has to move up with it.
		const viewport = visualViewport as VisualViewport;
		const height = vi.spyOn(viewport, "height", "get").mockReturnValue(500);
		viewport.dispatchEvent(new Event("resize"));
		await expect.poll(bottom).toBe(500);
		height.mockRestore();
		toast.remove();
	});

	test("answers once, within its limits, and shows texts as texts", async () => {
		const submitted = vi.fn();
		document.body.addEventListener("submit", submitted);
		const answered = prompt("<img src=x onerror=alert(1)>", { min: 3 });
		await frames(3);
		const body = document.querySelector("kv-prompt") as HTMLElement;
		expect(body.shadowRoot?.querySelector("img")).toBeNull();
		// "ab " has three characters, but the space at the end doesn't count, so it stays below
		// the least length of 3. Then Backspace takes the space away, and "abc " passes as "abc".
		await userEvent.keyboard("ab {Enter}");
		expect(submitted).not.toHaveBeenCalled();
		await userEvent.keyboard("{Backspace}c {Enter}");
		expect(await answered).toBe("abc");
		expect(submitted).toHaveBeenCalledOnce();
		document.body.removeEventListener("submit", submitted);
	});

	test("Enter on the button that cancels cancels", async () => {
		const answered = prompt("Sure?", { type: "yesno" }).catch(
			(reason) => reason,
		);
		await frames(3);
		const body = document.querySelector("kv-prompt") as HTMLElement;
		// The first button is the one that cancels. Enter without this focus would say yes, so the
		// focused button has to win.
		body.shadowRoot?.querySelector("kv-button")?.focus();
		await userEvent.keyboard("{Enter}");
		expect(await answered).toBe("cancelled");
	});
});
