/*
 * Draws the events as a list, each row telling the player, the match, what happened and what it
 * earned. A device gets the list in a plain box that can take the focus, other screens get it in a
 * scroll element, and without events there is no frame at all. The names and the frame depend on
 * the screen, which is why LiveNews draws again when that changes.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealMatchEvent } from "../../models/real-match-event";
import type { RealPlayer } from "../../models/real-player";
import screen from "../../services/page/screen";
import { signed } from "../../services/texts/number";
import { textKey } from "./event-text";
import type { LiveNews } from "./live-news";
import css from "./style.css?inline";

/** Where it happened. A race has too many teams to name, and its events have places for minutes. */
function where(
	{ isDuel, name, season, teams }: RealMatch,
	player: RealPlayer,
	minute: number,
): Child {
	if (!isDuel) return name;
	// The club is looked up for the season of the match, and its short name is the one set strong.
	const own = player.membershipIn(season)?.realTeamId;
	return [
		teams.map(({ id, name, short }, index) => [
			index > 0 && "-",
			$(id === own ? "strong" : "span", { title: name }, [short]),
		]),
		` ${minute}’`,
	];
}

/**
 * A score of 0 is a bare dash without a colour class; 6 reads "+6 pts" as a gain.
 */
function points({ t }: LiveNews, score: number): VNode {
	if (!score) return $("span", { class: "points" }, ["-"]);
	return $("span", { class: ["points", score > 0 ? "gain" : "loss"] }, [
		`${signed(score)} ${t("pts")}`,
	]);
}

function row(news: LiveNews, event: RealMatchEvent): Child {
	const { icon, mainType, minute, realMatch, realPlayer, realTeam, score } =
		event;
	// It shows as soon as its records are there.
	if (!realMatch?.realTeams || !realPlayer?.name) return undefined;
	// Without a known sport the main type itself is the key.
	const key = textKey(mainType, news.gameweek?.tournament?.sport);
	return $("li", { key: event }, [
		realTeam && $("img", { src: realTeam.icon, alt: "" }),
		$("span", { class: "player" }, [
			screen.isMobile ? realPlayer.name : realPlayer.allNames,
		]),
		$("span", { class: "match" }, [where(realMatch, realPlayer, minute)]),
		$("span", { class: "event" }, [
			$("kv-icon", {
				// A card is known by its colour.
				class: { "default-col": mainType.endsWith("_card"), [mainType]: true },
				name: icon,
			}),
			` ${news.t(key, event)}`,
		]),
		points(news, score),
	]);
}

export default (news: LiveNews) => {
	const { realMatchEvents: events } = news;
	// A function, so that the rows are built just for the frame that is chosen, and not while
	// there are no events.
	const list = () =>
		$(
			"ul",
			{},
			events.map((event) => row(news, event)),
		);
	return [
		$("style", {}, [css]),
		events.length > 0 &&
			(screen.isDevice
				? $("div", { key: "device", class: "feed", tabindex: 0 }, [list()])
				: $(
						"i-scroll",
						{ key: "desktop", class: "feed", direction: "vertical" },
						[list()],
					)),
	];
};
