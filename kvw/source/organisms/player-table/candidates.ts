import { searchable } from "../../lib/accents";
import { memoize, revision } from "../../lib/model";
import type { Gameweek } from "../../models/gameweek";
import type { RealTeamMembership } from "../../models/real-team-membership";
import type { Tournament } from "../../models/tournament";
import type { Figure } from "../../molecules/team-membership/figures";
import { askedFor } from "../../services/teams/transfer-costs";

export type Column = "team" | Figure;

/**
 * What the list compares of a player. Records look most of it up at every read, and 500 players are
 * sorted and searched while somebody types: so it is read once.
 */
export interface Candidate extends Readonly<Record<Figure, number>> {
	readonly membership: RealTeamMembership;
	readonly team: string;
	readonly name: string;
	/** All names, as `searchable` writes them. */
	readonly names: string;
}

/** The players and what their prices depend on. */
interface Offer {
	tournament: Tournament;
	realTeamMemberships: readonly RealTeamMembership[];
	gameweek: Gameweek | undefined;
	round: number | undefined;
	/** The language that clubs are named in. */
	language: string;
}

const read = (membership: RealTeamMembership, offer: Offer): Candidate => ({
	membership,
	price: askedFor(membership, offer),
	team: membership.realTeam?.name ?? "",
	name: membership.name ?? "",
	names: searchable(membership.allNames ?? ""),
	form: Number(membership.form ?? 0),
	selectedBy: Number(membership.selectedBy ?? 0),
	totalPoints: membership.totalPoints,
});

type Compare = (a: Candidate, b: Candidate) => number;

function compareBy(column: Column): Compare {
	if (column === "team") {
		const { compare } = new Intl.Collator(document.documentElement.lang);
		return (a, b) => compare(a.team, b.team) || compare(a.name, b.name);
	}
	if (column === "price")
		return (a, b) => a.price - b.price || a.totalPoints - b.totalPoints;
	return (a, b) => a[column] - b[column];
}

/**
 * The players in their order; those who compare equal keep the one they came in. All is kept until
 * something changes that it depends on, which a pick does not.
 */
export function candidates(
	offer: Offer,
	column: Column,
	isRising: boolean,
): readonly Candidate[] {
	const { gameweek, tournament } = offer;
	const version = [
		offer.realTeamMemberships,
		offer.round,
		offer.language,
		gameweek,
		gameweek?.gameweek,
		gameweek?.initialPrices,
		revision(
			tournament,
			"GameweekPrice",
			"MatchInCollection",
			"RealTeamMembership",
			"SeasonPrice",
		),
	];
	const all = memoize("candidates", tournament, version, () =>
		offer.realTeamMemberships.map((membership) => read(membership, offer)),
	);
	return memoize("in order", tournament, [all, column, isRising], () => {
		const compare = compareBy(column);
		return all.toSorted(isRising ? compare : (a, b) => compare(b, a));
	});
}
