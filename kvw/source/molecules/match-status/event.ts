import { $, type Child } from "../../lib/template";
import { uniq } from "../../lib/util";
import type { RealMatch } from "../../models/real-match";
import { live } from "./live";
import type { MatchStatus } from "./match-status";
import { stageName } from "./stage";
import { clock, day, inFull } from "./times";

const dot = ({ t }: MatchStatus, { status }: RealMatch) =>
	$("span", { class: ["dot", `icon-${status}`], title: t(status) }, [
		$("span", { class: "visually-hidden" }, [t(status)]),
	]);

/** Who is on now has the word, too. */
const mark = (card: MatchStatus, match: RealMatch) =>
	match.status === "live" ? live(card.t("live", match)) : dot(card, match);

/** The first and the last day of an event, or its only one. */
function days({ startTime, endTime }: RealMatch): string {
	const shown = [day(startTime), day(endTime)].filter((text) => text);
	return uniq(shown, (text) => text).join("-");
}

/** Day and time: when a race starts, and when a stage is expected to end, which may be after midnight. */
function date(match: RealMatch) {
	const { endTime, isCycling, isGolf, sport, startTime } = match;
	if (isGolf) return dateBox(days(match), undefined);
	if (isCycling) return dateBox(day(endTime ?? startTime), clock(endTime));
	const hasStart = ["cc_ski", "biathlon", "ski_jump"].includes(sport ?? "");
	return dateBox(day(startTime), hasStart ? clock(startTime) : undefined);
}

const dateBox = (date: string | undefined, time: string | undefined) =>
	$("div", { class: "date" }, [
		$("span", { class: "day" }, [date]),
		time && $("span", { class: "clock" }, [time]),
	]);

function details({ t }: MatchStatus, match: RealMatch): Child {
	const { tag, periods } = match.details ?? {};
	if (match.isGolf || (!tag && !periods)) return undefined;
	return $("div", { class: "details" }, [
		tag && [
			$("kv-icon", { class: tag, name: `ui--${tag}` }),
			$("span", { class: "visually-hidden" }, [t(`tag.${tag}`, match, tag)]),
		],
		periods && $("span", {}, [`${periods} ${t("periods", match)}`]),
	]);
}

/** An event with a name of its own: a golf tournament, a stage, a race. */
export const named = (card: MatchStatus, match: RealMatch) =>
	$("div", { class: "event" }, [
		date(match),
		$("div", { class: "what" }, [
			$("div", { class: "title" }, [
				mark(card, match),
				$("span", { class: "name", title: match.name }, [match.name]),
			]),
			match.distance &&
				$("div", { class: "soft" }, [
					card.t(`distance-full.${match.sport}`, match),
				]),
		]),
		details(card, match),
	]);

/** A match of the play-offs until its teams are known. */
export const undecided = (card: MatchStatus, match: RealMatch) =>
	$("div", { class: "event" }, [
		dateBox(day(match.startTime), clock(match.startTime)),
		$("div", { class: "what" }, [
			$("div", { class: "title" }, [
				dot(card, match),
				$("span", { class: "name" }, [stageName(card.t, match)]),
			]),
		]),
	]);

/** A part of an event: a sprint or a climb on a stage, a heat. */
export const part = (card: MatchStatus, match: RealMatch) => {
	const { bout, difficulty, isRacing, matchType, sport, startTime } = match;
	const isOn = Number(bout ?? -1) >= 0;
	return $("div", { class: "event" }, [
		isOn && dateBox(day(startTime), isRacing ? clock(startTime) : undefined),
		$("div", { class: "what" }, [
			$("div", { class: "title" }, [
				isOn && mark(card, match),
				$("span", { class: "name type" }, [
					card.t(`${matchType}.${sport}`, match),
				]),
			]),
			$("div", { class: "soft" }, [
				matchType === "climb" &&
					$("span", {}, [
						card.t(`difficulty.${sport}`, { difficulty: difficulty ?? "HC" }),
					]),
				match.finishLine && $("span", {}, [card.t(`distance.${sport}`, match)]),
			]),
		]),
	]);
};

/** A round of golf, or another event without a name: which one, and when or how it stands. */
export const individual = (card: MatchStatus, match: RealMatch) => {
	const { bout, descriptor, isGolf, startTime, status } = match;
	const date = $("span", { class: "day" }, [day(startTime)]);
	const time = $("span", { class: "clock" }, [clock(startTime)]);
	const when =
		status === "pending"
			? $("div", { class: "when pending", title: inFull(startTime) }, [
					isGolf ? [time, date] : [date, time],
				])
			: $("div", { class: ["when", status] }, [
					status === "live"
						? live(card.t(status, match))
						: card.t(status, match),
				]);
	const which = $("div", { class: "what" }, [
		$("div", { class: "title" }, [
			isGolf && Boolean(bout) && dot(card, match),
			$("span", { class: "name type" }, [card.t(descriptor, match)]),
		]),
	]);
	return $("div", { class: "event" }, isGolf ? [when, which] : [which, when]);
};
