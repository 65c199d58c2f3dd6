/*
 * Runs the whole wizard in a browser against a server whose reply is set by the test. The first
 * test goes through all four steps by keyboard and checks accessibility on the way; the second
 * measures the buttons of the head in a tiny window. Both set the texts and the reply before they
 * place the element, then wait for `start.answer` and for frames to pass before they look at what
 * is drawn.
 */
import "../../../lib/model/testing";
import { expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import texts from "../../../../../sandbox/texts/en/prediction_games.json";
import { server } from "../../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../lib/testing";
import { cup, cupAnswer } from "../../../lib/testing/cup";
import { focusedElement } from "../../../services/overlays/focus";
import type { PredictionGames } from "../prediction-games";
import "../prediction-games";

test("a cup is forecast by the keyboard, step by step", async () => {
	await useTexts({ prediction_games: texts });
	const tournament = cup(
		{},
		{ groups: 2, playOff: { SF: 2, F: 1, LF: 1 }, questions: [3] },
	);
	server.reply = () => cupAnswer(tournament);
	const wizard = await place<PredictionGames>(
		`<kv-prediction-games tournament="${tournament}" context="new" token="e30="></kv-prediction-games>`,
	);
	await vi.waitUntil(() => wizard.start.answer);
	await frames();
	// Searches anew at each call, because a step or a pick changes what is there. The elements
	// live in the shadow root, where a search of the document wouldn't find them.
	const all = <E extends HTMLElement>(selector: string) => [
		...(wizard.shadowRoot?.querySelectorAll<E>(selector) ?? []),
	];
	// Without an element the keys go to whatever has the focus.
	const press = async (element: HTMLElement | undefined, keys = "{Enter}") => {
		element?.focus();
		await userEvent.keyboard(keys);
		await frames();
	};
	const fields = all<HTMLInputElement>(".score-field input");
	// Only digits count, and a second visit of a field replaces what stands there.
	await press(fields[0], "-2.a{Tab}3{Shift>}{Tab}{/Shift}1");
	// Of "-2.a" only the 2 enters the first field, and the 3 goes into the second. Shift and Tab
	// lead back and select the 2, so the 1 replaces it; otherwise the field would hold two digits.
	expect(fields.slice(0, 3).map(({ value }) => value)).toEqual(["1", "3", ""]);
	expect(wizard.groupStage[0]?.score).toEqual([1, 3]);
	await expectAccessible(wizard);

	// Fills in the matches that are still open, so that the next step has teams.
	wizard.completeGroupstage();
	await press(all(".next")[0]);
	const [first] = all(".qualification kv-toggle");
	await press(first, " ");
	// The press released a team that was chosen. The double click below must count once and give
	// 4; counted twice it would end at 3 again.
	expect(wizard.predictedQualifications).toBe(3);
	// People who see nothing happen press again.
	if (first) await userEvent.dblClick(first);
	expect(wizard.predictedQualifications).toBe(4);
	await frames();
	// Releases the team once more, so that accessibility is also checked with a place open, and
	// the press after that fills it again.
	await press(first, " ");
	await expectAccessible(wizard);
	await press(first, " ");

	await press(all(".next")[0]);
	// The semi-final takes two winners. Each round looks for the first card that isn't active, as
	// the one picked before has become active.
	for (let picks = 0; picks < 2; picks++)
		await press(all(".stage:first-of-type .pick:not(.active)")[0]);
	expect(wizard.isStageCompleted.SF).toBe(true);
	// The announcement may come after the frames, so it is polled; its live region is found in the
	// document, outside the wizard.
	await expect
		.poll(() => document.querySelector("[aria-live]")?.textContent)
		.toContain("Play-offs, step 3 of 4");
	await expectAccessible(wizard);

	await press(all(".next")[0]);
	expect(wizard.isStepLast).toBe(true);
	// The button that led here has gone.
	expect(focusedElement()?.textContent).toBe("Back");
	// In a radio group the arrow moves from the first choice to the second and selects it, hence
	// `choices[1]`.
	await press(all(".question kv-toggle")[0], "{ArrowRight}");
	const [question] = wizard.questions;
	expect(question?.answer).toBe(question?.choices[1]?.id);
	await expectAccessible(wizard);
});

test("an enlarged page has room for the way to the steps on both sides", async () => {
	// Kept before the window shrinks, to give the next test its size back even if this one fails.
	const { innerHeight, innerWidth } = window;
	// As much room as a window of 1280 by 1024 leaves at a zoom of 400%.
	await page.viewport(320, 256);
	onTestFinished(() => page.viewport(innerWidth, innerHeight));
	await useTexts({ prediction_games: texts });
	const tournament = cup({}, { groups: 2, playOff: { F: 1 }, questions: [3] });
	server.reply = () => cupAnswer(tournament);
	const wizard = await place<PredictionGames>(
		`<kv-prediction-games tournament="${tournament}" context="new" token="e30="></kv-prediction-games>`,
	);
	await vi.waitUntil(() => wizard.start.answer);
	// The first step has no way back, so the second is the one to measure: it shows the info, the
	// autocomplete and both directions.
	wizard.nextStep();
	await frames(2);
	const buttons = [
		...(wizard.shadowRoot?.querySelectorAll(".buttons > *") ?? []),
	];
	// Without this count an empty list would pass the loop below unnoticed.
	expect(buttons).toHaveLength(4);
	for (const button of buttons)
		expect(button.getBoundingClientRect().right).toBeLessThanOrEqual(320);
});
