/*
 * Draws one row of a race: a box with a place or a shirt and its points, and beside it a button
 * for the rider who earned them. `raceEvent` reads from the event's minute what the box says, and
 * calls `rider` only if the event has a player. A press on the rider goes back to the timeline's
 * `showPlayer`.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealMatchEvent } from "../../models/real-match-event";
import type { RealPlayer } from "../../models/real-player";
import { signed } from "../../services/texts/number";
import type { LiveEvents } from "./live-events";
import { points } from "./points";

const awards = [
	"green_shirt",
	"yellow_shirt",
	"youth_shirt",
	"climber_shirt",
	"aggressive",
];

/** From here on the minute holds no place. */
const NO_PLACE = 100_000;

function rider(
	timeline: LiveEvents,
	match: RealMatch,
	player: RealPlayer,
	score: number,
): Child {
	// Without a membership in the match's season, team and position are undefined and drop out of
	// the details.
	const { position, realTeam } = player.membershipIn(match.season) ?? {};
	const multiplier = match.statsFor(player)?.multiplier;
	// A score of 20 with a multiplier of 2 shows as "+40". Without statistics the total is 0, and
	// no number is drawn.
	const total = score * (multiplier ?? 0);
	const details = [
		realTeam && `(${realTeam.short})`,
		position && timeline.t(`positions.${match.gameType}.${position}`),
		multiplier && `${multiplier}x`,
	];
	return $(
		"button",
		{
			class: "plain rider",
			type: "button",
			"(click)": () => timeline.showPlayer(player),
		},
		[
			realTeam && $("img", { src: realTeam.shirt, alt: "" }),
			$("span", { class: "what" }, [
				$("span", { class: "player" }, [
					total !== 0 &&
						$("strong", { class: { negative: total < 0 } }, [signed(total)]),
					" ",
					player.fullName,
				]),
				" ",
				$("span", { class: "soft" }, [details.filter(Boolean).join(" ")]),
			]),
		],
	);
}

/** A place or a shirt, and beside it whose it is. */
export function raceEvent(
	timeline: LiveEvents,
	match: RealMatch,
	event: RealMatchEvent,
): Child {
	const { icon, mainType, minute, name, realPlayer, score } = event;
	const { t } = timeline;
	// Minute 2005 means place 2005 % 1000 = 5. The box shows the score as it is, while the rider's
	// total is multiplied.
	return [
		$("div", { class: "box" }, [
			minute < NO_PLACE
				? t("place", { place: minute % 1000 })
				: [
						awards.includes(mainType) &&
							$("kv-icon", { class: mainType, name: icon }),
						t(name, event),
					],
			" ",
			points(score, `${score} ${t("points_short")}`),
		]),
		realPlayer && rider(timeline, match, realPlayer, score),
	];
}
