import type { Tournament } from "../../../kvw/source/models/tournament";

/** What the form can make, each with the attribute that says so. */
export const kinds = {
	fantasy: {},
	h2h: { "head-to-head": true },
	predictions: { predictions: true },
	"guess-score": { "guess-score": true },
	pickem: { pickem: true },
};

export type Kind = keyof typeof kinds;

export const isKind = (name = ""): name is Kind => Object.hasOwn(kinds, name);

/** By which form a tournament was made. Only that for duels makes several copies of one. */
export function kindOf({
	copies,
	predictionType,
	type,
}: Partial<Tournament>): Kind {
	if (type === "pickem") return "pickem";
	if (type === "prediction")
		return predictionType === "question" ? "guess-score" : "predictions";
	return copies ? "h2h" : "fantasy";
}
