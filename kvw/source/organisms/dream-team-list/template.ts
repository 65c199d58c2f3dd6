/*
 * Draws the best team as a table with a row per player, and below it a button that opens the team
 * on the field. The players come from the list already sorted by place. Without any, the table and
 * the button give way to what stands in for the team.
 */
import { $, type VNode } from "../../lib/template";
import type { DreamTeamPlayer } from "../../models/dream-team-player";
import { substitute } from "../dream-team-field/view";
import type { DreamTeamList } from "./dream-team-list";
import css from "./style.css?inline";

/**
 * The handler sits on the row alone. A click on the name's button, also one made by the keyboard,
 * bubbles up to it; a second handler there would open the profile twice.
 */
const row = (list: DreamTeamList, player: DreamTeamPlayer): VNode => {
	const { form, name, realTeam } = player;
	return $(
		"kv-row",
		{ key: player.id, role: "row", "(click)": () => list.showPlayer(player) },
		[
			$("kv-col", { class: "position", role: "cell" }, [
				list.t(player.positionKey()),
			]),
			$("kv-col", { role: "rowheader" }, [
				// The keyboard's way to what a click on the row does.
				$("button", { class: "plain name", type: "button", title: name }, [
					name,
				]),
			]),
			$("kv-col", { class: "club", role: "cell" }, [
				$("img", { src: realTeam?.icon, alt: "" }),
				realTeam?.short,
			]),
			$("kv-col", { class: "points", role: "cell" }, [
				$("kv-bubble", { info: true }, [form]),
			]),
		],
	);
};

export default (list: DreamTeamList) => {
	const { columns, players, t } = list;
	const style = $("style", {}, [css]);
	// No players can mean loading, a failure or an empty team; `substitute` tells these apart.
	if (!players.length) return [style, substitute(list)];
	return [
		style,
		$("kv-table", { class: "list", role: "table" }, [
			$(
				"header",
				{ role: "row" },
				columns.map((column) =>
					$("kv-col", { class: column, key: column, role: "columnheader" }, [
						t(column),
					]),
				),
			),
			players.map((player) => row(list, player)),
		]),
		$(
			"button",
			{
				class: "plain field",
				type: "button",
				"(click)": () => list.showField(),
			},
			[t("view_team"), $("kv-icon", { name: "ui--arrow_right" })],
		),
	];
};
