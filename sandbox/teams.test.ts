/*
 * Plays through the life of fantasy entries over HTTP: entering, transfers, penalties, wildcards,
 * live scores, saved teams, invitations and payment. One set of services runs for all tests in
 * this process. A typical test has the control server make a tournament, signs somebody in, builds
 * a line-up with picks(), sends it with enter() or change() and reads it back with load(). Some
 * tests also look at or alter the tables in game directly, which works because the services share
 * the process. The tests on played matches move the clock and finish rounds, so they reset the
 * data after each run.
 */
import { io } from "socket.io-client";
import { afterAll, afterEach, describe, expect, test } from "vitest";
import { sports } from "../kelvane-rules";
import { candidates } from "./game/candidates";
import { draft } from "./game/drafts";
import type { FantasyPlayer } from "./game/fantasy-players";
import { sportOf } from "./game/game-types";
import type { TeamState } from "./game/line-ups";
import type { SavedTeam } from "./game/saved-teams";
import type { Tournament } from "./game/tournaments";
import { start } from "./start";
import { call, client } from "./testing";

/**
 * Speed 0 keeps the match day still, so that rounds begin and end only when a test moves the clock
 * or changes the matches.
 */
const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn, balance } = client(services);
/**
 * The live tables of the running services, not a copy: writing to a row here changes what the next
 * request sees.
 */
const { game } = services.world;

/**
 * In seconds, as the control server takes the start of rounds. Its clock request takes
 * milliseconds, so a test multiplies by 1000 there.
 */
const DAY = 24 * 60 * 60;

type Sent = Pick<
	FantasyPlayer,
	"realPlayerId" | "realTeamId" | "position" | "benchPosition" | "captaincy"
>;

/**
 * Further fields such as the team, the transfers or the round go beside the collection of players,
 * not into it.
 */
const body = (picks: Sent[], more: object = {}) => ({
	fantasyPlayerCollection: { id: -2, fantasyPlayersAttributes: picks },
	...more,
});

/**
 * Without an invitation the token stays undefined, which is how public tournaments are entered.
 */
const enter = (
	token: string,
	tournamentId: number,
	picks: Sent[],
	invitation?: string,
) =>
	call(`${services.game}/fantasy_teams`, {
		method: "POST",
		token,
		body: body(picks, {
			fantasyTeam: { id: -1, tournamentId, token: invitation },
		}),
	});

const load = (token: string, team: number, query = "") =>
	call(`${services.game}/fantasy_teams/${team}?${query}`, { token });

/**
 * The further fields can name the transfers and the round meant. Without them the services are
 * given just the new line-up.
 */
const change = (token: string, team: number, picks: Sent[], more?: object) =>
	call(`${services.game}/fantasy_teams/${team}`, {
		method: "PATCH",
		token,
		body: body(picks, more),
	});

/**
 * Asks for the round that can still be changed, with what an editor needs besides: prices,
 * transfers and limits.
 */
const EDIT = "round=editable&context=edit";

/** Two clubs with a five-a-side and its rivals: id, position, club, price. */
const FIVE: [number, string, number, number][] = [
	[101, "goalkeeper", 1, 5],
	[102, "defender", 1, 8],
	[103, "midfielder", 2, 9],
	[104, "forward", 2, 11],
	[105, "forward", 1, 6],
	[112, "defender", 2, 8.5],
	[113, "midfielder", 2, 9],
	[114, "midfielder", 1, 9.1],
];

const players = FIVE.map(([id, position, club, price]) => ({
	id,
	position,
	club,
	price,
}));

/** The picks that a team token's content stands for. */
function picks({ c, f = [] }: TeamState): Sent[] {
	const teams = game.realTeamMemberships;
	// The captain comes first and the field players follow. Without a captain, a pick for player 0
	// with an empty position stands in front, which makes the line-up invalid. Bench places and a
	// vice captain in the state are ignored here, so tests that need them add them to the picks.
	return [c ?? 0, ...f].map((realPlayerId) => {
		// A player may have several memberships, and the last one tells his club and position.
		const member = teams.where("realPlayerId", realPlayerId).at(-1);
		return {
			realPlayerId,
			realTeamId: member?.realTeamId ?? 0,
			position: member?.position ?? "",
			benchPosition: "field",
			captaincy: realPlayerId === c ? "captain" : "non_captain",
		};
	});
}

/** Anna's five in rounds 7 to 9, of which the first is over. */
async function season(offer: Partial<Tournament> = {}) {
	// The five cost 5 + 8 + 9 + 11 + 6 = 39 of a budget of 40, hence the 1 in funds. Player 102
	// was bought for 7 and now costs 8, which gives the tests a rise to share. The given offer
	// overrides the defaults, such as the single free transfer per round.
	const [tournament] = await control("POST tournaments", {
		sport: "football",
		players,
		rounds: { 7: -2 * DAY, 8: DAY, 9: 4 * DAY },
		offers: [
			{
				gameType: "five_a_side",
				budget: 40,
				captains: 1,
				maxTransfersPerGameweek: 1,
				...offer,
			},
		],
		teams: [
			{
				name: "anna",
				lineUp: { f: [101, 102, 103, 105], c: 104 },
				funds: 1,
				paid: { 102: 7 },
			},
		],
	});
	const token = await signIn("anna");
	const [team = 0] = tournament.teamIds;
	// Each pair names who leaves and then who comes.
	const pairs = [
		[102, 112],
		[103, 113],
	];
	// Swaps 102 and 103 for 112 and 113 in round 8. The argument is spread last, so a test can
	// replace the round or other fields.
	const trade = (more = {}) =>
		change(token, team, picks({ f: [101, 112, 113, 105], c: 104 }), {
			transfers: pairs,
			internal: {},
			round: 8,
			...more,
		});
	return { id: tournament.id as number, team, token, trade };
}

describe("between two rounds", () => {
	test("a player brings half of his rise, and a transfer too many costs points", async () => {
		const { team, token, trade } = await season();
		// Round 8 is the one to edit, since round 7 has begun and round 9 comes later.
		const before = (await load(token, team, EDIT)).body;
		expect(before).toMatchObject({
			gameweek: { gameweek: 8 },
			fantasyTeam: { funds: 1 },
			initialRound: 7,
			firstRound: 7,
			transferTotal: 0,
			stageTransfers: [],
		});
		expect(before.initialPrices).toContainEqual({
			realPlayerId: 102,
			price: 7,
		});

		const saved = await trade();
		expect(saved.status, saved.body.error).toBe(200);
		// 1 left, 7.5 and 9 for the two who left, 8.5 and 9 for those who came.
		expect(saved.body.fantasyTeam.funds).toBe(0);
		// One transfer per round is free, so the second of the two costs 4 points. The round is
		// the same one as before the change, not a new record.
		expect(saved.body.gameweek).toMatchObject({
			id: before.gameweek.id,
			transferPenalty: 4,
		});
		// The state is JSON in base64, with the captain kept apart from the other four.
		expect(JSON.parse(atob(saved.body.fantasyTeam.state))).toEqual({
			c: 104,
			f: [101, 112, 113, 105],
		});

		const after = (await load(token, team, EDIT)).body;
		expect(after.transferTotal).toBe(2);
		// Transfers refer to prices by id, so the rows must be looked up to see player and amount.
		const price = (id: number) =>
			after.seasonPrices.find((one: { id: number }) => one.id === id);
		// The original price is what the player was bought for, 7 for 102, and not his present 8.
		// The pairs keep the order in which they were sent: the first uses up the free transfer,
		// the second is penalized.
		expect(
			after.gameweekTransfers.map((one: Record<string, number>) => [
				price(one.soldPriceId as number).realPlayerId,
				price(one.originalPriceId as number).price,
				price(one.boughtPriceId as number).realPlayerId,
				one.transferType,
			]),
		).toEqual([
			[102, 7, 112, "free"],
			[103, 9, 113, "penalized"],
		]);
		// The round already played keeps the old line-up and knows nothing of the transfers made
		// for the next one.
		const present = (await load(token, team, "round=7")).body;
		expect(present.gameweekTransfers).toEqual([]);
		expect(
			present.fantasyPlayers.map((one: Sent) => one.realPlayerId),
		).toContain(102);
	});

	test("whatever breaks a rule changes nothing", async () => {
		const { team, token, trade } = await season();
		// Takes the request as a promise, so that a refusal can be compared in one expression.
		const refused = async (answer: ReturnType<typeof load>) =>
			(await answer).body.message;
		const five = (ids: number[]) =>
			change(token, team, picks({ f: ids, c: 104 }));
		const stranger = await signIn("marcus");
		// Taken before the refused requests and compared at the end, to show that none of them
		// left a trace.
		const before = (await load(token, team, EDIT)).body;

		// 17.5 to spend, and 17.6 to pay.
		expect(await refused(five([101, 112, 114, 105]))).toBe(
			"fantasy_team.over_budget",
		);
		// Three players and the captain make four, one short of a five-a-side.
		expect(await refused(five([101, 112, 105]))).toBe(
			"fantasy_team.invalid_lineup",
		);
		// The number of players is right here, but 102 appears twice.
		expect(await refused(five([101, 102, 102, 105]))).toBe(
			"fantasy_team.invalid_lineup",
		);
		// The same trade is fine for round 8, so the round alone is the reason for the refusal.
		expect(await refused(trade({ round: 7 }))).toBe("gameweek.started");
		for (const [who, reason] of [
			["-", "user.not_logged_in"],
			[stranger, "user.not_allowed"],
		] as const) {
			// This line-up would be invalid as well. The answer names the user nonetheless, so the
			// right to change is examined before the players.
			expect(await refused(change(who, team, picks({ f: [101] })))).toBe(
				reason,
			);
			expect(await refused(load(who, team, EDIT))).toBe(reason);
			// Others may not see a line-up before its round begins, and the answer differs from
			// the one for trying to edit.
			expect(await refused(load(who, team, "round=8"))).toBe(
				"gameweeks.no_peeking",
			);
		}
		// The tournament has rounds 7 to 9 only.
		expect(await refused(load(token, team, "round=10"))).toBe(
			"gameweek.not_found",
		);
		expect((await load(token, team, EDIT)).body).toEqual(before);
	});

	// Each row holds a title, what the offer changes, the error expected and the penalty. The
	// single free transfer per round still stands where the offer doesn't replace it. A total of 2
	// lets both transfers through without a penalty, while a total of 1 refuses them. Stages are
	// keyed by their last round: round 8 falls under the entry for 9, so the 5 under 7 doesn't
	// help and two transfers exceed the 1.
	test.each<[string, Partial<Tournament>, string | undefined, number]>([
		["without a limit", { maxTransfersPerGameweek: -1 }, undefined, 0],
		["with a total that allows them", { maxTransfersTotal: 2 }, undefined, 0],
		[
			"beyond the total",
			{ maxTransfersTotal: 1 },
			"fantasy_team.too_many_transfers",
			0,
		],
		["within the stage", { details: { stages: { 9: 2 } } }, undefined, 4],
		[
			"beyond the stage's",
			{ details: { stages: { 7: 5, 9: 1 } } },
			"fantasy_team.too_many_transfers",
			0,
		],
	])("two transfers %s", async (_, offer, error, penalty) => {
		const { team, token, trade } = await season(offer);
		// The error is undefined when the trade succeeds, so one comparison serves both outcomes.
		expect((await trade()).body.error).toBe(error);
		const { gameweek, stageTransfers } = (await load(token, team, EDIT)).body;
		// A refused trade must leave neither a penalty nor a transfer behind, hence 0 and an empty
		// list.
		expect(gameweek.transferPenalty).toBe(penalty);
		expect(stageTransfers).toHaveLength(error ? 0 : 2);
	});

	test("a penalty counts in the sport's own units", async () => {
		// One goalkeeper, two defenders and three forwards. The tournament gets a fourth forward
		// below, 207, who isn't in the first line-up.
		const positions = ["goalkeeper", "defender", "defender"].concat(
			Array(3).fill("forward"),
		);
		const [tournament] = await control("POST tournaments", {
			sport: "hockey",
			players: [...positions, "forward"].map((position, index) => ({
				id: 201 + index,
				position,
				price: 10,
			})),
			rounds: { 1: -DAY, 2: DAY },
			offers: [{ maxTransfersPerGameweek: 0 }],
			teams: [{ name: "anna", lineUp: { f: [201, 202, 203, 204, 205, 206] } }],
		});
		// Replaces 206 with 207. He is passed as captain merely to get into the list, and the next
		// line takes the captaincy away again.
		const six = picks({ c: 207, f: [201, 202, 203, 204, 205] });
		const plain = six.map((pick) => ({ ...pick, captaincy: "non_captain" }));
		const token = await signIn("anna");
		const { body } = await change(token, tournament.teamIds[0], plain);
		// No transfer is free here, so this one is penalized: 40 points, where football takes 4.
		// The request doesn't list any transfer, so the services find it by comparing the
		// line-ups.
		expect(body.gameweek?.transferPenalty, body.error).toBe(40);
	});

	test("a wildcard frees the transfers of one round, those already made as well", async () => {
		const { id, team, token, trade } = await season();
		const wildcard = (fields: object) =>
			control("POST records/game/wildcards", { tournamentId: id, ...fields });
		// This one starts with round 8 and is refused below, whereas the two that start with round
		// 7 can be used for round 8.
		const late = await wildcard({ fromGameweek: 8, toGameweek: 9 });
		const [one, other] = [
			await wildcard({ fromGameweek: 7, toGameweek: 8 }),
			await wildcard({ fromGameweek: 7, toGameweek: 9 }),
		];
		// The trade comes before the activation, so a penalty already exists that the wildcard has
		// to lift.
		await trade();
		const { gameweek } = (await load(token, team, EDIT)).body;
		// The activation names the round by the id of the entry's gameweek. The second argument
		// lets somebody else try it on Anna's entry.
		const activate = ({ id: wildcardId }: { id: number }, by = token) =>
			call(`${services.game}/wildcard_activations`, {
				method: "POST",
				token: by,
				body: {
					wildcardActivation: { id: -1, gameweekId: gameweek.id, wildcardId },
				},
			});
		expect((await activate(late)).body.error).toBe("wildcard.not_available");
		expect((await activate(one, await signIn("marcus"))).status).toBe(403);
		expect((await activate(one)).body.wildcardActivation).toMatchObject({
			wildcardId: one.id,
			fantasyTeamId: team,
			round: 8,
		});
		// Once a wildcard is active, the round takes neither the same one again nor another that
		// would otherwise fit.
		for (const again of [one, other]) {
			expect((await activate(again)).body.error).toBe("wildcard.not_available");
		}
		// Changing back makes two more transfers. The total rises from 2 to 4, but the penalty is
		// 0 for the earlier pair as well as for this one.
		await change(token, team, picks({ f: [101, 102, 103, 105], c: 104 }));
		const after = (await load(token, team, EDIT)).body;
		expect(after.gameweek.transferPenalty).toBe(0);
		expect(after.transferTotal).toBe(4);
		expect(after.wildcardActivations).toHaveLength(1);
	});
});

describe("the same changes in other entries", () => {
	/** Anna's entries with the same five in each of these tournaments, a round after they began. */
	async function entries(
		offers: Partial<Tournament>[],
		rounds: Record<number, number> = { 7: -2 * DAY, 8: DAY },
	) {
		// Shared by the entries, while each offer adds or replaces what makes its tournament
		// different.
		const offer = {
			gameType: "five_a_side",
			budget: 40,
			captains: 1,
			maxTransfersPerGameweek: 1,
		};
		const tournaments = await control("POST tournaments", {
			sport: "football",
			players,
			rounds,
			offers: offers.map((more) => ({ ...offer, ...more })),
			teams: [{ name: "anna", lineUp: { f: [101, 102, 103, 105], c: 104 } }],
		});
		const token = await signIn("anna");
		// One entry per tournament, in the order of the offers, so tests can take them apart by
		// position.
		const teams: number[] = tournaments.map(
			(one: { teamIds: number[] }) => one.teamIds[0],
		);
		const lineUp = async (team = 0): Promise<TeamState> => {
			// Reads the line-up of the editable round from the state that the services hand to the
			// client.
			const { fantasyTeam } = (await load(token, team, EDIT)).body;
			return JSON.parse(atob(fantasyTeam.state));
		};
		// The owner looks up the gameweek's id first, and only then does the given user ask for
		// the siblings. A stranger is thus refused for who he is and not for a wrong id.
		const offered = async (team = 0, by = token) => {
			const { id } = (await load(token, team, EDIT)).body.gameweek;
			return (await call(`${services.game}/gameweeks/${id}`, { token: by }))
				.body;
		};
		// The address names the round that was edited, and the list names the rounds of other
		// entries that are to follow. The changes are sent, not a finished line-up.
		const update = (id: number, gameweeks: number[], changes: object) =>
			call(`${services.game}/gameweeks/${id}/update_siblings`, {
				method: "PATCH",
				token,
				body: { gameweek: { id }, gameweeks, ...changes },
			});
		return { token, teams, lineUp, offered, update };
	}

	const transfers = [
		[102, 112],
		[103, 113],
	];
	const five = { c: 104, f: [101, 112, 113, 105] };

	test("those are offered that can take them, and all or none make them", async () => {
		const { token, teams, lineUp, offered, update } = await entries([
			{},
			{},
			{ maxTransfersTotal: 1 },
			{},
		]);
		// Four entries with different fates: the one edited, one that can follow, one limited to a
		// single transfer, and one that goes its own way.
		const [edited = 0, open, limited, other = 0] = teams;
		// This one has sold somebody who leaves the first as well.
		await change(token, other, picks({ c: 104, f: [101, 102, 114, 105] }));
		// As long as the edited entry has made no changes, there is nothing to offer.
		expect((await offered(edited)).fantasyTeams).toEqual([]);
		await change(token, edited, picks(five), { transfers, internal: {} });

		// Just one entry remains. The limited one can't take two transfers, and the last has
		// already sold 103, who is part of the changes.
		const { gameweek, ...answer } = await offered(edited);
		expect(answer.fantasyTeams.map(({ id }: { id: number }) => id)).toEqual([
			open,
		]);
		// The client counts the penalty from these.
		expect(answer.gameweeks).toMatchObject([
			{ fantasyTeamId: open, gameweek: 8, initialRound: 7 },
		]);
		const [{ id, tournamentId }] = answer.gameweeks;
		expect(
			answer.tournaments.find((one: Tournament) => one.id === tournamentId),
		).toMatchObject({ status: "in_progress", maxTransfersPerGameweek: 1 });
		expect((await offered(edited, await signIn("marcus"))).error).toBe(
			"user.not_allowed",
		);

		// The limited entry's round isn't offered, so its id has to be fetched separately to
		// provoke the refusal.
		const refusing = (await load(token, limited ?? 0, EDIT)).body.gameweek.id;
		const changes = { transfers, internal: {} };
		expect(
			(await update(gameweek.id, [id, refusing], changes)).body.error,
		).toBe("fantasy_team.too_many_transfers");
		// The open entry stands first in the list and could have taken the changes, yet it stays
		// as it was because the other one refuses.
		expect(await lineUp(open)).toEqual({ c: 104, f: [101, 102, 103, 105] });
		// The second is sent when the first one's answer was lost.
		for (const _ of [1, 2]) {
			// Sending the same changes again succeeds and adds nothing: the line-up and the
			// penalty of 4 below are those of a single run.
			expect((await update(gameweek.id, [id], changes)).status).toBe(200);
		}
		expect(await lineUp(open)).toEqual(five);
		expect((await load(token, open ?? 0, EDIT)).body.gameweek).toMatchObject({
			transferPenalty: 4,
		});
		// Now that the sibling has the same five, there is nothing left to pass on.
		expect((await offered(edited)).fantasyTeams).toEqual([]);
	});

	test("bench and captaincy follow, with newcomers in the places of those who left", async () => {
		// Two substitutes make seven players, and two captains allow a vice captain. The seven
		// cost 56.6 at the start, so the budget of 90 leaves room.
		const bench = { substitutes: 2, captains: 2, budget: 90 };
		// The first round is still a day away, so these changes are made before the entries have
		// begun.
		const { token, teams, lineUp, offered, update } = await entries(
			[bench, bench],
			{ 1: DAY },
		);
		const [edited = 0, open = 0] = teams;
		const before = picks({ c: 104, f: [101, 102, 103, 105, 112, 114] });
		// Overlays bench place or captaincy by player id and leaves the other picks as they are.
		const place = (bought: Sent[], places: Record<number, Partial<Sent>>) =>
			bought.map((pick) => ({ ...pick, ...places[pick.realPlayerId] }));
		const seven = place(before, {
			103: { captaincy: "vice_captain" },
			112: { benchPosition: "sub1" },
			114: { benchPosition: "sub2" },
		});
		for (const team of teams) {
			expect((await change(token, team, seven)).body.error).toBe(undefined);
		}
		// 113 comes for the vice captain and goes to the bench, whence 114 and 112 return.
		const after = place(picks({ c: 105, f: [101, 102, 104, 112, 113, 114] }), {
			114: { captaincy: "vice_captain" },
			102: { benchPosition: "sub1" },
			113: { benchPosition: "sub2" },
		});
		// For each place, the pair names who held it and who holds it now. 103 leaves as vice
		// captain and 114 takes that place from the bench, while his own goes to 113, the
		// newcomer.
		const changes = {
			transfers: [[103, 113]],
			internal: {
				sub1: [112, 102],
				sub2: [114, 113],
				captain: [104, 105],
				vice_captain: [103, 114],
			},
		};
		const saved = await change(token, edited, after, changes);
		expect(saved.body.error).toBe(undefined);
		const { gameweek, gameweeks } = await offered(edited);
		expect(gameweeks).toMatchObject([{ fantasyTeamId: open }]);
		// The second entry gets only the changes, so its places must be worked out from them.
		await update(gameweek.id, [gameweeks[0].id], changes);
		const { f, ...places } = await lineUp(open);
		// Captain, vice captain and the numbered bench places have keys of their own.
		expect(places).toEqual({ c: 105, vc: 114, 1: 102, 2: 113 });
		// The field list holds the remaining three. Sorting makes the comparison independent of
		// their order.
		expect(f?.sort()).toEqual([101, 104, 112]);
	});
});

describe("while matches are played", () => {
	// These tests move the clock and finish matches, which would spoil the data for the tests that
	// follow.
	afterEach(() => control("POST reset"));

	/** Ends a round's matches, in which these have played: points by real player. */
	async function finish(
		tournamentId: number,
		round: number,
		points: Record<number, number>,
	) {
		const { matchCollectionId } = game.tournaments.need(tournamentId);
		// The tournament leads to its matches through the collection, and the round then narrows
		// them down.
		const matches = game.matchInCollections
			.where("matchCollectionId", matchCollectionId)
			.map((one) => game.realMatches.need(one.realMatchId))
			.filter((match) => match.gameweek === round);
		for (const [id, totalPoints] of Object.entries(points)) {
			const realPlayerId = Number(id);
			// A one-man line-up is a short way to learn the player's present club, by which his
			// match is found.
			const [pick] = picks({ c: realPlayerId });
			const match = matches.find((one) =>
				one.realTeamIds.includes(pick?.realTeamId ?? 0),
			);
			await control("POST records/game/realPlayerMatchStats", {
				realPlayerId,
				realMatchId: match?.id,
				realTeamId: pick?.realTeamId,
				seasonId: match?.seasonId,
				minutesPlayed: 90,
				totalPoints,
				stats: {},
			});
		}
		// Written straight to the rows in memory. The event below then announces the matches by
		// their ids alone.
		for (const match of matches) match.status = "confirmed";
		await control("POST events", {
			room: "live-results#7",
			event: "matches:live",
			data: { realMatches: matches.map(({ id }) => ({ id })) },
		});
		await control("POST clock", { by: 0 });
	}

	test("an entry changed ahead keeps its earlier points when the round opens", async () => {
		const { id, team, token, trade } = await season();
		// The new line-up for round 8 is saved before round 7 has any points, so the two must be
		// kept apart.
		await trade();
		const score = async () => (await load(token, team)).body.fantasyTeam.score;
		await finish(id, 7, { 102: 3, 104: 5 });
		// 102 brings 3 and the captain 104 twice 5. That 102 has already been sold for the next
		// round doesn't matter here.
		expect(await score()).toBe(13);
		// Round 8 starts after one day and round 9 after four, so a day and a half opens round 8
		// only.
		await control("POST clock", { by: 1.5 * DAY * 1000 });
		// The penalty of 4 takes effect when the round opens: 13 - 4 = 9.
		expect(await score()).toBe(9);
		await finish(id, 8, { 102: 50, 112: 7 });
		// 9 and the 7 of 112. The 50 points of 102 don't count, as he left before this round.
		expect(await score()).toBe(16);
		// A correction in the round before counts as well.
		await finish(id, 7, { 101: 1 });
		expect(await score()).toBe(17);
		// The parts of the total are kept separately: 14 from before, 7 from this round and a
		// penalty of 4 make 17.
		expect((await load(token, team, "round=8")).body.gameweek).toMatchObject({
			score: 7,
			transferPenalty: 4,
			extra: { scoreBefore: 14 },
		});
	});

	test("a substitute comes in for who did not play, and everybody hears of it", async () => {
		const [tournament] = await control("POST tournaments", {
			sport: "football",
			players,
			startsIn: 60,
			offers: [
				{ gameType: "five_a_side", substitutes: 2, captains: 2, budget: 90 },
			],
			teams: [
				{
					name: "anna",
					lineUp: { f: [101, 102, 105], c: 104, vc: 103, 1: 114, 2: 112 },
				},
			],
		});
		const token = await signIn("anna");
		const [team = 0] = tournament.teamIds;
		await load(token, team);
		// One second past the start, which lies 60 seconds ahead.
		await control("POST clock", { by: 61_000 });
		const socket = io(services.url, { transports: ["websocket"] });
		await new Promise<void>((done) => socket.once("connect", done));
		socket.emit("join", { room: `fantasy#${tournament.id}` });
		// Joining isn't confirmed to the client, so the loop asks until the services list the
		// room. A message sent earlier would be missed.
		while (
			!(await control("GET socket")).rooms[`room fantasy#${tournament.id}`]
		);
		// biome-ignore lint/suspicious/noExplicitAny: whatever the services send
		const news = new Promise<any>((done) => socket.once("fantasy:live", done));

		// The captain is left out, and so is the first substitute. The vice captain's points count twice.
		const points = { 101: 2, 102: 3, 103: 2, 105: 2, 112: 4 };
		// The listener is already in place, since the news may come while this is still running.
		await finish(tournament.id, 1, points);
		const live = await news;
		const answer = (await load(token, team)).body;
		// Substitutions refer to the entry's own players, so the ids are translated to real
		// players by means of the message.
		const names = ({ inPlayerId, outPlayerId }: Record<string, number>) =>
			[inPlayerId, outPlayerId].map(
				(id) =>
					live.fantasyPlayers.find((one: FantasyPlayer) => one.id === id)
						?.realPlayerId,
			);
		// 112, the second substitute, comes in for the captain 104, as 114 on the first place
		// didn't play either.
		expect(live.gameweekSubstitutions.map(names)).toEqual([[112, 104]]);
		expect(answer.gameweekSubstitutions).toEqual(live.gameweekSubstitutions);
		// 2 + 3 + 2 + 4 for 101, 102, 105 and 112, and twice 2 for the vice captain 103.
		expect(live.gameweeks[0].score).toBe(15);
		expect(answer.gameweek).toMatchObject({
			score: 15,
			finishedPlayersCount: 5,
		});
		socket.close();
	});
});

test("a private tournament can be read by its number, and entered with its own invitation", async () => {
	const offer = { gameType: "five_a_side", budget: 40, isPrivate: true };
	// The second tournament exists to supply an invitation that is genuine but belongs elsewhere.
	const [tournament, other] = await control("POST tournaments", {
		sport: "football",
		players,
		offers: [
			{ ...offer, userId: 5 },
			{ ...offer, userId: 3 },
		],
		teams: ["bob"],
	});
	const address = `${services.game}/tournaments/${tournament.id}`;
	const five = picks({ f: [101, 102, 103, 105], c: 104 });
	const ella = await signIn("ella");
	for (const token of ["-", ella]) {
		const { status, body } = await call(address, { token });
		expect(status).toBe(200);
		// The tournament can be read without signing in, but its invitation is withheld.
		expect(body.tournament.token).toBe(null);
	}
	// No invitation and the one of the other tournament are refused alike.
	for (const token of [undefined, other.token]) {
		expect((await enter(ella, tournament.id, five, token)).body).toMatchObject({
			reason: "invalid_share_token",
		});
	}
	const team = (await enter(ella, tournament.id, five, tournament.token)).body;
	expect(team.fantasyTeam.tournamentId).toBe(tournament.id);
	// Who takes part brings friends, and who is only curious can't.
	const entry = `${services.game}/fantasy_teams/${team.fantasyTeam.id}`;
	// Ella's own entry gives her a token to pass on. Ivar can read the same entry but gets none,
	// and then enters with hers.
	const { token: invitation } = (await call(entry, { token: ella })).body;
	const ivar = await signIn("ivar");
	expect((await call(entry, { token: ivar })).body.token).toBeUndefined();
	expect((await enter(ivar, tournament.id, five, invitation)).status).toBe(200);
	expect((await enter(await signIn("anna"), tournament.id, five)).status).toBe(
		200,
	);
});

test("another brand's site shows a game to those who have entered it", async () => {
	const { id, token } = await season({ $whiteLabelIds: [1] });
	const address = `${services.game}/tournaments/${id}`;
	const ella = await signIn("ella");
	// The same address is asked under different brands, so the brand and the user alone decide the
	// answer.
	const status = async (brand: string, token: string) =>
		(await call(address, { brand, token })).status;
	expect(await status("kelvane", ella)).toBe(200);
	// To somebody without an entry the game looks absent on the other brand's site, with 404
	// instead of a refusal.
	expect(await status("brisvel", ella)).toBe(404);
	expect(await status("brisvel", token)).toBe(200);
});

test("a line-up is kept for its owner, with gaps and whatever it costs", async () => {
	const [tournament] = await control("POST tournaments", {
		sport: "football",
		players,
		offers: [{ gameType: "five_a_side" }],
	});
	const token = await signIn("ivar");
	const address = `${services.game}/saved_teams`;
	const save = (chosen: Sent[], by = token) => {
		const sent = body(chosen, { savedTeam: { id: -1, name: "Two" } });
		// The kind of game belongs inside the collection, where body() has no place for it.
		Object.assign(sent.fantasyPlayerCollection, { gameType: "five_a_side" });
		return call(address, { method: "POST", token: by, body: sent });
	};
	const two = picks({ f: [102], c: 104 });
	// Gaps are allowed, but not an empty line-up, the same players twice or a player who isn't
	// among those of this game.
	for (const wrong of [[], [...two, ...two], picks({ c: 1 })]) {
		expect((await save(wrong)).body.error).toBe("fantasy_team.invalid_lineup");
	}
	expect((await save(two, "-")).status).toBe(401);
	const { savedTeam } = (await save(two)).body;
	const list = (await call(`${address}?favourite=false`, { token })).body;
	// The count covers the captain and one defender, though the game has five places.
	expect(list).toMatchObject({
		savedTeams: [{ id: savedTeam.id, name: "Two" }],
		total: 1,
		playerCounts: { [savedTeam.id]: 2 },
	});
	// The tournament in the query lets the saved players be loaded for a particular game.
	const path = `${address}/${savedTeam.id}?tournament_id=${tournament.id}`;
	expect((await call(path, { token })).body.fantasyPlayers).toMatchObject(two);
	expect((await call(path, { token: await signIn("ella") })).status).toBe(403);
});

test("saved teams come by sport, page and star, and only their owner changes them", async () => {
	const anna = await signIn("anna");
	const list = async (query: string, sport = "football", token = anna) => {
		// The request names a tournament and not a sport, so any tournament of the sport will do.
		const tournament = game.tournaments.find((one) => one.gameType === sport);
		const path = `saved_teams?tournament_id=${tournament?.id}&${query}`;
		return (await call(`${services.game}/${path}`, { token })).body;
	};
	const names = ({ savedTeams }: { savedTeams: SavedTeam[] }) =>
		savedTeams.map(({ name }) => name);
	const send = (method: string, path: string, token: string, body?: object) =>
		call(`${services.game}/saved_teams/${path}`, { method, token, body });

	const newest = await list("favourite=false&desc=true&page=0");
	const last = await list("favourite=false&desc=true&page=1");
	// Pages count from 0 and hold ten, so eleven saved teams leave one for the second page.
	expect([newest.savedTeams.length, last.savedTeams.length]).toEqual([10, 1]);
	const oldest = await list("favourite=false&desc=false&page=0");
	// The oldest team is first in ascending order and the last one in descending order.
	expect(names(oldest)[0]).toBe(names(last)[0]);
	expect(await list("favourite=false", "cricket")).toMatchObject({ total: 0 });

	const team = newest.savedTeams.find((one: SavedTeam) => one.favourite);
	const stranger = await signIn("marcus");
	const plain = { savedTeam: { ...team, favourite: false } };
	for (const [method, path] of [
		["PATCH", `${team.id}/favourite`],
		["DELETE", `${team.id}`],
	] as const) {
		expect((await send(method, path, stranger, plain)).status).toBe(403);
	}
	// Still three, with the team among them, so the stranger's two attempts had no effect.
	const starred = await list("favourite=true");
	expect([starred.total, names(starred).includes(team.name)]).toEqual([
		3,
		true,
	]);
	await send("PATCH", `${team.id}/favourite`, anna, plain);
	expect(names(await list("favourite=true"))).not.toContain(team.name);
	await send("DELETE", `${team.id}`, anna);
	// Ten of the eleven remain after the deletion.
	expect(await list("favourite=false")).toMatchObject({ total: 10 });
});

test("only tournaments are offered that the same line-up, and its owner, may enter", async () => {
	// An entry costs 11, the buy-in of 10 and the rake of 1, unless an offer replaces them.
	const offer = { gameType: "five_a_side", budget: 40, buyIn: 10, rake: 1 };
	const tournaments: Tournament[] = await control("POST tournaments", {
		sport: "football",
		players,
		offers: [
			{ ...offer, name: "Entered", buyIn: 0 },
			{ ...offer, name: "Open" },
			{ ...offer, name: "With a code", details: { entry_code: "SAFFRON" } },
			{ ...offer, name: "Full", maxFantasyTeams: 1 },
			{ ...offer, name: "Ticket holders", ticketOnly: true },
			{ ...offer, name: "Two of a club", maxPlayersPerTeam: 2 },
		],
		teams: ["bob"],
	});
	const [entered, open, coded] = tournaments.map(({ id }) => id);
	const related = async (token: string) =>
		(
			await call(`${services.game}/tournaments/${entered}/related`, { token })
		).body.tournaments.map(({ name }: Tournament) => name);
	const marcus = await signIn("marcus");
	for (const token of ["-", marcus]) {
		// Bob fills the single place of one tournament, another wants a ticket, and the last
		// allows two players of a club where this game's rules allow more. The tournament asked
		// about isn't listed either.
		expect(await related(token)).toEqual(["Open", "With a code"]);
	}
	// With a ticket of the same buy-in, Marcus is offered the tournament for ticket holders too.
	const ticket = await control("POST records/game/tournamentTickets", {
		buyIn: 10,
		$userId: 3,
	});
	expect(await related(marcus)).toContain("Ticket holders");

	const five = picks({ f: [101, 102, 103, 105], c: 104 });
	const { fantasyTeam } = (await enter(marcus, entered ?? 0, five)).body;
	const before = await balance(marcus);
	// The one with a code stands first in the list on purpose, as the order decides which entry
	// the ticket pays.
	const answer = await call(
		`${services.game}/fantasy_teams/${fantasyTeam.id}/bulk_participate`,
		{ method: "POST", token: marcus, body: { tournaments: [coded, open] } },
	);
	expect(answer.body.error).toBe(undefined);
	// Two entries would cost 22, but one is paid by the ticket.
	expect(before - (await balance(marcus))).toBe(11);
	// The ticket pays the first choice.
	const paid = game.tournamentTickets.need(ticket.id).fantasyTeamId;
	// The ticket records the entry it was used for, which leads to the tournament.
	expect(game.fantasyTeams.need(paid).tournamentId).toBe(coded);
});

test("who makes several equal tournaments pays for each", async () => {
	const [tournament] = await control("POST tournaments", {
		sport: "football",
		players,
		offers: [
			{ gameType: "five_a_side", buyIn: 10, rake: 1, userId: 3, copies: 3 },
		],
	});
	const five = picks({ f: [101, 102, 103, 105], c: 104 });
	const paid = async (name: string) => {
		const token = await signIn(name);
		const before = await balance(token);
		expect((await enter(token, tournament.id, five)).status).toBe(200);
		return before - (await balance(token));
	};
	// Marcus made the tournament with three copies and pays 3 times 11. Ivar only joins and pays
	// 11 once.
	expect([await paid("marcus"), await paid("ivar")]).toEqual([33, 11]);
});

test("the same line-up enters all chosen tournaments, or none that cannot be paid", async () => {
	const offer = { gameType: "five_a_side", budget: 40, buyIn: 5, rake: 0 };
	const tournaments = await control("POST tournaments", {
		sport: "football",
		players,
		offers: [{ gameType: "five_a_side" }, offer, offer, offer],
	});
	const [free, ...paid] = tournaments.map((one: Tournament) => one.id);
	const token = await signIn("ella");
	const five = picks({ f: [101, 102, 103, 105], c: 104 });
	const { id } = (await enter(token, free, five)).body.fantasyTeam;
	const time = "2025-02-01T10:00:00.000Z";
	// Added straight to the table, without a season or tournament that would restrict it, and
	// unused as yet.
	game.tournamentTickets.add({
		tournamentId: null,
		buyIn: 5,
		seasonId: null,
		fantasyTeamId: null,
		createdAt: time,
		updatedAt: time,
		$userId: 2,
	});
	const enterMany = (ids: number[]) =>
		call(`${services.game}/fantasy_teams/${id}/bulk_participate`, {
			method: "POST",
			token,
			body: { tournaments: ids },
		});
	// Those with a count above zero. Nobody else has entered these, so it shows where the line-up
	// has arrived.
	const entered = () =>
		paid.filter((one: number) => game.tournaments.need(one).fantasyTeamsCount);
	// 5 in the wallet and one ticket pay two entries.
	expect((await enterMany(paid)).body.error).toBe("bet.user.cant_afford");
	expect(entered()).toEqual([]);
	expect((await enterMany(paid.slice(1))).status).toBe(200);
	expect(entered()).toEqual(paid.slice(1));
	// The ticket covers one entry and the remaining 5 the other, which leaves nothing.
	expect(await balance(token)).toBe(0);
});

test("every sport on offer takes an entry, and a change of it", async () => {
	const { world } = services;
	const token = await signIn("marcus");
	// Keeps one tournament for each game type, separately for a single round and for several. If
	// more qualify, the last one stays.
	const kinds = new Map<string, Tournament>();
	for (const tournament of game.tournaments) {
		const { gameType, type, status, $private, matchCollectionId } = tournament;
		const { gameweeks } = game.matchCollections.need(matchCollectionId);
		// Leaves out whatever could refuse Marcus for a reason other than his line-up, such as a
		// ticket, a limit on entries or a suspension.
		const isOpen =
			type === "fantasy" &&
			status === "waiting" &&
			!$private &&
			!tournament.maxFantasyTeams &&
			!tournament.ticketOnly &&
			!tournament.suspended;
		if (isOpen) kinds.set(`${gameType} ${gameweeks.length > 1}`, tournament);
	}
	const offered = new Set(
		[...kinds.values()].map((one) => sportOf(one.gameType)),
	);
	expect([...offered].sort()).toEqual(Object.keys(sports).sort());

	for (const [kind, tournament] of kinds) {
		const { id, matchCollectionId } = tournament;
		const { gameweeks } = game.matchCollections.need(matchCollectionId);
		const random = world.random("every sport");
		const players = candidates(world, tournament, gameweeks[0] ?? 1);
		// Both drafts draw from the same random source one after the other, so the second isn't
		// simply a repeat of the first.
		const [first, second] = [1, 2].map(() =>
			draft(tournament, players, random),
		);
		const entered = await enter(token, id, first ?? []);
		expect(entered.status, `${kind}: ${entered.body.error}`).toBe(200);
		const team = entered.body.fantasyTeam.id;
		const changed = await change(token, team, second ?? []);
		expect(changed.status, `${kind}: ${changed.body.error}`).toBe(200);
		const { fantasyPlayers, transferTotal } = (await load(token, team, EDIT))
			.body;
		// The price id is taken out of the draft before comparing, so only the remaining fields of
		// each pick must come back.
		expect(fantasyPlayers).toMatchObject(
			(second ?? []).map(({ $priceId: _, ...pick }) => pick),
		);
		// The tournament is still waiting to begin, so exchanging players doesn't count as
		// transfers.
		expect(transferTotal, kind).toBe(0);
	}
});
