/*
 * Checks the comparison of line-ups, with picks made from short texts. The table snapshots one
 * line-up, compares another with it and reads the outcome as ids; the last test follows a listener
 * through comparisons and resets. Snapshot, result and listeners are shared by the whole module,
 * so they outlast a test unless something clears them.
 */
import "../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { FantasyPlayer } from "../models";
import {
	initTracking,
	params,
	resetTracking,
	state,
	subscribe,
	trackTransfers,
} from "./track-transfers";

const positions = {
	g: "goalkeeper",
	d: "defender",
	m: "midfielder",
	f: "forward",
};
const places: Record<string, Partial<FantasyPlayer>> = {
	c: { captaincy: "captain" },
	vc: { captaincy: "vice_captain" },
	1: { benchPosition: "sub1" },
	2: { benchPosition: "sub2" },
	gb: { benchPosition: "sub_goalkeeper" },
};

/** A line-up as "101g 102d:c 103m:1": real player, position, place. */
const lineUp = (text: string): FantasyPlayer[] =>
	text
		.split(" ")
		.filter(Boolean)
		.map((player) => {
			// The skipped group holds the colon too: "102d:c" gives 102, d and c.
			const [, id, position, , place = ""] =
				/^(\d+)(.)(:(.+))?$/.exec(player) ?? [];
			return FantasyPlayer.create({
				realPlayerId: Number(id),
				realTeamId: 1,
				position: positions[position as "g"],
				benchPosition: "field",
				captaincy: "non_captain",
				...places[place],
			});
		});

beforeEach(() => {
	// Without players this empties the snapshot, which the reset alone would keep.
	initTracking();
	resetTracking();
});

// After the two line-ups come the transfers as sold and bought, the changed places, and who lacks
// a replacement. With "1d 2m" and "3m", 1 is served first and takes 3, although 2 shares its
// position; so 2 is left over.
test.each([
	["a sale", "1g 2d 3f", "1g 3f", [], {}, [2]],
	["its replacement", "1g 2d 3f", "1g 3f 4d", [[2, 4]], {}, []],
	[
		"captain and bench, players and places together",
		"1g 2d:c 3m:1 4f",
		"1g 5m 6d:c 4f:1",
		[
			[2, 6],
			[3, 5],
		],
		{ sub1: [3, 4], captain: [2, 6] },
		[],
	],
	["the first sale is served first", "1d 2m", "3m", [[1, 3]], {}, [2]],
	["of equal newcomers the last one", "1d 2m", "2m 3d 4d", [[1, 4]], {}, []],
	[
		// Sorted for 1, the newcomers stand as 11, 12, 10: that order decides for 2 and 3.
		"the order of one search goes on into the next",
		"1d 2f 3f",
		"10d 11m 12m",
		[
			[1, 10],
			[2, 12],
			[3, 11],
		],
		{},
		[],
	],
	[
		"a captaincy that changes hands",
		"1d:c 2d:vc 3d",
		"1d:vc 2d 3d:c",
		[],
		{ captain: [1, 3], vice_captain: [2, 1] },
		[],
	],
	["a change with the bench", "1d 2d:1", "1d:1 2d", [], { sub1: [2, 1] }, []],
	["a place that nobody held", "1g 2d", "1g:gb 2d:c", [], {}, []],
])("%s", (_, before, now, transfers, internal, incompletes) => {
	initTracking(lineUp(before));
	const found = trackTransfers(lineUp(now));
	expect(found).toBe(state());
	expect(params()).toEqual({ transfers, internal });
	expect(found?.incompletes.map(({ player }) => player?.id)).toEqual(
		incompletes,
	);
});

test("compares with how the players stood, and tells of each result", () => {
	const heard = vi.fn();
	const stop = subscribe(heard);
	const picks = lineUp("1d:c 2d");
	// The snapshot is still empty, so the comparison returns before it tells anybody.
	expect(trackTransfers(picks)).toBeUndefined();
	expect(heard).not.toHaveBeenCalled();

	initTracking(picks);
	// The same pick objects change, but the snapshot holds copied values: 1 still counts as the
	// former captain.
	for (const pick of picks)
		pick.captaincy = pick.realPlayerId === 2 ? "captain" : "non_captain";
	trackTransfers(picks);
	expect(params().internal).toEqual({ captain: [1, 2] });
	expect(heard).toHaveBeenLastCalledWith(state());

	resetTracking();
	expect(params()).toEqual({ transfers: [], internal: {} });
	expect(heard).toHaveBeenLastCalledWith(state());
	trackTransfers(picks);
	expect(params().internal).toEqual({ captain: [1, 2] });
	stop();
	resetTracking();
	// Two comparisons and one reset were heard; the reset after stop() was not.
	expect(heard).toHaveBeenCalledTimes(3);
});
