/*
 * Sets the bounds by which a cricket rate is sorted into named bands, separately for each match
 * format. The names tie them to the points: with the format's suffix removed, rate and band form a
 * key of the cricket rules, such as `economy_good`.
 */
import type { SportName } from "./sports";

export type Comparison = "<" | "<=" | ">=" | ">";
export type Band = "great" | "good" | "okay" | "bad" | "worse" | "awful";

/** The bands of one rate. A value lies in a band when it satisfies all its bounds. */
export type RangeSet = {
	readonly min_n: number;
	readonly factor?: number;
} & {
	readonly [B in Band]?: { readonly [C in Comparison]?: number };
};

/**
 * The bands of a rate never overlap, but they leave gaps. In `economy_t20` exactly 10 is `bad`,
 * 10.5 is `worse`, and 8 lies in no band.
 */
export const ranges: {
	readonly [S in SportName]?: Readonly<Record<string, RangeSet>>;
} = {
	cricket: {
		economy_t20: {
			min_n: 2,
			great: { "<": 4 },
			good: { ">=": 4, "<": 5 },
			okay: { ">=": 5, "<=": 6 },
			bad: { ">=": 9, "<=": 10 },
			worse: { ">": 10, "<=": 11 },
			awful: { ">": 11 },
		},
		strike_rate_t20: {
			min_n: 10,
			factor: 10,
			bad: { ">=": 60, "<=": 70 },
			worse: { ">=": 50, "<": 60 },
			awful: { "<": 50 },
		},
		economy_odi: {
			min_n: 5,
			great: { "<": 2.5 },
			good: { ">=": 2.5, "<": 3.5 },
			okay: { ">=": 3.5, "<=": 4.5 },
			bad: { ">=": 7, "<=": 8 },
			worse: { ">": 8, "<=": 9 },
			awful: { ">": 9 },
		},
		strike_rate_odi: {
			min_n: 20,
			factor: 10,
			bad: { ">=": 50, "<=": 60 },
			worse: { ">=": 40, "<": 50 },
			awful: { "<": 40 },
		},
	},
};
