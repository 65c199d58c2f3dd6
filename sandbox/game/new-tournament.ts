import { type GameType, gameTypes, largestBench } from "../../kelvane-rules";
import type { Call } from "../frame/call";
import { refuse } from "../frame/refusal";
import { cents } from "../wallet/bets";
import { isForecast } from "./forecasts";
import { sportOf } from "./game-types";
import { rakeFor } from "./offering";
import type { Tournament } from "./tournaments";

type Details = Tournament["details"];

/** A tournament as forms send it: some fields have other names, and numbers may be the text that was typed. */
export type SentTournament = Partial<
	Omit<Tournament, "pinnedAt"> &
		Pick<
			Details,
			"predictionType" | "subtractiveRake" | "gppCoverage" | "jackpotLimits"
		> & {
			pinnedAt: string | number | null;
			isPrivate: boolean;
			entryCode: string | null;
			satelliteTournament: number | string | null;
			guaranteed: boolean;
			wildcardsAttributes: Record<
				"fromGameweek" | "toGameweek",
				number | string
			>[];
		}
>;

const TYPES = ["fantasy", "dreamteam", "pickem", "prediction"] as const;

const DISTRIBUTIONS = [
	"normal",
	"double_or_nothing",
	"winner_takes_all",
	"satellite",
	"jackpot",
] as const;

/** A number from 0 on, whatever was typed. */
export const amount = (value: unknown, otherwise = 0): number =>
	Math.max(0, Number(value ?? otherwise) || 0);

const whole = (value: unknown, otherwise?: number): number =>
	Math.round(amount(value, otherwise));

const percentage = (value: unknown): number => Math.min(100, amount(value));

/** A number, or -1 where nothing limits it. */
const most = (value: unknown): number =>
	value == null || Number(value) < 0 ? -1 : whole(value);

/** One of the values that there are; a refusal names them. */
function oneOf<T extends string>(
	key: string,
	value: unknown,
	valids: readonly T[],
): T {
	const known = valids.find((one) => one === value);
	return (
		known ?? refuse("tournament.invalid", { details: { key, value, valids } })
	);
}

/** Refuses a bench that no squad can fill. */
function checkBench(
	gameType: GameType,
	bench: ReturnType<typeof largestBench>,
): void {
	const largest = largestBench(gameType);
	for (const key of ["substitutes", "goalkeeperSubstitutes"] as const) {
		const [value, limit] = [bench[key], largest[key]];
		if (value > limit)
			refuse("tournament.bench_too_large", { details: { key, value, limit } });
	}
}

/** Only operators and those who bring players in give away what no entry pays for. */
function gifts(call: Call, sent: SentTournament): Partial<Tournament> {
	if (!call.is("admin", "affiliate")) return {};
	const { pinnedAt, prizes, freeroll, guaranteed } = sent;
	return {
		freeroll: freeroll === true,
		guaranteedPrizePool: guaranteed === true,
		guaranteedPrizePoolAmount:
			freeroll || guaranteed ? amount(sent.guaranteedPrizePoolAmount) : 0,
		ticketOnly: sent.ticketOnly === true,
		prizes: [prizes ?? []].flat().filter(Boolean),
		prizesShort: sent.prizesShort || null,
		pinnedAt: pinnedAt ? new Date(pinnedAt).toISOString() : null,
	};
}

/** The parts of a pool that can be won: none is more than all of it. */
const limitsFrom = (sent: object): Record<string, number> =>
	Object.fromEntries(
		Object.entries(sent)
			.map(([count, part]) => [whole(count), Math.min(1, amount(part))])
			.filter(([count, part]) => count && part),
	);

function detailsOf(sent: SentTournament): Details {
	const { entryCode, satelliteTournament, dummy } = sent;
	const { predictionType, subtractiveRake, gppCoverage, jackpotLimits } = {
		...sent.details,
		...sent,
	};
	return {
		...(entryCode && { entry_code: entryCode }),
		...(satelliteTournament && {
			satellite_tournament: Number(satelliteTournament),
		}),
		...(dummy && { dummy }),
		...(predictionType && { predictionType }),
		...(subtractiveRake != null && {
			subtractiveRake: percentage(subtractiveRake),
		}),
		...(gppCoverage != null && { gppCoverage: percentage(gppCoverage) }),
		...(jackpotLimits && { jackpotLimits: limitsFrom(jackpotLimits) }),
	};
}

/** Refuses a way to share out the money that nobody could win by, or that pays other sums than there are. */
function checkPrizes({
	prizeDistributionType: way,
	guaranteedPrizePoolAmount = 0,
	details = {},
}: Partial<Tournament>): void {
	const { jackpotLimits, subtractiveRake = 0 } = details;
	const isEmpty = jackpotLimits && !Object.keys(jackpotLimits).length;
	if (way === "jackpot" && isEmpty) refuse("tournament.empty_jackpot");
	if (way !== "double_or_nothing") return;
	if (guaranteedPrizePoolAmount || subtractiveRake)
		refuse("tournament.double_of_entries");
}

/** What a form asks for, by the services' names. It refuses what cannot be played. */
export function readTournament(
	call: Call,
	sent: SentTournament,
	sports: readonly string[],
) {
	const type = oneOf("type", sent.type ?? "fantasy", TYPES);
	// A game of another sport than its matches would have nobody to pick.
	const playable = (Object.keys(gameTypes) as GameType[]).filter((one) =>
		sports.every((sport) => sport === sportOf(one)),
	);
	const gameType = oneOf("gameType", sent.gameType, playable);
	const bench = {
		substitutes: whole(sent.substitutes),
		goalkeeperSubstitutes: whole(sent.goalkeeperSubstitutes),
	};
	if (type === "fantasy") checkBench(gameType, bench);
	const given = gifts(call, sent);
	const buyIn = given.freeroll ? 0 : cents(amount(sent.buyIn));
	const maxFantasyTeams = whole(sent.maxFantasyTeams);
	const total = most(sent.maxTransfersTotal);
	const fields = {
		...given,
		...bench,
		type,
		gameType,
		buyIn,
		rake: rakeFor({ type, buyIn, maxFantasyTeams }),
		freeroll: buyIn === 0,
		name: sent.name?.trim() || null,
		prizeDistributionType: oneOf(
			"prizeDistributionType",
			sent.prizeDistributionType ?? "normal",
			DISTRIBUTIONS,
		),
		prizeDistributionRatio: whole(sent.prizeDistributionRatio, 15),
		satelliteCost: amount(sent.satelliteCost) || null,
		budget: amount(sent.budget, 100),
		maxPlayersPerTeam: whole(sent.maxPlayersPerTeam, 3),
		captains: Math.min(2, whole(sent.captains)),
		maxTransfersPerGameweek: most(sent.maxTransfersPerGameweek),
		maxTransfersTotal: total < 0 ? null : total,
		maxFantasyTeams,
		maxFantasyTeamsPerUser: whole(sent.maxFantasyTeamsPerUser),
		// Nobody forecasts what has begun.
		lateJoin: isForecast({ type }) ? null : whole(sent.lateJoin) || null,
		chatEnabled: sent.chatEnabled === true,
		dummy: sent.dummy === true,
		copies: Math.min(1000, Math.max(1, whole(sent.copies, 1))),
		campaignCode: sent.campaignCode || null,
		details: detailsOf(sent),
		$private: sent.isPrivate === true,
	} satisfies Partial<Tournament>;
	checkPrizes(fields);
	return fields;
}
