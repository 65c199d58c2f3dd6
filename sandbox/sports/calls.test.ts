/*
 * Checks the game service's answers about matches, players, favourites and dream teams over HTTP.
 * Expected values come partly from the sample data by fixed ids, and partly from `services.world`,
 * where the tests look up records and work out sums of their own to set against the answers. One
 * set of services serves the whole file, so favourites and removed matches stay changed for the
 * tests that follow.
 */
import { afterAll, beforeAll, expect, test } from "vitest";
import { type SportName, sports } from "../../kelvane-rules";
import { canPlay } from "../game/line-ups";
import { type MatchCollection, matchesIn } from "../game/match-collections";
import { type Services, start } from "../start";
import { factor } from "./data/points";
import type { DreamTeamPlayer } from "./dream-team-players";
import type { RealMatch } from "./real-matches";
import type { RealPlayerMatchStat } from "./real-player-match-stats";

let services: Services;

beforeAll(async () => {
	services = await start({ speed: 0 });
});
// `services` is still undefined if the start failed, hence the question mark; the clean-up then
// adds no second error.
afterAll(() => services?.stop());

/**
 * The control port hands out a token for an email address alone, so no password is needed here.
 */
async function token(email: string): Promise<string> {
	const response = await fetch(`${services.control}/tokens`, {
		method: "POST",
		body: JSON.stringify({ email }),
	});
	return (await response.json()).token;
}

// biome-ignore lint/suspicious/noExplicitAny: answers are read as the pages read them
async function call(path: string, as = "-", body?: object): Promise<any> {
	// A body makes the call a POST, no body a GET. "-" stands for a guest.
	const response = await fetch(`${services.game}/${path}`, {
		method: body ? "POST" : "GET",
		headers: { Authorization: `Bearer kelvane ${as}` },
		body: body && JSON.stringify(body),
	});
	// Puts the fields of the answer beside the HTTP status. A field called `status` in the answer
	// would replace it.
	return { status: response.status, ...(await response.json()) };
}

const ids = (rows: { id: number }[]) => rows.map(({ id }) => id);

test("matches come by season or tournament: a round, a team, or all to come", async () => {
	const current = await call("real_matches?season_id=7");
	expect(current.currentGameweek).toBe(11);
	// Without a round the answer holds the current one: 20 teams make 10 matches.
	expect(current.realMatches).toHaveLength(10);
	expect(ids(current.realMatches)).toContain(502);
	const next = await call("real_matches?season_id=7&round=12&realTeamId=21");
	expect(ids(next.realMatches)).toEqual([501]);
	expect(next.season).toMatchObject({ id: 7, finalRound: 38 });
	// `sort` compares as text, which is right here because both ids have two digits.
	expect(ids(next.realTeams).sort()).toEqual([21, 22]);
	const pending = await call("real_matches?season_id=7&pending=true");
	// Rounds 12 to 38 alone have 27 × 10 = 270 matches; the bound leaves some room below that.
	expect(pending.realMatches.length).toBeGreaterThan(250);
	const rounds = async (context: string) => {
		const query = `season_id=7&pending=1&price_context=${context}`;
		const { realMatches } = await call(`real_matches?${query}`);
		return realMatches.map(({ gameweek }: RealMatch) => gameweek);
	};
	// Far rounds have no prices of their own yet.
	expect(Math.max(...(await rounds("gameweek")))).toBe(13);
	expect(Math.max(...(await rounds("season")))).toBe(38);

	const { game } = services.world;
	const tournament = game.tournaments.find(
		({ status, matchCollectionId }) =>
			status === "waiting" &&
			game.matchCollections.need(matchCollectionId).seasonIds[0] === 7,
	);
	// If no tournament was found, the id reads "undefined" and the checks below are left to fail.
	const own = await call(`real_matches?tournament_id=${tournament?.id}`);
	expect(own.realMatches.length).toBeGreaterThan(0);
	expect(own.season.id).toBe(7);
});

test("a player's profile has his matches and, without an id, the sum of those that are confirmed", async () => {
	const { game } = services.world;
	const live = game.realMatches
		.where("seasonId", 7)
		.find(({ status }) => status === "live");
	// Asks for minutes and points that are not zero, so that a sum which wrongly took in the live
	// match would differ from the right one.
	const playing = game.realPlayerMatchStats
		.where("realMatchId", live?.id ?? 0)
		.find(({ minutesPlayed, totalPoints }) => minutesPlayed && totalPoints);
	const answer = await call(
		`real_players/${playing?.realPlayerId}?season_id=7`,
	);
	const stats: RealPlayerMatchStat[] = answer.realPlayerMatchStats;
	// The sum is the last row. `pop` also takes it out of `stats`, which from here on holds single
	// matches only.
	const sum = stats.pop();
	expect(sum).not.toHaveProperty("id");
	expect(sum).not.toHaveProperty("realMatchId");
	const past = stats.filter(({ realMatchId }) => realMatchId !== live?.id);
	// Exactly one row less: the live match is listed, though the sum leaves it out.
	expect(past).toHaveLength(stats.length - 1);
	const total = (name: "minutesPlayed" | "totalPoints") =>
		past.reduce((total, stat) => total + stat[name], 0);
	expect(sum?.minutesPlayed).toBe(total("minutesPlayed"));
	expect(sum?.totalPoints).toBe(total("totalPoints"));
	expect(answer.realTeamMembership.totalPoints).toBe(sum?.totalPoints);
	expect(answer.realMatches).toHaveLength(38);
	const rounds = answer.gameweekPrices.map(
		({ gameweek }: { gameweek: number }) => gameweek,
	);
	expect(rounds).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13]);
});

test("a user marks players, a guest cannot", async () => {
	const anna = await token("anna@example.com");
	const star = { real_player_id: 77 };
	expect((await call("favourite_players", "-", star)).status).toBe(401);
	const { favouritePlayer } = await call("favourite_players", anna, star);
	// A second press changes nothing.
	await call("favourite_players", anna, star);
	// The same path without a body reads the list. One entry after two presses shows that the
	// second was not stored again.
	const { favouritePlayers } = await call("favourite_players", anna);
	expect(favouritePlayers).toEqual([favouritePlayer]);
	const profile = await call("real_players/77?season_id=7", anna);
	expect(profile.favouritePlayers).toEqual([favouritePlayer]);
});

test.each(Object.keys(sports) as SportName[])(
	"the dream team of %s is legal, and nobody better is left out",
	async (sport) => {
		const { game } = services.world;
		// A collection does not name its sport; it is found through its first season and that
		// season's league.
		const of = (collection: MatchCollection) => {
			const season = game.seasons.get(collection.seasonIds[0]);
			return game.leagues.get(season?.leagueId)?.gameType;
		};
		// Finds a collection of the sport whose matches have all been played, or with `false` one
		// where none has. A round that is half played suits neither.
		const dreamTeam = async (isOver: boolean) => {
			const found = game.matchCollections.find((one) => {
				const matches = matchesIn(services.world, one);
				const played = ["ended", "confirmed"];
				return (
					of(one) === sport &&
					matches.every(({ status }) => played.includes(status) === isOver)
				);
			});
			// With no collection found, id 0 is asked for and `matches` stays empty.
			const { id = 0 } = found ?? {};
			const answer = await call(`match_collections/${id}/dream_team`);
			const matches = found ? matchesIn(services.world, found) : [];
			return { matches, players: answer.dreamTeamPlayers as DreamTeamPlayer[] };
		};
		const { matches, players } = await dreamTeam(true);
		// `canPlay` judges line-ups, so each player is given a place on the field and no
		// captaincy.
		const field = players.map((player) => ({
			...player,
			benchPosition: "field",
			captaincy: "non_captain",
		}));
		expect(canPlay(sport, field)).toBe(true);
		expect(players.every(({ price }) => price > 0)).toBe(true);

		const ids = new Set(players.map((player) => player.realPlayerId));
		// A Map keeps the last value of a repeated key, so this holds the weakest of each position
		// only as long as the answer lists the better players first. `form` is multiplied by the
		// sport's factor to compare with `totalPoints`.
		const worst = new Map(
			players.map(({ position, form }) => [position, form * factor(sport)]),
		);
		// Gathers players outside the team who have more points than the weakest chosen one in
		// their position. A tie is allowed, and a position missing from the team counts as
		// infinity, so nobody beats it.
		const better = matches
			.flatMap(({ id }) => [
				...game.realPlayerMatchStats.where("realMatchId", id),
			])
			.filter(
				({ realPlayerId, position, totalPoints }) =>
					!ids.has(realPlayerId) &&
					totalPoints > (worst.get(position) ?? Number.POSITIVE_INFINITY),
			);
		expect(better).toEqual([]);
		expect((await dreamTeam(false)).players).toEqual([]);
	},
);

test("an administrator takes a match out of the tournaments' rounds", async () => {
	const path = "real_matches/501";
	const { collectionCounts } = await call(`${path}/collections`);
	const [row] = collectionCounts;
	// The counts are kept by type, so the order has to name the type that this row really has.
	const type = row.multi ? "multi" : "single";
	const order = { from: row.round, to: 12, type };
	const anna = await token("anna@example.com");
	expect((await call(`${path}/remove`, anna, order)).status).toBe(403);
	const ada = await token("ada@example.com");
	const after = await call(`${path}/remove`, ada, order);
	// The row may be gone altogether or may just lack this type; both count as 0.
	expect(after.collectionCounts[0]?.[type] ?? 0).toBe(0);
});
