/*
 * Lists a round's substitutions, each with who came in and who went out. Without a round the list
 * stays empty.
 */
import { $, type VNode } from "../../lib/template";
import type { FantasyPlayer } from "../../models/fantasy-player";
import css from "./style.css?inline";
import type { Substitutions } from "./substitutions";

/**
 * The image has an empty `alt` because the team's short name stands next to it as text.
 */
const shirt = ({ realTeam }: FantasyPlayer): VNode =>
	$("img", { class: "shirt", src: realTeam?.shirt, alt: "" });

const team = ({ realTeam }: FantasyPlayer): VNode =>
	$("span", { class: "team" }, [realTeam?.short]);

const name = (player: FantasyPlayer): VNode =>
	$("b", { class: "name" }, [player.name]);

export default ({ gameweek, t }: Substitutions) => [
	$("style", {}, [css]),
	$(
		"ul",
		{},
		gameweek?.gameweekSubstitutions.map((substitution) => {
			const { inPlayer, outPlayer } = substitution;
			// Live news may name players who are still on their way.
			if (!inPlayer?.name || !outPlayer?.name) return undefined;
			// The substitution itself is the key, so a line stays with its object when others
			// join. The two sides mirror each other, with the shirts next to the icon.
			return $("li", { key: substitution }, [
				$("span", { class: "player in" }, [
					$("span", { class: "way" }, [t("in")]),
					name(inPlayer),
					" ",
					team(inPlayer),
					" ",
					shirt(inPlayer),
				]),
				$("kv-icon", { name: "ui--transfer" }),
				$("span", { class: "player out" }, [
					$("span", { class: "way" }, [t("out")]),
					shirt(outPlayer),
					" ",
					team(outPlayer),
					" ",
					name(outPlayer),
				]),
			]);
		}),
	),
];
