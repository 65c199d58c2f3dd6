/*
 * Seats newcomers in real line-ups and looks at who ends up on the field, on the bench or outside.
 * The first test starts from ten picks and needs one of them to give way; the second starts empty
 * and offers more players than the formation takes.
 */
import { expect, test } from "vitest";
import "../../lib/model/testing";
import { FantasyPlayerCollection } from "../../models";
import { seat } from "./seating";

let ids = 100;
/**
 * Each player gets a team of his own, numbered one above himself: player 100 is in team 101,
 * player 101 in team 102.
 */
const players = (position: string, count: number) =>
	Array.from({ length: count }, () => ({
		realPlayerId: ids++,
		realTeamId: ids,
		position,
	}));

test("the last places go to whom the formation needs, and a pick moves to the bench for him", () => {
	const lineUp = FantasyPlayerCollection.create({
		gameType: "football",
		substitutes: 1,
		captains: 1,
	});
	const picks = [...players("defender", 5), ...players("midfielder", 5)].map(
		(player) => lineUp.add(player),
	);
	// Captains are counted before the other picks, so the last midfielder keeps his place although
	// he was added last.
	lineUp.captain = picks.at(-1);
	const [keeper] = players("goalkeeper", 1);
	const [forward] = players("forward", 1);
	if (!keeper || !forward) throw new Error("missing");
	// Twelve players now share eleven places and one on the bench. The forward and the keeper are
	// taken first as the fewest of their positions, which leaves no room for the fourth
	// midfielder, the last in the order.
	seat(lineUp, [forward, keeper]);

	expect(lineUp.status).toBe("ready");
	expect(lineUp.contains(forward)).toMatchObject({
		benchPosition: "field",
		$isVolatile: true,
	});
	expect(lineUp.captain).toBe(picks.at(-1));
	expect(picks.map((pick) => pick?.benchPosition)).toEqual([
		...Array(8).fill("field"),
		"sub1",
		"field",
	]);
});

test("of players whom a formation has no places for, the first ones come in", () => {
	const lineUp = FantasyPlayerCollection.create({
		gameType: "five_a_side",
		substitutes: 0,
	});
	const forwards = players("forward", 3);
	seat(lineUp, [...forwards, ...players("goalkeeper", 2)]);
	expect(forwards.map((player) => Boolean(lineUp.contains(player)))).toEqual([
		true,
		true,
		false,
	]);
	// Two forwards and one goalkeeper: the second goalkeeper finds neither a place on the field
	// nor a bench.
	expect(lineUp.fantasyPlayers).toHaveLength(3);
});
