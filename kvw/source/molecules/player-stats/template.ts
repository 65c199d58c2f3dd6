/*
 * Turns a match record into a table of events and their points, or into a note when there is
 * nothing to tell. hasPlayed decides first, then table asks category for a row per category and
 * drops the empty ones. The note can therefore still appear for someone who has played.
 */
import { $, type VNode } from "../../lib/template";
import { snakeCase } from "../../lib/util";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { PlayerStats } from "./player-stats";
import css from "./style.css?inline";

/** Whether the player has taken part, so that there is something to tell. */
function hasPlayed(stats: RealPlayerMatchStat): boolean {
	// A finished record with no points, no position and at most one minute counts as not having
	// played. After that it takes minutes, or a disqualification, which tells of someone even at 0
	// minutes.
	const { minutesPlayed = 0, position, status, totalPoints } = stats;
	if (status === "not_play" || status === "not_started") return false;
	const isExtra = !totalPoints && minutesPlayed <= 1 && !position;
	if (status === "finished" && isExtra) return false;
	return Boolean(minutesPlayed || stats.stats.disqualified);
}

/**
 * A text with a dot in it is taken as the key of a translation. Only strings are looked at, so a
 * number such as 2.5 is shown as it is.
 */
function valueText({ t }: PlayerStats, category: string, value: unknown) {
	if (category === "prizeMoney") return t("prize_money_value", { value });
	const text = String(value);
	return typeof value === "string" && value.includes(".") ? t(text) : text;
}

const row = (
	key: string,
	points: number | undefined,
	event: readonly (VNode | string)[],
	worth: string | number | undefined,
): VNode =>
	$(
		"tr",
		{
			key,
			class: { positive: Number(points) > 0, negative: Number(points) < 0 },
		},
		[$("td", {}, event), $("td", { class: "worth" }, [worth])],
	);

function category(
	list: PlayerStats,
	stats: RealPlayerMatchStat,
	name: string,
): VNode | undefined {
	const value = stats.count(name);
	const points = stats.points[name];
	// Either one is enough for a row: points without a count are shown with the value 0, and a
	// count without points gets neither sign.
	if (!value && !points) return undefined;
	const event = [
		$("span", { class: "value" }, [valueText(list, name, value || 0)]),
		$("span", { class: "event" }, [list.t(snakeCase(name))]),
	];
	return row(name, points, event, points);
}

const nothing = ({ t }: PlayerStats) => $("p", {}, [t("no_stats")]);

function table(list: PlayerStats, stats: RealPlayerMatchStat): VNode {
	const { bonus, t } = list;
	const rows = stats.categories
		.map((name) => category(list, stats, name))
		.filter((one) => one);
	// Who is on his way in a race may have nothing to his name yet.
	if (!rows.length && !bonus) return nothing(list);
	return $("table", {}, [
		$("thead", {}, [
			$("tr", {}, [
				$("th", { scope: "col" }, [t("events")]),
				$("th", { scope: "col", class: "worth" }, [t("points")]),
			]),
		]),
		$("tbody", {}, [
			rows,
			Boolean(bonus) &&
				row(
					"captain",
					bonus,
					[t("captain_bonus")],
					`x${(1 + (bonus ?? 0)).toFixed(1)}`,
				),
		]),
	]);
}

export default (list: PlayerStats) => {
	const { stats } = list;
	return [
		$("style", {}, [css]),
		stats && hasPlayed(stats) ? table(list, stats) : nothing(list),
	];
};
