/*
 * Builds the full record of a tournament, without its id, from a match collection and the few
 * fields that make it special. Defaults come from the formation of its game type and from the
 * number of gameweeks; given fields then replace them. The rake is worked out from price and size
 * unless the fields bring their own.
 */
import { formations, type GameType } from "../../kelvane-rules";
import type { MatchCollection } from "./match-collections";
import { rakeOf } from "./prizes";
import type { Tournament } from "./tournaments";

/** What an entry costs on top of its price: some types take it out of the pool instead. */
export const rakeFor = ({
	type,
	buyIn = 0,
	maxFantasyTeams = 0,
}: Partial<Tournament>): number =>
	type === "dreamteam" || type === "pickem"
		? 0
		: rakeOf(buyIn, maxFantasyTeams);

/** A tournament as it is usually offered: `fields` say what is special about it. */
export function tournamentWith(
	collection: MatchCollection,
	fields: Partial<Tournament> & { gameType: GameType },
): Omit<Tournament, "id"> {
	const { gameType, buyIn = 0, maxFantasyTeams = 0 } = fields;
	// A game type without a formation gets empty defaults: no substitutes or captains, 3 players
	// per team.
	const { defaults, max_substitutions } = formations[gameType] ?? {
		defaults: {},
		max_substitutions: {},
	};
	const isLong = collection.gameweeks.length > 1;
	// Order matters: `fields` come after the defaults and win, even where one is explicitly
	// undefined. Details come last, since they are put together from several fields; given details
	// replace the default coverage of 100, and a lateJoin overrides their late_join.
	return {
		name: null,
		type: "fantasy",
		status: "waiting",
		userId: null,
		whiteLabelId: 1,
		matchCollectionId: collection.id,
		buyIn,
		rake: rakeFor(fields),
		prizePoolAmount: 0,
		guaranteedPrizePoolAmount: 0,
		guaranteedPrizePool: (fields.guaranteedPrizePoolAmount ?? 0) > 0,
		freeroll: buyIn === 0,
		ticketOnly: false,
		prizeDistributionType: "normal",
		prizeDistributionRatio: 15,
		prizes: [],
		prizesShort: null,
		satelliteCost: null,
		satelliteCount: null,
		budget: 100,
		substitutes: defaults.substitutes ?? max_substitutions.substitutes ?? 0,
		goalkeeperSubstitutes: defaults.goalkeeper_substitutes ?? 0,
		maxPlayersPerTeam: defaults.max_players_per_team ?? 3,
		captains: defaults.captains ?? 0,
		maxTransfersPerGameweek: isLong ? 2 : -1,
		maxTransfersTotal: null,
		transferPenalty: 4,
		fantasyTeamsCount: 0,
		entrantsCount: 0,
		maxFantasyTeams,
		maxFantasyTeamsPerUser: 3,
		lateJoin: null,
		suspended: false,
		passwordProtected: false,
		chatEnabled: true,
		campaignCode: null,
		pinnedAt: null,
		winnerDeclaredAt: null,
		...fields,
		details: {
			...(fields.prizeDistributionType === "jackpot" && {
				jackpotLimits: { 1: 1 },
			}),
			...(fields.details ?? { gppCoverage: 100 }),
			...(fields.lateJoin && { late_join: fields.lateJoin }),
		},
	};
}
