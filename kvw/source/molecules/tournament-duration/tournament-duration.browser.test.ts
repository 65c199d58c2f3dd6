/*
 * Checks what the badge shows for two rounds, and that a press on the number opens the matches
 * without reaching what lies around the badge.
 */
import { expect, test, vi } from "vitest";
import { frames, place } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { RealMatch } from "../../models/real-match";
import type { TournamentDuration } from "./tournament-duration";
import "./tournament-duration";

test("the number of matches opens their list, whatever it stands in", async () => {
	// Stands in for loading, so that the list opens without a server and the test can see what was
	// asked for.
	const load = vi.spyOn(RealMatch, "load").mockResolvedValue({});
	const { id } = tournament({}, { rounds: [12, 13], matchCount: 21 });
	const badge = await place<TournamentDuration>(
		`<kv-tournament-duration tournament="${id}"></kv-tournament-duration>`,
	);
	const part = (name: string) =>
		badge.shadowRoot?.querySelector<HTMLElement>(`.${name}`);
	expect([part("size")?.textContent, part("rounds")?.textContent]).toEqual([
		"M",
		"GW12-13",
	]);
	const around = vi.fn();
	badge.parentElement?.addEventListener("click", around);
	part("count")?.click();
	await frames(4);
	expect(around).not.toHaveBeenCalled();
	const dialog = document.querySelector("kv-modal");
	expect(dialog?.querySelector("kv-tournament-matches")?.tournament?.id).toBe(
		id,
	);
	// The list starts with round 12, the first of the two.
	expect(load).toHaveBeenCalledWith({ tournament_id: id, round: 12 });
	// The dialog stands in the document and not in the badge, so it is removed by hand.
	dialog?.remove();
});
