import { camelCase, kebabCase } from "../../lib/util";
import type { Tournament } from "../../models/tournament";

/** One line of the list. */
export interface Badge {
	/** The text's key. */
	full: string;
	/** The icon's name after "rules--". */
	icon: string;
}

type Test = (tournament: Tournament) => unknown;

const hasRounds: Test = ({ gameweeks }) => (gameweeks?.length ?? 0) > 1;

const hasPrizeType =
	(type: string): Test =>
	({ prizeDistributionType }) =>
		camelCase(prizeDistributionType) === type;

const hasGameType =
	(type: string): Test =>
	({ gameType }) =>
		gameType === type;

const always: Test = () => true;

/** The rules in the order of the list, each with what makes it one of a tournament's. */
const candidates: Readonly<Record<string, Test>> = {
	singleGameweek: (tournament) => !hasRounds(tournament),
	multiGameweek: hasRounds,
	normal: hasPrizeType("normal"),
	doubleOrNothing: hasPrizeType("doubleOrNothing"),
	winnerTakesAll: hasPrizeType("winnerTakesAll"),
	ticketOnly: ({ ticketOnly }) => ticketOnly,
	scoreCalc: always,
	playersPerTeam: always,
	maxFantasyTeamsPerUser: ({ maxFantasyTeamsPerUser = 0 }) =>
		maxFantasyTeamsPerUser > 0,
	captainPoints: ({ captains }) => captains,
	viceCaptainPoints: ({ captains = 0 }) => captains >= 2,
	maxTransfersPerGameweek: ({ hasTransferPenalty }) => hasTransferPenalty,
	maxTransfersTotal: (tournament) =>
		hasRounds(tournament) && (tournament.maxTransfersTotal ?? null) !== null,
	substitutes: always,
	goalkeeperSubstitutes: ({ goalkeeperSubstitutes }) => goalkeeperSubstitutes,
	wildcards: ({ wildcards }) => wildcards.length,
	budgetLimit: always,
	fiveASide: hasGameType("five_a_side"),
	sixASide: hasGameType("six_a_side"),
	tiebreakFunds: always,
	tiebreakCreatedAt: hasPrizeType("satellite"),
	editRunningTournament: ({ type }) => type === "prediction",
};

const prizeTypes = ["normal", "doubleOrNothing", "winnerTakesAll"];

/** All that is said of games that are played without players and captains. */
const withoutPlayers: Readonly<Record<string, readonly string[]>> = {
	prediction: ["multiGameweek", "normal", "editRunningTournament"],
	pickem: [
		"singleGameweek",
		"multiGameweek",
		...prizeTypes,
		"ticketOnly",
		"maxFantasyTeamsPerUser",
	],
};

/** Rules that state a number, which the tournament holds under the rule's own name. */
const counted = [
	"maxTransfersPerGameweek",
	"maxTransfersTotal",
	"maxFantasyTeamsPerUser",
	"substitutes",
	"goalkeeperSubstitutes",
] as const;

/** What doesn't hold, or goes without saying, in some sports. */
const excluded: Readonly<Record<string, readonly string[]>> = {
	golf: ["playersPerTeam"],
	cycling: ["scoreCalc", "normal"],
	cc_ski: [
		"scoreCalc",
		"normal",
		"maxTransfersPerGameweek.zero",
		"tiebreakFunds",
		"tiebreakCreatedAt",
	],
};

const usualRatio = 15;
const numerals = ["zero", "one", "two", "three"];

function badge(tournament: Tournament, name: string): Badge {
	const icon = kebabCase(name);
	if (prizeTypes.includes(name)) {
		const ratio = tournament.prizeDistributionRatio ?? usualRatio;
		return { full: name, icon: `${icon}-${ratio}` };
	}
	const field = counted.find((rule) => rule === name);
	if (!field) return { full: name, icon };
	const numeral = numerals[tournament[field] ?? -1] ?? "other";
	const isPlural = numeral !== "zero" && numeral !== "one";
	return {
		full: `${name}.${isPlural ? "other" : numeral}`,
		icon: `${icon}-${numeral}`,
	};
}

/** What there is to know before entering a tournament, in the order to show; nothing before its rounds are known. */
export function badgesOf(tournament?: Tournament): Badge[] {
	if (!tournament?.gameweeks) return [];
	const told = withoutPlayers[tournament.type ?? ""];
	const dropped = excluded[tournament.sport ?? ""] ?? [];
	return Object.entries(candidates)
		.filter(([, applies]) => applies(tournament))
		.filter(([name]) => told?.includes(name) ?? true)
		.map(([name]) => badge(tournament, name))
		.filter(({ full }) => !dropped.includes(full));
}
