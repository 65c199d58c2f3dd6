/*
 * Checks how a line-up takes, places, moves and swaps players, what it says of its status and
 * captaincy, and whether it survives the way through its share token. The tests build their
 * collections with `lineUp`, which allows no bench and no captains unless told to, and fill them
 * with made-up candidates. The numbers of those candidates come from one shared counter, so
 * numbers written into an expectation depend on the order in which the candidates were made.
 */
import "../lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import { formations, type GameType } from "../../../kelvane-rules";
import { onRecordsChanged } from "../lib/model";
import { Token } from "../lib/token";
import { FantasyPlayer } from "./fantasy-player";
import {
	type Candidate,
	FantasyPlayerCollection,
} from "./fantasy-player-collection";
import { positionsOf } from "./formation";

let nextPlayer = 0;
beforeEach(() => {
	// The counter is raised before it is used, so the first candidate of a test is 101. Without a
	// given club, player and club share that number; with club 7, only the player takes it.
	// Starting anew for each test keeps written numbers such as 101 to 105 in the token test
	// right, whichever tests ran before.
	nextPlayer = 100;
});

/**
 * The dash stands for no position: it serves sports that have none, and callers that put a full
 * position name over it.
 */
const positions: Record<string, string | undefined> = {
	g: "goalkeeper",
	d: "defender",
	m: "midfielder",
	f: "forward",
	"-": undefined,
};

/** A player of a club of his own, unless one is given. */
const candidate = (letter: string, realTeamId = ++nextPlayer): Candidate => ({
	realPlayerId: realTeamId === nextPlayer ? nextPlayer : ++nextPlayer,
	realTeamId,
	position: positions[letter],
});

/**
 * The terms are spread last, so they win over the zeros. A test that needs a bench or a captain
 * has to ask for it.
 */
const lineUp = (terms: object = {}) =>
	FantasyPlayerCollection.create({
		gameType: "football",
		substitutes: 0,
		goalkeeperSubstitutes: 0,
		captains: 0,
		...terms,
	});

/** Adds players by the first letters of their positions; gives the places they got. */
const fill = (collection: FantasyPlayerCollection, letters: string) =>
	[...letters].map(
		(letter) => collection.add(candidate(letter))?.benchPosition,
	);

/**
 * The form in which `fill` reports places: `field(2)` equals what two players on the field give.
 */
const field = (count: number) => Array<string>(count).fill("field");

// The football rows rest on eleven places on the field plus the bench. "dddddmmmm" is nine
// players, which leaves two places, one for the missing goalkeeper and one for the missing
// forward: a fifth midfielder is refused, a forward gets in. With a substitute and ten players,
// the last place on the field is kept for the goalkeeper, so the forward goes to "sub1".
test.each([
	// case, terms, players, who comes next, the place he gets, the status then
	[
		"the rest goes to the bench",
		{ substitutes: 1 },
		"gdddmmmmmff",
		"f",
		"sub1",
		"ready",
	],
	[
		"a full team takes nobody",
		{ substitutes: 1 },
		"gdddmmmmmfff",
		"d",
		undefined,
		"ready",
	],
	[
		"places are kept for missing positions",
		{},
		"dddddmmmm",
		"m",
		undefined,
		"needPlayers",
	],
	[
		"who fills the missing position comes in",
		{},
		"dddddmmmm",
		"f",
		"field",
		"needPlayers",
	],
	[
		"bench places count as places left",
		{ substitutes: 1 },
		"dddddmmmmm",
		"f",
		"sub1",
		"needPlayers",
	],
	[
		"a position is full on the field and in all",
		{ substitutes: 3 },
		"ddddd",
		"d",
		undefined,
		"needPlayers",
	],
	["one goalkeeper is enough", {}, "g", "g", undefined, "needPlayers"],
	[
		"a second goalkeeper sits on his own place",
		{ goalkeeperSubstitutes: 1 },
		"g",
		"g",
		"sub_goalkeeper",
		"needPlayers",
	],
	[
		"there is no third",
		{ goalkeeperSubstitutes: 1 },
		"gg",
		"g",
		undefined,
		"needPlayers",
	],
	[
		"in hockey a position spills over to the bench",
		{ gameType: "hockey", substitutes: 2 },
		"dd",
		"d",
		"sub1",
		"needPlayers",
	],
	[
		"free cyclists need no position",
		{ gameType: "cycling_vm" },
		"----",
		"-",
		"field",
		"ready",
	],
	[
		"no formation, no limit",
		{ gameType: "chess" },
		"ddddd",
		"d",
		"field",
		"needPlayers",
	],
])("%s", (_case, terms, players, letter, place, status) => {
	const collection = lineUp(terms);
	fill(collection, players);
	// Makes sure that the players before were all let in, so that a refusal below is about the
	// last one alone.
	expect(collection.fantasyPlayers).toHaveLength(players.length);
	expect(collection.add(candidate(letter))?.benchPosition).toBe(place);
	expect(collection.status).toBe(status);
});

/**
 * Pairs each game with no bench and with its usual bench. The set drops the second pair where the
 * usual bench is zero or not given, so no case runs twice.
 */
const games = Object.entries(formations).flatMap(([gameType, { defaults }]) =>
	[...new Set([0, defaults.substitutes ?? 0])].map((substitutes) => [
		gameType,
		substitutes,
	]),
) as [GameType, number][];

test.each(games)(
	"%s, %i substitutes: picking those who are needed, then whoever has room, makes a team",
	(gameType, substitutes) => {
		const team = lineUp({ gameType, substitutes });
		const pick = (position: string) =>
			team.add({ ...candidate("-"), position });
		const positions = positionsOf(gameType);
		// Minimums go first. If one position were filled to its limit before the others had their
		// minimum, the test would no longer follow the order that its title promises.
		for (const position of positions)
			for (let left = team.minPlayers[position] ?? 0; left > 0; left--)
				pick(position);
		// This loop ends only when the team closes the position, so each pick must really take a
		// place; a pick that was refused while the position still counts as open would repeat
		// without end.
		for (const position of positions)
			while (!team.isClosedTo(position)) pick(position);
		expect(team.status).toBe("ready");
	},
);

test("a line-up says what it lacks, one thing after the other", () => {
	const collection = lineUp({ substitutes: 1, captains: 2 });
	// One goalkeeper, five defenders and five midfielders fill the field, which leaves only the
	// bench for the forward who comes next.
	expect(fill(collection, "gdddddmmmmm")).toEqual([...field(11)]);
	expect(collection.status).toBe("needPlayers");
	fill(collection, "f");
	expect(collection.status).toBe("needCaptain");
	const [keeper, defender] = collection.fantasyPlayers;
	collection.captain = defender;
	expect(collection.status).toBe("needViceCaptain");
	collection.viceCaptain = keeper;
	// All twelve are there and both captains are named, but the only forward sits on the bench,
	// and a bench player does not fill a position on the field.
	expect(collection.status).toBe("missingPosition");
	expect(collection.missingPosition).toBe("forward");

	// What no rule lets in may still arrive from the server.
	const [, , , , midfielder] = collection.playersInPosition("midfielder");
	// Writes the position straight into the record, past the checks that `add` makes.
	Object.assign(midfielder as object, { position: "forward" });
	const [first] = collection.playersInPosition("defender");
	Object.assign(first as object, { position: "midfielder" });
	// The field now has one goalkeeper, four defenders, five midfielders and one forward.
	expect(collection.status).toBe("ready");
	for (const player of collection.playersInPosition("defender").slice(0, 1))
		player.position = "goalkeeper";
	// One more defender has become a goalkeeper, so two of them stand on the field.
	expect(collection.exceedingPosition).toBe("goalkeeper");
});

test("a place asked for wins when it is free and allowed", () => {
	const collection = lineUp({ substitutes: 2, goalkeeperSubstitutes: 1 });
	const add = (letter: string, slot: string) =>
		collection.add(candidate(letter), slot)?.benchPosition;
	expect(add("m", "sub2")).toBe("sub2");
	// "sub2" is taken by now, and "sub3" in the next line does not exist with two substitutes.
	// Either wish is dropped and the player gets an ordinary place instead of a refusal.
	expect(add("m", "sub2")).toBe("field");
	expect(add("m", "sub3")).toBe("field");
	// A goalkeeper may not sit on a common bench place, so the first goes to the field and the
	// second to the place reserved for goalkeepers.
	expect(add("g", "sub1")).toBe("field");
	expect(add("g", "sub1")).toBe("sub_goalkeeper");
});

test("a club has its limit, unless that is ignored", () => {
	const collection = lineUp({ maxPlayersPerTeam: 2 });
	// All four belong to club 7 but are different players, so only the club's limit can refuse the
	// last two.
	const members = ["d", "d", "m", "m"].map((letter) => candidate(letter, 7));
	const added = members.map((member) => Boolean(collection.add(member)));
	expect(added).toEqual([true, true, false, false]);
	expect(collection.addedRealTeams).toEqual({ 7: 2 });
	expect(
		collection.add(members[3] as Candidate, null, { ignoreTeamLimit: true }),
	).toBeDefined();
});

test("whoever is added again moves, also in a full team", () => {
	// With one player allowed per club, the move works only if the player's old entry does not
	// count against him.
	const collection = lineUp({
		substitutes: 1,
		captains: 1,
		maxPlayersPerTeam: 1,
	});
	fill(collection, "gdddmmmmmfff");
	const benched = collection.fantasyPlayers.at(-1) as FantasyPlayer;
	const midfielder = collection.playersInPosition(
		"midfielder",
	)[0] as FantasyPlayer;
	collection.captain = midfielder;

	// The bench place is taken, so he comes back to the field: as a new pick, without his captaincy.
	const moved = collection.add(midfielder, "sub1") as FantasyPlayer;
	expect(moved).not.toBe(midfielder);
	expect(moved.benchPosition).toBe("field");
	expect(collection.captain).toBeUndefined();
	expect(collection.fantasyPlayers).toHaveLength(12);
	// One and not two: the old entry was taken off the count when the new one was added.
	expect(collection.addedRealPlayers?.[moved.realPlayerId]).toBe(1);

	// Frees "sub1", so the same wish that was passed over before is now granted.
	benched.remove();
	expect(collection.add(moved, "sub1")?.benchPosition).toBe("sub1");
});

test("a refused move leaves the player where he was, with his captaincy", () => {
	const collection = lineUp({
		captains: 1,
		substitutes: 1,
		maxPlayersPerTeam: 1,
	});
	// A token may bring more players of a club than new picks could.
	const [defender] = ["d", "d"].map((letter) =>
		collection.add(candidate(letter, 7), null, { ignoreTeamLimit: true }),
	) as [FantasyPlayer, FantasyPlayer];
	collection.captain = defender;
	// Even with his own entry left aside, the other defender of club 7 already fills the limit of
	// one.
	expect(collection.add(defender, "sub1")).toBeUndefined();
	expect(collection.captain).toBe(defender);
	expect(collection.addedRealPlayers?.[defender.realPlayerId]).toBe(1);
});

test("whoever comes in for another is judged as if that one were gone", () => {
	const collection = lineUp({ captains: 1, maxPlayersPerTeam: 1 });
	fill(collection, "gdddmmmmmff");
	// The three are players 101, 102 and 103, each of his own club, in a team that is full with
	// eleven.
	const [, defender, second] = collection.fantasyPlayers;
	collection.captain = defender;
	const insteadOf = defender as FantasyPlayer;
	const from = (team?: number) => candidate("d", team);
	const isRefused = (team?: number) =>
		!collection.add(from(team), "field", { insteadOf });
	// The defender would leave, but `second` stays and his club is full. This refusal has to be
	// tried before the replacement that succeeds, since that one takes the defender out.
	expect(isRefused(second?.realTeamId)).toBe(true);
	expect(collection.captain).toBe(defender);
	// His own club has room as soon as he goes.
	expect(isRefused(defender?.realTeamId)).toBe(false);
	expect(collection.fantasyPlayers).toHaveLength(11);
	// The newcomer takes the place but does not inherit the captaincy.
	expect(collection.captain).toBeUndefined();
});

test("a tapped captaincy goes round", () => {
	const collection = lineUp({ captains: 2 });
	fill(collection, "gd");
	const [player, other] = collection.fantasyPlayers as [
		FantasyPlayer,
		FantasyPlayer,
	];
	// `captaincy` on the collection only tells which step follows the present one; the player
	// changes when the result is assigned to him.
	const tap = () => {
		player.captaincy = collection.captaincy(player.captaincy);
		return player.captaincy;
	};
	expect([tap(), tap(), tap()]).toEqual([
		"captain",
		"vice_captain",
		"non_captain",
	]);
	// With the captaincy held by another player, a tap skips that step and goes straight to
	// vice-captain.
	collection.captain = other;
	expect([tap(), tap()]).toEqual(["vice_captain", "non_captain"]);

	// With a single captain there is no vice-captain: setting one has no effect, and the round
	// shrinks to two steps. With none, a tap leaves the player as he is.
	collection.captains = 1;
	collection.viceCaptain = player;
	expect(collection.viceCaptain).toBeUndefined();
	collection.captain = null;
	expect([tap(), tap()]).toEqual(["captain", "non_captain"]);
	collection.captains = 0;
	collection.captain = player;
	expect(collection.captain).toBeUndefined();
	expect(tap()).toBe("non_captain");
});

test("places keep their captaincy when players change", () => {
	const collection = lineUp({ substitutes: 1, captains: 1 });
	fill(collection, "gdddmmmmmfff");
	const [keeper, defender] = collection.fantasyPlayers as FantasyPlayer[];
	const midfielder = collection.playersInPosition("midfielder")[0];
	const bench = collection.fantasyPlayers.at(-1) as FantasyPlayer;
	if (!keeper || !defender || !midfielder) throw new Error("no line-up");
	collection.captain = midfielder;
	// Set on the bench player alone, so that the checks below can tell whether the mark travels
	// with the player or stays with the place.
	bench.$isVolatile = true;
	// Noted beforehand, because a swap exchanges the real players between two records while the
	// records keep their places.
	const [inside, outside] = [midfielder.realPlayerId, bench.realPlayerId];

	expect(keeper.swap(defender)).toBe(keeper);
	expect(defender.swap(midfielder)).toBeUndefined();
	expect(midfielder.realPlayerId).toBe(inside);

	expect(midfielder.swap(bench)).toBe(midfielder);
	// The record of the captain now holds the former bench player, with his position and his mark;
	// the captaincy and the place on the field stayed with the record.
	expect(collection.captain).toMatchObject({
		realPlayerId: outside,
		position: "forward",
		benchPosition: "field",
		$isVolatile: true,
	});
	expect(bench).toMatchObject({ realPlayerId: inside, benchPosition: "sub1" });
	expect(bench.$isVolatile).toBeFalsy();
});

test("a swap may bring too many of a position onto the field", () => {
	const collection = lineUp({ gameType: "cricket", substitutes: 1 });
	const pick = (position: string, count: number) => {
		for (let n = 0; n < count; n++)
			collection.add({ ...candidate("-"), position });
	};
	// Twelve picks for eleven places and a bench of one: the sixth "batman" sits on the bench, so
	// five are on the field and the team is ready. Swapping a bowler for him makes six.
	pick("goalkeeper", 1);
	pick("bowler", 4);
	pick("allrounder", 1);
	pick("batman", 6);
	expect(collection.status).toBe("ready");
	const [bowler] = collection.playersInPosition("bowler");
	const bench = collection.fantasyPlayers.at(-1) as FantasyPlayer;
	bowler?.swap(bench);
	expect(collection.playersInFormation("batman")).toHaveLength(6);
	expect([collection.status, collection.exceedingPosition]).toEqual([
		"exceedingPosition",
		"batman",
	]);
});

test("the counts of picked players follow removal, once", () => {
	const collection = lineUp();
	const player = collection.add(candidate("d", 7)) as FantasyPlayer;
	collection.add(candidate("d", 7));
	player.remove();
	// The second removal must not lower the count again, or club 7 would stand at zero although
	// one of its players is left.
	player.remove();
	expect(collection.addedRealTeams).toEqual({ 7: 1 });
	expect(collection.addedRealPlayers?.[player.realPlayerId]).toBe(0);

	// A line-up that was made of another one's fields shares its counts until it counts anew.
	const edited = FantasyPlayerCollection.create({
		...collection,
		id: undefined,
	});
	FantasyPlayer.create({
		...player,
		id: undefined,
		fantasyPlayerCollection: edited,
	});
	edited.resetCounts();
	expect(edited.addedRealTeams).toEqual({ 7: 1 });
	// Emptying the line-up lowers the club's count but keeps its entry, so the result holds a zero
	// and not an empty object.
	edited.reset();
	expect(edited.fantasyPlayers).toEqual([]);
	expect(edited.addedRealTeams).toEqual({ 7: 0 });
});

// --- team token ---------------------------------------------------------------------------------

const state = (collection: FantasyPlayerCollection) =>
	atob(collection.shareToken);

test("a token holds the line-up as it was picked, and gives it back", () => {
	const members = [..."dmmmf"].map((letter) => candidate(letter));
	const terms = { substitutes: 1, captains: 2 };
	const collection = lineUp(terms);
	expect(collection.shareToken).toBe("e30=");
	// The candidates are 101 to 105 in this order. The fifth asks for the bench, and the third is
	// skipped here because he gets no special role.
	const [captain, vice, , automatic] = members.map((member, index) =>
		collection.add(member, index === 4 ? "sub1" : null),
	);
	collection.captain = captain;
	collection.viceCaptain = vice;
	if (automatic) automatic.$isVolatile = true;
	// "1" holds the player on "sub1", "c" and "vc" the two captains, and "f" the others on the
	// field. The minus before 104 carries his `$isVolatile` mark.
	const text = '{"1":105,"c":101,"vc":102,"f":[103,-104]}';
	expect(state(collection)).toBe(text);

	const copy = lineUp(terms);
	copy.buildFromToken(btoa(text), members);
	expect(state(copy)).toBe(text);
	expect(copy.fantasyPlayers.map((player) => player.benchPosition)).toEqual([
		...field(4),
		"sub1",
	]);
	// Building from the token of an empty line-up also clears the players who were there before.
	copy.buildFromToken("e30=", members);
	expect(copy.fantasyPlayers).toEqual([]);
});

test("a rebuild follows the rules, but for the club's limit and the number of captains", () => {
	const members = [..."gggddddddf"].map((letter) => candidate(letter, 7));
	const ids = members.map(({ realPlayerId }) => realPlayerId);
	// Goalkeepers are 101 to 103, defenders 104 to 109, and the forward is 110. Number 103 is left
	// out of the token, and 102 is named as captain.
	const [field1, captain, , ...others] = ids;
	const collection = lineUp({ goalkeeperSubstitutes: 1, maxPlayersPerTeam: 3 });
	collection.buildFromToken(
		Token.encode({ c: captain, f: [field1, ...others, 999], t: 77, s: "x" }),
		members,
	);
	// The captain is placed before the list in "f", so 102 gets the field although 101 is a
	// goalkeeper too, and 101 moves to the goalkeepers' bench place.
	expect(collection.captain?.realPlayerId).toBe(captain);
	expect(collection.captain?.benchPosition).toBe("field");
	expect(collection.playersInPosition("goalkeeper")[1]?.benchPosition).toBe(
		"sub_goalkeeper",
	);
	// The sixth defender is one too many, and nobody knows 999.
	expect(collection.playersInPosition("defender")).toHaveLength(5);
	// Two goalkeepers, five defenders and a forward, all of club 7, although the limit is three.
	expect(collection.fantasyPlayers).toHaveLength(8);
});

test.each([
	"",
	"%%%",
	btoa("no data"),
	btoa("[1]"),
	btoa('{"f":7,"c":{}}'),
	null,
])("the token %j is an empty line-up", (token) => {
	const members = [candidate("d")];
	const collection = lineUp();
	// Somebody is in the line-up first, so the test shows that an unreadable token empties it and
	// does not merely leave an empty one alone.
	collection.add(members[0] as Candidate);
	collection.buildFromToken(token, members);
	expect(collection.fantasyPlayers).toEqual([]);
	expect(collection.shareToken).toBe("e30=");
});

test("whoever shows a player learns of his new place and captaincy", async () => {
	const collection = lineUp({ captains: 1, substitutes: 1 });
	fill(collection, "gdm");
	const [, defender, midfielder] = collection.fantasyPlayers;
	const told: ReadonlySet<object>[] = [];
	const stop = onRecordsChanged((records) => told.push(records));
	collection.captain = defender;
	// Changes are reported together after the running code has finished. Waiting here closes one
	// group before the next change, so the three steps arrive as three sets.
	await Promise.resolve();
	if (midfielder) midfielder.benchPosition = "sub1";
	await Promise.resolve();
	defender?.swap(midfielder as FantasyPlayer);
	await Promise.resolve();
	stop();
	// The swap touches two records but is told once, with both in the same set.
	expect(told.map((records) => [...records])).toEqual([
		[defender],
		[midfielder],
		[defender, midfielder],
	]);
	expect(JSON.parse(JSON.stringify(midfielder))).toMatchObject({
		benchPosition: "sub1",
		captaincy: "non_captain",
	});
});
