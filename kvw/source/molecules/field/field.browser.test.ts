/*
 * Checks the field in a real browser: what it draws for a line-up, what it asks of its host on
 * taps, how drags change the picks, and how entries are loaded, refused and tried again. `lineUp`
 * makes the models, and the element finds the same objects by the ids in its attributes, so a test
 * can change a model and look at the field afterwards. `server.reply` plays the network and is
 * replaced where a test needs a certain answer. Drawing is deferred, hence the waits for
 * `frames()` or `vi.waitFor` before the shadow root is read.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import type { GameType } from "../../../../kelvane-rules";
import field from "../../../../sandbox/texts/en/field.json";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { lineUp, member } from "../../lib/testing/line-up";
import {
	type FantasyPlayer,
	FantasyTeam,
	type Gameweek,
	GameweekSubstitution,
} from "../../models";
import "../../services/drag-and-drop";
import emitter from "../../services/emitter";
import { invalidate } from "../../services/load-team";
import type { Player } from "../player/player";
import type { Field } from "./field";
import "./field";

beforeAll(() => useTexts({ field, sport_rules }));
beforeEach(async () => {
	// The field cancels drags on devices, so the drag tests need a wide viewport; the tablet test
	// narrows it and relies on this line to restore it for the next one.
	await page.viewport(1280, 900);
	invalidate();
	server.requests = [];
	server.reply = () => ({});
});

/** A field on which a line-up is built. */
const build = (
	{ fantasyPlayerCollection, id, tournament }: Gameweek,
	context = "edit",
) =>
	place<Field>(
		`<kv-field context="${context}" tournament="${tournament?.id}" gameweek="${id}" fantasy-player-collection="${fantasyPlayerCollection?.id}"></kv-field>`,
	);

/**
 * Looks only into the field's own shadow root. What is inside a card has to be sought in that
 * card's `shadowRoot`.
 */
const all = <E extends Element = HTMLElement>(
	field: Field,
	selector: string,
) => [...(field.shadowRoot?.querySelectorAll<E>(selector) ?? [])];

/**
 * Compares by identity, so the very object of the line-up is needed. The cast hides the undefined
 * that comes back when nobody's card matches.
 */
const cardOf = (field: Field, player?: FantasyPlayer) =>
	all<Player>(field, "kv-player").find(
		(card) => card.player === player,
	) as Player;

const heard = (target: EventTarget, name: string) => {
	const listener = vi.fn();
	target.addEventListener(name, listener);
	return listener;
};

test("a football field shows who is there, who must come and who may", async () => {
	const gameweek = lineUp("football", { picks: 4, substitutes: 1 });
	const field = await build(gameweek);
	// Each position gives three numbers: cards, empty places that must be filled, and empty places
	// that may be.
	const places = () =>
		["goalkeeper", "defender", "midfielder", "forward"].map((position) => [
			all(field, `.${position} kv-player`).length,
			all(field, `.${position} .place:not(.optional)`).length,
			all(field, `.${position} .optional`).length,
		]);
	// Four picks are a goalkeeper and three defenders. The defenders' minimum is met, so 3 + 0 + 2
	// leaves two optional places, while midfield still needs two and the attack one.
	expect(places()).toEqual([
		[1, 0, 0],
		[3, 0, 2],
		[0, 2, 3],
		[0, 1, 2],
	]);
	await expectAccessible(field);

	// Who sits on the bench takes one of the places.
	gameweek.fantasyPlayerCollection?.add(member(gameweek, "defender"), "sub1");
	field.render();
	await frames();
	// The defender on the bench uses up one optional place of his position, although only three
	// defenders stand on the field.
	expect(places()[1]).toEqual([3, 0, 1]);
	expect(all(field, ".bench-place kv-player")).toHaveLength(1);
	for (const position of [
		"midfielder",
		"midfielder",
		"midfielder",
		"midfielder",
		"midfielder",
		"forward",
		"forward",
	] as const)
		gameweek.fantasyPlayerCollection?.add(member(gameweek, position));
	field.render();
	await frames();
	// Five midfielders and two forwards bring the field to 1 + 3 + 5 + 2 = 11, so the optional
	// third forward and the remaining defender's place vanish too.
	expect(all(field, ".place")).toEqual([]);
});

test("only what has changed is drawn again", async () => {
	const gameweek = lineUp("football", {
		captains: 2,
		substitutes: 1,
		picks: 11,
	});
	const field = await build(gameweek);
	const cards = all<Player>(field, "kv-player");
	const drawn = cards.map((card) => vi.spyOn(card, "callTemplate"));
	// `splice(0)` empties the record of calls while counting it, so each call of `counts` tells
	// only what was drawn since the one before.
	const counts = () => drawn.map((spy) => spy.mock.calls.splice(0).length);
	const lineUpOf = gameweek.fantasyPlayerCollection;
	lineUpOf?.add(member(gameweek, "forward"));
	field.render();
	await frames();
	expect(all(field, "kv-player")).toHaveLength(12);
	// The spies sit on the cards that were there before the newcomer, and none of those may be
	// drawn again for his sake.
	expect(counts()).toEqual(cards.map(() => 0));

	// Somebody without a sign is made captain, so exactly two cards have a reason to change: his
	// own and that of the captain he relieves. Each may be drawn once.
	const [first, ...others] = cards.filter((card) => !card.captainSign);
	if (lineUpOf) lineUpOf.captain = first?.player;
	await frames();
	expect(counts().filter(Boolean)).toEqual([1, 1]);
	expect(others.length).toBeGreaterThan(0);
});

test("the empty marks offer the captaincy that is free, and go with the last one", async () => {
	const gameweek = lineUp("football", { captains: 2, picks: 3 });
	const field = await build(gameweek);
	const lineUpOf = gameweek.fantasyPlayerCollection;
	if (lineUpOf) lineUpOf.captain = lineUpOf.viceCaptain = undefined;
	/** What the marks of those say who have no captaincy, as far as they can be seen. */
	const signs = async () => {
		field.render();
		await frames();
		const marks = all<Player>(field, "kv-player").flatMap((card) => [
			...(card.shadowRoot?.querySelectorAll(".non_captain") ?? []),
		]);
		// The letters come from the style sheet as generated content, which is no text in the DOM.
		// The computed value keeps its quotation marks, hence `'"C"'` in the expectations.
		return marks
			.filter((mark) => getComputedStyle(mark).display !== "none")
			.map((mark) => getComputedStyle(mark, "::before").content);
	};
	// All three cards offer the captaincy first. Once it is taken the two others offer the
	// vice-captaincy, and when both are given no mark is left to see.
	expect(await signs()).toEqual(['"C"', '"C"', '"C"']);
	const [first, second] = lineUpOf?.fantasyPlayers ?? [];
	if (lineUpOf) lineUpOf.captain = first;
	expect(await signs()).toEqual(['"VC"', '"VC"']);
	if (lineUpOf) lineUpOf.viceCaptain = second;
	expect(await signs()).toEqual([]);
});

test.each<[GameType, string, string | undefined]>([
	["football", "sub1", "defender"],
	["football", "sub_goalkeeper", "goalkeeper"],
	["basket", "sub1", "forward_small"],
	["cc_ski", "sub1", "men"],
	["curling", "sub1", "male_lead"],
	["cricket", "sub1", "batman"],
])(
	"%s: a tap on the empty place %s asks for %s",
	async (gameType, slot, position) => {
		// Without picks every bench place is empty, and the goalkeeper's substitute gets the place
		// `sub_goalkeeper` apart from `sub1`.
		const gameweek = lineUp(gameType, {
			picks: 0,
			substitutes: 1,
			goalkeeperSubstitutes: 1,
		});
		const field = await build(gameweek);
		const asked = heard(field, "open:sidemenu");
		const [mark] = all(field, `.${slot} .place`);
		// The place is used once by keyboard and once by click, and both ways must ask for the
		// same, so two events are expected.
		mark?.focus();
		await userEvent.keyboard("{Enter}");
		all(field, `.${slot} .kvs-field_placeholder`)[0]?.click();
		expect(asked).toHaveBeenCalledTimes(2);
		for (const [event] of asked.mock.calls)
			expect(event).toMatchObject({ position, benchPosition: slot });
	},
);

test("riders without positions stand in places of their own", async () => {
	const gameweek = lineUp("cycling_vm", { picks: 2, maxPlayersPerTeam: 5 });
	const field = await build(gameweek);
	// The limit of five players makes five places. Two riders fill the first ones, which leaves
	// the three empty places counted at the end.
	expect(field.positions).toHaveLength(5);
	expect(all(field, ".freestyle_1 kv-player")).toHaveLength(1);
	const asked = heard(field, "open:sidemenu");
	all(field, ".freestyle_4 .place")[0]?.click();
	// `freestyle_4` names only the place. It must not reach the host as a position, because the
	// riders have none.
	expect(asked.mock.lastCall?.[0]).toMatchObject({ position: undefined });
	expect(all(field, ".place")).toHaveLength(3);
});

test("a card asks for what can be done with its player, unless he can only be looked at", async () => {
	const gameweek = lineUp("football");
	const [, player] = gameweek.fantasyPlayers ?? [];
	for (const [context, count] of [
		["edit", 1],
		["composed", 1],
		["show", 0],
	] as const) {
		// In the context "show" the field loads the entry by itself. An answer that never comes
		// keeps the line-up built here on the field.
		server.reply = () => new Promise(() => {});
		const field = await build(gameweek, context);
		const tapped = heard(field, "tap:fantasy-player");
		cardOf(field, player).click();
		expect(tapped).toHaveBeenCalledTimes(count);
		if (count)
			expect(tapped.mock.lastCall?.[0]).toMatchObject({
				fantasyPlayer: player,
				gameweek,
			});
	}
});

// --- drags -----------------------------------------------------------------------------------

const middle = (element: Element) => {
	// The rectangle is relative to the viewport, as are `clientX` and `clientY`, so no scroll
	// offset is added.
	const { height, left, top, width } = element.getBoundingClientRect();
	return {
		clientX: left + width / 2,
		clientY: top + height / 2,
		bubbles: true,
		cancelable: true,
	};
};

/** Drags an element onto another one; `fields` are what its own listeners put on the drag. */
function drag(source: Element, target: Element, fields: object = {}): void {
	// The fields are added while `kv-drag` is being dispatched, as a row's own listener would do
	// it. With `once` a second drag of the same element does not inherit them.
	source.addEventListener(
		"kv-drag",
		(event) =>
			Object.assign((event as Event & { dragging: object }).dragging, fields),
		{ once: true },
	);
	// Only the press goes to the source. Move and release are dispatched on the body, so nothing
	// but their coordinates points to the target, which must therefore lie within the viewport.
	source.dispatchEvent(new MouseEvent("mousedown", middle(source)));
	for (const name of ["mousemove", "mouseup"])
		document.body.dispatchEvent(new MouseEvent(name, middle(target)));
}

/** A row of the pick list. */
function row(): HTMLElement {
	const element = document.createElement("div");
	// Fixed at the bottom with a size of its own, the row can be pressed without shifting the
	// field's layout.
	element.style.cssText = "position:fixed;bottom:0;width:20px;height:20px";
	document.querySelector("main")?.append(element);
	return element;
}

test("a card changes places with the one it is dropped on, and the place keeps its captaincy", async () => {
	const gameweek = lineUp("football", { captains: 2, substitutes: 2 });
	const lineUpOf = gameweek.fantasyPlayerCollection;
	const field = await build(gameweek);
	const changed = heard(field, "changed:fantasy-players");
	const captain = gameweek.captain as FantasyPlayer;
	const substitute = field.playerAtSlot("sub1") as FantasyPlayer;
	// The ids are noted before the drag because a swap exchanges the real players between the two
	// records. The records themselves keep their place and captaincy, so `captain` afterwards
	// holds the former substitute.
	const [before, newcomer] = [captain.realPlayerId, substitute.realPlayerId];
	drag(cardOf(field, captain), cardOf(field, substitute));
	await frames();
	expect([
		lineUpOf?.captain?.realPlayerId,
		field.playerAtSlot("sub1")?.realPlayerId,
	]).toEqual([newcomer, before]);
	expect(changed).toHaveBeenCalledTimes(1);
	const [bench] = all<Player>(field, ".sub1 kv-player");
	expect(bench?.shadowRoot?.querySelector(".name")?.textContent).toBe(
		substitute.realPlayer?.fullName,
	);

	// Put down on the grass again he stays as he is, and a goalkeeper's place takes nobody else.
	drag(cardOf(field, captain), all(field, ".goalkeeper")[0] as Element);
	// The drop lands on the field itself, where he already stands, so nothing is added. The change
	// is still announced, which makes the second event, and the 11 + 2 players remain.
	expect(lineUpOf?.captain).toBe(captain);
	expect(changed).toHaveBeenCalledTimes(2);
	expect(lineUpOf?.fantasyPlayers).toHaveLength(13);
});

test("the goalkeeper's bench place takes goalkeepers alone", async () => {
	const gameweek = lineUp("football", {
		picks: 5,
		substitutes: 1,
		goalkeeperSubstitutes: 1,
	});
	const field = await build(gameweek);
	// The line-up begins with its goalkeeper, followed by a defender.
	const [keeper, defender] = gameweek.fantasyPlayers ?? [];
	const slot = all(
		field,
		".sub_goalkeeper .kvs-field_placeholder",
	)[0] as Element;
	drag(cardOf(field, defender), slot);
	// The refused drop also ends at the place and does not go on to the field below it, so the
	// defender stays where he was.
	expect(defender?.benchPosition).toBe("field");
	expect(field.playerAtSlot("sub_goalkeeper")).toBeUndefined();
	drag(cardOf(field, keeper), slot);
	expect(field.playerAtSlot("sub_goalkeeper")?.realPlayerId).toBe(
		keeper?.realPlayerId,
	);
});

test("a row replaces the player it is dropped on, if the rules let its player come", async () => {
	const gameweek = lineUp("football", { captains: 1, maxPlayersPerTeam: 2 });
	const lineUpOf = gameweek.fantasyPlayerCollection;
	const field = await build(gameweek);
	const captain = gameweek.captain as FantasyPlayer;
	const [{ realTeam } = {}] = gameweek.fantasyPlayers ?? [];
	// The newcomer is from the club of the first player, which is what the limit of two turns
	// down. With the limit gone the same drop succeeds, unless the row is marked as disabled.
	const realTeamMembership = member(gameweek, "defender", realTeam);
	drag(row(), cardOf(field, captain), { realTeamMembership });
	expect(lineUpOf?.captain).toBe(captain);

	Object.assign(lineUpOf as object, { maxPlayersPerTeam: null });
	drag(row(), cardOf(field, captain), { realTeamMembership, isDisabled: true });
	expect(lineUpOf?.captain).toBe(captain);
	drag(row(), cardOf(field, captain), { realTeamMembership });
	expect(lineUpOf?.contains(realTeamMembership)?.benchPosition).toBe("field");
	// Other than in a swap, the captain's record leaves the line-up here, and the captaincy goes
	// with it instead of passing to the newcomer. One out and one in keeps the number at 11.
	expect(lineUpOf?.captain).toBeUndefined();
	expect(lineUpOf?.fantasyPlayers).toHaveLength(11);
});

test("cards stay where they are on a tablet", async () => {
	await page.viewport(1000, 900);
	const gameweek = lineUp("football", { substitutes: 1 });
	const field = await build(gameweek);
	const [, defender] = gameweek.fantasyPlayers ?? [];
	const substitute = field.playerAtSlot("sub1") as FantasyPlayer;
	// The real player's id is compared, since a swap would leave the record itself in place.
	const before = defender?.realPlayerId;
	drag(cardOf(field, defender), cardOf(field, substitute));
	expect(defender?.realPlayerId).toBe(before);
});

// --- entries ---------------------------------------------------------------------------------

test("an entry is loaded, and the latest wish is shown", async () => {
	const [one, two] = [
		lineUp("football", { picks: 2 }),
		lineUp("football", { picks: 5 }),
	];
	const team = FantasyTeam.create({ id: 4711 });
	// Ids are enough in the answer, because the models they belong to already exist.
	const answer = ({ fantasyPlayerCollection, gameweek, id }: Gameweek) => ({
		fantasyTeam: { id: 4711 },
		gameweek: { id, gameweek },
		fantasyPlayerCollection: { id: fantasyPlayerCollection?.id },
	});
	// Each request leaves its resolver here, so the test decides when and in which order they are
	// answered.
	const replies: ((data: object) => void)[] = [];
	server.reply = ({ url }) =>
		url.includes("fantasy_teams")
			? new Promise((resolve) => replies.push(resolve))
			: {};
	const field = await place<Field>(
		`<kv-field team="${team.id}" tournament="${one.tournament?.id}" round="1"></kv-field>`,
	);
	expect(all(field, ".loading")[0]?.textContent).toBe("Loading the team…");
	field.round = 2;
	await frames();
	expect(replies).toHaveLength(2);
	// The second request is answered first. When the answer for round 1 arrives late, `latest`
	// drops it and the five players of round 2 stay.
	replies[1]?.(answer(two));
	await vi.waitFor(() => expect(all(field, "kv-player")).toHaveLength(5));
	replies[0]?.(answer(one));
	await frames(4);
	expect(all(field, "kv-player")).toHaveLength(5);
	expect(all(field, ".loading, .place")).toEqual([]);

	emitter.emit("socket:reload");
	await vi.waitFor(() => expect(replies).toHaveLength(3));
	replies[2]?.(answer(one));
	await vi.waitFor(() => expect(all(field, "kv-player")).toHaveLength(2));

	// The old line-up is cleared as soon as the team changes. The fourth request stays unanswered,
	// so no card may be seen under the new team's name.
	field.team = FantasyTeam.create({ id: 4710 });
	await frames(3);
	expect(replies).toHaveLength(4);
	expect(all(field, "kv-player")).toEqual([]);
});

test.each([
	[4712, "gameweeks.no_peeking", undefined, "No peeking yet"],
	[4713, "no", "invalid_share_token", "private"],
])(
	"team %i, refused with %s, says why",
	async (team, message, reason, text) => {
		const { tournament } = lineUp("football", { picks: 0 });
		// The first case is recognised by its message and the second by its reason, which marks
		// the tournament as private.
		server.reply = () => Response.json({ message, reason }, { status: 403 });
		const field = await place<Field>(
			`<kv-field team="${team}" tournament="${tournament?.id}"></kv-field>`,
		);
		const panel = () => all(field, "kv-no-peeking")[0]?.shadowRoot;
		await vi.waitFor(() => expect(panel()?.textContent).toContain(text));
		expect(all(field, ".bench, .area")).toEqual([]);
		server.reply = () => ({});
		// An empty answer is enough to take the panel away, as any load that succeeds resets the
		// refusal.
		field.load(true);
		await vi.waitFor(() => expect(panel()).toBeUndefined());
	},
);

/**
 * `fetch` rejects with a TypeError when no connection is made, whereas a status of 500 is an
 * ordinary response. Both must end in the same offer to try again.
 */
const unreached = () => Promise.reject(new TypeError("Failed to fetch"));
const broken = () => Response.json({ message: "oops" }, { status: 500 });

test.each([
	["no connection", 4714, unreached],
	["a broken server", 4715, broken],
])("with %s it can be tried again", async (_, team, reply) => {
	const gameweek = lineUp("football", { picks: 1 });
	server.reply = reply;
	const field = await place<Field>(
		`<kv-field team="${team}" tournament="${gameweek.tournament?.id}"></kv-field>`,
	);
	await vi.waitFor(() => expect(all(field, ".failure")).toHaveLength(1));
	const { fantasyPlayerCollection, id } = gameweek;
	server.reply = () => ({
		fantasyTeam: { id: team },
		gameweek: { id },
		fantasyPlayerCollection: { id: fantasyPlayerCollection?.id },
	});
	all(field, ".failure kv-button")[0]?.click();
	await vi.waitFor(() => expect(all(field, "kv-player")).toHaveLength(1));

	// News that don't come leave what is there.
	server.reply = reply;
	emitter.emit("socket:reload");
	// Nothing visible changes when the reload fails, so there is nothing to wait for but some
	// frames in which the failure can arrive.
	await frames(6);
	expect(all(field, "kv-player")).toHaveLength(1);
});

test("who has come in stands on the field, and who went out in his place", async () => {
	const gameweek = lineUp("football", { substitutes: 1 });
	server.reply = () => new Promise(() => {});
	const field = await build(gameweek, "show");
	const inPlayer = field.playerAtSlot("sub1") as FantasyPlayer;
	const outPlayer = gameweek.fantasyPlayers?.find(
		({ position }) => position === "forward",
	) as FantasyPlayer;
	// The two players keep their own bench positions. The field reads the substitution and
	// exchanges them only in what `playerAtSlot` and `playersFor` return.
	GameweekSubstitution.create({
		gameweekId: gameweek.id,
		inPlayerId: inPlayer.id,
		outPlayerId: outPlayer.id,
	});
	field.render();
	await frames();
	expect(field.playerAtSlot("sub1")).toBe(outPlayer);
	expect(field.playersFor(inPlayer.position ?? "")).toContain(inPlayer);
	expect(field.playersFor("forward")).not.toContain(outPlayer);
	expect(all(field, "kv-substitutions")).toHaveLength(1);
});

test("an invitation names its tournament", async () => {
	const { tournament } = lineUp("football", { picks: 0 });
	const field = await place<Field>(`<kv-field context="edit"></kv-field>`);
	// A token has three parts joined by dots, and the middle one is JSON in base64. Its `sub`
	// carries the tournament's id as a string.
	field.token = `head.${btoa(JSON.stringify({ sub: String(tournament?.id) }))}.end`;
	await frames();
	expect(field.tournament).toBe(tournament);
	field.token = "nonsense";
	await frames();
	// A token that yields no `sub` leaves the tournament as it was.
	expect(field.tournament).toBe(tournament);
});

test("a picture of the field is sent with its size", async () => {
	const field = await build(lineUp("football", { picks: 1 }));
	await field.syncTeamPlayImage(FantasyTeam.create({ id: 77 }));
	const { body, headers } =
		server.requests.find(({ url }) => url.endsWith("/attachments/fpc")) ?? {};
	const { fpc, kelvaneId, size } = body as Record<string, string | number>;
	const picture = Object.assign(new Image(), { src: fpc });
	await picture.decode();
	expect([kelvaneId, picture.width]).toEqual([77, field.clientWidth]);
	// The picture is a data URL, so its bytes follow the comma in base64. A difference of up to
	// two bytes passes, as much as the padding at the end can stand for.
	const bytes = atob(String(fpc).split(",")[1] ?? "").length;
	expect(Math.abs(Number(size) - bytes)).toBeLessThan(3);
	expect(headers?.get("X-Size")).toBe(String(size));
});
