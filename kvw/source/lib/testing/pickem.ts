/*
 * Turns a small market into a pick'em game. The tournament and players come from `market`; each
 * row is then a group of three assertions, tied to the tournament by a collection.
 */
import {
	Assertion,
	AssertionGroup,
	PickemCollection,
	RealMatch,
} from "../../models";
import type { Tournament } from "../../models/tournament";
import { market } from "./market";

let ids = 700_000;

export interface PickemGame {
	tournament: Tournament;
	rows: PickemCollection[];
}

/** A pick'em tournament in which every other row has a draw between two players. */
export function pickemGame(rowCount = 3, fields: object = {}): PickemGame {
	const { realTeamMemberships, tournament } = market({ squad: 8 });
	Object.assign(tournament, {
		type: "pickem",
		buyIn: 2,
		rake: 0,
		details: { subtractiveRake: 10 },
		...fields,
	});
	const matches = tournament.matchCollection?.matchesIn(8).matches ?? [];
	// The market makes its matches without a start time; here the same ids are given one.
	for (const { id } of matches)
		RealMatch.create({ id, startTime: "2027-01-03T21:15:00.000Z" });
	const rows = Array.from({ length: rowCount }, (_, row) => {
		const group = AssertionGroup.create({ id: ids++, event: "points" });
		// The server's order is not that of the places.
		for (const rowIndex of [2, 0, 1]) {
			// The middle place of rows 1, 3 and so on is the draw, which names no player or match.
			const draw = rowIndex === 1 && row % 2 === 1;
			// Places in a row lie 9 apart and squads have 8 players, so the three come from
			// different clubs. Row 1 takes 5, 14 and 23 of the 48.
			const place = (row * 5 + rowIndex * 9) % realTeamMemberships.length;
			const { realPlayerId, realTeamId } = realTeamMemberships[place] ?? {};
			const match = matches.find(({ teams }) =>
				teams.some(({ id }) => id === realTeamId),
			);
			const player = { realPlayerId, realMatchId: match?.id };
			const assertionGroupId = group.id;
			Assertion.create({
				id: ids++,
				assertionGroupId,
				rowIndex,
				draw,
				...(!draw && player),
			});
		}
		return PickemCollection.create({
			id: ids++,
			assertionGroupId: group.id,
			tournamentId: tournament.id,
		});
	});
	return { tournament, rows };
}
