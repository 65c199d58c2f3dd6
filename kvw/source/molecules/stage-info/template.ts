/*
 * Turns a stage's match into the card: the way with its pins, then places, distance and times, and
 * for the sport "cycling" the profile. Without a match there is just the style. The profile is
 * worked out anew at each rendering from the season's matches of the card's round.
 */
import type { Dayjs } from "dayjs";
import { $, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import { profileOf } from "./profile";
import type { StageInfo } from "./stage-info";
import css from "./style.css?inline";

const moment = (at: Dayjs | undefined) => at?.format("ddd, DD.MM, HH:mm");

/** Races that don't name their places have them in the stage's name: "Grandval / Saint-Orvin". */
function placesOf({ details, name }: RealMatch): string[] {
	// "Grandval" alone gives ["Grandval", ""], and no name gives two empty texts, so both places
	// can be drawn.
	const [start = "", end = ""] = (name ?? "")
		.split("/")
		.map((part) => part.trim());
	// Each end falls back on its own, so a location in the details replaces just its half of the
	// name.
	return [details?.startLocation ?? start, details?.endLocation ?? end];
}

const way = ({ altPath, primary }: StageInfo): VNode =>
	$("div", { class: "way" }, [
		$("kv-icon", {
			class: "start",
			name: primary ? "uic--start-location-alt" : "uic--start-location",
		}),
		altPath ? $("slot", { name: "section" }) : $("span", { class: "path" }),
		$("slot", { name: "end-pin" }, [
			$("kv-icon", { class: "end", name: "uic--end-location" }),
		]),
	]);

function locations({ primary }: StageInfo, match: RealMatch): VNode {
	const { distance, endTime, startTime } = match;
	const [start, end] = placesOf(match);
	return $("slot", { name: "locations" }, [
		$("div", { class: "locations" }, [
			$("strong", {}, [start]),
			$("span", { class: { distance: true, primary } }, [
				distance && `${distance} km`,
			]),
			$("strong", {}, [end]),
		]),
		$("div", { class: "times" }, [
			$("time", {}, [moment(startTime)]),
			$("time", {}, [moment(endTime)]),
		]),
	]);
}

function details({ round, t }: StageInfo, { season }: RealMatch): VNode {
	// A match without a season counts as an empty round, which has neither type nor counts.
	const { climbs, sprints, type } = profileOf(
		season?.realMatches.filter(({ gameweek }) => gameweek === round) ?? [],
	);
	// The keys serve as text keys too, and their order is that of the lines. A count of 0 reads
	// "N/A", like a missing one.
	const texts = {
		type: type ? t(type) : "",
		sprints: sprints || "N/A",
		climbs: climbs || "N/A",
	};
	return $(
		"div",
		{ class: "details" },
		Object.keys(texts).map((key) =>
			$("span", { key, "[innerHTML]": t.html(key, texts) }),
		),
	);
}

export default (card: StageInfo) => {
	const { match } = card;
	return [
		$("style", {}, [css]),
		match && [
			way(card),
			locations(card, match),
			match.sport === "cycling" && details(card, match),
		],
	];
};
