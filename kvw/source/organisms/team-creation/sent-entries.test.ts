/*
 * Checks which sent entry `repeatedEntry` finds after different outcomes: on the same page, after
 * a reload and in another tab. A reload is played by importing the modules afresh, which empties
 * what they hold in memory, while the stores and the configuration stay the same objects. Clearing
 * `tabStore` makes another tab. Both stores are emptied before each test, so no entry is left over
 * from the last one.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import type { Tournament } from "../../models/tournament";
import * as configuration from "../../services/config";
import * as storage from "../../services/storage";

const { config } = configuration;
const { localStore, tabStore } = storage;
const tournament = { id: 4 } as Tournament;
/**
 * The user's id stands in the middle one of three parts divided by dots.
 */
const anna = `.${btoa(JSON.stringify({ id: 9 }))}.`;

// They outlast a page, so each one gets the same.
vi.doMock("../../services/config", () => configuration);
vi.doMock("../../services/storage", () => storage);

/** The modules of a page that has just been loaded. */
async function load() {
	vi.resetModules();
	return {
		...(await import("../../lib/model/intentions")),
		...(await import("./sent-entries")),
	};
}

type Page = Awaited<ReturnType<typeof load>>;
let page: Page;

// Real timers come back here because the last test leaves fake ones behind. The page is loaded
// last, when stores and token are set.
beforeEach(async () => {
	localStore.clear();
	tabStore.clear();
	config.token = anna;
	vi.useRealTimers();
	page = await load();
});

/** What becomes of an entry. */
const outcomes = {
	"is on its way": () => new Promise(() => {}),
	"got no answer": () => {
		const error = new TypeError("Failed to fetch");
		// The error has to go through `bring` of the current page's modules before it is rejected;
		// the expected pairs need `sendEntry` to mark this entry as "lost".
		new page.Intention("POST fantasy_teams").bring(error);
		return Promise.reject(error);
	},
	"was entered, which its user doesn't know": () => Promise.resolve({}),
	"was refused": () => Promise.reject(new Error("tournament.full")),
};

async function send(outcome: keyof typeof outcomes, { sendEntry } = page) {
	const entry = { uuid: "first", players: "a b" };
	const sending = sendEntry(tournament, entry, outcomes[outcome]);
	// An entry on its way never settles, so the race lets the test go on. The timeout then gives a
	// settled one time to be marked.
	await Promise.race([sending.catch(() => {}), Promise.resolve()]);
	await new Promise((resolve) => setTimeout(resolve));
}

const isRepeated = (players: string, { id } = tournament) =>
	page.repeatedEntry({ id } as Tournament, players)?.uuid === "first";
const repeated = () => [isRepeated("a b"), isRepeated("c d")];

// Each pair tells of the same and of other players. On its way, other players are another entry
// here; after a reload nobody awaits the answer, so they repeat it; another tab has another id, so
// they don't.
test.each<[keyof typeof outcomes, boolean[][]]>([
	[
		"is on its way",
		[
			[true, false],
			[true, true],
			[true, false],
		],
	],
	[
		"got no answer",
		[
			[true, true],
			[true, true],
			[true, true],
		],
	],
	[
		"was entered, which its user doesn't know",
		[
			[true, true],
			[true, true],
			[true, false],
		],
	],
	[
		"was refused",
		[
			[false, false],
			[false, false],
			[false, false],
		],
	],
])(
	"after an entry that %s, the same and other players repeat it, here, after a reload and in another tab: %j",
	async (outcome, expected) => {
		await send(outcome);
		const found = [repeated()];
		page = await load();
		found.push(repeated());
		tabStore.clear();
		found.push(repeated());
		expect(found).toEqual(expected);
	},
);

test("an entry that was made isn't forgotten when its repetition is refused", async () => {
	await send("was entered, which its user doesn't know");
	// `sendEntry` looks up the former state before it marks the entry as on its way, and so can
	// put "entered" back.
	await send("was refused");
	expect(isRepeated("a b")).toBe(true);
});

test("what another tab has told of is repeated by a page without an answer, until it gets one", async () => {
	await send("got no answer");
	const other = await load();
	await send("was entered, which its user doesn't know", other);
	other.forgetEntry("first");
	expect(other.repeatedEntry(tournament, "a b")).toBeUndefined();
	expect(repeated()).toEqual([true, true]);
	page.forgetEntry("first");
	expect(repeated()).toEqual([false, false]);
});

test("an entry without an answer is remembered for its user, its tournament and, after a reload, an hour", async () => {
	await send("got no answer");
	page = await load();
	expect(isRepeated("a b", { id: 5 } as Tournament)).toBe(false);
	config.token = `.${btoa(JSON.stringify({ id: 10 }))}.`;
	expect(isRepeated("a b")).toBe(false);
	config.token = anna;
	expect(isRepeated("a b")).toBe(true);
	// 61 minutes later, one more than the hour.
	vi.useFakeTimers({ now: Date.now() + 61 * 60 * 1000 });
	expect(isRepeated("a b")).toBe(false);
});
