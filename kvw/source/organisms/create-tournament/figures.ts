import type { CreateTournament } from "./create-tournament";
import { isWrong, type Limits } from "./number-field";
import { hasWrongPoints } from "./prediction-rows";
import { limitsOf, shown } from "./settings/limits";

/** The limits of the tournament's numbers, apart from the figures of its rules. */
export const limits = {
	subtractiveRake: { min: 0, max: 100 },
	gppCoverage: { min: 0, max: 100 },
	guaranteedPrizePoolAmount: { min: 0, max: 999_999_999 },
	jackpotLimit: { min: 1, max: 100 },
	copies: { min: 1, max: 1000, step: 1 },
	lateJoin: { min: 0, step: 1 },
} as const satisfies Record<string, Limits>;

/** Whether a number that the form shows can't be sent as it was typed. Its field is marked. */
export function hasWrongFigure(form: CreateTournament): boolean {
	const { hasLineUps, hasQuestions, inputs, tournament, userCreatedType } =
		form;
	if (!tournament) return false;
	const hidden = [
		!hasLineUps && "lateJoin",
		!form.hasJackpotLimit && "jackpotLimit",
	];
	const names = (Object.keys(limits) as (keyof typeof limits)[]).filter(
		(name) => !hidden.includes(name),
	);
	return (
		names.some((name) => isWrong(tournament[name], limits[name])) ||
		inputs.some(
			(input) =>
				!form.isCorrected(input) &&
				isWrong(shown(input, tournament), {
					...limitsOf(input, tournament, userCreatedType),
					step: 1,
				}),
		) ||
		(form.predictions && form.predictionRows.some(hasWrongPoints)) ||
		(hasQuestions && tournament.questions.some(({ points }) => points < 0))
	);
}
