/*
 * Shows a quiz with a team, with another sport, and while its matches are on their way or have
 * failed. A line-up supplies the matches and players, two answers are filled in, and the fields of
 * an example are laid over all of that. The load does nothing, as the data is passed in directly.
 */
import { lineUp } from "../../kvw/source/lib/testing/line-up";
import type { RealTeamMembership } from "../../kvw/source/models/real-team-membership";
import type { Selection } from "../../kvw/source/molecules/quizard/outlook";
import quizard from "../../kvw/source/molecules/quizard/quizard";
import type { Control } from "../control";

type Sport = "football" | "basket";

/** A quiz whose data is there already. */
function quiz(sport: Sport, fields: object = {}) {
	const gameweek = lineUp(sport, {
		substitutes: 1,
		goalkeeperSubstitutes: 0,
		budget: 100,
	});
	const { realMatches } = gameweek;
	const [first, second] = realMatches;
	// Number turns a match that isn't there into the key NaN instead of throwing.
	const selected: Selection = {
		[Number(first?.id)]: { side: "draw", options: ["chaos"] },
		[Number(second?.id)]: { side: "homeTeam", options: ["many", "clean"] },
	};
	// Leaves out fantasy players without a membership, so the list holds no undefined.
	const players = (gameweek.fantasyPlayers ?? []).flatMap(
		({ realTeamMembership }): RealTeamMembership[] =>
			realTeamMembership ? [realTeamMembership] : [],
	);
	const box = document.createElement("div");
	box.className = "card";
	const load = async () => {};
	const data = { gameweek, load, realMatches, selected, players };
	// The fields come last, so `realMatches: undefined` really takes the matches away. The
	// accepted players are all but the first two, and they don't follow a players field, so the
	// basket example empties both.
	box.append(quizard({ ...data, accepted: players.slice(2), ...fields }));
	return box;
}

export default {
	title: "Quiz",
	examples: {
		"With a team": () => quiz("football"),
		"On a narrow screen the team has a tab": () =>
			quiz("football", {
				selectedTab: "teamTab",
				error: "cannot_budget_lower",
			}),
		"Another sport": () => quiz("basket", { players: [], accepted: [] }),
		"Matches on their way": () => quiz("football", { realMatches: undefined }),
		"Not loaded": () =>
			quiz("football", {
				realMatches: undefined,
				loading: { state: "failed" },
			}),
	},
} satisfies Control;
