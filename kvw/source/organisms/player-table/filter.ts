import { searchable } from "../../lib/accents";
import type { Candidate } from "./candidates";

/** What narrows the pick list. The filter bar sets all but `dreamTeam`, which the tabs decide. */
export interface PlayerFilter {
	name?: string;
	team?: number | false;
	/** The highest. */
	price?: number | false;
	status?: string | false;
	onlyAffordable?: boolean;
	/** Only the user's favourites. */
	dreamTeam?: boolean;
}

/** The tab of the favourites; a search by name shows players of every position there, too. */
export const STARRED = "starred";

const availabilities: Readonly<Record<string, string>> = {
	available: "available",
	confirmed: "available",
	expected: "available",
	doubtful: "doubt",
	possible: "doubt",
};

/** The choice of the filter that a line-up status belongs to. */
export const availability = (status?: string | null): string =>
	availabilities[status ?? ""] ?? "injured";

interface Terms {
	budget: number;
	statusOf(candidate: Candidate): string | null | undefined;
}

/** Gives the test that a filter stands for. */
export function filterTest(
	{ dreamTeam, name, onlyAffordable, price, status, team }: PlayerFilter,
	{ budget, statusOf }: Terms,
): (candidate: Candidate) => boolean {
	const most = Math.min(
		price ? Number(price) : Number.POSITIVE_INFINITY,
		onlyAffordable ? budget : Number.POSITIVE_INFINITY,
	);
	const search = searchable(name ?? "");
	return (candidate) =>
		candidate.price <= most &&
		candidate.names.includes(search) &&
		(!team || candidate.membership.realTeamId === Number(team)) &&
		(!dreamTeam || Boolean(candidate.membership.isFavourite)) &&
		(!status || availability(statusOf(candidate)) === status);
}
