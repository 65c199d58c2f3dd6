/*
 * Stores a tournament's bonus questions and reads them back. A sent question becomes one question
 * record, one assertion group, and an assertion with a linking choice record for each answer;
 * questionsIn follows the same links from the tournament to the assertions. The season and rounds
 * that decide an answer are worked out on the way in. keepQuestions checks nothing itself, so
 * checkQuestions has to run before it.
 */
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import type { AssertionGroup } from "./assertion-groups";
import { type Assertion, membersIn } from "./assertions";
import { placeOf, subjectOf } from "./book-editing";
import type { Tournament } from "./tournaments";

/** A bonus question of a prediction tournament. */
export interface Question {
	id: number;
	tournamentId: number;
	question: string;
	/** For a right answer. */
	points: number;
	game: "manual";
	event: AssertionGroup["event"];
}

declare module "../frame/records" {
	interface GameRecords {
		questions: Question;
	}
}

/** A tournament's questions with all that one can answer. */
export function questionsIn({ game }: World, tournamentId: number) {
	const questions = game.questions.where("tournamentId", tournamentId);
	const choices = questions.flatMap(({ id }) =>
		game.choices.where("questionId", id),
	);
	// One assertion per choice, in the same order, so the two lists can be read side by side.
	const assertions = choices.map(({ assertionId }) =>
		game.assertions.need(assertionId),
	);
	return {
		questions,
		choices,
		assertions,
		realTeamMemberships: membersIn(game, assertions),
	};
}

/** A question as a form sends it; a draw comes without a word about its match. */
export interface SentQuestion {
	question?: string;
	points?: number | string;
	event?: AssertionGroup["event"];
	choices?: Partial<Assertion>[];
}

/** Refuses what nobody could answer. */
export function checkQuestions(sent: readonly SentQuestion[] = []): void {
	for (const { question, choices = [] } of sent) {
		if (!question?.trim()) refuse("tournament.question_without_text");
		if (choices.length < 2) refuse("tournament.question_without_choices");
	}
}

/** Where one of a question's choices is decided; without a match or a round, in all of the tournament. */
function scopeOf(
	world: World,
	{ matchCollectionId }: Tournament,
	sent: Partial<Assertion>,
): Partial<Assertion> {
	const { game } = world;
	const { seasonIds, gameweeks } =
		game.matchCollections.need(matchCollectionId);
	if (sent.realMatchId) {
		const { seasonId } = game.realMatches.need(sent.realMatchId);
		return { ...placeOf(world, sent), seasonId };
	}
	// Choices don't name their season.
	const plays = game.realTeamMemberships.find(
		(one) =>
			seasonIds.includes(one.seasonId) &&
			(sent.realPlayerId
				? one.realPlayerId === sent.realPlayerId
				: one.realTeamId === sent.realTeamId),
	);
	// A choice whose player or team has no membership in these seasons, or that names neither,
	// falls to the first season.
	const seasonId = plays?.seasonId ?? seasonIds[0];
	// A choice with a round of its own gets no default list; with neither round nor rounds it
	// counts over the collection's gameweeks.
	const { round, rounds = round ? undefined : gameweeks } = sent;
	return placeOf(world, { seasonId, round, rounds });
}

export function keepQuestions(
	world: World,
	tournament: Tournament,
	sent: readonly SentQuestion[] = [],
): void {
	const { game } = world;
	for (const {
		question = "",
		points,
		event = "points",
		choices = [],
	} of sent) {
		const kind = { game: "manual", event } as const;
		// Points may come as text from the form: "5" is stored as 5, while "abc", a missing number
		// or -3 is stored as 0.
		const { id: questionId } = game.questions.add({
			tournamentId: tournament.id,
			question: question.trim(),
			points: Math.max(0, Number(points) || 0),
			...kind,
		});
		const { id: assertionGroupId } = game.assertionGroups.add(kind);
		// A draw is decided where the first other choice is, so it borrows that choice's match or
		// round. If there are nothing but draws, the empty object makes scopeOf fall back to the
		// whole tournament.
		const named = choices.find(({ draw }) => !draw) ?? {};
		for (const { id: _, ...choice } of choices) {
			const { draw, over, value } = choice;
			const place = scopeOf(world, tournament, draw ? named : choice);
			// Value and over are tested for presence, not truth: a value of 0 and an over of false
			// are answers and must be kept.
			const { id: assertionId } = game.assertions.add({
				assertionGroupId,
				...place,
				...(draw ? { draw } : subjectOf(world, choice, place)),
				...(value != null && { value: Number(value) }),
				...(typeof over === "boolean" && { over }),
			});
			game.choices.add({ questionId, assertionId });
		}
	}
}

export default resource({ api: "game", name: "questions" });
