/*
 * Plays the host and the user in turn and compares what the select shows with the events that were
 * fired.
 */
import { beforeAll, expect, test } from "vitest";
import tournament_filter from "../../../../sandbox/texts/en/tournament_filter.json";
import { frames, place, useTexts } from "../../lib/testing";
import type { TournamentFilterStatuses } from "./tournament-filter-statuses";
import "./tournament-filter-statuses";

beforeAll(() => useTexts({ tournament_filter }));

test("shows what the host shows, and lets go of a choice that the host replaces", async () => {
	const element = await place<TournamentFilterStatuses>(
		`<kv-tournament-filter-statuses status="running"></kv-tournament-filter-statuses>`,
	);
	const heard: string[][] = [];
	element.addEventListener("statusChanged", (event) => {
		heard.push((event as Event & { statuses: string[] }).statuses);
	});
	// Waits for the drawing first, since the select follows a change only then.
	const shown = async () => {
		await frames();
		return element.shadowRoot?.querySelector("kv-select")?.value;
	};
	expect(await shown()).toBe("running");
	element.choose("all");
	expect(await shown()).toBe("all");
	// This is the host's echo of the choice just made, and it must not change it.
	element.status = "all";
	expect(await shown()).toBe("all");
	// Choosing "all" when all are chosen goes back to "open" alone.
	element.choose("all");
	element.choose("closed");
	const every = ["open", "running", "closed"];
	// Three choices gave three events. The status set by the host gave none.
	expect(heard).toEqual([every, ["open"], ["closed"]]);
	element.status = "open";
	expect(await shown()).toBe("open");
	// An empty value works like "all", and as only "open" was chosen, it chooses all three.
	element.choose("");
	expect(heard.at(-1)).toEqual(every);
});
