/*
 * Checks the picker of saved teams in a browser against a played server: order, paging, failures
 * and deletion. `teams` answers like a list of fixed length, while `keep` holds a set that shrinks
 * with each DELETE. `show` places the picker and returns at once, so the tests poll until the rows
 * they expect are there. Requests and cached answers are cleared before each test, as both outlive
 * the element.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import saved_team from "../../../../sandbox/texts/en/saved_team.json";
import saved_teams from "../../../../sandbox/texts/en/saved_teams.json";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { SavedTeam } from "../../models/saved-team";
import type { SavedTeams } from "./saved-teams";
import "./saved-teams";

beforeAll(() => useTexts({ saved_team, saved_teams }));
beforeEach(() => {
	SavedTeam.clearHTTPCache();
	server.requests = [];
});

/** The server has so many teams; the address of a page tells which of them it wants. */
const teams = (total: number) => (url: string) => {
	// Pages count from 0 and hold ten: with 11 teams page 1 asks for the ids 11 to 20, and only 11
	// is left. A page beyond the end is empty but still tells the total.
	const page = Number(/page=(\d+)/.exec(url)?.[1]);
	const first = page * 10 + 1;
	const ids = Array.from({ length: 10 }, (_, index) => first + index);
	return {
		savedTeams: ids
			.filter((id) => id <= total)
			.map((id) => ({ id, name: `Team ${id}`, favourite: false })),
		playerCounts: {},
		total,
	};
};

async function show() {
	const { id } = tournament();
	const picker = await place<SavedTeams>(
		`<kv-saved-teams tournament="${id}"></kv-saved-teams>`,
	);
	const find = (selector: string) => [
		...(picker.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	return { find, id, picker };
}

/** What was asked for since the last look. */
const queries = () =>
	server.requests
		.splice(0)
		.filter(({ url }) => url.includes("/saved_teams?"))
		.map(({ url }) => url.split("?")[1]);

test("the newest come first, and the first press on the column brings the oldest", async () => {
	server.reply = ({ url }) => teams(11)(url);
	const { find, id } = await show();
	const query = (desc: boolean) => [
		`tournament_id=${id}&favourite=false&order=updated_at&desc=${desc}&page=0`,
	];
	await expect.poll(() => find("li").length).toBe(10);
	expect(queries()).toEqual(query(true));
	find(".head .time")[0]?.click();
	// `queries` empties the record at each look, so the poll passes on the one look that finds the
	// new request.
	await expect.poll(queries).toEqual(query(false));
});

test("a page that has gone leads to the last one there is", async () => {
	server.reply = ({ url }) => teams(11)(url);
	const { find, picker } = await show();
	await expect.poll(() => find("li").length).toBe(10);
	picker.selectPage(1);
	await expect.poll(() => find("li").length).toBe(1);
	// Team 11 is gone, so page 1 has become empty while the picker still stands on it.
	server.reply = ({ url }) => teams(10)(url);
	picker.reload({ $reload: true });
	await expect.poll(() => find("li").length).toBe(10);
	expect(picker.page).toBe(0);
	// Ten teams fit on one page, and then there is no pagination to draw.
	expect(find("kv-pagination")).toEqual([]);
});

test("only an answer says that there are no teams, and a failure keeps those of the same tab", async () => {
	// Keeps the expected failures out of the console output until the spy is restored at the end.
	const errors = vi.spyOn(console, "error").mockReturnValue();
	const refuse = () => Response.json({ message: "no" }, { status: 500 });
	server.reply = refuse;
	const { find, picker } = await show();
	// No answer has come yet, so the picker must not claim that there are no teams; nor may it
	// after the failure below.
	expect(find(".empty")).toEqual([]);
	await expect.poll(() => find(".failure").length).toBe(1);
	expect(find(".empty")).toEqual([]);

	server.reply = ({ url }) => teams(2)(url);
	find(".failure kv-button")[0]?.click();
	await expect.poll(() => find("li").length).toBe(2);
	expect(find(".failure")).toEqual([]);
	server.reply = refuse;
	picker.reload({ $reload: true });
	await expect.poll(() => find(".failure").length).toBe(1);
	// The failed reload shows its message beside the two teams that were there.
	expect(find("li")).toHaveLength(2);
	picker.selectTab("favourite");
	// Those two belong to the other tab, so they go although the new request fails as well.
	await expect.poll(() => find("li").length).toBe(0);
	expect(find(".failure")).toHaveLength(1);

	server.reply = ({ url }) => teams(0)(url);
	picker.reload({ $reload: true });
	await expect.poll(() => find(".empty").length).toBe(1);
	await frames();
	expect(find("li, .head")).toEqual([]);
	errors.mockRestore();
});

/** A server from which teams are deleted, here and elsewhere. */
function keep(...ids: number[]) {
	const kept = new Set(ids);
	server.reply = ({ method, url }) => {
		const id = Number(url.split("/").at(-1));
		// `delete` returns false for an id that is not in the set, which gives the 404. The method
		// is tested first, so a GET never removes anything.
		if (method === "DELETE" && !kept.delete(id))
			return Response.json({ error: "saved_team.not_found" }, { status: 404 });
		const savedTeams = [...kept].map((id) => ({ id, name: `Team ${id}` }));
		return method === "DELETE"
			? {}
			: { savedTeams, playerCounts: {}, total: kept.size };
	};
	// The caller gets the live set: taking an id out of it plays a deletion from elsewhere.
	return kept;
}

test("a double click deletes one team, and not the next one that moves up", async () => {
	const kept = keep(21, 22, 23);
	const { find, picker } = await show();
	await expect.poll(() => find("li").length).toBe(3);
	picker.changeEditMode();
	await expect.poll(() => find(".trash").length).toBe(3);
	// Measured once, before anything is deleted, so that each later press hits the same spot
	// whatever lies there by then.
	const { height, left, top, width } =
		find(".trash")[0]?.getBoundingClientRect() ?? new DOMRect();
	/** What a press at the first bin's place meets. */
	const press = () => {
		const { shadowRoot } = picker;
		// Asks for the topmost element at the point, as a real pointer would, so the press reaches
		// the team that has moved there.
		const met = shadowRoot?.elementFromPoint(
			left + width / 2,
			top + height / 2,
		);
		(met as HTMLElement | null)?.click();
	};
	press();
	await expect.poll(() => find("li").length).toBe(2);
	// Team 22 now lies where 21 was. The press comes while `hasMovedUp` still holds, and must not
	// delete it.
	press();
	await frames();
	expect([...kept]).toEqual([22, 23]);
	await expect.poll(() => picker.hasMovedUp).toBe(false);
	// The flag is down, but the picker may still have to be drawn without it before a press counts
	// again.
	await frames();
	press();
	await expect.poll(() => [...kept]).toEqual([23]);
});

test("a team that was deleted elsewhere leaves the list, with the reason", async () => {
	const errors = vi.spyOn(console, "error").mockReturnValue();
	const kept = keep(31, 32);
	const { find, picker } = await show();
	await expect.poll(() => find("li").length).toBe(2);
	picker.changeEditMode();
	await expect.poll(() => find(".trash").length).toBe(2);
	// Only the server loses team 31; the picker still lists it, and its DELETE is answered with
	// the 404.
	kept.delete(31);
	find(".trash")[0]?.click();
	// The row goes in spite of the failed request, since the team no longer exists.
	await expect.poll(() => find("li").length).toBe(1);
	expect(document.querySelector("kv-notification")?.textContent).toBe(
		saved_team.not_found,
	);
	errors.mockRestore();
});
