/*
 * Opens the quiz from a builder, works its buttons, and checks what becomes of the line-up:
 * closing leaves it alone, using a suggestion replaces it. The quiz lives in the document while
 * the line-up stays with the builder, so the tests poll the one and then read the other. Each
 * press needs a rendered quiz, hence the frames awaited between steps.
 */
import { beforeEach, expect, test } from "vitest";
import "../../lib/model/testing";
import { frames } from "../../lib/testing";
import type { Quizard } from "../../molecules/quizard/quizard";
import { tabStore } from "../../services/page/storage";
import type { TeamCreation } from "./team-creation";
import {
	answers,
	build,
	lineUp,
	list,
	pick,
	serve,
	tournamentAnswer,
} from "./testing";

beforeEach(() => {
	serve();
	// Reopened quizzes show their last suggestion, so nothing stored by one test may reach the
	// next.
	tabStore.clear();
	answers["/real_matches"] = () => ({ realMatches: [{ id: 8 }] });
});

async function open(builder: TeamCreation): Promise<Quizard> {
	builder.toggleQuizard();
	const quiz = () => document.querySelector("kv-quizard");
	// The single match from the canned answer shows that the quiz has loaded.
	await expect.poll(() => quiz()?.realMatches?.length).toBe(1);
	await frames();
	return quiz() as Quizard;
}

const press = (quiz: Quizard, selector: string) =>
	quiz.shadowRoot?.querySelector<HTMLElement>(selector)?.click();

const listed = ({ players }: Quizard) =>
	players.map(({ realPlayerId }) => realPlayerId);

async function start() {
	const builder = await build(tournamentAnswer({ captains: 2 }));
	list(builder);
	await frames();
	return builder;
}

test("a suggestion takes the place of the line-up; a quiz that is closed leaves it", async () => {
	const builder = await start();
	pick(builder, 104);
	const quiz = await open(builder);
	press(quiz, ".homeTeam");
	await frames();
	press(quiz, ".generate");
	await expect.poll(() => listed(quiz)).toEqual([101, 102, 105]);
	press(quiz, ".close");
	await expect.poll(() => quiz.isConnected).toBe(false);
	expect(lineUp(builder)).toEqual({ f: [104] });

	const again = await open(builder);
	await expect.poll(() => listed(again)).toEqual([101, 102, 105]);
	press(again, ".use");
	await expect.poll(() => again.isConnected).toBe(false);
	expect(lineUp(builder).f).toHaveLength(3);
	// Players taken from the quiz have negative ids in the token, those picked by hand positive
	// ones: 104 is gone, and 101 has come as -101.
	expect(lineUp(builder).f).toEqual(expect.arrayContaining([-101, -102, -105]));
});

test("who is kept and was picked by hand takes one place, and a whole team is ready", async () => {
	const builder = await start();
	const first = await open(builder);
	press(first, ".draw");
	await frames();
	press(first, ".generate");
	await expect.poll(() => listed(first).length).toBe(5);
	press(first, ".close");
	await expect.poll(() => first.isConnected).toBe(false);

	// Whoever plays where another one does, too: without him every position is filled.
	const spare = first.players.findIndex(
		({ position }, index) => position === first.players[index + 1]?.position,
	);
	// Leaves four of the five, and toSpliced copies, so the quiz's own list stays whole.
	const kept = listed(first).toSpliced(spare, 1);
	pick(builder, ...kept);
	const quiz = await open(builder);
	await expect.poll(() => listed(quiz).length).toBe(5);
	for (const player of quiz.players)
		if (kept.includes(player.realPlayerId)) quiz.toggleAccept(player);
	// Called directly instead of by a press, so that its end can be awaited before the error is
	// read.
	await quiz.generate();
	expect(quiz.error).toBe("");
	expect(listed(quiz)).toEqual(expect.arrayContaining(kept));
	press(quiz, ".use");
	await expect.poll(() => quiz.isConnected).toBe(false);
	// Nobody has chosen captains here: openQuiz completes them when the suggestion is used and the
	// line-up is full.
	expect(builder.fantasyPlayerCollection?.status).toBe("ready");
});

test("a team that is full already leaves no places for a suggestion", async () => {
	const builder = await start();
	pick(builder, 101, 102, 103, 104, 105);
	const quiz = await open(builder);
	press(quiz, ".homeTeam");
	await frames();
	await quiz.generate();
	// All five places are taken by hand and none of these players is accepted in the quiz, so
	// nothing is left to fill.
	expect(quiz.error).toBe("no_places");
	press(quiz, ".close");
});
