/*
 * Checks which columns a tournament gets and what each says of an entry, both for a row in a round
 * and for the entry itself. Tournaments differ in type, transfers, stages and rounds, and the
 * order of the columns is part of what is expected.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import { columnsOf, figureOf, type Row } from "./columns";

const rounds = { rounds: [1, 2, 3] };
/**
 * These columns stand in every tournament here, as `columnsOf` has no condition for them; for a
 * row in a round they stay empty.
 */
const hidden = ["groupScore", "playoffScore", "questionScore"];

test("games without players have no columns about them", () => {
	for (const type of ["prediction", "pickem"])
		expect(columnsOf(tournament({ type }))).toEqual([...hidden, "totalPoints"]);
});

test.each([
	// fields, rounds, columns after the players' ones
	[{}, {}, [...hidden, "totalPoints", "playerPoints"]],
	[
		{ maxTransfersPerGameweek: 2, details: { stages: { 3: 9 } } },
		rounds,
		[
			"gwPoints",
			"stagePoints",
			...hidden,
			"totalPoints",
			"playerPoints",
			"penalty",
		],
	],
	[
		{ maxTransfersPerGameweek: -1 },
		rounds,
		["gwPoints", ...hidden, "totalPoints", "playerPoints"],
	],
])("%o over %o has the columns %j", (fields, setting, columns) => {
	expect(columnsOf(tournament(fields, setting))).toEqual([
		"finished",
		"active",
		"remaining",
		...columns,
	]);
});

test("an entry's figures", () => {
	const { id } = tournament(
		{ gameType: "hockey", details: { stages: { 3: 9 } } },
		{ ...rounds, startsIn: -1 },
	);
	const team = FantasyTeam.create({
		id: 1,
		tournamentId: id,
		score: 1240,
		extra: { group: 12, stages: { 3: 0 } },
	});
	const round = (fields: object) =>
		Gameweek.create({ tournamentId: id, fantasyTeamId: 1, ...fields });
	// Stored points are ten times those shown here: 150 gives 15 and the penalty of 40 gives −4.
	// Three players, one finished and two active, make 15 / 3 = "5.0" per player.
	const good = round({
		score: 150,
		transferPenalty: 40,
		finishedPlayersCount: 1,
		activePlayersCount: 2,
	});
	// A score of 0 shows as a dash in the general list, but as 0 among the user's own entries.
	const poor = round({ score: 0, finishedPlayersCount: 1 });
	const all = columnsOf(team.tournament);
	const figures = (row: Row, isOwn: boolean) =>
		all.map((column) => figureOf(column, row, isOwn));
	const squad = team.remainingPlayersCount;

	expect(all.slice(3)).toEqual([
		"gwPoints",
		"stagePoints",
		...hidden,
		"totalPoints",
		"playerPoints",
	]);
	expect(figures(good, false)).toEqual([
		1,
		2,
		squad - 3,
		15,
		"-",
		"",
		"",
		"",
		124,
		"5.0",
	]);
	expect(figures(poor, false)).toEqual([
		1,
		0,
		squad - 1,
		"-",
		"-",
		"",
		"",
		"",
		124,
		"-",
	]);
	expect(figures(poor, true)).toEqual([
		1,
		0,
		squad - 1,
		0,
		"-",
		"",
		"",
		"",
		124,
		"0.0",
	]);
	// The entry itself has no round, so its round figures fall back to 0, while the group score,
	// empty in the rows above, now shows.
	expect(figures(team, true)).toEqual([0, 0, squad, 0, "-", 12, 0, 0, 124, 0]);
	// Asked for by itself, because this tournament has no penalty column in `all`.
	expect(figureOf("penalty", good, false)).toBe(-4);
});
