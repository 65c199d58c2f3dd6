/*
 * Draws the legend of player statuses. The text is looked up by the status itself, but
 * injured_suspended has its mark drawn under the name "injured".
 */
import { $ } from "../../lib/template";
import { statusMark } from "../player/status";
import { legend } from "../player-score-bubble/legend";
import type { PlayerStatusInfo } from "./player-status-info";
import css from "./style.css?inline";

export default ({ statuses, t }: PlayerStatusInfo) => [
	$("style", {}, [css]),
	legend(
		t("tournament_info.player_status"),
		statuses.map((status) => [status, t(`tournament_info.${status}`)]),
		// The very marks of the field.
		(name) => statusMark(name === "injured_suspended" ? "injured" : name, ""),
	),
];
