/*
 * Runs dialogs, questions and toasts against the browser's real history. An open dialog takes a
 * history entry, so that Back closes it; one opened by a link is named in the address after an "@"
 * instead. Closing a dialog makes the browser step back, which happens later, so the tests wait
 * with `settle` before they look at the address or the scroll position. The router, the body's
 * height and the history are shared by all of them, and `beforeEach` clears away what a test has
 * left open.
 */
import { afterAll, beforeAll, beforeEach, expect, test, vi } from "vitest";
import type { Modal } from "../kvw/source/atoms/modal/modal";
import { frames } from "../kvw/source/lib/testing";
import { config } from "../kvw/source/services/config";
import {
	type Dialog,
	modal,
	prompt,
} from "../kvw/source/services/overlays/modal";
import { notify } from "../kvw/source/services/overlays/notify";
import { checkForModals, ROUTER } from "../kvw/source/services/router";
import router from "./services/url-router";
import "./navigation";

const home = location.pathname + location.search;
/**
 * In document order, so a dialog opened above another one comes after it.
 */
const dialogs = () => [...document.querySelectorAll("kv-modal")];
const address = () => location.pathname + location.search;
/** Whether the history has an entry for each dialog. (That of a dialog with an address isn't counted.) */
const isEven = () => {
	// With a preview and a linked profile above it there are two dialogs and one named address, so
	// `layers` has to be 1.
	const named = address().includes("@") ? 1 : 0;
	return (history.state?.layers ?? 0) === dialogs().length - named;
};
/** Until the dialogs that close are gone, and the browser has gone back for them. */
const settle = async () => {
	// A closing dialog stays in the document for a while with `isOpen` false, so both conditions
	// are needed. With no dialogs at all, the first one holds by itself.
	const isSettled = () => dialogs().every(({ isOpen }) => isOpen) && isEven();
	await expect.poll(isSettled).toBe(true);
	await frames();
};

const back = async () => {
	history.back();
	// Listening after the call is early enough, as `history.back()` does its work later.
	await new Promise((resolve) =>
		addEventListener("popstate", resolve, { once: true }),
	);
	await settle();
};

beforeAll(() => {
	// Gives the page room to scroll to 700.
	document.body.style.height = "5000px";
	config.navigate = router;
	ROUTER.layer = router.layer;
	// Every address that passes the router is searched for dialogs here; without this step a link
	// to one would open nothing.
	router.use(({ path }, next) => {
		checkForModals(path);
		next();
	});
	// Comes before the start, so that the router begins at "/page".
	history.replaceState(null, "", "/page");
	router.start();
});

beforeEach(async () => {
	for (const dialog of dialogs()) dialog.close();
	await expect.poll(dialogs).toEqual([]);
	// This address waits for the step back of a dialog that has closed.
	router("/between");
	await expect.poll(address).toBe("/between");
	router("/page");
});

afterAll(() => {
	router.stop();
	history.replaceState(null, "", home);
});

test("a dialog settles with what its content closes it with", async () => {
	const content = document.createElement("div");
	const dialog = modal({ header: "Title" }, content) as Modal;
	expect(dialog.header).toBe("Title");
	expect(dialog.parentNode).toBe(document.body);
	// The content's parent is the dialog itself, so content can close it without being handed a
	// reference.
	(content.parentElement as Modal).close({ id: 5 });
	expect(await dialog).toEqual({ id: 5 });
	expect(dialogs()).toEqual([]);
	const dismissed = modal("text");
	dismissed.close(new Error("closed"));
	// A dialog can be awaited but is an element, so it is wrapped in a real promise for `rejects`.
	// Closing with an `Error` rejects, any other value resolves.
	await expect(Promise.resolve(dismissed)).rejects.toThrow("closed");
});

test("the page stays still until the last dialog is gone", async () => {
	scrollTo(0, 700);
	const first = modal("one");
	expect(document.body.style.position).toBe("fixed");
	const second = modal("two");
	// This one takes no part in holding the page still, so closing it must not release the page
	// either.
	const free = modal("three", { skipBodyHack: true });
	second.close();
	free.close();
	await settle();
	// The fixed body is moved up by the scroll position, so the visitor sees the same part of the
	// page while a dialog is open.
	expect(document.body.style.top).toBe("-700px");
	// Removed without `close`: the page has to be released in this case too.
	first.remove();
	await settle();
	expect(document.body.style.position).toBe("");
	expect(scrollY).toBe(700);
});

test.each([
	["at once", () => Promise.resolve()],
	[
		"when the browser has gone back",
		() =>
			new Promise((resolve) =>
				addEventListener("popstate", resolve, { once: true }),
			),
	],
])(
	"what takes the focus after a question, %s, stays in sight",
	async (_, moment) => {
		const notice = document.createElement("p");
		// Lets a script focus a paragraph, which can't have the focus otherwise.
		notice.tabIndex = -1;
		// The notice stands at the very top, 700 pixels above what is visible. Focusing it scrolls
		// up, and if the old position were restored after that, its top would be negative.
		document.body.prepend(notice);
		scrollTo(0, 700);
		const question = modal("Sure?");
		await frames();
		question.close();
		await moment();
		notice.focus();
		await settle();
		expect(notice.getBoundingClientRect().top).toBeGreaterThanOrEqual(0);
		notice.remove();
	},
);

test("a question is answered once, and its text is no markup", async () => {
	const ask = (question: string, options = {}) => {
		const answer = prompt(question, options);
		// Finds the first prompt in the document, so an earlier question has to be gone before the
		// next one is asked.
		const body = document.querySelector("kv-prompt") as HTMLElement;
		return { answer, body, dialog: body.parentElement as unknown as Dialog };
	};
	const yes = ask("<b>Sure?</b>", { type: "yesno" });
	expect(yes.body.getAttribute("question")).toBe("&lt;b&gt;Sure?&lt;/b&gt;");
	// The prompt reports through events: "submit" carries the `answer`, "cancel" rejects with
	// "cancelled", and closing the dialog without either rejects with "closed".
	yes.body.dispatchEvent(Object.assign(new Event("submit"), { answer: true }));
	expect(await yes.answer).toBe(true);
	await settle();
	const no = ask("<b>Sure?</b>", { markup: true });
	expect(no.body.getAttribute("question")).toBe("<b>Sure?</b>");
	no.body.dispatchEvent(new Event("cancel"));
	await expect(no.answer).rejects.toBe("cancelled");
	await settle();
	const left = ask("Sure?");
	left.dialog.close();
	await expect(left.answer).rejects.toBe("closed");
});

test("a toast shows a text, and markup only on demand", () => {
	const text = notify("R&B <i>x</i>", "success");
	expect(text.textContent).toBe("R&B <i>x</i>");
	expect(text.getAttribute("level")).toBe("success");
	// Even where markup is asked for, the handler is dropped and only the element stays.
	const rich = notify("<i onclick='x()'>x</i>", { markup: true });
	expect(rich.innerHTML).toBe("<i>x</i>");
	text.remove();
	rich.remove();
});

test("an address opens a player's profile, and hands over nothing else", async () => {
	// Of all the parameters in the address, only the three that the profile knows become
	// attributes.
	router(
		"/page?@show-player=player=12;season=3;sport=football;innerHTML=<img src=x onerror=window.hacked=1>;onclick=window.hacked=1",
	);
	expect(dialogs()).toHaveLength(1);
	const profile = dialogs()[0]?.firstElementChild as HTMLElement;
	expect(profile.outerHTML).toBe(
		`<kv-player-profile player="12" season="3" sport="football"></kv-player-profile>`,
	);
	expect(profile.onclick).toBe(null);
	// Closing the dialog by hand also has to take its part out of the address.
	dialogs()[0]?.close(new Error("closed"));
	await settle();
	expect(dialogs()).toEqual([]);
	expect(address()).toBe("/page");
});

test("a dialog from a link goes with Back, and makes room for the next one", async () => {
	ROUTER.go("show-player", { player: 1 });
	const [first] = dialogs();
	// Closing a dialog above the profile takes one step back, which must end at the profile's
	// address and leave the profile open.
	const question = modal("above");
	question.close();
	await settle();
	expect(address()).toBe("/page?@show-player=player=1");
	// The first profile begins to close at once, though its element may remain until `settle` is
	// through. Its address stays in the history, which is why Back opens player 1 again.
	ROUTER.go("show-player", { player: 2 });
	expect(first?.isOpen).toBe(false);
	await settle();
	expect(dialogs()).toHaveLength(1);
	expect(address()).toBe("/page?@show-player=player=2");
	await back();
	expect(dialogs()[0]?.firstElementChild?.getAttribute("player")).toBe("1");
	await back();
	expect(dialogs()).toEqual([]);
	expect(address()).toBe("/page");
});

test("Back closes one dialog after the other, and only then leaves the page", async () => {
	router("/page?@show-player=player=1");
	// The history now holds the profile's address, "/other" and then one entry for each of the two
	// dialogs, so three steps back lead to the profile.
	router("/other");
	scrollTo(0, 700);
	modal("preview");
	modal("question");
	await back();
	expect(dialogs().map(({ textContent }) => textContent)).toEqual(["preview"]);
	await back();
	expect(dialogs()).toEqual([]);
	expect(address()).toBe("/other");
	expect(scrollY).toBe(700);
	await back();
	expect(address()).toBe("/page?@show-player=player=1");
	expect(dialogs()).toHaveLength(1);
	expect(dialogs()[0]?.playerProfile).not.toBeNull();
});

test("a profile that opens above a preview goes first", async () => {
	modal("preview");
	ROUTER.go("show-player", { player: 1 });
	expect(dialogs()).toHaveLength(2);
	await back();
	expect(dialogs().map(({ textContent }) => textContent)).toEqual(["preview"]);
	ROUTER.go("show-player", { player: 1 });
	dialogs()[1]?.close();
	await settle();
	dialogs()[0]?.close();
	await settle();
	// An entry left over from the closed dialogs would show here: one step back from "/other" has
	// to reach "/page".
	router("/other");
	await back();
	expect(address()).toBe("/page");
	expect(dialogs()).toEqual([]);
});

test("a dialog without an address leaves the address alone", async () => {
	const navigate = vi.spyOn(config, "navigate");
	modal("text").close();
	await settle();
	// Its history entry is undone by going back, not by navigating to an address.
	expect(navigate).not.toHaveBeenCalled();
	navigate.mockRestore();
});

test("a dialog opens when it is registered after its address was asked for", async () => {
	router("/page?@late=name=R%26B <i>");
	expect(dialogs()).toEqual([]);
	// Registering looks at the present address once more. A placeholder's value is put in as text,
	// while the template's own tags remain markup, and an attribute without a value, like `id`, is
	// left out.
	ROUTER.modal("late", `<p title="{name}" id="{id}">{name} <b>x</b></p>`);
	await vi.waitFor(() => expect(dialogs()).toHaveLength(1));
	const text = dialogs()[0]?.querySelector("p");
	expect(text?.title).toBe("R&B <i>");
	expect(text?.hasAttribute("id")).toBe(false);
	expect(text?.innerHTML).toBe("R&amp;B &lt;i&gt; <b>x</b>");
	await back();
	expect(dialogs()).toEqual([]);
});
