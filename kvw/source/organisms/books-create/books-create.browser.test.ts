/*
 * Drives the form for a new book inside a dialog, as an operator would, and checks what reaches
 * the stubbed server and what is held back. Statements are set through the editor element itself,
 * while prices, handicaps and saving go through the page's controls. One book passes from a price
 * refused in the browser, over a refusal by the server, to storage; another is held back by its
 * handicaps until they have been shown. Both tests count the POST requests in `server.requests`,
 * which they share.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import assertion_create from "../../../../sandbox/texts/en/assertion_create.json";
import assertions_create from "../../../../sandbox/texts/en/assertions_create.json";
import book from "../../../../sandbox/texts/en/book.json";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, useTexts } from "../../lib/testing";
import { match as makeMatch } from "../../lib/testing/match";
import { Odds } from "../../models/odds";
import { modal } from "../../services/overlays/modal";
import "./books-create";

const match = makeMatch("football", { teams: ["Wexham", "Fjord"] });

beforeAll(() => useTexts({ assertion_create, assertions_create, book }));

test("a book is sent with the prices of the statements that are left, and once", async () => {
	let isReady = false;
	// A GET is answered with an empty list of seasons. A save gets a 422 until `isReady` is set,
	// so that one form meets a refusal and then a success.
	server.reply = ({ method }) => {
		if (method === "GET") return { seasons: [] };
		return isReady
			? { book: { id: 970 }, odds: [{ id: 971, bookId: 970 }] }
			: Response.json({ message: "book.invalid" }, { status: 422 });
	};
	const form = e("kv-books-create", { sport: "football" });
	const dialog = modal(form, { header: "Advanced" });
	await frames(4);
	const editor = form.shadowRoot?.querySelector("kv-assertions-create");
	if (!editor?.group || !editor.lastAssertion) throw new Error("No editor");
	editor.set(editor.group, { game: "match", event: "goals" });
	// The match is given to the first statement only. The body expected below has its id on the
	// other team's line as well.
	editor.set(editor.lastAssertion, {
		realMatch: match,
		realTeam: match.teams[0],
	});
	// This second statement gets no team. It is the one removed further down.
	editor.addAssertion();
	const third = editor.addAssertion();
	editor.set(third, { realTeam: match.teams[1] });
	editor.set(editor.addAssertion(), { draw: true });
	await frames(4);
	const save = page.getByRole("button", { name: "Save" });
	const posts = () => server.requests.filter(({ method }) => method === "POST");
	const expectToast = async (text: string) => {
		const toast = () => document.querySelector("kv-notification");
		await vi.waitFor(() => expect(toast()?.textContent).toBe(text));
		toast()?.remove();
	};
	// Nobody could win anything at a price of 0.
	await save.click();
	const fault = () => form.shadowRoot?.querySelector(".fault")?.textContent;
	await expect.poll(fault).toBe(book.invalid_odds);
	expect(posts()).toEqual([]);

	const prices = page.getByLabelText("Odds", { exact: true });
	// The prices go to the four statements in order, so 9 belongs to the second. Once that is
	// removed, 1.85, 2.1 and 3 are left.
	for (const [index, price] of ["1.85", "9", "2.1", "3"].entries())
		await prices.nth(index).fill(price);
	await page.getByRole("button", { name: "Remove" }).nth(1).click();
	await frames(4);
	await expectAccessible(form);

	await save.click();
	await expectToast(assertion_create.book.invalid);

	isReady = true;
	// `isSaving` is set before the first wait, so the second click returns early. The refused save
	// and this one make two posts.
	await save.dblClick();
	await expect.poll(() => dialog.isConnected).toBe(false);
	expect(posts()).toHaveLength(2);
	expect(posts()[1]?.body).toMatchObject({
		book: {
			game: "match",
			event: "goals",
			odds: [
				...match.teams.map(({ id }, index) => ({
					realMatchId: match.id,
					realTeamId: id,
					odds: [1.85, 2.1][index],
				})),
				{ draw: true, odds: 3 },
			],
		},
	});
	// No odds with a negative id may be left, neither those of the removed statement nor those
	// that were sent.
	expect(Odds.all.filter(({ id }) => id < 0)).toEqual([]);
});

test("a handicap is sold as it is typed; one that has become another is shown first", async () => {
	server.reply = ({ method }) =>
		method === "GET" ? { seasons: [] } : { book: { id: 980 } };
	// The test before has left its posts here, and the list is compared as a whole below.
	server.requests = [];
	const form = e("kv-books-create", { sport: "football" });
	const dialog = modal(form, { header: "Advanced" });
	await frames(4);
	const editor = form.shadowRoot?.querySelector("kv-assertions-create");
	if (!editor?.group || !editor.lastAssertion) throw new Error("No editor");
	editor.set(editor.group, { game: "duel", event: "goals" });
	const [realTeam, other] = match.teams;
	editor.set(editor.lastAssertion, { realMatch: match, realTeam });
	editor.set(editor.addAssertion(), { realTeam: other });
	await frames(4);
	const lines = page.getByLabelText("Handicap", { exact: true });
	const prices = page.getByLabelText("Odds", { exact: true });
	for (const [index, line] of ["-1", "1"].entries()) {
		await prices.nth(index).fill("1.9");
		await lines.nth(index).fill(line);
	}
	const save = page.getByRole("button", { name: "Save" });
	await save.click();
	const fault = () => form.shadowRoot?.querySelector(".fault")?.textContent;
	// They read -1.5 and 0.5, on which both can lose.
	await expect.poll(fault).toBe(`${book.moved_line} ${book.handicap_validate}`);
	// A typed 2 reads 1.5, the counterpart of -1.5, so only the note about the moved line remains.
	await lines.nth(1).fill("2");
	await save.click();
	await expect.poll(fault).toBe(book.moved_line);
	await expect.element(lines.nth(0)).toHaveValue(-1.5);
	await expect.element(lines.nth(1)).toHaveValue(1.5);
	const posts = () => server.requests.filter(({ method }) => method === "POST");
	expect(posts()).toEqual([]);

	// The save before has emptied `moved`, and nothing was typed since, so this one goes through.
	await save.click();
	await expect.poll(() => dialog.isConnected).toBe(false);
	// What is sent are the typed -1 and 2, not the -1.5 and 1.5 in the fields.
	expect(posts().map(({ body }) => body)).toMatchObject([
		{ book: { game: "duel", odds: [{ value: -1 }, { value: 2 }] } },
	]);
});
