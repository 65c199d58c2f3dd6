import { MatchCollection } from "../../models/match-collection";
import type { Season } from "../../models/season";
import { Tournament, type TournamentStatus } from "../../models/tournament";
import { lastingPage } from "../../services/loading/lists";
import { signedIn } from "../../services/network/login-token";
import { complete } from "../../services/network/request";
import type { Visitor } from "./entry";

/** What the lobby's table is asked for. */
export interface Wish {
	sport: string | undefined;
	tab: string | undefined;
	season: Season | undefined;
	statuses: TournamentStatus[] | undefined;
	/** Those chosen in the table itself. */
	selectedStatuses?: TournamentStatus[] | undefined;
	/** Those without a free place, too. */
	showFull?: boolean | undefined;
	page: number | undefined;
	perPage: number;
}

/** One page of the table, ready to be shown. */
export interface Offers extends Visitor {
	/** Each group is a row. */
	official: Tournament[][];
	tournaments: Tournament[];
	seasons: Season[];
	total: number;
}

/** Whether a row stands for several tournaments that differ in nothing but their price. */
export const isGrouped = ({ tab }: Pick<Wish, "tab">): boolean =>
	tab === "admin_created";

/** What the server is asked, but for the page. The site's head start asks in the same words. */
export function queryOf(wish: Wish) {
	const { perPage, season, selectedStatuses, showFull, sport, statuses, tab } =
		wish;
	const query = {
		sport,
		season_id: season && season.id > 0 ? season.id : undefined,
		tab,
		statuses,
		per_page: perPage,
	};
	if (isGrouped(wish)) return query;
	const isSorted =
		tab === "draft_and_go" && !selectedStatuses?.includes("closed");
	const order = isSorted && { order: "sortable_time", descending: true };
	return { ...query, show_full: showFull, ...order };
}

const byPrice = (a: Tournament, b: Tournament) => a.buyIn - b.buyIn;

/** Further parameters go to the record classes: `$reload` asks for an answer that is not cached. */
export async function loadOffers(
	wish: Wish,
	parameters: object,
): Promise<Offers> {
	const userRole = signedIn()?.role ?? "user";
	const answer = await lastingPage(wish, async (page) => {
		const query = { ...queryOf(wish), page, ...parameters };
		return isGrouped(wish)
			? complete(await MatchCollection.load(query), "official")
			: complete(await Tournament.load(query), "tournaments");
	});
	const { official, tournaments = [] } = answer;
	return {
		userRole,
		official: official
			? official.map((ids) => Tournament.instance(ids).sort(byPrice))
			: tournaments.filter(({ id }) => id > 0).map((one) => [one]),
		tournaments,
		fantasyTeams: answer.fantasyTeams ?? [],
		tournamentTickets: answer.tournamentTickets ?? [],
		seasons: answer.seasons ?? [],
		total: Number(answer.total ?? 0),
	};
}

/** A group shows its cheapest member, or, where that guarantees a prize pool, the largest guarantee. */
function firstChoice([cheapest, ...others]: Tournament[]) {
	if (!cheapest || !(cheapest.guaranteedPrizePoolAmount > 0)) return cheapest;
	return others.reduce(
		(best, other) =>
			other.guaranteedPrizePoolAmount > best.guaranteedPrizePoolAmount
				? other
				: best,
		cheapest,
	);
}

/** What is chosen on a page. */
export interface Choice {
	/** The tournament that each row shows. */
	selected: (Tournament | undefined)[];
	selectedItem?: Tournament | undefined;
}

/** What is chosen on a page to begin with; on one that was there before, what people chose there. */
export function choose(groups: Tournament[][], known?: Choice): Choice {
	const selected = groups.map(
		(group) =>
			known?.selected.find((one) => one && group.includes(one)) ??
			firstChoice(group),
	);
	const { selectedItem } = known ?? {};
	return {
		selected,
		selectedItem: selected.includes(selectedItem) ? selectedItem : selected[0],
	};
}
