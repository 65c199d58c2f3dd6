/*
 * Drives the translation editor in a real browser, with a scripted server and with socket news
 * told by hand. The tests are about what happens to typed text when colleagues save, saves fail,
 * answers come late or a search would remove its field. A test may replace save, strings or stored
 * at any point, since the server looks them up at each request. The setup before each test puts
 * back their usual answers and empties the list of requests.
 */
import "../../lib/model/testing";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { type Sent, server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { Translation } from "../../models/translation";
import webSocket from "../../services/live/web-socket";
import type { CreateTranslation } from "./create-translation";
import "./create-translation";

type Fields = { id: number; locale: string; value: string; username: string };

/** What the socket server tells. */
const hear = new Map<string, (news: never) => unknown>();
const { on } = webSocket;
vi.spyOn(webSocket, "on").mockImplementation((name, callback) => {
	// One callback is kept per name, so a later listener for the same news replaces the earlier
	// one here.
	hear.set(name, callback);
	return on.call(webSocket, name, callback);
});
/**
 * News that nobody listens for is dropped silently, so a missing listener shows only in what a
 * test expects afterwards.
 */
const tell = (name: string, news: object) => hear.get(name)?.(news as never);

/**
 * The time has no zone, which JavaScript reads as local time, so the 09:30 expected below holds
 * wherever the tests run.
 */
const saved = (fields: Partial<Fields>) => ({
	id: 1,
	locale: "no",
	key: "prompt.yes",
	value: "Ja!",
	username: "ada",
	updatedAt: "2026-12-02T09:30:00",
	...fields,
});
const widgets = { "prompt.yes": "Yes", "prompt.no": "No" };

let save: (sent: Sent) => object | Promise<object>;
/** What the server has stored. */
let stored: object[];
let strings: () => object | Promise<object>;

beforeEach(async () => {
	await useTexts({ failure: { unanswered: "No connection." } });
	server.requests = [];
	// This locale is not among those the server lists, so the fields of the tests begin without a
	// saved text.
	stored = [saved({ id: 9, locale: "xx" })];
	// By default a save succeeds and the answer repeats what was sent, with the id 1 that the news
	// from colleagues carry as well.
	save = ({ body }) => ({ translation: saved(body as Fields) });
	strings = () => ({ en: widgets, no: { "prompt.yes": "Ja" }, de: {} });
	server.reply = (sent) => {
		if (sent.method === "POST") return save(sent);
		if (sent.url.includes("/strings")) return strings();
		// Copies are handed out, so the editor cannot change what the next load will return. The
		// language "de" is listed but not allowed, which is why it gets no field.
		return {
			translations: structuredClone(stored),
			widgets: { ...widgets },
			locales: ["en", "no", "de"],
			allowed: ["en", "no"],
		};
	};
});

// Record 1 and the toasts would otherwise reach into the next test, where a search for a toast
// could find the old one.
afterEach(() => {
	Translation.instance(1, { value: undefined });
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
});

async function open() {
	const editor = await place<CreateTranslation>(
		"<kv-create-translation></kv-create-translation>",
	);
	// The strings come from a request of their own, so the languages are switched on only once it
	// has been answered.
	await vi.waitUntil(() => editor.strings.no);
	for (const locale of ["no", "en", "de"]) editor.toggleLanguage(locale, true);
	await frames();
	return editor;
}

/**
 * The cast hides that nothing may match: the result can be null despite its type, and some tests
 * expect just that.
 */
const find = <E extends HTMLElement>(editor: HTMLElement, selector: string) =>
	editor.shadowRoot?.querySelector<E>(selector) as E;
/**
 * The dot of the key "prompt.yes" is a dash in the id of its field.
 */
const field = (editor: HTMLElement, locale = "no") =>
	find<HTMLTextAreaElement>(editor, `#textarea-${locale}-prompt-yes`);
const lineOf = (area: HTMLElement) => area.parentElement?.textContent ?? "";
const posted = () =>
	server.requests
		.filter(({ method }) => method === "POST")
		.map(({ body }) => body);
const loads = () =>
	server.requests.filter(({ url }) => url.includes("/strings")).length;

test("what somebody types survives a colleague's save and an import", async () => {
	const editor = await open();
	await expectAccessible(editor);
	expect(editor.langs).toEqual(["de", "en", "no"]);
	expect(field(editor, "de")).toBeNull();
	const own = field(editor);
	expect([own.placeholder, own.className]).toEqual(["Ja", "empty"]);

	await userEvent.type(own, "Jau");
	tell("translation", { translation: saved({}) });
	await frames();
	// It must be the very same element, not merely an equal one: a new one would lose the focus
	// and the caret.
	expect(field(editor)).toBe(own);
	expect([own.value, own.className]).toEqual(["Jau", ""]);
	expect(lineOf(own)).toContain("ada has saved “Ja!” meanwhile.");
	await expectAccessible(editor);

	stored.push(saved({}));
	tell("translations:imported", { count: 2 });
	// One load came with opening, one with the colleague's save and one with the import.
	await expect.poll(loads).toBe(3);
	await frames();
	expect([field(editor), own.value]).toEqual([own, "Jau"]);

	// Who has changed nothing in the end sees what is stored by now.
	await userEvent.keyboard("{Backspace}{Backspace}{Backspace}");
	await userEvent.tab();
	await frames();
	expect(own.value).toBe("Ja!");
	expect(posted()).toEqual([]);

	// It was drawn since the last key, and is saved all the same.
	await userEvent.type(own, "?");
	// News about another text forces a drawing between the last key and the moment the field is
	// left.
	tell("translation", { translation: saved({ id: 2, locale: "en" }) });
	await frames();
	await userEvent.tab();
	expect(posted()).toEqual([
		{ locale: "no", key: "prompt.yes", value: "Ja!?" },
	]);
});

test("whoever types where a colleague has saved is told first, and decides whose text stays", async () => {
	const editor = await open();
	const own = field(editor);
	const isTold = () => lineOf(own).includes("meanwhile");
	await userEvent.type(own, "Jau");
	tell("translation", { translation: saved({}) });
	await expect.poll(isTold).toBe(true);
	// Escape gives up the typed text for the colleague's; leaving the field, as further down,
	// saves one's own over it.
	await userEvent.keyboard("{Escape}");
	await frames();
	expect([own.value, isTold()]).toEqual(["Ja!", false]);
	expect(lineOf(own)).toContain("09:30 2nd Dec");
	expect(lineOf(own)).toContain("by ada");

	await userEvent.fill(own, "Jau");
	tell("translation", { translation: saved({ value: "Jo" }) });
	await expect.poll(isTold).toBe(true);
	// The notice has to come before anything is sent, so that the choice is still open.
	expect(posted()).toEqual([]);
	await userEvent.tab();
	await expect.poll(() => own.className).toBe("saved");
	expect([own.value, isTold()]).toEqual(["Jau", false]);
	expect(posted()).toHaveLength(1);

	await userEvent.fill(own, "Joda");
	tell("translation", { translation: saved({ value: "" }) });
	await expect
		.poll(() => lineOf(own))
		.toContain("ada has emptied this text meanwhile.");
});

test("a text that could not be saved stays, and goes out again when its field is left", async () => {
	const editor = await open();
	const own = field(editor);
	save = () => Response.json({ error: "user.not_allowed" }, { status: 403 });
	await userEvent.type(own, "Jo");
	await userEvent.tab();
	const toast = await vi.waitUntil(() =>
		document.querySelector("kv-notification"),
	);
	expect(toast.textContent).toBe("user.not_allowed");
	// After the refusal the text still counts as unsaved, and "empty" tells that nothing is stored
	// for it yet.
	expect([own.value, own.className]).toEqual(["Jo", "saving empty"]);

	save = ({ body }) => ({ translation: saved(body as Fields) });
	// Nothing is typed here: passing through the field is enough to send the same text again,
	// hence two equal requests below.
	own.focus();
	await userEvent.tab();
	await expect.poll(() => own.className).toBe("saved");
	expect(posted()).toEqual(
		Array(2).fill({ locale: "no", key: "prompt.yes", value: "Jo" }),
	);

	// The answer is lost, but everybody hears of the save.
	save = async () => {
		await frames();
		// This is how fetch fails when no answer arrives, though the server may have stored the
		// text.
		throw new TypeError("Failed to fetch");
	};
	await userEvent.fill(own, "Ja da");
	await userEvent.tab();
	await expect.poll(() => own.className).toContain("saving");
	// The news carries the very text that is waiting, so it settles the save. Leaving the field
	// again sends nothing: two requests for "Jo" and one for "Ja da" make three.
	tell("translation", { translation: saved({ value: "Ja da" }) });
	await expect.poll(() => own.className).toBe("saved");
	own.focus();
	await userEvent.tab();
	expect(posted()).toHaveLength(3);

	// Refused at once after a save, it doesn't look saved.
	save = () => Response.json({ error: "user.not_allowed" }, { status: 403 });
	await userEvent.fill(own, "Jo da");
	await userEvent.tab();
	// The class is compared as a whole, so neither "saved" from before nor "empty" may be left in
	// it.
	await expect.poll(() => own.className).toBe("saving");
});

test("what is corrected while a save is under way is stored last", async () => {
	const editor = await open();
	// Each request waits here until the test answers it, which keeps a save under way for as long
	// as needed.
	const answers: (() => void)[] = [];
	save = ({ body }) =>
		new Promise((resolve) =>
			answers.push(() => resolve({ translation: saved(body as Fields) })),
		);
	for (const text of ["Jaa", "J", "Ja da"]) {
		await userEvent.fill(field(editor), text);
		await userEvent.tab();
	}
	const values = () => posted().map((body) => (body as Fields).value);
	// Only the first text has gone out. Of the two typed since, "J" is never sent: once the answer
	// is there, the latest one follows.
	expect(values()).toEqual(["Jaa"]);
	answers.pop()?.();
	await expect.poll(values).toEqual(["Jaa", "Ja da"]);
	answers.pop()?.();
	await expect.poll(() => field(editor).className).toBe("saved");
	expect(field(editor).value).toBe("Ja da");

	await userEvent.fill(field(editor), " \n");
	await userEvent.tab();
	// A text of nothing but white space is sent as an empty one, and the field shows that before
	// the save is answered.
	expect(values().at(-1)).toBe("");
	expect(field(editor).value).toBe("");
});

test("a search waits until nobody writes in a field that it would take away", async () => {
	const editor = await open();
	// However long the first letter takes, the search finds him there.
	field(editor).focus();
	// The search is not awaited yet, so that typing and searching overlap.
	const search = editor.type('"prompt.no"');
	await userEvent.type(field(editor), "Ja, jeg");
	await search;
	await frames();
	expect(editor.keys).toHaveLength(2);
	expect(posted()).toEqual([]);
	await userEvent.click(find(editor, "#textarea-en-prompt-yes"));
	await frames();
	// The English field belongs to the same key and would vanish too, so moving there does not let
	// the search through.
	expect(editor.keys).toHaveLength(2);
	await userEvent.click(find(editor, "input[type=search]"));
	await expect.poll(() => editor.keys).toEqual(["prompt.no"]);
	expect(posted()).toHaveLength(1);
});

test("however much is saved, one load of all texts is under way and one waits", async () => {
	await open();
	const before = loads();
	const answers: (() => void)[] = [];
	strings = () =>
		new Promise((resolve) => answers.push(() => resolve({ no: widgets })));
	for (const value of ["a", "b", "c", "d", "e"]) {
		tell("translation", { translation: saved({ value }) });
		await frames();
	}
	// The first save starts a load; the other four share the one that waits, which makes two in
	// all instead of five.
	expect(loads() - before).toBe(1);
	answers.pop()?.();
	await expect.poll(() => loads() - before).toBe(2);
	answers.pop()?.();
	// A few more frames give a third load the chance to show up, which would fail the next line.
	await frames(4);
	expect(loads() - before).toBe(2);
});

test("a key is made only where there is none", async () => {
	const editor = await open();
	const offer = async (query: string) => {
		// Setting the query and drawing directly skips the search, as the offer depends on the
		// query alone.
		editor.query = query;
		editor.render();
		await frames();
		return find(editor, ".create")?.textContent;
	};
	// Nothing is offered for a key that exists, bare or in quotes, for one with a space, for the
	// mere beginning of other keys, or for one that ends in a dot.
	for (const query of [
		"prompt.yes",
		'"prompt.yes"',
		"a. b",
		"prompt",
		"prompt.",
	])
		expect(await offer(query)).toBeUndefined();
	expect(await offer("form.bonus_code-title")).toBe(
		"create 'form.bonus_code-title'",
	);
	find(editor, ".create").click();
	await frames();
	expect(editor.keys).toEqual(["form.bonus_code-title"]);
	// The suggested text is made from what follows the dot, with underscore and dash turned into
	// spaces.
	expect(find(editor, "kv-clipboard").textContent).toBe("Bonus code title");
	expect(find(editor, ".create")).toBeNull();
	expect(find(editor, ".count").textContent).toBe("1 of 3 keys");

	editor.query = "";
	await editor.save("no", "prompt.no", "Nei");
	editor.langs = ["no"];
	editor.filter(true);
	// The key just saved in Norwegian drops out. "prompt.yes" stays although the strings hold "Ja"
	// for it, since no Norwegian translation of it has been saved.
	expect(editor.keys).toEqual(["prompt.yes", "form.bonus_code-title"]);
});
