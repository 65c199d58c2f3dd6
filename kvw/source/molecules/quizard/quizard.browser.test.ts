/*
 * Drives the quiz element in a browser through presses on its toggles, with server replies that
 * each test sets. The first tests compare the choice after the presses with the one found when the
 * quiz is opened again, which comes from the tab's storage. Others stop a slide halfway to look at
 * a result that is being taken back, and recover from a failed load.
 */
import { beforeEach, expect, onTestFinished, test } from "vitest";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { lineUp } from "../../lib/testing/line-up";
import type { Gameweek, RealMatch } from "../../models";
import { tabStore } from "../../services/page/storage";
import type { Quizard } from "./quizard";
import "./quizard";

beforeEach(() => tabStore.clear());

/** Opens the quiz for a round, as often as one likes. */
async function open(gameweek: Gameweek) {
	const realMatches = gameweek.realMatches.map(({ id }) => ({ id }));
	server.reply = ({ url }) =>
		url.includes("real_matches") ? { realMatches } : {};
	const quiz = await place<Quizard>(
		`<kv-quizard gameweek="${gameweek.id}"></kv-quizard>`,
	);
	// Presses need rendered rows, so this waits for the matches and then for the restored choice
	// to be drawn.
	await expect.poll(() => quiz.realMatches?.length).toBe(realMatches.length);
	await frames();
	const [match] = quiz.realMatches as [RealMatch];
	/** Presses toggles of the first match, by their place in its row. */
	const press = async (...places: number[]) => {
		for (const index of places) {
			// The row is looked up for each press, because the option toggles appear only once a
			// side is chosen.
			const row = quiz.shadowRoot?.querySelector(`[match="${match.id}"]`);
			row?.querySelectorAll("kv-toggle")[index]?.click();
			await frames(3);
		}
	};
	return { quiz, press, choice: () => quiz.selected[match.id] };
}

/**
 * Places in a row: three sides, then two options. FIRST is "many" for a winner but "chaos" for a
 * draw; SECOND is "clean" or "stalemate".
 */
const [HOME, DRAW, AWAY, FIRST, SECOND] = [0, 1, 2, 3, 4];

test.each([
	[[HOME, FIRST, SECOND], { side: "homeTeam", options: ["many", "clean"] }],
	[[HOME, FIRST, SECOND, FIRST], { side: "homeTeam", options: ["clean"] }],
	[[DRAW, FIRST, SECOND], { side: "draw", options: ["stalemate"] }],
	[[DRAW, FIRST, FIRST], { side: "draw", options: [] }],
	[[HOME, FIRST, AWAY], { side: "awayTeam", options: [] }],
	[[AWAY, FIRST, AWAY], undefined],
])(
	"presses on %j expect %j, then and when the quiz is opened again",
	async (places, expected) => {
		const gameweek = lineUp("football");
		const { choice, press, quiz } = await open(gameweek);
		await press(...places);
		expect(choice()).toEqual(expected);
		expect(quiz.canGenerate).toBe(Boolean(expected));
		quiz.remove();
		expect((await open(gameweek)).choice()).toEqual(expected);
		// Opening another line-up forgets the stored state, so the first one comes back without
		// its choice as well.
		expect((await open(lineUp("football"))).quiz.selected).toEqual({});
		expect((await open(gameweek)).choice()).toBeUndefined();
	},
);

test("a result that is taken back is gone when it has slid out, or with the quiz", async () => {
	// A slide this long stays unfinished until slideOut ends it, which leaves time to look at the
	// state in between.
	document.documentElement.style.setProperty("--medium", "60s");
	onTestFinished(() =>
		document.documentElement.style.setProperty("--medium", "0s"),
	);
	const gameweek = lineUp("football");
	const { choice, press, quiz } = await open(gameweek);
	const slideOut = async () => {
		for (const motion of quiz.shadowRoot?.getAnimations() ?? [])
			motion.finish();
		await frames();
	};
	// The second press only marks the result as leaving: the choice is still there, but no longer
	// counts for canGenerate.
	await press(HOME, HOME);
	expect(choice()).toBeDefined();
	expect(quiz.canGenerate).toBe(false);
	// A press during the slide removes the mark, so the end of the slide finds nothing to drop and
	// the choice stays.
	await press(HOME);
	await slideOut();
	expect(quiz.canGenerate).toBe(true);
	await press(HOME);
	expect(choice()).toBeDefined();
	await slideOut();
	expect(choice()).toBeUndefined();
	await press(AWAY, AWAY);
	// Removal drops whatever is still leaving without waiting for its slide, so it isn't stored
	// for the next opening.
	quiz.remove();
	expect((await open(gameweek)).choice()).toBeUndefined();
});

test("matches that could not be loaded can be asked for again", async () => {
	const gameweek = lineUp("football");
	server.reply = () => new Response("", { status: 500 });
	const quiz = await place<Quizard>(
		`<kv-quizard gameweek="${gameweek.id}"></kv-quizard>`,
	);
	const again = () =>
		quiz.shadowRoot?.querySelector<HTMLElement>(".failure kv-button");
	await expect.poll(again).toBeTruthy();
	// An empty list is an answer too: it shows the empty note instead of the failure.
	server.reply = () => ({ realMatches: [] });
	again()?.click();
	await expect
		.poll(() => quiz.shadowRoot?.querySelector(".resultsTab .empty"))
		.toBeTruthy();
});
