/*
 * Draws the best team of a round on the field, with the sums of points and price above it. Without
 * a team that has players, the field gives way to what `substitute` chooses. Clicks on players
 * come back as events of the field and go to the component's methods.
 */
import { $, type VNode } from "../../lib/template";
import type { DreamTeam } from "../../services/create-dream-team";
import type { DreamTeamField } from "./dream-team-field";
import css from "./style.css?inline";
import { substitute } from "./view";

const sums = ({ t }: DreamTeamField, { totalCost, totalScore }: DreamTeam) =>
	$("div", { class: "sums" }, [
		$("span", {}, [
			t("total_score"),
			$("kv-bubble", { info: true }, [totalScore]),
		]),
		$("span", {}, [
			t("total_cost"),
			$("kv-bubble", { success: true }, [totalCost]),
		]),
	]);

const field = (view: DreamTeamField, best: DreamTeam): VNode =>
	$("kv-field", {
		class: best.tournament.sport,
		"fantasy-player-collection": best.collection,
		tournament: best.tournament,
		gameweek: best.gameweek,
		context: "composed",
		"[dreamTeam]": best.dreamTeam,
		"(show:real-player)": (event) => view.showPlayer(event),
		"(show:real-player-match)": (event) => view.showMatches(event),
	});

/**
 * The sums need only an answer, so they also stand above the notice for an empty team.
 */
export default (view: DreamTeamField) => {
	const { best, noHeader } = view;
	return [
		$("style", {}, [css]),
		best && !noHeader && sums(view, best),
		best?.dreamTeam.length ? field(view, best) : substitute(view),
	];
};
