/*
 * Places a real kv-edit-tournament in the browser and checks what it asks of the server, what it
 * sends and what it then shows. A few variables steer the fake server: each reply reads them when
 * the request comes in, so a test can change the server's mind after the editor has been placed.
 * Most tests follow one path: show() places the editor, a helper clicks or answers a question,
 * toast() waits for the outcome, and the request log tells what was really sent. The log and the
 * variables are shared between tests and set back before each one.
 */
import "../../lib/model/testing";
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page } from "vitest/browser";
import create_tournament from "../../../../sandbox/texts/en/create_tournament.json";
import participants from "../../../../sandbox/texts/en/participants.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { tournament as makeTournament } from "../../lib/testing/tournament";
import type { Tournament } from "../../models/tournament";
import type { Prompt } from "../../molecules/prompt/prompt";
import type { EditTournament } from "./edit-tournament";
import "./edit-tournament";

// The tests find fields and buttons by their English labels, so the texts have to be there before
// the first editor is drawn.
beforeAll(() =>
	useTexts({
		create_tournament,
		participants,
		currency: { amount: "₹{amount}" },
	}),
);

/**
 * The ids match the userId of the two entries in the reply below: one entry belongs to each of
 * these users.
 */
const ada = { id: 9, name: "Ada", role: "admin" };
const marcus = { id: 3, name: "Marcus", role: "user" };

/** What the server says of who asks, how many entries there are, and whether it refuses changes. */
let answer: { user?: object; total: number };
let refusal: object | undefined;
/** Whether somebody else has deleted the tournament. */
let isGone = false;

beforeEach(() => {
	answer = { user: ada, total: 2 };
	refusal = undefined;
	isGone = false;
	server.requests = [];
});

/**
 * The fields given override the defaults, among them a guarantee of 100, which is the least that
 * can be entered afterwards.
 */
const show = async (fields: object = {}) => {
	const tournament = makeTournament({
		name: "Sunday Sixes",
		fantasyTeamsCount: 2,
		guaranteedPrizePool: true,
		guaranteedPrizePoolAmount: 100,
		...fields,
	});
	// Tournament 7 gets the entries 70 and 71, so the entries of different tournaments don't share
	// ids.
	const id = tournament.id * 10;
	server.reply = ({ method }) => {
		// Comes before the refusal and holds for reads too: once the tournament is gone, loading
		// it again fails as well.
		if (isGone)
			return Response.json({ error: "tournament.not_found" }, { status: 404 });
		// Reads are still answered while changes are refused, so the editor can load and keep its
		// content.
		if (method !== "GET" && refusal)
			return Response.json(refusal, { status: 422 });
		if (method !== "GET") return { tournament: { id: tournament.id } };
		return {
			tournament: { id: tournament.id },
			fantasyTeams: [
				{ id, name: "marcus", userId: 3, tournamentId: tournament.id },
				{ id: id + 1, name: "ada", userId: 9, tournamentId: tournament.id },
			],
			users: [marcus, ada],
			...answer,
		};
	};
	const editor = await place<EditTournament>(
		`<kv-edit-tournament tournament="${tournament}" financial="₹"></kv-edit-tournament>`,
	);
	await expect.element(page.getByLabelText("Name")).toBeVisible();
	return { editor, tournament };
};

/**
 * Empties the whole log, writes included. A poll with it therefore uses up what it has seen: a try
 * that doesn't match throws its requests away.
 */
const reads = () =>
	server.requests
		.splice(0)
		.filter(({ method }) => method === "GET")
		.map(({ url }) => url.split("?")[1]);
/**
 * Leaves the log as it is, so it can be asked repeatedly and counts every change since the log was
 * last emptied.
 */
const writes = () => server.requests.filter(({ method }) => method !== "GET");

const nameField = () => page.getByLabelText("Name");
const button = (name: string) => page.getByRole("button", { name });
/** What the one toast says, which it then takes away. */
async function toast(): Promise<string | null> {
	const notification = await vi.waitUntil(() =>
		document.querySelector("kv-notification"),
	);
	// Otherwise the next call would find this toast again instead of waiting for a new one. The
	// text can still be read from the removed element.
	notification.remove();
	return notification.textContent;
}

async function say(how: "submit" | "cancel") {
	const question = await vi.waitUntil(() =>
		document.querySelector<Prompt>("kv-modal kv-prompt"),
	);
	await frames();
	question[how]();
	// A later question is looked up by the same selector, so this one must have left the document
	// first.
	await vi.waitUntil(() => !question.isConnected);
}

test("searching asks once, a second after the last key, and leaves what is typed", async () => {
	const { tournament } = await show();
	expect(reads()).toEqual(["page=0&per_page=100"]);
	await nameField().fill("Monday Sixes");

	// Faked only after the editor is in place, and only the two functions with which the search
	// waits.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	const search = page.getByRole("searchbox");
	// The second text comes 999 ms after the first and starts the wait anew. After another 999 ms,
	// 1998 in all, nothing has been asked; one more millisecond completes the second for "marcus".
	for (const text of ["mar", "marcus"]) {
		await search.fill(text);
		vi.advanceTimersByTime(999);
	}
	expect(reads()).toEqual([]);
	vi.advanceTimersByTime(1);
	await expect.poll(reads).toEqual(["page=0&per_page=100&search=marcus"]);
	// An empty search leaves the parameter out altogether.
	await search.fill("");
	vi.advanceTimersByTime(1000);
	await expect.poll(reads).toEqual(["page=0&per_page=100"]);
	await expect.element(nameField()).toHaveValue("Monday Sixes");
	expect(tournament.name).toBe("Sunday Sixes");
});

test("other screens see a change once it is saved, and a refused one stays typed", async () => {
	const { editor, tournament } = await show({ pinnedAt: "2027-01-12" });
	await expectAccessible(editor);
	await nameField().fill("Monday Sixes");
	await page.getByLabelText("Pinned from").fill("");
	const guarantee = page.getByLabelText("Guaranteed prizes");
	// The guarantee is 100, so 99 blocks saving and 150 is accepted.
	await guarantee.fill("99");
	await expect.element(button("Save")).toHaveAttribute("aria-disabled", "true");
	await guarantee.fill("150");

	refusal = { error: "tournament.over", message: "tournament.over" };
	await button("Save").click();
	await toast();
	await expect.element(nameField()).toHaveValue("Monday Sixes");
	expect(tournament.name).toBe("Sunday Sixes");

	refusal = undefined;
	await button("Save").click();
	expect(await toast()).toBe("The tournament is saved.");
	// The first write is the refused one; the second is the one that went through.
	const [, { body, url } = {}] = writes();
	expect(url).toBe(`http://game.test/tournaments/${tournament}`);
	// All else is left to whoever has changed it meanwhile.
	expect(Reflect.get(body as object, "tournament")).toEqual({
		id: tournament.id,
		name: "Monday Sixes",
		pinnedAt: null,
		guaranteedPrizePoolAmount: 150,
	});
	// The toast appears before save() clears the draft, hence the poll.
	await expect.poll(() => editor.draft).toEqual({});

	await page.getByLabelText("Pinned from").fill("2027-01-14");
	await button("Save").click();
	await toast();
	// The day is read as local midnight, and the expectation is computed the same way, so it holds
	// in every time zone.
	expect(writes().at(-1)?.body).toMatchObject({
		tournament: { pinnedAt: new Date("2027-01-14T00:00").toISOString() },
	});
});

test("a double click saves once", async () => {
	await show();
	await nameField().fill("Monday Sixes");
	// The first click has its answer before the second.
	await button("Save").dblClick({ delay: 100 });
	await toast();
	await frames();
	expect(writes()).toHaveLength(1);
});

// The administrator gets name, pinned day, guarantee, entries per user, short prizes and two
// toggles: 7. The maker gets name and guarantee: 2. The pinned day is missing because the
// tournament has a user, the rest because he is no administrator.
test.each([
	["an administrator", ada, {}, 7],
	["whoever made it", marcus, { userId: 3 }, 2],
])("%s changes what is his to change", async (_, user, fields, count) => {
	answer.user = user;
	const { editor } = await show({ prizes: ["A shirt"], ...fields });
	const all = editor.shadowRoot?.querySelectorAll(
		".settings :is(input, kv-toggle)",
	);
	expect(all).toHaveLength(count);
});

test("an entry is taken out once, and only if that is meant", async () => {
	const { editor, tournament } = await show();
	// Ada asks, and her own entry has no such button; only that of Marcus does.
	expect(button("Take out").elements()).toHaveLength(1);
	const [team] = editor.fantasyTeams;
	await button("Take out").click();
	await say("cancel");
	expect(writes()).toEqual([]);

	await button("Take out").click();
	// The question counts as part of the action under way, so this second action is turned away
	// without a question or a request.
	editor.destroy();
	await say("submit");
	expect(await toast()).toContain("The team is out");
	expect(writes()).toMatchObject([
		{ method: "DELETE", url: `http://game.test/fantasy_teams/${team}` },
	]);
	expect(button("Take out").elements()).toHaveLength(0);
	expect(tournament.fantasyTeamsCount).toBe(1);
});

test("a deletion that is refused says so, and the tournament stays", async () => {
	const { editor, tournament } = await show();
	const gone = vi.fn();
	editor.addEventListener("edit-tournament:destroy", gone);
	refusal = { error: "tournament.closed" };
	await button("Delete the tournament").click();
	await say("submit");
	await toast();
	expect(gone).not.toHaveBeenCalled();
	// The class is imported as a type only, so its list of records is reached through the
	// instance.
	expect((tournament.constructor as typeof Tournament).all).toContain(
		tournament,
	);

	refusal = undefined;
	await button("Delete the tournament").click();
	await say("submit");
	expect(await toast()).toBe("The tournament is deleted.");
	expect(gone).toHaveBeenCalledOnce();
});

test("what somebody else has deleted is no longer offered", async () => {
	await show();
	// The deletion now gets a 404, which makes the editor load again; that load fails too and puts
	// the alert in place of the content.
	isGone = true;
	await button("Take out").click();
	await say("submit");
	await toast();
	await expect.element(page.getByRole("alert")).toBeVisible();
	expect(button("Take out").elements()).toHaveLength(0);
});

test("a tournament that was called off says so, and pays nobody back again", async () => {
	const { editor } = await show({ status: "cancelled" });
	const status = editor.shadowRoot?.querySelector("kv-tournament-status");
	expect(status?.shadowRoot?.textContent).toContain("cancelled");
	expect(button("Take out").elements()).toHaveLength(0);
	expect(button("Delete the tournament").elements()).toHaveLength(0);
});

test("pages of a hundred are turned, and another tournament begins anew", async () => {
	answer.total = 250;
	const { editor } = await show();
	const pager = editor.shadowRoot?.querySelector("kv-pagination");
	// 250 entries at 100 a page make three pages, numbered 0 to 2.
	expect(pager?.totalPages).toBe(3);
	// Drops the first load, so that the poll below sees only the turned page.
	reads();
	pager?.changePage(2);
	await expect.poll(reads).toEqual(["page=2&per_page=100"]);
	editor.enter({ name: "Typed" });

	editor.tournament = makeTournament({ name: "Another" });
	await frames(3);
	expect(reads()).toEqual(["page=0&per_page=100"]);
	expect(editor.draft).toEqual({});
});
