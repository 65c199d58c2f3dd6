/*
 * Builds the unsaved tournament that the form starts from. newTournament lays the shared defaults
 * under what the form knows (its type, user and brand), then puts the changes of every kind that
 * fits the form on top. The values for affiliates are only exported here, and newTournament
 * doesn't apply them.
 */
import { Tournament, type TournamentType } from "../../models/tournament";
import type { Draft, Posted } from "./draft";
import type { Form } from "./form";

/**
 * Where Draft and Posted share a name, the type in Posted counts. Everything is optional, so a set
 * names just what it changes.
 */
type Values = Partial<Omit<Draft, keyof Posted>> & Posted;

/** What every tournament starts with. */
const defaults: Values = {
	buyIn: 10,
	maxPlayersPerTeam: 3,
	maxFantasyTeamsPerUser: 0,
	substitutes: 0,
	goalkeeperSubstitutes: 0,
	budget: 100,
	fantasyTeamsCount: 100,
	maxTransfersPerGameweek: 1,
	maxTransfersTotal: -1,
	guaranteedPrizePoolAmount: 0,
	maxFantasyTeams: 0,
	prizeDistributionType: "normal",
	prizeDistributionRatio: 15,
	gameType: "football",
	entrantsCount: 100,
	chatEnabled: false,
	captains: 0,
	status: "waiting",
	password: null,
};

/** What each kind of form changes of that, in the order in which they apply. */
const overrides: readonly [isChosen: (form: Form) => boolean, Values][] = [
	[({ type }) => !type, { substitutes: 1, captains: 2 }],
	[
		({ type }) => type === "dreamteam",
		{
			prizeDistributionType: "jackpot",
			jackpotLimits: { 1: 1 },
			buyIn: 1,
			subtractiveRake: 30,
			gppCoverage: 30,
			realPlayerCount: 7,
		},
	],
	[
		({ headToHead }) => headToHead,
		{
			copies: 1,
			maxFantasyTeams: 2,
			maxFantasyTeamsPerUser: 1,
			autospawn: true,
		},
	],
	[
		({ predictions }) => predictions,
		{ type: "prediction", predictionType: "noqualifications" },
	],
	[
		({ guessScore }) => guessScore,
		{ type: "prediction", predictionType: "question" },
	],
	[
		({ pickem }) => pickem,
		{
			type: "pickem",
			prizeDistributionType: "jackpot",
			jackpotLimits: { 1: 1 },
			buyIn: 10,
			subtractiveRake: 30,
		},
	],
];

/** An affiliate invites people to something that costs them nothing. */
export const affiliateValues: Values = {
	freeroll: true,
	guaranteed: false,
	maxFantasyTeamsPerUser: 1,
	buyIn: 0,
	isPrivate: true,
	guaranteedPrizePoolAmount: 10,
};

/** A tournament as the form begins with it. */
export function newTournament(form: Form): Draft {
	// The fallback "fantasy" reaches only the draft. The first override tests form.type itself, so
	// a form without a type gets 1 substitute and 2 captains, while an explicit "fantasy" keeps 0
	// and 0.
	const { financial, type = "fantasy", user, whiteLabel } = form;
	const draft = Tournament.create({
		...defaults,
		type: type as TournamentType,
		wildcardsAttributes: [],
		...(user && { user }),
		...(whiteLabel && { whiteLabel }),
		...(!financial && { prizes: [] }),
	}) as Draft;
	// Several kinds can fit, and a later one wins: a dreamteam form with pickem set gets a buyIn
	// of 1, then 10, but keeps its gppCoverage of 30.
	for (const [isChosen, values] of overrides)
		if (isChosen(form)) Object.assign(draft, values);
	return draft;
}
