/*
 * Draws a legend from the element's statuses, with each status naming both its mark and its text
 * under `tournament_info`.
 */
import { $ } from "../../lib/template";
import { legend } from "./legend";
import type { PlayerScoreBubble } from "./player-score-bubble";
import css from "./style.css?inline";

export default ({ statuses, t }: PlayerScoreBubble) => [
	$("style", {}, [css]),
	legend(
		t("tournament_info.title"),
		statuses.map((status) => [status, t(`tournament_info.${status}`)]),
	),
];
