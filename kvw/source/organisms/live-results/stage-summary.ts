/*
 * Sums up a cycling stage as a card with a header and up to three parts, all drawn from the one
 * list of statistics that the stage carries. `stageSummary` decides whether there is a card at all
 * and hands the list on. Each part then picks its own entries and returns nothing when it finds
 * none, so the header can stand alone.
 */
import { $, type Child } from "../../lib/template";
import type { League } from "../../models/league";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { inFull } from "../../molecules/match-status/times";
import { config } from "../../services/config";
import type { LiveResults } from "./live-results";

const SHIRTS = "/uploads/season/cycling-shirts";
const TOP = 5;

/**
 * A rank that is missing or not a number becomes 0, which stands for unranked: "3" gives 3,
 * undefined gives 0. `winner` looks for exactly 1, and `managers` drops the zeros.
 */
const rankOf = ({ stats }: RealPlayerMatchStat) => Number(stats.rank) || 0;

const isManager = ({ position }: RealPlayerMatchStat) => position === "manager";

/** A league may lack the picture of a shirt, but there is one for all. */
function showPlaceholder({ target }: Event) {
	const image = target as HTMLImageElement;
	const placeholder = config.asset(`${SHIRTS}/placeholder.svg`);
	// Setting the source again would raise another error if the placeholder itself failed, without
	// end. The attribute is compared because the `src` property returns the resolved address,
	// which may differ from the path that was set.
	if (image.getAttribute("src") !== placeholder) image.src = placeholder;
}

/** Points, and what the rider's position has multiplied them by. */
const points = (
	{ t }: LiveResults,
	key: "points" | "total_points",
	value: number,
	multiplier?: string,
) =>
	$("span", {
		class: "figure",
		"[innerHTML]":
			t.html(key, { points: value }) + (multiplier ? ` (${multiplier})` : ""),
	});

/** A name below what its bearer has won. */
const who = (title: string, player: RealPlayer | undefined) =>
	$("div", { class: "name" }, [
		$("span", { class: "soft" }, [title]),
		$("strong", {}, [player?.fullName]),
	]);

function winner(screen: LiveResults, stats: RealPlayerMatchStat[]): Child {
	// Managers are ranked in the same list as riders, so one of them may hold rank 1 too.
	const first = stats.find(
		(one) => rankOf(one) === 1 && !isManager(one) && one.realPlayer,
	);
	if (!first) return undefined;
	const { multiplierDisplay, realPlayer, totalPoints } = first;
	return $("div", { class: "row winner" }, [
		$("kv-icon", { class: "default-col", name: "cups--1" }),
		who(screen.t("stage_winner"), realPlayer),
		points(screen, "total_points", totalPoints, multiplierDisplay),
	]);
}

function shirts(
	screen: LiveResults,
	stats: RealPlayerMatchStat[],
	{ uid }: League,
): Child {
	const won = stats.filter(({ shirtEarned }) => shirtEarned);
	if (!won.length) return undefined;
	return $(
		"ul",
		{},
		won.map((one) => {
			// The multiplier is applied to the shirt's points here: 10 points times 2 are shown as
			// 20. The total points in `winner` are passed on as they are.
			const { multiplier, multiplierDisplay, realPlayer, shirtPoints } = one;
			// The part after the first dot names both the picture and the text: "x.green" would
			// give "green".
			const [, shirt] = String(one.shirtEarned).split(".");
			return $("li", { key: one.id, class: "row" }, [
				$("img", {
					src: config.asset(`${SHIRTS}/${uid}_${shirt}.svg`),
					alt: "",
					"(error)": showPlaceholder,
				}),
				who(screen.t(`shirts.${shirt}`), realPlayer),
				points(screen, "points", multiplier * shirtPoints, multiplierDisplay),
			]);
		}),
	);
}

function managers(screen: LiveResults, stats: RealPlayerMatchStat[]): Child {
	// Unranked managers have to go before sorting, or their 0 would put them ahead of rank 1.
	// `filter` also makes a new array, so that sorting leaves the stage's own list in its order.
	const best = stats
		.filter((one) => isManager(one) && rankOf(one))
		.sort((a, b) => rankOf(a) - rankOf(b))
		.slice(0, TOP);
	if (!best.length) return undefined;
	return [
		$("h3", { class: "section-title" }, [screen.t("top_managers")]),
		$(
			"ol",
			{},
			best.map((one) =>
				$("li", { key: one.id, class: "row" }, [
					$("span", { class: "rank" }, [
						screen.t("place", { place: rankOf(one) }),
					]),
					$("img", { src: one.realTeam?.shirt, alt: "" }),
					$("span", { class: "name" }, [one.realPlayer?.lastName]),
					points(screen, "points", one.totalPoints),
				]),
			),
		),
	];
}

/** What came of a stage: its winner, the leaders' shirts and the best team managers. */
export function stageSummary(screen: LiveResults, stage: RealMatch): Child {
	const { season, t } = screen;
	if (season?.sport !== "cycling" || !season.league || stage.isLive)
		return undefined;
	const { gameweek, name, realPlayerMatchStats: stats, startTime } = stage;
	return $("section", { class: "card summary" }, [
		$("header", {}, [
			$("h2", { class: "title" }, [name]),
			$("span", { class: "soft" }, [t("stage", { stage: gameweek })]),
			$("span", { class: "soft" }, [
				$("kv-icon", { name: "ui--clock" }),
				inFull(startTime),
			]),
		]),
		winner(screen, stats),
		shirts(screen, stats, season.league),
		managers(screen, stats),
	]);
}
