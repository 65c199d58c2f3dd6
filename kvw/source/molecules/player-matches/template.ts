/*
 * Lays out what a picked player did in a round: his name and position, a section per match, and a
 * footer with how he stands. The view supplies the matches in order and the statistics for each.
 * Heading and footer do not depend on the matches, so they remain when there are none.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { Gameweek } from "../../models/gameweek";
import type { RealMatch } from "../../models/real-match";
import type { PlayerMatches } from "./player-matches";
import css from "./style.css?inline";

function heading(view: PlayerMatches, player: FantasyPlayer): Child {
	const { realPlayer, realTeam } = player;
	// Without the real player there is no name to show, so the whole header goes; a missing team
	// costs only the icon.
	if (!realPlayer) return undefined;
	return $("header", {}, [
		realTeam &&
			$("img", { src: realTeam.icon, alt: realTeam.name, draggable: "false" }),
		$("h3", { class: "title" }, [
			view.realName(realPlayer.fullName),
			$("span", { class: "position" }, [
				view.t(player.positionKey("long") ?? ""),
			]),
		]),
	]);
}

function part(view: PlayerMatches, match: RealMatch, index: number): VNode {
	const { bonus, context } = view;
	// Undefined when nothing is recorded for him, in which case the section shows the status of
	// the match alone.
	const stats = view.stats(match);
	return $("section", { key: match.id }, [
		$("kv-match-status", {
			match,
			// The first card is the whole day at the races: it is no race of its own.
			...(index === 0 && { style: { "--display-status-horses": "none" } }),
		}),
		stats &&
			$("kv-player-stats", { season: match.season, stats, bonus, context }),
	]);
}

/**
 * The points already include the bonus, and only the dashboard shows them.
 */
const standing = (
	{ context, points, t }: PlayerMatches,
	player: FantasyPlayer,
	gameweek: Gameweek,
): VNode =>
	$("footer", {}, [
		context === "dashboard" &&
			$("div", {
				class: "total",
				"[innerHTML]": t.html("total_points", { points }),
			}),
		$("div", { class: "soft" }, [t(gameweek.playerStatus(player))]),
	]);

export default (view: PlayerMatches) => {
	const { gameweek, player } = view;
	return [
		$("style", {}, [css]),
		player && heading(view, player),
		view.realMatches.map((match, index) => part(view, match, index)),
		player && gameweek && standing(view, player, gameweek),
	];
};
