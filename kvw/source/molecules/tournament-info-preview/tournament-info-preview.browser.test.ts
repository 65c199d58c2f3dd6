/*
 * Puts the element on a page and replaces its tournament twice, to show what survives such a
 * change and what starts afresh. The loads of users, matches and tournaments are mocked with empty
 * answers, so what shows comes from the records made here.
 */
import { expect, test, vi } from "vitest";
import { frames, place } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { RealMatch } from "../../models/real-match";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import type { TournamentInfoPreview } from "./tournament-info-preview";
import "./tournament-info-preview";

vi.spyOn(User, "load").mockResolvedValue({});
vi.spyOn(RealMatch, "load").mockResolvedValue({});
const load = vi.spyOn(Tournament.prototype, "load").mockResolvedValue({});

test("another tournament keeps the tab and begins with its own round", async () => {
	const [first, second] = [
		tournament({}, { rounds: [10, 11, 12] }),
		tournament({ dummy: true }, { rounds: [10, 11, 12] }),
	];
	const info = await place<TournamentInfoPreview>(
		`<kv-tournament-info-preview tournament="${first.id}" round="10" tab="fixtures"></kv-tournament-info-preview>`,
	);
	await frames();
	const part = <Tag extends keyof HTMLElementTagNameMap>(name: Tag) =>
		info.shadowRoot?.querySelector(name);
	// Leaves round 10, so that the 10 expected after the change of tournament can't be left over
	// from the first one.
	part("kv-gameweeks")?.emit("gameweekChanged", { gameweek: 12 });
	await frames();
	expect(part("kv-fixtures")?.getAttribute("round")).toBe("12");

	// Forgets the loads so far: the contexts below then hold just what the change caused.
	load.mockClear();
	info.tournament = second;
	await frames();
	expect(part("kv-fixtures")?.getAttribute("round")).toBe("10");
	expect(load.mock.contexts).toEqual([second]);
	expect(part("kv-rules")).not.toBeNull();

	// Of a qualifier the same tab has another name.
	info.tab = "entries";
	await frames();
	const tabs = [...(info.shadowRoot?.querySelectorAll("kv-tab") ?? [])];
	expect(tabs.map(({ active }) => active)).toEqual([false, false, true, false]);

	// An id below zero is that of an unsaved tournament, of which no content shows.
	info.tournament = tournament({ id: -5 });
	await frames();
	expect(part("kv-rules")).toBeNull();
});
