/*
 * Checks what trainers and riders earn: the rounded share, as 1537 × 0.04 = 61.48 gives 61, and
 * the deductions, which can go below zero.
 */
import { expect, test } from "vitest";
import { match } from "../../lib/testing/match";
import { played } from "../../lib/testing/match-stats";
import { shareOf } from "./columns";

test.each([
	[3000, {}, 120],
	[1537, {}, 61],
	[0, { disqualified: 1 }, -100],
	[500, { gallop: 1 }, 0],
	[undefined, {}, 0],
])(
	"a horse with %j points and %j earns its people %j",
	(totalPoints, stats, share) => {
		expect(shareOf(played(match("horses"), { totalPoints, stats }))).toBe(
			share,
		);
	},
);
