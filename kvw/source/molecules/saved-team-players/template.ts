import { each } from "../../lib/each";
import { $ } from "../../lib/template";
import type { SavedTeamPlayers } from "./saved-team-players";
import css from "./style.css?inline";

export default ({ fantasyPlayers, hasFailed, t }: SavedTeamPlayers) => [
	$("style", {}, [css]),
	hasFailed && $("p", { role: "alert" }, [t("failed")]),
	fantasyPlayers &&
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
		]),
];
