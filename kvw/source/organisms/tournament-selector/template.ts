/*
 * Draws a strip of tournament cards that scrolls sideways between two arrows, with the choice of
 * sport above it and a notice when loading has failed. It keeps no state: what it shows is read
 * from the element, and the handlers write to its fields or call its methods.
 */
import { $, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { loadFailure } from "../../services/loading/load-failure";
import css from "./style.css?inline";
import type { TournamentSelector } from "./tournament-selector";

function sports(strip: TournamentSelector) {
	const { sport, sports, switch: other, t } = strip;
	// A single sport leaves nothing to choose, unless there is a button to the other kind of
	// games. Before the sports are known the count is 0, so the bar is drawn.
	if (!other && Object.keys(sports ?? {}).length === 1) return null;
	return $("div", { class: "sports" }, [
		$("kv-sport-selector", {
			"[sport]": sport,
			"[sports]": sports,
			"(sportChanged)": (event) => {
				strip.sport = event.sport;
			},
		}),
		other &&
			$(
				"kv-button",
				{
					bordered: true,
					"(click)": () => strip.goto(strip.link(other.route)),
				},
				[t(other.text)],
			),
	]);
}

function card(strip: TournamentSelector, tournament: Tournament): VNode {
	const target = tournament.details?.satellite_tournament;
	// The ids are compared as text, so 12 and "12" match. A target that isn't in the strip gives
	// the card no satellite.
	const satellite =
		target && strip.listed.find(({ id }) => String(id) === String(target));
	const sorvint = !tournament.userId && tournament.gameType === "horses";
	return $(
		"div",
		{
			key: tournament,
			class: {
				tournament: true,
				selected: tournament === strip.tournament,
				sorvint,
			},
		},
		[
			$("kv-game-card", {
				class: { sorvint },
				tournament,
				satellite,
				sport: strip.sport,
				brief: strip.brief,
				"(click)": () => strip.select(tournament),
			}),
		],
	);
}

const arrow = (name: string, icon: string, press: () => void, text: string) =>
	$(
		"button",
		{
			type: "button",
			class: ["plain", "arrow", name],
			"aria-label": text,
			"(click)": press,
		},
		[$("kv-icon", { name: icon })],
	);

export default (strip: TournamentSelector) => {
	// The slot comes after the first card; with an empty list it stands alone.
	const [first, ...others] = strip.listed.map((one) => card(strip, one));
	return [
		$("style", {}, [css]),
		sports(strip),
		strip.own.failure &&
			loadFailure(
				strip,
				() => strip.load({ $reload: true }),
				"@failure.unknown",
				{ isSmall: true },
			),
		$("div", { class: "row" }, [
			arrow("previous", "ui--left", () => strip.prev(), strip.t("previous")),
			$(
				"i-scroll",
				{
					direction: "horizontal",
					native: true,
					"(scrollStart)": () => {
						// While this is set, a click on a card selects nothing.
						strip.scrolling = true;
					},
					"(scrollEnd)": () => {
						strip.scrolling = false;
					},
				},
				[first, $("slot"), others],
			),
			arrow("next", "ui--right", () => strip.next(), strip.t("next")),
		]),
	];
};
