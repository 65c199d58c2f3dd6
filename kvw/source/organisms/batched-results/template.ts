/*
 * Draws the whole heat from its current state: the day's header, the heat's title and winners, and
 * the table. What shows depends on whether the match is set, whether the day has started, and
 * whether its answer has arrived. Of several heats on a page, the first speaks for the day, so
 * that its header, loader or failure isn't repeated before there are horses to show.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import { inFull } from "../../molecules/match-status/times";
import screen from "../../services/page/screen";
import { matchFailure } from "../../services/tournaments/match-parts";
import type { BatchedResults } from "./batched-results";
import { names, valueIn } from "./columns";
import { earned } from "./earned";
import type { RaceDay } from "./race-day";
import css from "./style.css?inline";
import { table } from "./table";

/**
 * The round is left out unless `isHorses` is exactly false; undefined is not enough.
 */
const dayHead = ({ t }: BatchedResults, match: RealMatch): VNode =>
	$("header", { class: "day" }, [
		$("kv-icon", { name: "ui--clock" }),
		$("time", { datetime: match.startTime?.toISOString() }, [
			inFull(match.startTime),
		]),
		$("strong", {}, [match.name]),
		match.isHorses === false && t("round", { round: match.gameweek }),
	]);

const unknown = ({ t }: BatchedResults): VNode =>
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "uic--horse" }),
		$("strong", {}, [t("expected")]),
		t("no_expected"),
	]);

/**
 * Stands in until there is a day: the failure if loading has failed, otherwise the loader.
 */
const missing = (heat: BatchedResults): VNode =>
	heat.loading.state === "failed" ? matchFailure(heat) : $("kv-loader");

/** Horse, trainer and rider who won, and what that was worth. */
function winners(heat: BatchedResults, day: RaceDay): Child {
	// Takes the first horse with rank 1, so a second one sharing that rank is not named.
	const winner = day.heat(heat.batch).find(({ stats }) => stats.rank === 1);
	if (!winner || heat.match?.status !== "confirmed") return undefined;
	const groups = [
		["name", "totalPoints"],
		["trainerName", "trainerPoints"],
		["riderName", "riderPoints"],
	] as const;
	return $("div", { class: "winners" }, [
		$("span", { class: "soft" }, [heat.t("winners")]),
		groups.map(([name, points]) =>
			$("span", { key: name, class: "winner" }, [
				$("kv-icon", { name: `uic--${names[name]}` }),
				$("span", { class: "who" }, [valueIn(day, winner, name, heat.t)]),
				earned(heat, day, winner, points),
			]),
		),
	]);
}

function title(heat: BatchedResults): Child {
	const { batch, day, isOpen, t } = heat;
	// Until the day is there, nobody knows how the heat stands.
	const status = day && heat.status;
	const text = t("batch", { batch });
	return $("div", { class: "title-line" }, [
		status && $("span", { class: ["status", status] }),
		$("h3", { class: "title" }, [
			screen.isMobile
				? $(
						"button",
						{
							class: "plain toggle",
							type: "button",
							"aria-expanded": String(isOpen),
							"(click)": () => heat.toggle(),
						},
						[
							text,
							$("kv-icon", {
								name: "ui--right",
								class: isOpen ? "opened" : "closed",
							}),
						],
					)
				: text,
		]),
		status === "pending" &&
			$("span", { class: "soft" }, [t("@results.pending")]),
	]);
}

/** A closed heat holds nothing that a live message would have to draw. */
function body(heat: BatchedResults): Child {
	const { day, isOpen } = heat;
	// On wide screens `isOpen` has no say, and the body is drawn either way.
	if (screen.isMobile && !isOpen) return undefined;
	if (day) return table(heat, day);
	return missing(heat);
}

export default (heat: BatchedResults) => {
	const { batch, day, index, match } = heat;
	const style = $("style", {}, [css]);
	if (!match) return [style];
	// A missing index counts as the first, like 0.
	const isFirst = !index;
	// Without a day there are no horses either, so this also covers the time of loading and a
	// failed load. Later heats then draw nothing but their style. Once horses are known, the heat
	// gets its own card even before the start.
	if (!match.isStarted && !day?.heat(batch).length)
		return [
			style,
			isFirst &&
				$("section", { class: "card" }, [
					dayHead(heat, match),
					day ? unknown(heat) : missing(heat),
				]),
		];
	return [
		style,
		isFirst && match.season && dayHead(heat, match),
		$("section", { class: "card" }, [
			Boolean(batch) &&
				$("header", { class: "heat" }, [
					title(heat),
					day && winners(heat, day),
				]),
			body(heat),
		]),
	];
};
