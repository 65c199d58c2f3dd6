/*
 * Checks in a real browser which steps are highlighted and what a press reports, using the English
 * texts from the sandbox.
 */
import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import prediction_stages from "../../../../sandbox/texts/en/prediction_stages.json";
import { frames, place, useTexts } from "../../lib/testing";
import type { PredictionStages, Stage } from "./prediction-stages";
import "./prediction-stages";

beforeAll(() => useTexts({ prediction_stages }));
afterEach(() => page.viewport(1280, 800));

const way: Stage[] = [
	{ title: "groupstage" },
	{ title: "qualifications", active: true },
	{ title: "playoff", completed: true },
];

async function show(stages: Stage[], looks = "") {
	const bar = await place<PredictionStages>(
		`<kv-prediction-stages ${looks}></kv-prediction-stages>`,
	);
	bar.stages = stages;
	await frames();
	return { bar, steps: [...(bar.shadowRoot?.querySelectorAll("li") ?? [])] };
}

// The second stage is active, at index 1, so indexes 0 and 1 are highlighted, or 1 alone with
// `dashboardView`. Without an active stage nothing is. The repeated "groupstage" at index 3 counts
// as index 0 and is highlighted too.
test.each([
	["", way, ["active", "active", "done"]],
	["dashboardView", way, ["", "active", "done"]],
	["", way.slice(0, 1), [""]],
	[
		"",
		[...way, { title: "groupstage" }],
		["active", "active", "done", "active"],
	],
])(
	"with %j it highlights the way to the present stage",
	async (looks, stages, expected) => {
		const { steps } = await show(stages, looks);
		expect(steps.map(({ className }) => className)).toEqual(expected);
	},
);

test("a press tells of both stages; phones have shorter names", async () => {
	await page.viewport(800, 800);
	const { bar, steps } = await show(way);
	expect(steps[0]?.textContent).toContain(prediction_stages.groupstage_device);
	const heard = vi.fn();
	bar.addEventListener("stageChanged", heard);
	for (const step of steps.slice(1)) step.querySelector("button")?.click();
	const [, active, last] = way;
	// The element doesn't move on by itself, so the second press still names the same current
	// stage.
	expect(heard.mock.calls).toMatchObject([
		[{ currentStage: active, nextStage: active }],
		[{ currentStage: active, nextStage: last }],
	]);
});
