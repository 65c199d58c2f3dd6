import { $, type Child } from "../../lib/template";
import type { RealMatchEvent } from "../../models/real-match-event";
import { signed } from "../../services/texts/number";
import type { LiveEvents } from "./live-events";
import { points } from "./points";

/** What somebody did, on his team's side of the line; of one minute's events the first has the minute. */
export function duelEvent(
	timeline: LiveEvents,
	event: RealMatchEvent,
	isFirst: boolean,
): Child {
	const { icon, mainType, minute, name, realPlayer, score, side } = event;
	return [
		$("span", { class: { minute: true, repeated: !isFirst } }, [`${minute}'`]),
		$("div", { class: ["event", side, !isFirst && "follows"] }, [
			$("kv-icon", {
				// A card is known by its colour.
				class: { "default-col": mainType.endsWith("_card"), [mainType]: true },
				name: icon,
			}),
			$("div", { class: "what" }, [
				realPlayer &&
					$(
						"button",
						{
							class: "plain player",
							type: "button",
							"(click)": () => timeline.showPlayer(realPlayer),
						},
						[realPlayer.name],
					),
				$("span", { class: "soft" }, [timeline.t(name, event)]),
				score !== 0 && points(score, signed(score)),
			]),
		]),
	];
}
