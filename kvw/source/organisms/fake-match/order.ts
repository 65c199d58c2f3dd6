import type { RealMatch } from "../../models/real-match";

/** How near the finish a part of the round is; the stage as a whole has no place on its way. */
const placeOf = ({ bout, difficulty, finishLine, isSkiing }: RealMatch) =>
	isSkiing
		? Number(difficulty) || 0
		: Number(finishLine) || bout || Number.POSITIVE_INFINITY;

/** The parts of a round from the finish back to the start. */
export const fromFinish = (matches: readonly RealMatch[]): RealMatch[] =>
	matches.toSorted((a, b) => {
		const [one, other] = [placeOf(a), placeOf(b)];
		return one === other ? 0 : other - one;
	});
