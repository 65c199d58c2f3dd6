import type { ForecastMatch } from "./matches";

/** The shares of all forecasts by match, then by the winner's id; "null" is a draw. */
export type Shares = Readonly<Record<string, Readonly<Record<string, number>>>>;

export type Side = "homeTeam" | "draw" | "awayTeam";

export interface Share {
	value: string;
	className: "success" | "warning" | "danger" | "empty-block";
}

const NOTHING: Share = { value: "0%", className: "empty-block" };

/** How many others have forecast this outcome, and how that compares with the other two. */
export function shareOf(
	shares: Shares,
	{ awayTeam, homeTeam, originalId }: ForecastMatch,
	side: Side,
): Share {
	const own = shares[originalId];
	if (!own) return NOTHING;
	const percent = (outcome: unknown) =>
		Math.round((own[String(outcome)] ?? 0) * 100);
	const all = {
		homeTeam: percent(homeTeam?.id),
		draw: percent(null),
		awayTeam: percent(awayTeam.id),
	};
	const value = all[side];
	const each = Object.values(all);
	const isLeast = value === Math.min(...each);
	const className =
		value === Math.max(...each) ? "success" : isLeast ? "danger" : "warning";
	return { value: `${value}%`, className };
}
