/*
 * Checks which players an Outlook lets through and how heavily it weighs them. Two registered
 * matches give teams 1 to 4; each case builds a selection, and a helper turns the answers for
 * every team and position into one string to compare. The matches must exist before an Outlook is
 * constructed, as its constructor looks them up by id.
 */
import { expect, test } from "vitest";
import "../../models";
import { RealMatch, RealTeamMembership } from "../../models";
import { type Option, Outlook, type Side } from "./outlook";

// Two matches, between the clubs 1 and 2, and 3 and 4.
for (const [id, realTeamIds] of [
	[1, [1, 2]],
	[2, [3, 4]],
] as const)
	RealMatch.create({
		id,
		realTeamIds: [...realTeamIds],
		realTeams: realTeamIds.map((id) => ({ id })),
	});

const positions = {
	G: "goalkeeper",
	D: "defender",
	M: "midfielder",
	F: "forward",
};

/** Who may be suggested of each club, and with which weight: "1M2.5 1F5". */
function suggested(outlook: Outlook): string {
	const found: string[] = [];
	for (const realTeamId of [1, 2, 3, 4])
		for (const [letter, position] of Object.entries(positions)) {
			// Only the team and the position matter to includes and weight, so a bare membership
			// will do.
			const player = RealTeamMembership.create({ realTeamId, position });
			if (outlook.includes(player))
				found.push(`${realTeamId}${letter}${outlook.weight(player)}`);
		}
	return found.join(" ");
}

type Case = [Side, Option[], string, string];

// Positions without a weight count 1: "clean" in a flexi game weighs only defenders and
// midfielders, hence 1G1 and 1F1.
test.each<Case>([
	["homeTeam", [], "1G1 1D1 1M5 1F2.5", "1G1 1D1 1M5 1F5"],
	["awayTeam", ["many"], "2M2.5 2F5", "2M2.5 2F5"],
	["homeTeam", ["clean"], "1G5 1D5 1M2.5 1F1.5", "1G1 1D5 1M2.5 1F1"],
	["homeTeam", ["clean", "many"], "1G5 1D5 1M2.5 1F5", "1G1 1D5 1M2.5 1F5"],
	["draw", ["chaos"], "1M2.5 1F5 2M2.5 2F5", "1M5 1F5 2M5 2F5"],
	["draw", ["stalemate"], "1G5 1D1 1M2.5 2G5 2D1 2M2.5", "1D2.5 2D2.5"],
])(
	"%s with %j speaks for %s, in flexi games for %s",
	(side, options, all, flexi) => {
		const selection = { 1: { side, options } };
		expect(suggested(new Outlook(selection, "football"))).toBe(all);
		expect(suggested(new Outlook(selection, "flexi_five"))).toBe(flexi);
	},
);

test.each<[Option[], string]>([
	[["clean"], "1M5 1F2.5 4G5 4D5 4M2.5 4F1.5"],
	[[], "1G1 1D1 1M5 1F2.5 4G1 4D1 4M5 4F2.5"],
])(
	"beside a winner with %j, one without options gives %s",
	(options, expected) => {
		// "clean" on match 2 makes the outlook detailed, so team 1, without options, shrinks to
		// midfielders and forwards.
		const outlook = new Outlook(
			{
				1: { side: "homeTeam", options: [] },
				2: { side: "awayTeam", options },
			},
			"football",
		);
		expect(suggested(outlook)).toBe(expected);
	},
);
