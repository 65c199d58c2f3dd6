import type { RealMatch } from "../../models/real-match";

/** How hard a stage is. */
export interface Profile {
	type?: "time_trial" | "mountain" | "hilly" | "flat";
	sprints?: number;
	climbs?: number;
}

const typeOf = ({ details }: RealMatch) => details?.matchType;

/** Judges a stage by its round's matches: itself, and one for each sprint and each climb. */
export function profileOf(matches: readonly RealMatch[]): Profile {
	const [first] = matches;
	if (!first) return {};
	if (matches.length === 1) return typeOf(first) ? {} : { type: "time_trial" };

	const sprints = matches.filter((match) => typeOf(match) === "sprint");
	const climbs = matches.filter((match) => typeOf(match) === "climb");
	/** As many climbs of a category; the hardest have none, and count as 0. */
	const graded = (category: number) =>
		category
			? matches.filter(({ difficulty }) => difficulty === category).length
			: climbs.filter(({ difficulty }) => !difficulty).length;
	const isMountain = graded(0) >= 1 || graded(1) >= 3;
	const isHilly =
		graded(1) >= 1 ||
		(climbs.length >= 4 &&
			(graded(4) >= 3 || graded(3) >= 2 || graded(2) >= 1));
	return {
		type: isMountain ? "mountain" : isHilly ? "hilly" : "flat",
		sprints: sprints.length,
		climbs: climbs.length,
	};
}
