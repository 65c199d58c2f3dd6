/*
 * Races a slow load against a newer one on the same element: the rejection of the older must leave
 * `hasFailed` alone, while that of the latest load sets it.
 */
import { expect, test, vi } from "vitest";
import savedTeamPlayers from "../molecules/saved-team-players/saved-team-players";
import { loadInto } from "./load-failure";

test("a failure that comes after a newer answer is none", async () => {
	vi.spyOn(console, "error").mockReturnValue();
	const element = savedTeamPlayers();
	let fail = (_: Error) => {};
	const slow = new Promise<object>((_, reject) => {
		fail = reject;
	});
	// Not awaited yet, so that the second load overtakes it.
	const first = loadInto(element, slow);
	await loadInto(element, { fantasyPlayers: [] });
	fail(new Error("late"));
	await first;
	expect(element.hasFailed).toBe(false);

	await loadInto(element, Promise.reject(new Error("gone")));
	expect(element.hasFailed).toBe(true);
});
