/*
 * Presses auto-fill on a builder in the browser and checks the line-up's status and the ids of its
 * players. Several tests replace the answer for "/real_players" so that it fails or is held back,
 * and then press again to see that the builder has recovered.
 */
import { beforeEach, expect, test } from "vitest";
import "../../lib/model/testing";
import { RealPlayer } from "../../models";
import {
	answers,
	build,
	change,
	entryAnswer,
	list,
	pick,
	serve,
	tournamentAnswer,
} from "./testing";

beforeEach(serve);

/**
 * Ids in the order of the line-up; without a line-up the list is empty.
 */
const idsOf = ({
	fantasyPlayerCollection,
}: Awaited<ReturnType<typeof build>>) =>
	(fantasyPlayerCollection?.fantasyPlayers ?? []).map(
		({ realPlayerId }) => realPlayerId,
	);

test("an edit spends what the sold players bring, to the last tenth", async () => {
	const builder = await change(entryAnswer());
	list(builder);
	// Loops over a copy, since removing a player may change the list that is being read.
	for (const pick of [
		...(builder.fantasyPlayerCollection?.fantasyPlayers ?? []),
	])
		if ([102, 105].includes(pick.realPlayerId)) pick.remove();
	// With 14.5M: one of two defenders for 7.5M and 8.5M, and the forward for 6M.
	const teams = new Set<string>();
	// The proposal may differ from press to press; thirty presses give both possible teams a
	// chance to turn up, and the test needs both.
	for (let press = 0; press < 30; press++) {
		await builder.sendAutocomplete();
		expect(builder.fantasyPlayerCollection?.status).toBe("ready");
		// Sorted, so that one team in two orders counts once.
		teams.add(idsOf(builder).sort().join());
	}
	// The forward, 105, comes back in both. With the dearer defender that makes 8.5 + 6 = 14.5,
	// the whole sum; with the other, 13.5.
	expect([...teams].sort()).toEqual([
		"101,102,103,104,105",
		"101,103,104,105,112",
	]);
});

test("players who could not be loaded are loaded at the next press", async () => {
	const { "/real_players": listed } = answers;
	answers["/real_players"] = () => new Response("{}", { status: 500 });
	const builder = await build(tournamentAnswer());
	await builder.sendAutocomplete();
	expect(idsOf(builder)).toEqual([]);
	await expect
		.poll(() => document.querySelector("kv-notification"))
		.toBeTruthy();
	if (listed) answers["/real_players"] = listed;
	// A failure is kept for a moment.
	RealPlayer.clearHTTPCache();
	await builder.sendAutocomplete();
	expect(builder.fantasyPlayerCollection?.status).toBe("ready");
});

test("a whole team that was picked by hand only gets its captain", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	pick(builder, 101, 102, 103, 104, 105);
	expect(builder.fantasyPlayerCollection?.status).toBe("needCaptain");
	await builder.sendAutocomplete();
	expect(builder.fantasyPlayerCollection?.status).toBe("ready");
	// Compared unsorted: nobody was replaced or moved.
	expect(idsOf(builder)).toEqual([101, 102, 103, 104, 105]);
});

test("a slow auto-fill shows that it is at work, until a reset stops it", async () => {
	const { "/real_players": listed } = answers;
	let answer = () => {};
	const arrival = new Promise<void>((resolve) => {
		answer = resolve;
	});
	// The usual answer is held back until the test calls answer.
	answers["/real_players"] = (sent) => arrival.then(() => listed?.(sent) ?? {});
	const builder = await build(tournamentAnswer());
	const filled = builder.sendAutocomplete();
	// The sign of work comes only after a delay, so it has to be polled for.
	await expect.poll(() => builder.isFilling).toBe(true);
	builder.reset();
	expect(builder.isFilling).toBe(false);
	answer();
	await filled;
	// The answer that came after the reset has placed nobody.
	expect(idsOf(builder)).toEqual([]);
	await builder.sendAutocomplete();
	expect(idsOf(builder)).toHaveLength(5);
});

test("whoever leaves while a team is awaited finds auto-fill ready when coming back", async () => {
	const { "/real_players": listed } = answers;
	let answer = () => {};
	answers["/real_players"] = async (sent) => {
		await new Promise<void>((resolve) => {
			answer = resolve;
		});
		return listed?.(sent) ?? {};
	};
	const builder = await build(tournamentAnswer());
	const { parentNode } = builder;
	// Not awaited, so the builder leaves while the press is still under way.
	builder.sendAutocomplete();
	builder.remove();
	answer();
	parentNode?.append(builder);
	// Without a round a press would do nothing, so the test waits until the returning builder has
	// one.
	await expect.poll(() => builder.gameweek).toBeTruthy();
	await builder.sendAutocomplete();
	expect(builder.fantasyPlayerCollection?.status).toBe("ready");
});
