/*
 * Gives tournaments without line-ups something to foretell, and enters people who foretell it.
 * furnish must run before forecast: it stores the rules, questions and pick'em rows that the
 * entries later choose from. forecast then registers a user and keeps either a ticket, for
 * pick'em, or predicted scores, tables and play-off results together with answers. Both work on
 * the tournament's matches in order of their start, and the random choices of an entry come from
 * one generator named after tournament and user.
 */
import { HOUR } from "../frame/clock";
import { groupBy } from "../frame/lists";
import type { Random } from "../frame/random";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";
import { standing } from "../sports/data/cup";
import type { AssertionGroup } from "./assertion-groups";
import type { Assertion } from "./assertions";
import { register } from "./entering";
import type { FantasyTeam } from "./fantasy-teams";
import {
	type Forecast,
	foretoldScore,
	keepForecast,
	keepTicket,
	type Ticket,
} from "./forecasts";
import { matchesIn } from "./match-collections";
import { outcomesOf } from "./pickem-collections";
import type { Tournament } from "./tournaments";

type Match = Row<"game", "realMatches">;
type Member = Row<"game", "realTeamMemberships">;
/**
 * The two ids are left out because offer fills them in.
 */
type Outcome = Omit<Assertion, "id" | "assertionGroupId">;

/** The matches of a tournament, the first to start first. */
function matchesOf(world: World, { matchCollectionId }: Tournament): Match[] {
	const collection = world.game.matchCollections.need(matchCollectionId);
	return matchesIn(world, collection).sort(
		(one, other) => Date.parse(one.startTime) - Date.parse(other.startTime),
	);
}

/** A club's players, the most popular first. */
export const squad = (
	{ game }: World,
	{ seasonId }: Match,
	teamId = 0,
): Member[] =>
	game.realTeamMemberships
		.where("seasonId", seasonId)
		.filter((one) => one.realTeamId === teamId && one.status === "available")
		.sort((one, other) => other.selectedBy - one.selectedBy);

const player = ({ realPlayerId, position, seasonId }: Member): Outcome => ({
	realPlayerId,
	position,
	seasonId,
});

/** Adds what people choose between. */
function offer(
	{ game }: World,
	group: Omit<AssertionGroup, "id">,
	outcomes: Outcome[],
): Assertion[] {
	// The group has to exist first, as each of its outcomes carries the group's id. The outcomes
	// come back in the order given, which draw relies on when it reads the id from the first.
	const { id: assertionGroupId } = game.assertionGroups.add(group);
	return outcomes.map((one) =>
		game.assertions.add({ assertionGroupId, ...one }),
	);
}

// --- what there is to foretell ------------------------------------------------------------------

/** Gives a tournament without line-ups what its entries foretell, and what that is worth. */
export function furnish(world: World, tournament: Tournament): void {
	// Tournaments of other types pass through unchanged.
	if (tournament.type === "pickem") draw(world, tournament);
	if (tournament.type !== "prediction") return;
	setRules(world, tournament);
	ask(world, tournament);
}

function setRules({ game }: World, tournament: Tournament): void {
	const { id: tournamentId, details, matchCollectionId } = tournament;
	const links = game.matchInCollections.where(
		"matchCollectionId",
		matchCollectionId,
	);
	for (const round of game.matchCollections.need(matchCollectionId).gameweeks) {
		// One match speaks for the whole round: whether it is a group or a play-off round is read
		// from the first link found.
		const link = links.find(({ gameweek }) => gameweek === round);
		const { groupStage, playOffStage } =
			game.realMatches.get(link?.realMatchId)?.details ?? {};
		// A group round gives 1 for the result, 1 for the winner and, in a full forecast, 2 for
		// presence. The final "F" gives 5 for the winner and 3 for qualification, other play-off
		// rounds only the 3, and "LF" nothing. A round with no linked match gets a rule of zeros.
		game.predictionRules.add({
			tournamentId,
			round,
			result: groupStage ? 1 : 0,
			winner: groupStage ? 1 : playOffStage === "F" ? 5 : 0,
			qualification: playOffStage && playOffStage !== "LF" ? 3 : 0,
			presence: groupStage && details.predictionType === "full" ? 2 : 0,
		});
	}
}

/** Asks who wins the first match, except in a full forecast, and who is the best player of all. */
function ask(world: World, tournament: Tournament): void {
	const { game } = world;
	const matches = matchesOf(world, tournament);
	const [first] = matches;
	// Also ends here when the tournament has no matches at all.
	if (first?.realTeamIds.length !== 2) return;
	const { id: realMatchId, seasonId, realTeamIds } = first;
	const add = (
		question: string,
		points: number,
		event: AssertionGroup["event"],
		outcomes: Outcome[],
	) => {
		// The question and its group of outcomes share the same game and event, so both are spread
		// from one object.
		const group = { game: "manual", event } as const;
		const { id: questionId } = game.questions.add({
			tournamentId: tournament.id,
			question,
			points,
			...group,
		});
		for (const { id } of offer(world, group, outcomes))
			game.choices.add({ questionId, assertionId: id });
	};

	const [home, away] = realTeamIds.map((id) => game.realTeams.need(id));
	if (tournament.details.predictionType !== "full")
		add(`Who wins ${home?.name} – ${away?.name}?`, 2, "goals", [
			{ realTeamId: home?.id, realMatchId, seasonId },
			{ draw: true, realMatchId, seasonId },
			{ realTeamId: away?.id, realMatchId, seasonId },
		]);
	const { gameweeks } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	// Of a single match two from each side, else one from each of four teams.
	const isSingle = matches.length === 1;
	// The set keeps the order of the matches, so these are the teams that play first. A single
	// match has two teams with two players each, which makes four candidates, as many as four
	// teams with one player each.
	const teams = new Set(matches.flatMap((match) => match.realTeamIds));
	const players = [...teams]
		.slice(0, 4)
		.flatMap((id) => squad(world, first, id).slice(0, isSingle ? 2 : 1));
	// A choice needs at least two players, so the question is dropped rather than asked with one
	// or none.
	if (players.length < 2) return;
	add(
		"Who earns the most fantasy points?",
		5,
		"points",
		players.map((one) => ({
			...player(one),
			realTeamId: one.realTeamId,
			...(isSingle ? { realMatchId } : { rounds: gameweeks }),
		})),
	);
}

/**
 * Draws up the rows of a pick'em tournament: twelve where enough is played, else three. In one season
 * two players meet in each, in the next one three.
 */
function draw(world: World, tournament: Tournament): void {
	const { game } = world;
	const matches = matchesOf(world, tournament);
	const [first] = matches;
	if (!first) return;
	// Odd seasons have three players in a row, the third from the next match; even seasons have
	// two players and a draw.
	const isDuel = first.seasonId % 2 === 1;
	const size = matches.length < 5 ? 3 : 12;
	for (let index = 0; index < size; index++) {
		// Counts how often the matches have been gone through, and so how far down the squad to
		// pick. With 5 matches, row 7 takes match 2 and place 1, the second most popular player of
		// each side.
		const place = Math.floor(index / matches.length);
		const pick = (match: Match, side: number): Outcome[] => {
			const players = squad(world, match, match.realTeamIds[side]);
			// The remainder starts again at the top when a squad is shorter than the place asks
			// for. For an empty squad it is NaN, which finds nobody, and the row goes without that
			// player.
			const one = players[place % players.length];
			return one ? [{ ...player(one), realMatchId: match.id }] : [];
		};
		const match = matches[index % matches.length] ?? first;
		const next = matches[(index + 1) % matches.length] ?? first;
		const outcomes = [
			...pick(match, 0),
			...(isDuel ? pick(next, 0) : [{ draw: true }]),
			...pick(match, 1),
		];
		// The row needs the group's id, which offer doesn't return itself, so it is read from the
		// first outcome. It falls back to 0 when there are no outcomes.
		const [{ assertionGroupId = 0 } = {}] = offer(
			world,
			{ game: isDuel ? "duel" : "match", event: "points" },
			outcomes.map((one, rowIndex) => ({ ...one, rowIndex })),
		);
		game.pickemCollections.add({
			tournamentId: tournament.id,
			assertionGroupId,
		});
	}
}

// --- what people foretell -----------------------------------------------------------------------

/** Scores for the group matches, the tables that follow from them, and a way through the play-offs. */
function foretell(matches: Match[], random: Random): Forecast["predictions"] {
	const foretold: Forecast["predictions"] = [];
	const groups = groupBy(matches, ({ details }) => details.groupStage);
	// Matches outside the group stage are gathered under undefined; they would otherwise be given
	// a table of their own.
	groups.delete(undefined);
	let teams: number[] = [];
	for (const played of groups.values()) {
		const results = played.map((match) => {
			// The same score goes into the forecast and into the results, so the foretold table
			// always agrees with the foretold matches.
			const score = [random.whole(0, 3), random.whole(0, 2)] as [
				number,
				number,
			];
			foretold.push(foretoldScore(match, score));
			return { teamIds: match.realTeamIds, score };
		});
		const ids = new Set(played.flatMap((match) => match.realTeamIds));
		const clubs = [...ids].map((id) => ({ id }));
		teams.push(
			...standing(clubs, results)
				.slice(0, 2)
				.map(({ id }) => id),
		);
	}
	// Each group has added its first and its second in turn, so even places are rank 1 and odd
	// ones rank 2. This holds only while every group gives exactly two teams.
	for (const [index, realTeamId] of teams.entries())
		foretold.push({ type: "table", realTeamId, rank: (index % 2) + 1 });

	const stage = (name: string) =>
		matches.findLast(({ details }) => details.playOffStage === name);
	let losers: number[] = [];
	// Each round that is played halves the field. With four groups, 8 teams are foretold for "QF",
	// 4 for "SF" and 2 for "F", and one is left as the winner. A stage without a match is skipped
	// and halves nothing.
	for (const name of ["QF", "SF", "F"]) {
		const round = stage(name)?.gameweek;
		if (!round) continue;
		for (const realTeamId of teams)
			foretold.push({ type: "qualification", realTeamId, round });
		const mixed = random.shuffle(teams);
		teams = mixed.slice(0, teams.length / 2);
		// At this point teams already holds the winning half, so its length is where the losing
		// half begins.
		if (name === "SF") losers = mixed.slice(teams.length);
	}
	// Takes the first team of each list: the one left after the final, and one of the two that
	// lost in "SF". Nothing is foretold where the match or the team is missing.
	for (const [name, [realTeamId]] of [
		["F", teams],
		["LF", losers],
	] as const) {
		const realMatchId = stage(name)?.id;
		if (realMatchId && realTeamId)
			foretold.push({ type: "outcome", realMatchId, realTeamId });
	}
	return foretold;
}

function answers(
	{ game }: World,
	{ id }: Tournament,
	random: Random,
): Forecast["answers"] {
	// Picking relies on each question having choices; ask stores none with fewer than two.
	return game.questions.where("tournamentId", id).map(({ id: questionId }) => {
		const choices = game.choices.where("questionId", questionId);
		return { questionId, choiceId: random.pick(choices).id };
	});
}

/** One pick in most rows, and two in some. */
const ticket = (world: World, { id }: Tournament, random: Random): Ticket =>
	world.game.pickemCollections.where("tournamentId", id).map((row) => {
		const outcomes = random.shuffle(outcomesOf(world, row));
		return [row, outcomes.slice(0, random.chance(0.1) ? 2 : 1)];
	});

/** Enters somebody with a forecast or a ticket, some hours before the start. */
export function forecast(
	world: World,
	tournament: Tournament,
	user: Row<"game", "users">,
	id?: number,
): FantasyTeam {
	const { game, clock } = world;
	const { startTime } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	const random = world.random(`forecast ${tournament.id} ${user.id}`);
	// Entries count back from the start or from now, whichever is earlier. So nobody enters after
	// the start of a tournament that has begun, nor in the future for one still to come.
	const before = Math.min(Date.parse(startTime), clock.now());
	const team = register(world, tournament, user, { id });
	// Set after registering, to replace the time of entry with one 1 to 90 hours earlier than that
	// moment.
	team.createdAt = new Date(before - random.whole(1, 90) * HOUR).toISOString();
	if (tournament.type === "pickem")
		keepTicket(world, team, ticket(world, tournament, random));
	else
		keepForecast(world, team, {
			predictions: foretell(matchesOf(world, tournament), random),
			answers: answers(world, tournament, random),
		});
	return team;
}
