/*
 * Turns a tournament's prediction rules into the rows of three lists. Rules are walked by
 * ascending round, and a match of the same round decides whether a rule adds to the group stage or
 * the play-offs. Group rows are added when a value changes, play-off rows are kept by stage, and
 * questions are numbered in their given order.
 */
import type { RealMatch } from "../../models/real-match";
import type { Tournament } from "../../models/tournament";
import type { Translate } from "../../services/texts/translation";

export interface Row {
	title: string;
	points: number;
}

/** In the order in which they are shown. */
export const listNames = ["groupstage", "playoff", "questions"] as const;

export type ListName = (typeof listNames)[number];

/** What each kind of right forecast is worth; a list may be empty. */
export function listsOf(
	tournament: Tournament | undefined,
	t: Translate,
): Record<ListName, Row[]> {
	const groupstage: Row[] = [];
	// A stage over several rounds has one row, with what its last one gives.
	const playoff = new Map<string, Row>();
	// A function, because the play-off rows must be read from the map when the result is returned;
	// the early return gets them empty.
	const lists = () => ({ groupstage, playoff: [...playoff.values()] });
	const { matchInCollections = [], predictionRules = [] } = tournament ?? {};
	if (!tournament || !predictionRules.length || !matchInCollections.length)
		return { ...lists(), questions: [] };

	const matches = new Map<number | undefined, RealMatch | undefined>();
	// The first match of a round stands for the whole round.
	for (const { realMatch, round } of matchInCollections)
		if (!matches.has(round)) matches.set(round, realMatch);

	let hasTable = false;
	let lastResult = 0;
	let lastWinner = 0;
	// Ascending order matters twice: group rows are compared with the round before, and later
	// play-off rounds overwrite earlier ones. `toSorted` leaves the model's own array as it was.
	for (const rule of predictionRules.toSorted((a, b) => a.round - b.round)) {
		const match = matches.get(rule.round);
		if (!match) continue;
		const { presence, qualification, result, winner } = rule;
		// Checked before the kind of match, so a play-off round can add the table row as well.
		// Just the first presence counts.
		if (presence && !hasTable) {
			hasTable = true;
			groupstage.push({ title: t("rule.table"), points: presence });
		}
		if (match.groupStage) {
			// Results of 1, 1, 2 over three rounds give a home and an away row for 1, nothing for
			// the repeat, then a pair for 2. A missing or zero result leaves `lastResult` alone.
			if (result && result !== lastResult) {
				lastResult = result;
				for (const side of ["home", "away"])
					groupstage.push({
						title: t(`rule.result_${side}`, rule),
						points: result,
					});
			}
			if (winner && winner !== lastWinner) {
				lastWinner = winner;
				groupstage.push({ title: t("rule.winner", rule), points: winner });
			}
		} else if (match.playOffStage) {
			const stage = t(`stage.${match.playOffStage}`);
			if (qualification)
				playoff.set(stage, {
					title: t("rule.qualified", { stage }),
					points: qualification,
				});
			// The prefix keeps this row apart from the qualification row of the same stage.
			if (winner)
				playoff.set(`winner_${stage}`, {
					title: t("rule.stage_winner", { stage }),
					points: winner,
				});
		}
	}
	const questions = tournament.questions.map(({ points }, index) => ({
		title: t("question", { index: index + 1 }),
		points,
	}));
	return { ...lists(), questions };
}
