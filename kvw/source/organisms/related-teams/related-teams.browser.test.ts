/*
 * Opens the offer in a real dialog over a stubbed server and follows it until it closes. `edited`
 * makes an entry with two transfers behind it, `sibling` makes the other entries, and `hold` keeps
 * an answer back so that a check can fall between request and reply. Tracker, request log and
 * document are shared, so they are cleared before each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import tournament_labels from "../../../../sandbox/texts/en/tournament_labels.json";
import { e } from "../../lib/e";
import { server } from "../../lib/model/testing";
import { frames, useTexts } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import { FantasyPlayer } from "../../models/fantasy-player";
import { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import type { Gameweek } from "../../models/gameweek";
import { GameweekTransfer } from "../../models/gameweek-transfer";
import { WildcardActivation } from "../../models/wildcard-activation";
import { modal } from "../../services/overlays/modal";
import {
	initTracking,
	params,
	resetTracking,
	trackTransfers,
} from "../../services/track-transfers";
import type { RelatedTeams } from "./related-teams";
import "./related-teams";

beforeEach(async () => {
	server.requests = [];
	resetTracking();
	initTracking();
	// A toast left over would be found by the next `querySelector` in place of the new one.
	for (const dialog of document.querySelectorAll("kv-modal, kv-notification"))
		dialog.remove();
	await useTexts({
		tournament_labels,
		failure: { unknown: "Something went wrong." },
		related_teams: {
			apply: "Apply {count}",
			submitting: "Applying",
			changed: "Changed",
			not_changed: "Not changed: {reason}",
		},
	});
});

/** An entry that has sold two players since the round before, and its transfers. */
function edited() {
	const gameweek = entry();
	const sold = [pick(gameweek), pick(gameweek)];
	const { id } = FantasyPlayerCollection.create({ id: gameweek.id + 500_000 });
	gameweek.previousCollectionId = id;
	// The round before gets copies of the sold players. Their ids are shifted to stand beside the
	// originals, which then leave the current line-up.
	for (const player of sold) {
		const { realPlayerId, realTeamId, position } = player;
		const captaincy = "non_captain";
		const benchPosition = "field";
		FantasyPlayer.create({
			id: player.id + 500_000,
			fantasyPlayerCollectionId: id,
			...{ realPlayerId, realTeamId, position, captaincy, benchPosition },
		});
		player.remove();
	}
	const bought = [pick(gameweek), pick(gameweek)];
	const transfers = [
		[sold[0]?.realPlayerId, bought[1]?.realPlayerId],
		[sold[1]?.realPlayerId, bought[0]?.realPlayerId],
	];
	return { gameweek, transfers };
}

/** Another entry's round, as it comes from the server: without the round in which the entry began. */
function sibling(name: string): Gameweek {
	const gameweek = entry({ name });
	gameweek.initialRound = undefined;
	// Marks the entry as having a line-up before this round, from which its first round is then
	// worked out.
	gameweek.previousCollectionId = 1;
	return gameweek;
}

const answer = (gameweeks: Gameweek[]) => ({
	gameweeks: gameweeks.map(({ id }) => ({ id })),
	fantasyTeams: gameweeks.map(({ fantasyTeamId: id }) => ({ id })),
});

/** Has the server wait with its answer until it is given. */
function hold(): (reply: object) => void {
	// The promise calls its executor at once, so the real resolver has replaced this function
	// before it is returned.
	let answerWith: (reply: object) => void = () => {};
	const reply = new Promise<object>((resolve) => {
		answerWith = resolve;
	});
	server.reply = () => reply;
	return answerWith;
}

function open(gameweek: Gameweek) {
	const offer = e("kv-related-teams", { gameweek }) as RelatedTeams;
	const empty = vi.fn();
	// Has to listen before the dialog opens, because attaching the element already fires the event
	// once.
	offer.addEventListener("empty-related-teams", empty);
	const dialog = modal(offer);
	// Turns either ending into a word, so that a rejected dialog can be compared like a finished
	// one.
	const outcome = dialog.then(
		() => "done",
		({ message }: Error) => message,
	);
	const all = (selector: string) => [
		...(offer.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	return { all, dialog, empty, offer, outcome };
}

test("the chosen entries get all changes since the round before", async () => {
	const { gameweek, transfers } = edited();
	const siblings = ["First", "Second", "Third"].map(sibling) as [
		Gameweek,
		Gameweek,
		Gameweek,
	];
	const [first, second, third] = siblings;
	WildcardActivation.create({ id: 1, gameweekId: second.id });
	// The third one has bought the first newcomer before.
	GameweekTransfer.create({ id: 1, gameweekId: third.id });
	FantasyPlayer.create({
		fantasyPlayerCollectionId: third.fantasyPlayerCollectionId,
		realPlayerId: transfers[0]?.[1],
	});
	server.reply = () => answer(siblings);
	const { all, offer, outcome } = open(gameweek);
	await vi.waitUntil(() => all("kv-row").length);
	expect(all("kv-row .headline").map((name) => name.textContent)).toEqual([
		"First",
		"Second",
		"Third",
	]);
	// The first entry has two transfers open, and the second plays a wildcard. The third owns one
	// newcomer, so only one is open, but the transfer it made before counts too and the cost is 4
	// again.
	expect(all("kv-row .penalty").map((cell) => cell.textContent)).toEqual([
		"4",
		"0",
		"4",
	]);
	expect(all(".negative, .free").map(({ classList }) => classList[1])).toEqual([
		"negative",
		"free",
		"negative",
	]);

	const apply = () => all(".apply")[0] as HTMLElement;
	expect(apply().hasAttribute("disabled")).toBe(true);
	// Chooses the first, third and second, then drops the first again: two remain, the third
	// before the second, as the request shows later.
	for (const index of [0, 2, 1, 0]) all("kv-toggle")[index]?.click();
	await frames();
	expect(apply().textContent).toBe("Apply 2");

	const refuse = hold();
	// From here on only attempts to apply are counted; the second click below must add none.
	server.requests = [];
	apply().click();
	apply().click();
	await frames();
	expect(apply().textContent).toBe("Applying");
	// Nothing is left out of what is on its way, or taken back from it.
	for (const lock of all("kv-toggle, .nothanks")) lock.click();
	// The refusal contains spaces, so it is shown as it stands and not looked up as the key of a
	// text.
	refuse(Response.json({ error: "Too late for Third" }, { status: 422 }));
	const toast = await vi.waitUntil(() =>
		document.querySelector("kv-notification"),
	);
	expect(toast.textContent).toBe("Too late for Third");
	await frames();
	expect(apply().textContent).toBe("Apply 2");

	server.reply = () => ({});
	const succeeded = vi.fn();
	offer.addEventListener("success:update_siblings", succeeded);
	apply().click();
	expect(await outcome).toBe("done");
	expect(succeeded).toHaveBeenCalledOnce();
	const toasts = [...document.querySelectorAll("kv-notification")];
	expect(toasts.at(-1)?.textContent).toBe("Changed");
	// One was refused and one accepted; another from the double click would make three.
	expect(server.requests).toHaveLength(2);
	expect(server.requests[1]).toMatchObject({
		method: "PATCH",
		url: `http://game.test/gameweeks/${gameweek.id}/update_siblings`,
		body: {
			gameweek: { id: gameweek.id },
			gameweeks: [third.id, second.id],
			transfers,
			internal: {},
		},
	});
	// Its round is 2 and it has a line-up before it, so its first round becomes 2 - 1 = 1.
	expect(first.initialRound).toBe(1);
});

// The event comes once on attaching, before anything has loaded. It comes again only where entries
// arrive without their rounds, since the second comparison isn't started without entries.
test.each<[string, () => object, number]>([
	["there are no other entries", () => answer([]), 1],
	["their rounds are missing", () => ({ fantasyTeams: [{ id: 3 }] }), 2],
	["they can't be loaded", () => new Response("", { status: 500 }), 1],
])("it closes by itself when %s", async (_when, reply, times) => {
	vi.spyOn(console, "error").mockImplementation(() => {});
	server.reply = reply as never;
	const { empty, outcome } = open(edited().gameweek);
	expect(await outcome).toBe("empty");
	expect(empty).toHaveBeenCalledTimes(times);
});

test("in an entry's first round the changes are those of the builder", async () => {
	const gameweek = entry();
	const [before, now] = [pick(gameweek), pick(gameweek)];
	// Without a line-up before this round the tracker isn't started anew, so what is set here has
	// to come through untouched.
	initTracking([before]);
	trackTransfers([now]);
	const other = sibling("Other");
	server.reply = () => answer([other]);
	const { all, outcome } = open(gameweek);
	await vi.waitUntil(() => all("kv-row").length);
	expect(params().transfers).toEqual([[before.realPlayerId, now.realPlayerId]]);
	all(".nothanks")[0]?.click();
	expect(await outcome).toBe("closed");
});

test("an answer that comes after it was closed leaves the tracker to others", async () => {
	const reply = hold();
	const { dialog, offer, outcome } = open(edited().gameweek);
	await frames();
	dialog.close();
	await outcome;
	// The dialog is gone, so the element's own load event has to tell when the answer has arrived.
	const loaded = new Promise((resolve) =>
		offer.addEventListener("load", resolve),
	);
	reply(answer([sibling("Other")]));
	await loaded;
	await frames();
	// A comparison would have found the two transfers of `edited`.
	expect(params().transfers).toEqual([]);
});

test.each<[string, object, string]>([
	["was done", {}, "Changed"],
	[
		"was refused",
		Response.json({ error: "Too late for it" }, { status: 422 }),
		"Not changed: Too late for it",
	],
])(
	"whoever closes it meanwhile hears that it %s",
	async (_what, reply, text) => {
		vi.spyOn(console, "warn").mockImplementation(() => {});
		const other = sibling("Other");
		server.reply = () => answer([other]);
		const { all, dialog, outcome } = open(edited().gameweek);
		await vi.waitUntil(() => all("kv-row").length);
		all("kv-toggle")[0]?.click();
		await frames();
		const end = hold();
		all(".apply")[0]?.click();
		// Closes the dialog directly, since its own button does nothing while the changes are on
		// their way.
		dialog.close();
		await outcome;
		end(reply);
		const toast = await vi.waitUntil(() =>
			document.querySelector("kv-notification"),
		);
		// With the dialog gone a refusal is introduced by "Not changed"; while it is open the
		// reason stands alone.
		expect(toast.textContent).toBe(text);
	},
);

test("as long as it loads there is a way out", async () => {
	hold();
	const { all, outcome } = open(edited().gameweek);
	await vi.waitUntil(() => all("kv-loader").length);
	all(".nothanks")[0]?.click();
	expect(await outcome).toBe("closed");
});
