/*
 * Creates tournaments the way a page's form does and checks what the server stores, corrects,
 * charges or refuses. A test picks matches still to come with toCome, puts them into rounds with
 * form, sends the result with post, and in some cases enters a team with enter. The answers are
 * then compared with the game and wallet stores of the same running world, which is reset before
 * each test. What a creator may decide depends on who he is, so the same form is sent by players
 * and by an operator.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import { candidates } from "./game/candidates";
import { draft } from "./game/drafts";
import type { Tournament } from "./game/tournaments";
import type { RealMatch } from "./sports/real-matches";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn, balance } = client(services);
const { game, wallet } = services.world;

beforeEach(() => control("POST reset"));

const FOOTBALL = 7;

/** The season's matches to come, by round. */
function toCome(count: number, seasonId = FOOTBALL): RealMatch[] {
	// Fewer than count come back when the season has fewer pending matches left; the tests that
	// destructure the result rely on there being enough.
	return game.realMatches
		.where("seasonId", seasonId)
		.filter(({ status }) => status === "pending")
		.sort((one, other) => one.gameweek - other.gameweek)
		.slice(0, count);
}

/** A form as it is before anybody types into it, for the matches in rounds of one's own. */
const form = (
	rounds: Record<number, RealMatch[]>,
	tournament: object = {},
	more: object = {},
) => ({
	tournament: {
		id: -1,
		type: "fantasy",
		gameType: "football",
		buyIn: 10,
		substitutes: 1,
		goalkeeperSubstitutes: 0,
		captains: 2,
		maxTransfersTotal: -1,
		fantasyTeamsCount: 100,
		entrantsCount: 100,
		guaranteedPrizePoolAmount: 0,
		userId: 1,
		...tournament,
	},
	connections: ["1"],
	matches: Object.fromEntries(
		Object.entries(rounds).map(([round, matches]) => [
			round,
			matches.map(({ id }) => String(id)),
		]),
	),
	...more,
});

const post = (token: string, body: object) =>
	call(`${services.game}/tournaments`, { method: "POST", token, body });

/** Enters with any line-up. */
const enter = (token: string, tournament: Tournament) =>
	call(`${services.game}/fantasy_teams`, {
		method: "POST",
		token,
		body: {
			fantasyTeam: { tournamentId: tournament.id },
			fantasyPlayerCollection: {
				fantasyPlayersAttributes: draft(
					tournament,
					candidates(services.world, tournament, 1),
					services.world.random("a team"),
				),
			},
		},
	});

test("a player's private tournament has his rules, costs him nothing yet and is made once", async () => {
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const [one, two] = toCome(2) as [RealMatch, RealMatch];
	// The keys are rounds of the tournament's own, apart from the season's gameweeks: 2 and 3 must
	// come back as the gameweeks of its match collection.
	const wanted = form(
		{ 2: [one], 3: [two] },
		{
			name: "Mates",
			isPrivate: true,
			lateJoin: 3,
			wildcardsAttributes: [{ fromGameweek: 2, toGameweek: "3" }],
			// Only operators guarantee prizes.
			guaranteed: true,
			guaranteedPrizePoolAmount: 5000,
			freeroll: true,
		},
		{ uuid: "once" },
	);
	const { body } = await post(marcus, wanted);
	const { tournament, token } = body;
	// The form claims things that a player doesn't decide, and the server sets them itself: userId
	// 1 becomes 3, the 100 teams become 0, and the guarantee and freeroll are dropped. A transfer
	// limit of -1 is stored as null.
	expect(tournament).toMatchObject({
		name: "Mates",
		userId: 3,
		buyIn: 10,
		rake: 1,
		maxTransfersTotal: null,
		fantasyTeamsCount: 0,
		guaranteedPrizePoolAmount: 0,
		freeroll: false,
		lateJoin: 3,
		details: { late_join: 3 },
		token,
	});
	expect(body.wildcards).toMatchObject([{ fromGameweek: 2, toGameweek: 3 }]);
	expect(
		game.matchCollections.need(tournament.matchCollectionId),
	).toMatchObject({ gameweeks: [2, 3], matchCount: 2 });
	// The same form with the same uuid leads to the tournament already made, so the name occurs
	// once in the store.
	expect((await post(marcus, wanted)).body.tournament.id).toBe(tournament.id);
	expect(game.tournaments.filter(({ name }) => name === "Mates")).toHaveLength(
		1,
	);
	expect(await balance(marcus)).toBe(before);

	const oscar = await signIn("oscar");
	const refused = await post(oscar, form({ 2: [one] }));
	expect(refused.body.message).toBe("user.cant_afford");
	// Unlike the function of the same name above, this one only opens the entry form. Whoever
	// brings the private tournament's token gets it, even oscar, who couldn't afford to make one.
	const enter = (path: string) =>
		call(`${services.game}/fantasy_teams/new?${path}`, { token: oscar });
	const id = `tournament_id=${tournament.id}`;
	expect((await enter(id)).status).toBe(403);
	expect((await enter(`${id}&token=${token}`)).status).toBe(200);
});

test("an operator's tournaments are official, and those over the same matches make one row of the lobby", async () => {
	const ada = await signIn("ada");
	const matches = toCome(3);
	const make = async (
		buyIn: number,
		rounds: Record<number, RealMatch[]> = { 4: matches },
	) => {
		const wanted = { buyIn, guaranteed: true, guaranteedPrizePoolAmount: 70 };
		const { body } = await post(ada, form(rounds, wanted));
		return body.tournament as Tournament;
	};
	const [cheap, dear] = [await make(2), await make(5000)];
	// An operator's tournament belongs to no user and keeps its guarantee. The fee isn't a fixed
	// share: 150 of 5000 is 3 per cent, while a buy-in of 10 costs 1 in the test above.
	expect(dear).toMatchObject({
		userId: null,
		rake: 150,
		guaranteedPrizePool: true,
		guaranteedPrizePoolAmount: 70,
	});
	// The same matches under another round form another collection, so this tournament must not
	// join the row checked below.
	const other = await make(2, { 5: matches });
	expect(other.matchCollectionId).not.toBe(cheap.matchCollectionId);
	const { body } = await call(
		`${services.game}/match_collections?sport=football&tab=admin_created&per_page=500&statuses[]=waiting`,
		{ token: ada },
	);
	expect(body.official).toContainEqual([cheap.id, dear.id]);

	// Players count on the guarantee.
	const change = (guaranteedPrizePoolAmount: number) =>
		call(`${services.game}/tournaments/${dear.id}`, {
			method: "PATCH",
			token: ada,
			body: { tournament: { guaranteedPrizePoolAmount } },
		});
	// The guarantee of 70 can be raised but not lowered.
	expect((await change(69)).status).toBe(422);
	expect((await change(71)).status).toBe(200);
});

test("duels of the same kind are all there, and their creator's entry goes into each", async () => {
	const marcus = await signIn("marcus");
	const matches = toCome(2);
	const duel = { copies: 3, maxFantasyTeams: 2, maxFantasyTeamsPerUser: 1 };
	const wanted = { ...duel, name: "Duel", maxPlayersPerTeam: 6, budget: 500 };
	const { body } = await post(marcus, form({ 1: matches }, wanted));
	const duels = game.tournaments.filter(({ name }) => name === "Duel");
	expect(duels).toHaveLength(3);

	const tournament = duels[0] as Tournament;
	expect(tournament.id).toBe(body.tournament.id);
	const before = await balance(marcus);
	expect((await enter(marcus, tournament)).status).toBe(200);
	// The records in duels are the store's own, so the counts read here already include the entry:
	// one team was sent, and each copy counts one.
	expect(duels.map((one) => one.fantasyTeamsCount)).toEqual([1, 1, 1]);
	// Each copy charges 10 and a fee of 0.5, so 3 × 10.5 = 31.5 goes at once.
	expect(before - (await balance(marcus))).toBe(3 * 10.5);
});

test("who has just the price can make a tournament, and enter it", async () => {
	const marcus = await signIn("marcus");
	// Game and wallet number their users separately, and uid joins the two.
	const [payer] = wallet.users.where("uid", game.users.need(3).uid);
	const account = wallet.accounts.need(payer?.mainAccountId);
	// As binary fractions, 1.1 and a fee of 0.11 are a trace more.
	account.balance = 1.21;
	const { body } = await post(marcus, form({ 1: toCome(2) }, { buyIn: 1.1 }));
	expect(body.message).toBeUndefined();
	const tournament = game.tournaments.need(body.tournament.id);
	expect((await enter(marcus, tournament)).status).toBe(200);
	// The balance must end at exactly 0, without a binary trace above or below it.
	expect(await balance(marcus)).toBe(0);
});

test("what nobody could play is refused, with what would do", async () => {
	const marcus = await signIn("marcus");
	const [match] = toCome(1) as [RealMatch];
	const begun = game.realMatches.need(500);
	// Checks the status for the cases below, so that they need to look only at the reason.
	const refused = async (
		rounds: Record<number, RealMatch[]>,
		tournament?: object,
		more?: object,
	) => {
		const { status, body } = await post(marcus, form(rounds, tournament, more));
		expect(status).toBe(422);
		return body;
	};
	const key = async (...wanted: Parameters<typeof refused>) =>
		(await refused(...wanted)).message;
	expect(await key({})).toBe("tournament.no_matches");
	// One match that has begun spoils the whole form, and the details name its teams so that the
	// player can tell which it is.
	expect(await refused({ 1: [match, begun] })).toMatchObject({
		message: "tournament.match_started",
		details: {
			value: begun.realTeamIds
				.map((id) => game.realTeams.need(id).name)
				.join(" – "),
		},
	});
	expect(
		await refused({ 1: [match] }, { gameType: "five_a_side", substitutes: 3 }),
	).toMatchObject({
		message: "tournament.bench_too_large",
		details: { key: "substitutes", value: 3, limit: 2 },
	});
	const cheap = await refused({ 1: [match] }, { budget: 1 });
	expect(cheap.message).toBe("tournament.budget_too_small");
	// The limit in the answer has to be the real border: 0.1 less is refused for the same reason,
	// and the limit itself is accepted.
	const { limit } = cheap.details;
	const least = { budget: limit, maxPlayersPerTeam: 12 };
	expect(await key({ 1: [match] }, { budget: limit - 0.1 })).toBe(
		cheap.message,
	);
	expect((await post(marcus, form({ 1: [match] }, least))).status).toBe(200);
	expect(await refused({ 1: [match] }, { gameType: "cricket" })).toMatchObject({
		message: "tournament.invalid",
		details: {
			key: "gameType",
			value: "cricket",
			valids: expect.arrayContaining(["football", "flexi_six"]),
		},
	});
	const question = { question: "Who?", choices: [{ draw: true }] };
	expect(
		await key(
			{ 1: [match] },
			{ type: "prediction" },
			{ questions: [question] },
		),
	).toBe("tournament.question_without_choices");
	// The form brings no pickemCollections, so there are no rows to play.
	expect(await key({ 1: [match] }, { type: "pickem" })).toBe(
		"tournament.invalid_rows",
	);
	const prizes = (prizeDistributionType: string, more: object) =>
		key({ 1: [match] }, { prizeDistributionType, ...more });
	expect(await prizes("jackpot", { jackpotLimits: { 3: 0 } })).toBe(
		"tournament.empty_jackpot",
	);
	expect(await prizes("double_or_nothing", { subtractiveRake: 30 })).toBe(
		"tournament.double_of_entries",
	);
});

test("a game of guessing a score gets its sheet, and its questions are settled by the match", async () => {
	const tara = await signIn("tara");
	const [match] = toCome(1) as [RealMatch];
	const [home, away] = match.realTeamIds;
	const at = { realMatchId: match.id };
	const questions = [
		{
			id: -2,
			question: "Who wins?",
			points: "3",
			game: "manual",
			event: "goals",
			choices: [
				{ id: -3, realTeamId: home, ...at },
				{ id: -4, draw: true },
				{ id: -5, realTeamId: away, ...at },
			],
		},
	];
	const { body } = await post(
		tara,
		form(
			{ [match.gameweek]: [match] },
			{ type: "prediction", predictionType: "question", lateJoin: 12 },
			{ questions },
		),
	);
	// The server adjusts what was sent: lateJoin 12 is dropped for this type, the points "3"
	// become a number, and a rule for the round appears though the form named none.
	expect(body).toMatchObject({
		tournament: { lateJoin: null, details: { predictionType: "question" } },
		predictionRules: [{ round: match.gameweek, result: 0 }],
		questions: [{ question: "Who wins?", points: 3 }],
		choices: [{}, {}, {}],
	});
	const place = { ...at, seasonId: FOOTBALL };
	// The draw came without a match and gets the match and season of the teams beside it, which
	// settling needs.
	expect(body.assertions).toMatchObject([
		{ realTeamId: home, ...place },
		{ draw: true, ...place },
		{ realTeamId: away, ...place },
	]);
});

test("a pick'em game has its rows in their order, and friends enter it without an invitation", async () => {
	const tara = await signIn("tara");
	const [first, second] = toCome(2) as [RealMatch, RealMatch];
	const playerOf = ({ id: realMatchId, realTeamIds, seasonId }: RealMatch) => {
		const member = game.realTeamMemberships.find(
			(one) => one.seasonId === seasonId && one.realTeamId === realTeamIds[0],
		);
		return { realPlayerId: member?.realPlayerId, realMatchId };
	};
	const row = (rowIndex: number, one: RealMatch, other: RealMatch) => ({
		rowIndex,
		game: "match",
		event: "points",
		pickemPlayers: [
			{ ...playerOf(one), rowIndex: 0 },
			{ draw: true, rowIndex: 1 },
			{ ...playerOf(other), rowIndex: 2 },
		],
	});
	const matches = { [first.gameweek]: [first, second] };
	// The argument is the number of right picks that takes the whole jackpot. The form has two
	// rows, so 3 is out of reach and refused, while 2 is accepted with the limits 0.5 for one and
	// 1 for two.
	const create = (jackpot: number) =>
		post(
			tara,
			form(
				matches,
				{
					type: "pickem",
					isPrivate: true,
					subtractiveRake: 30,
					prizeDistributionType: "jackpot",
					jackpotLimits: { 1: 0.5, [jackpot]: 1 },
				},
				{ pickemCollections: [row(2, second, first), row(1, first, second)] },
			),
		);
	expect((await create(3)).body).toMatchObject({
		message: "tournament.jackpot_too_high",
		details: { rows: 2 },
	});
	const { body } = await create(2);
	const { tournament, assertions } = body;
	expect(tournament).toMatchObject({
		rake: 0,
		details: { subtractiveRake: 30 },
	});
	// The rows were sent as 2, 1 and come back by rowIndex: row 1 holds first, draw, second, and
	// row 2 the other way round.
	expect(assertions).toMatchObject([
		playerOf(first),
		{ draw: true },
		playerOf(second),
		playerOf(second),
		{ draw: true },
		playerOf(first),
	]);
	const marcus = await signIn("marcus");
	// Index 0 is the first pick of row 1 and index 4 the draw of row 2, so each row gets one. No
	// invitation token goes along, although the tournament is private.
	const { status } = await call(`${services.game}/pickem_choices`, {
		method: "POST",
		token: marcus,
		body: {
			tournamentId: tournament.id,
			assertions: [assertions[0].id, assertions[4].id],
		},
	});
	expect(status).toBe(200);
});
