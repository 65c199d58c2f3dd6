/*
 * Browser tests of the tool that shows, round by round, the counts for a match and offers to move
 * it, take it out or call off its games. The faked server holds each request about a match in
 * `waiting` until the test calls `give`, so a test decides when and in which order answers arrive.
 * `open` sends the first request, so an answer can only be given after it. `lines` and `buttons`
 * then read what is drawn.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import manipulate_fixtures from "../../../../sandbox/texts/en/manipulate_fixtures.json";
import { type Sent, server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { match as makeMatch } from "../../lib/testing/match";
import type { ManipulateFixtures } from "./manipulate-fixtures";
import "./manipulate-fixtures";

beforeAll(() => useTexts({ manipulate_fixtures }));

const match = makeMatch("football", { teams: ["A", "B"], gameweek: 12 });
const other = makeMatch("football", { teams: ["C", "D"], gameweek: 12 });

/**
 * A row reads round, multi, single, standalone. Called without rows, it makes an answer that lists
 * no round.
 */
const counts = (...rows: number[][]) => ({
	collectionCounts: rows.map(([round, multi, single, standalone]) => ({
		round,
		multi,
		single,
		standalone,
	})),
});
/**
 * Round 10 has 2, 1 and 3 and gets four buttons in all. Round 12, the match's own gameweek, has
 * only 4 single ones and gets none.
 */
const moved = counts([10, 2, 1, 3], [12, 0, 4, 0]);

/** Answers about matches wait here until the test gives them. */
let waiting: { sent: Sent; give: (answer: object) => void }[];

beforeEach(() => {
	waiting = [];
	server.requests = [];
	// Other requests are answered at once with an empty object, so they never count in `waiting`.
	server.reply = (sent) =>
		sent.url.includes("real_matches/")
			? new Promise((give) => waiting.push({ sent, give }))
			: {};
});

const open = () =>
	place<ManipulateFixtures>(
		`<kv-manipulate-fixtures match="${match}"></kv-manipulate-fixtures>`,
	);

/**
 * `place` is an index into `waiting` here, 0 being the oldest request, and hides the imported
 * function of that name. The request is returned so that a test can check what was sent.
 */
async function give(answer: object, place = 0) {
	const [request] = waiting.splice(place, 1);
	request?.give(answer);
	// The tool handles the answer in later tasks, so the test waits 20 ms for that before it waits
	// for the drawing.
	await new Promise((resolve) => setTimeout(resolve, 20));
	await frames();
	return request?.sent;
}

const lines = (tool: ManipulateFixtures) =>
	[...(tool.shadowRoot?.querySelectorAll(".round > *") ?? [])].map((line) =>
		[...line.childNodes].map(({ textContent }) => textContent).join(" | "),
	);
const buttons = (tool: ManipulateFixtures) => [
	...(tool.shadowRoot?.querySelectorAll<HTMLElement>(".round kv-button") ?? []),
];

test("what can be done depends on where the match stands, and is done at once", async () => {
	const tool = await open();
	expect(buttons(tool)).toEqual([]);
	await give(moved);
	expect(lines(tool)).toEqual([
		"Round 10",
		"Several rounds | 2 | Move to round 12 | Take the match out",
		"One round | 1 | Take the match out",
		"This match alone | 3 | Call off the games",
		"Round 12",
		"One round | 4",
	]);
	// Both presses come before the next drawing, and only the first may send anything.
	buttons(tool)[0]?.click();
	buttons(tool)[1]?.click();
	await frames();
	expect(waiting).toHaveLength(1);
	// The reply to the action itself carries the new counts. Here they are empty, so the notice
	// replaces the rows without another request.
	expect(await give(counts())).toMatchObject({
		method: "POST",
		url: `http://game.test/real_matches/${match}/shift`,
		body: { from: 10, to: 12, type: "multi" },
	});
	expect(tool.shadowRoot?.textContent).toContain("No tournament plays this");
});

test("the second half of a double click presses nothing that has moved up", async () => {
	const tool = await open();
	// The row of several rounds has two buttons and the row below it one. Once the second button
	// has been used and its row is gone, the lower row moves up towards the pointer.
	await give(counts([10, 1, 1, 0]));
	const [, remove] = buttons(tool);
	const { height, left, top, width } = (
		remove as HTMLElement
	).getBoundingClientRect();
	remove?.click();
	await frames();
	await give(counts([10, 0, 1, 0]));
	const [next] = buttons(tool);
	const box = (next as HTMLElement).getBoundingClientRect();
	// The pointer rests where the first press was, or where the next button is by now.
	const pressed = () =>
		[
			[left + width / 2, top + height / 2],
			[box.left + box.width / 2, box.top + box.height / 2],
		].some(([x = 0, y = 0]) =>
			tool.shadowRoot?.elementFromPoint(x, y)?.closest("kv-button"),
		);
	// Right after the change no button can be hit at either point; the poll then waits until one
	// can be again.
	expect(pressed()).toBe(false);
	await expect.poll(pressed).toBe(true);
});

test("one match is never shown with another's rows", async () => {
	const tool = await open();
	await give(moved);
	// This action is still waiting when the match changes, so its reply is first in the queue and
	// the second match's rows come after it.
	buttons(tool)[0]?.click();
	tool.match = other;
	await frames();
	expect(buttons(tool)).toEqual([]);
	// The action on the first match ends before the second one's rows are there.
	await give(moved);
	expect(buttons(tool)).toEqual([]);
	await give(counts([11, 0, 1, 0]));
	expect(lines(tool)).toEqual([
		"Round 11",
		"One round | 1 | Take the match out",
	]);

	// Seen before, and asked for again.
	tool.match = match;
	// Rows seen earlier aren't brought back from memory: there are no buttons until the new answer
	// is given.
	await frames();
	expect(buttons(tool)).toEqual([]);
	await give(counts([9, 0, 0, 1]));
	expect(lines(tool)[0]).toBe("Round 9");

	// Its button is there until the page is drawn again.
	tool.match = other;
	// The press hits a button of the old match after `match` has changed. Only the new match's GET
	// is waiting afterwards, so no action was sent.
	buttons(tool)[0]?.click();
	await frames();
	expect(waiting.map(({ sent }) => sent.method)).toEqual(["GET"]);
});

test("a failed action says so, and the rows are asked for anew", async () => {
	const tool = await open();
	await give(moved);
	buttons(tool)[0]?.click();
	await frames();
	// A reply with status 403 makes the action fail.
	await give(Response.json({ error: "user.not_allowed" }, { status: 403 }));
	const toast = await vi.waitUntil(() =>
		document.querySelector("kv-notification"),
	);
	// The notification hangs in the document, not in the tool, so the test takes it away itself.
	toast.remove();
	// After the failure the old rows are gone, and the next answer given is for the new request.
	expect(buttons(tool)).toEqual([]);
	await give(moved);
	expect(buttons(tool)).toHaveLength(4);
	// The button pressed before the failure can be used again.
	expect(buttons(tool)[0]?.hasAttribute("disabled")).toBe(false);
});
