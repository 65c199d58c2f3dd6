import type { Call } from "../frame/call";
import { part } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { afford } from "../wallet/bets";
import { candidates } from "./candidates";
import { leastCost } from "./drafts";
import { collect, type MatchCollection } from "./match-collections";
import { amount, readTournament, type SentTournament } from "./new-tournament";
import { tournamentWith } from "./offering";
import { checkRows, keepRows, type SentRow } from "./pickem-collections";
import { checkQuestions, keepQuestions, type SentQuestion } from "./questions";
import { invitation, type Tournament, tournamentAnswer } from "./tournaments";

type Match = Row<"game", "realMatches">;

/** The matches that were chosen, with the rounds in which the tournament plays them. */
type Chosen = Map<Match, number>;

type Points = "presence" | "result" | "winner" | "qualification";

interface Sent {
	tournament?: SentTournament;
	/** The brands that offer it. */
	connections?: (string | number)[];
	/** {round: matches} */
	matches?: Record<string, (string | number)[]>;
	predictionRules?: Partial<Record<Points | "round", number | string>>[];
	questions?: SentQuestion[];
	pickemCollections?: SentRow[];
}

/** Who plays against whom; a race has a name, or that of its league. */
function titleOf({ game }: World, match: Match): string {
	const { details, realTeamIds, seasonId } = match;
	if (realTeamIds.length === 2)
		return realTeamIds.map((id) => game.realTeams.need(id).name).join(" – ");
	const { leagueId } = game.seasons.need(seasonId);
	return details.name ?? game.leagues.need(leagueId).name;
}

function matchesFrom(world: World, sent: Sent["matches"]): Chosen {
	const { game, clock } = world;
	const chosen: Chosen = new Map();
	const begun: Match[] = [];
	for (const [round, ids] of Object.entries(sent ?? {}))
		for (const id of ids) {
			const match = game.realMatches.need(Number(id));
			const isAhead =
				match.status === "pending" && Date.parse(match.startTime) > clock.now();
			if (!isAhead) begun.push(match);
			chosen.set(match, Number(round) || match.gameweek);
		}
	if (begun.length) {
		const value = begun.map((match) => titleOf(world, match)).join(", ");
		refuse("tournament.match_started", { details: { value } });
	}
	if (!chosen.size) refuse("tournament.no_matches");
	return chosen;
}

/**
 * The collection of these matches in these rounds. Tournaments over the same ones share it, and with it a
 * row of the lobby.
 */
function collectionOf(world: World, chosen: Chosen): MatchCollection {
	const { game } = world;
	const matches = [...chosen.keys()];
	const starts = matches.map(({ startTime }) => Date.parse(startTime));
	const isSame = (collection: MatchCollection) => {
		const places = game.matchInCollections.where(
			"matchCollectionId",
			collection.id,
		);
		return (
			places.length === matches.length &&
			Date.parse(collection.startTime) === Math.min(...starts) &&
			places.every(({ realMatchId, gameweek }) => {
				const match = game.realMatches.need(realMatchId);
				return chosen.get(match) === (gameweek ?? match.gameweek);
			})
		);
	};
	const known = game.matchInCollections
		.where("realMatchId", matches[0]?.id ?? 0)
		.map((place) => game.matchCollections.need(place.matchCollectionId))
		.find(isSame);
	const roundOf = (match: Match) => chosen.get(match) ?? match.gameweek;
	const span = { fullRound: isFullRound(world, matches) };
	return known ?? collect(world, matches, span, roundOf);
}

/** Whether these are all matches of one round. */
function isFullRound({ game }: World, matches: Match[]): boolean {
	const [first] = matches;
	const round = game.realMatches
		.where("seasonId", first?.seasonId ?? 0)
		.filter(({ gameweek, status }) => {
			return gameweek === first?.gameweek && status !== "cancelled";
		});
	return (
		round.length === matches.length &&
		round.every((match) => matches.includes(match))
	);
}

function sportsOf({ game }: World, chosen: Chosen): string[] {
	const seasons = new Set([...chosen.keys()].map(({ seasonId }) => seasonId));
	return [...seasons].map((id) => {
		const { leagueId } = game.seasons.need(id);
		return game.leagues.need(leagueId).gameType;
	});
}

/** What a forecast is worth in each round; a round without a rule would be missing from the scoring sheet. */
function keepRules(
	{ game }: World,
	tournamentId: number,
	gameweeks: readonly number[],
	sent: Sent["predictionRules"] = [],
): void {
	for (const round of gameweeks) {
		const rule = sent.find((one) => Number(one.round) === round);
		game.predictionRules.add({
			tournamentId,
			round,
			presence: amount(rule?.presence),
			result: amount(rule?.result),
			winner: amount(rule?.winner),
			qualification: amount(rule?.qualification),
		});
	}
}

/** Refuses a budget that buys no team. */
function checkBudget(
	world: World,
	{ gameweeks: [first = 1] }: MatchCollection,
	tournament: Omit<Tournament, "id">,
): void {
	const limit = leastCost(tournament, candidates(world, tournament, first));
	if (tournament.budget < limit)
		refuse("tournament.budget_too_small", { details: { limit } });
}

/** Makes a tournament. It takes nothing: whoever makes it pays with his entry, and so must be able to. */
function create(call: Call): object {
	const user = call.signedIn();
	const { world, whiteLabel } = call;
	const { game } = world;
	const sent = call.body as Sent;
	const { tournament: form = {}, connections = [] } = sent;
	const chosen = matchesFrom(world, sent.matches);
	const fields = readTournament(call, form, sportsOf(world, chosen));
	const { buyIn, rake, type } = fields;
	checkQuestions(sent.questions);
	if (type === "pickem")
		checkRows(world, [...chosen.keys()], fields, sent.pickemCollections);
	// What operators make is official.
	const isOfficial = call.is("admin");
	if (!isOfficial && buyIn && !afford(world, call.payer(), buyIn + rake))
		refuse("user.cant_afford");

	// Friends come by their link: from the phone app, which is another brand's here, to the website.
	const brands = fields.$private ? undefined : [whiteLabel.id];
	const collection = collectionOf(world, chosen);
	if (type === "fantasy")
		checkBudget(world, collection, tournamentWith(collection, fields));
	const store = (more: Partial<Tournament>) => {
		const tournament = game.tournaments.add({
			...tournamentWith(collection, { ...fields, ...more }),
			userId: isOfficial ? null : user.id,
			whiteLabelId: whiteLabel.id,
			$whiteLabelIds: user.isSuperAdmin ? connections.map(Number) : brands,
		});
		const { id } = tournament;
		for (const { fromGameweek, toGameweek } of form.wildcardsAttributes ?? [])
			game.wildcards.add({
				tournamentId: id,
				fromGameweek: Number(fromGameweek),
				toGameweek: Number(toGameweek),
			});
		if (type === "prediction") {
			keepRules(world, id, collection.gameweeks, sent.predictionRules);
			keepQuestions(world, tournament, sent.questions);
		}
		if (type === "pickem") keepRows(world, id, sent.pickemCollections);
		return tournament;
	};
	const tournament = store({});
	tournament.$copyIds = Array.from(
		{ length: fields.copies - 1 },
		() => store({ copies: 1 }).id,
	);
	return {
		...tournamentAnswer(call, tournament),
		...(fields.$private && { token: invitation(tournament) }),
	};
}

export default part({
	api: "game",
	path: "tournaments",
	calls: { POST: create },
});
