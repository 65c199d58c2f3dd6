import "../../kvw/source/lib/model/testing";
import { cup } from "../../kvw/source/lib/testing/cup";
import predictionGames from "../../kvw/source/organisms/prediction-games/prediction-games";
import { locale } from "../../kvw/source/services/texts/translation";
import prediction_games from "../../sandbox/texts/en/prediction_games.json";
import { painted } from "../painted";

/** As big as cups get: 72 matches in twelve groups, whose first two teams go on. */
const tournament = cup(
	{},
	{ groups: 12, playOff: { QF: 12, SF: 6, LF: 1, F: 3 } },
);

const wizard = predictionGames({ tournament, context: "new", token: "e30=" });
Object.assign(wizard.start, {
	load: async () => ({ questions: [], seasons: [], shares: {} }),
});

/** Types a digit into the field of a match that is in sight, as people do. */
function type(match: number, digit: number): void {
	const fields =
		wizard.shadowRoot?.querySelectorAll<HTMLInputElement>(".score-field input");
	const field = fields?.[match * 2];
	if (!field) throw new Error("No field");
	field.value = String(digit);
	field.dispatchEvent(new InputEvent("input", { bubbles: true }));
}

/** Each is done many times; the round makes each time another one. */
const steps: Record<string, (round: number) => void> = {
	"a typed score"(round) {
		type(round % 6, round % 10);
	},
	"the last score"(round) {
		// As if it had been open until now.
		const last = wizard.groupStage.at(-1);
		if (last) delete last.isPredicted;
		wizard.playoffPredictions = {};
		type(71, round % 10);
	},
};

Object.assign(window, {
	steps: Object.keys(steps),
	/** Without a step it takes the time that the measurement needs itself. */
	async run(step: string | undefined, round: number) {
		if (step === "the last score" && round === 0) {
			wizard.completeGroupstage();
			wizard.scrollToEl("L");
		}
		steps[step ?? ""]?.(round);
		await painted();
	},
	async begin() {
		const texts = new Blob([JSON.stringify({ prediction_games })]);
		await locale("en", URL.createObjectURL(texts));
		document.body.append(wizard);
		while (!wizard.start.answer) await painted();
	},
});
