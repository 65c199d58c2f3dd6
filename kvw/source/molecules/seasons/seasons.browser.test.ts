/*
 * Checks that the strip's keys walk through all loaded seasons while its rows show just those that
 * pass the filters. One mocked answer serves every load, and a single strip is taken through the
 * steps in turn, so each step starts from the state the last one left.
 */
import { beforeAll, expect, test, vi } from "vitest";
import seasonTexts from "../../../../sandbox/texts/en/seasons.json";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { Season } from "../../models/season";
import type { Seasons } from "./seasons";
import "./seasons";

const season = (name: string, sport: "cricket" | "hockey") =>
	tournament({}, { leagues: [name], sport }).seasons?.[0] as Season;
const cup = season("Strip Cup", "cricket");
const league = season("Strip League", "hockey");

beforeAll(() => useTexts({ seasons: seasonTexts }));

test("the keys go through all seasons, whatever the strip shows of them", async () => {
	const load = vi.spyOn(Season, "load").mockResolvedValue({
		seasons: [cup, league],
		seasonCounts: { [league.id]: 3 },
		whiteLabelSeasons: [{ season: cup }],
	} as unknown as Answer);
	const strip = await place<Seasons>(
		`<kv-seasons sport="hockey" context="season" prepend-empty></kv-seasons>`,
	);
	const rows = async () => {
		await frames(3);
		return [...(strip.shadowRoot?.querySelectorAll(".season") ?? [])].map(
			({ textContent }) => textContent,
		);
	};
	// The entry for all leagues is an icon without text, hence the empty string; "3" is the bubble
	// right after the name.
	expect(await rows()).toEqual(["", "Strip League3"]);
	expect(load).toHaveBeenLastCalledWith("@me", { context: "season" });

	const heard = vi.fn();
	strip.addEventListener("seasonChanged", heard);
	// Nothing is chosen yet, so stepping back takes the last season, Strip League. The next step
	// gives (1 + 1) % 2 = 0, Strip Cup, which the hockey filter hides.
	strip.previous();
	strip.next();
	expect(strip.season).toBe(cup);
	expect(heard).toHaveBeenCalledTimes(2);
	strip.disableShortcuts = true;
	strip.next();
	expect(heard).toHaveBeenCalledTimes(2);

	// The brand's only season is cricket, so the hockey filter has to go first or it would drop
	// that row too.
	strip.sport = undefined;
	strip.accessible = true;
	expect(await rows()).toEqual(["", "Strip Cup"]);
});
