/*
 * Shows the forms for bonus questions, for an assertion group and for books. The static load of
 * three models is replaced before any example runs. Two examples also wrap the attached hook of
 * their element, to fill in the form as soon as the element has set itself up.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import {
	RealMatch,
	RealPlayer,
	RealTeamMembership,
	Season,
} from "../../kvw/source/models";
import group from "../../kvw/source/organisms/assertions-create/assertions-create";
import book from "../../kvw/source/organisms/books-create/books-create";
import questions from "../../kvw/source/organisms/questions-create/questions-create";
import type { Control } from "../control";

/**
 * Changes the season in place, so the match and the forms that hold the same object see these
 * rounds too. The next round is also that of the match below.
 */
const season = Object.assign(seasonOf("football"), {
	firstRound: 1,
	finalRound: 38,
	nextRound: 12,
});
// Without a league the name lands on a throwaway object and nothing fails.
Object.assign(season.league ?? {}, { name: "Northern League" });
const game = match("football", {
	teams: ["Borussia Nordkirchen", "Atlético Miravalle"],
	gameweek: 12,
});
/**
 * One player for each team, with one number as the id of both player and membership: 98700 for the
 * first team, 98701 for the second.
 */
const realTeamMemberships = game.teams.map((team, index) => {
	const id = 98_700 + index;
	const lastName = ["Fjelmark", "van den Hoogenband"][index];
	RealPlayer.create({ id, firstName: "Odin", lastName });
	const ids = { realPlayerId: id, realTeamId: team.id, seasonId: season.id };
	return RealTeamMembership.create({ id, ...ids });
});
// The kit has no server.
const answers = (model: object, answer: Partial<Answer>) =>
	Object.assign(model, { load: async () => answer });
answers(Season, { seasons: [season] });
answers(RealMatch, { realMatches: [game], realTeams: game.teams });
answers(RealPlayer, { realTeamMemberships });

const withMatch = () => {
	const element = group({ season });
	const begin = element.attached;
	// A function and not an arrow, since `this` must be the element. The original hook runs first,
	// because the group and its last assertion are read right after it.
	element.attached = function attached() {
		begin.call(this);
		const { group, lastAssertion } = this;
		if (!group || !lastAssertion) return;
		this.set(group, { game: "pivot", event: "goals" });
		this.set(lastAssertion, { season, round: 12, realMatch: game, value: 3 });
		this.addAssertion();
	};
	return element;
};

const started = () => {
	const element = questions();
	const add = element.attached;
	element.attached = function attached() {
		add.call(this);
		for (const text of [
			"Who will be the top scorer of the whole cup, play-offs and third place included?",
			"Does any match end 0–0?",
		]) {
			element.addQuestion();
			// Relies on addQuestion appending at once: the last question must be the new one, or
			// the text would overwrite an earlier one.
			Object.assign(element.questions.at(-1) ?? {}, { question: text });
		}
	};
	return element;
};

export default {
	title: "Bonus questions of a new game, books of any kind",
	examples: {
		"At the start": () => questions(),
		"With two": started,
		"What an answer says": withMatch,
		"A book of any kind": () => book({ sport: "football" }),
	},
} satisfies Control;
