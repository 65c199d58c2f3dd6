import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { Intention } from "../../lib/model/intentions";
import type { Tournament } from "../../models/tournament";
import { config } from "../../services/config";
import { localStore, tabStore } from "../../services/storage";
import { leaveEntry, repeatedEntry, sendEntry } from "./sent-entries";

const tournament = { id: 4 } as Tournament;
const anna = `.${btoa(JSON.stringify({ id: 9 }))}.`;

beforeEach(() => {
	localStore.clear();
	tabStore.clear();
	config.token = anna;
	vi.useRealTimers();
});

/** What becomes of an entry. */
const outcomes = {
	"is on its way": () => new Promise(() => {}),
	"got no answer": () => {
		const error = new TypeError("Failed to fetch");
		new Intention("POST fantasy_teams").bring(error);
		return Promise.reject(error);
	},
	"was entered, and its page loaded afresh": () => Promise.resolve({}),
	"was entered when its user had left": async () => {
		setTimeout(() => leaveEntry("first"));
	},
	"was refused": () => Promise.reject(new Error("tournament.full")),
};

async function send(outcome: keyof typeof outcomes): Promise<void> {
	const entry = { uuid: "first", players: "a b" };
	const sending = sendEntry(tournament, entry, outcomes[outcome]);
	await Promise.race([sending.catch(() => {}), Promise.resolve()]);
	await new Promise((resolve) => setTimeout(resolve));
}

const isRepeated = (players: string, { id } = tournament) =>
	repeatedEntry({ id } as Tournament, players)?.uuid === "first";

test.each<[keyof typeof outcomes, boolean[]]>([
	["is on its way", [true, false, true, false]],
	["got no answer", [true, true, true, true]],
	["was entered, and its page loaded afresh", [true, true, false, false]],
	["was entered when its user had left", [true, false, false, false]],
	["was refused", [false, false, false, false]],
])(
	"after an entry that %s, the same and other players repeat it, here and in another tab: %j",
	async (outcome, expected) => {
		await send(outcome);
		const here = [isRepeated("a b"), isRepeated("c d")];
		tabStore.clear();
		expect([...here, isRepeated("a b"), isRepeated("c d")]).toEqual(expected);
	},
);

test("an entry that was made isn't forgotten when its repetition is refused", async () => {
	await send("was entered, and its page loaded afresh");
	await send("was refused");
	expect(isRepeated("a b")).toBe(true);
});

test("an entry without an answer is remembered for its user, its tournament and an hour", async () => {
	await send("got no answer");
	expect(isRepeated("a b", { id: 5 } as Tournament)).toBe(false);
	config.token = `.${btoa(JSON.stringify({ id: 10 }))}.`;
	expect(isRepeated("a b")).toBe(false);
	config.token = anna;
	expect(isRepeated("a b")).toBe(true);
	vi.useFakeTimers({ now: Date.now() + 61 * 60 * 1000 });
	expect(isRepeated("a b")).toBe(false);
});
