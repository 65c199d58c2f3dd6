/*
 * Shows the outcome of the players task: once the team is loaded, a table with a row for each
 * fantasy player, and the text "failed" if loading fails. Rows are keyed by the player's id.
 */
import { each } from "../../lib/each";
import { $ } from "../../lib/template";
import type { FantasyPlayer } from "../../models/fantasy-player";
import { show } from "../../services/loading/task";
import type { Translate } from "../../services/texts/translation";
import type { SavedTeamPlayers } from "./saved-team-players";
import css from "./style.css?inline";

/**
 * A player without a club gets an empty emblem span in place of the image, and one without a
 * position an empty cell. The emblem's empty alt text keeps screen readers from announcing it.
 */
const table = (t: Translate, fantasyPlayers: readonly FantasyPlayer[]) =>
	$("table", {}, [
		$("thead", {}, [
			$("tr", {}, [
				$("th", {}, [t("player_name")]),
				$("th", { class: "position" }, [t("position")]),
			]),
		]),
		$(
			"tbody",
			{},
			each(fantasyPlayers, ({ fullName, id, position, realTeam }) =>
				$("tr", { key: id }, [
					$("td", {}, [
						$("span", { class: "player" }, [
							realTeam
								? $("img", { class: "emblem", src: realTeam.icon, alt: "" })
								: $("span", { class: "emblem" }),
							$("span", { class: "name" }, [fullName]),
						]),
					]),
					$("td", { class: "position" }, [
						position && $("kv-bubble", { subtle: true }, [t(position)]),
					]),
				]),
			),
		),
	]);

export default ({ players, t }: SavedTeamPlayers) => [
	$("style", {}, [css]),
	show(players, ({ fantasyPlayers }) => table(t, fantasyPlayers), {
		text: "failed",
	}),
];
