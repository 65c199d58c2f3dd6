/*
 * Presses auto-fill in the team builder and reads each result from the line-up in the page's
 * address. `openNext` finds a waiting tournament of a game type, `fill` presses and waits until
 * the address holds another team, and `playersOf` splits it into field and bench. The tests check
 * sizes, club limits and captains, and that players picked by hand survive every press.
 */
import type { Page } from "@playwright/test";
import { type Control, expect, test } from "./support/journey";
import { lineUpOf, lineUpToken } from "./support/line-up";

/** The real players of the line-up, on the field and on the bench. */
function playersOf(page: Page) {
	// The captains stand apart from `f` and count as part of the field; the bench is under the key
	// 1. Filtering by `Number` drops empty places but keeps negative ids, which proposed players
	// have.
	const { c, vc, f = [], 1: bench } = lineUpOf(page);
	const field = [c, vc, ...(f as number[])].filter(Number) as number[];
	return { field, bench: [bench].filter(Number) as number[] };
}

async function openNext(page: Page, control: Control, gameType: string) {
	const tournaments = await control.records("game/tournaments");
	const next = tournaments.find(
		(one) => one.gameType === gameType && one.status === "waiting",
	);
	await page.goto(`/enter/${next?.id}`);
}

/** Presses auto-fill, and waits for another team. */
async function fill(page: Page) {
	// Has to be read before the press, as the new team is recognised only by its difference from
	// this token.
	const before = lineUpToken(page);
	await page.locator("kv-team-creation-actions .autocomplete").click();
	// The address may only now get its first, empty line-up.
	const isFilled = () =>
		lineUpToken(page) !== before && playersOf(page).field.length > 0;
	await expect.poll(isFilled, { intervals: [50] }).toBe(true);
	return playersOf(page);
}

const submit = (page: Page) => page.locator(".finish_step");
const rows = (page: Page) => page.locator("kv-team-membership");

test("auto-fill completes a team as often as it is asked, and keeps what was picked by hand", async ({
	page,
	control,
}) => {
	// Fifty teams are drawn.
	test.slow();
	await openNext(page, control, "football");
	await page.locator("kv-tab.goalkeeper").click();
	// A goalkeeper with a refuted status is picked on purpose: auto-fill must keep even him.
	await rows(page)
		.filter({ has: page.locator(".status.refuted") })
		.first()
		.click();
	await expect.poll(() => playersOf(page).field).toHaveLength(1);
	const forwards = page.locator("kv-tab.forward");
	await forwards.click();
	// The list has to show forwards first, or the click below could meet a goalkeeper.
	await expect(forwards).toHaveAttribute("active");
	// The dearest stand at the top.
	await rows(page).first().click();
	await expect.poll(() => playersOf(page).field).toHaveLength(2);
	const picks = playersOf(page).field;

	const members = await control.records("game/realTeamMemberships");
	const clubs = new Map(
		members.map(({ realPlayerId, realTeamId }) => [realPlayerId, realTeamId]),
	);
	for (let press = 0; press < 50; press++) {
		const { bench, field } = await fill(page);
		const team = [...field, ...bench];
		expect(field).toHaveLength(11);
		expect(bench).toHaveLength(1);
		// Positive ids are the picks by hand, so exactly these two must be left, whatever was
		// proposed around them. Both sides are sorted alike, as their order doesn't matter.
		expect(team.filter((id) => id > 0).sort()).toEqual([...picks].sort());
		const sizes = new Map<unknown, number>();
		for (const id of team) {
			// The records know players by positive ids only, so the sign of a proposed one is
			// taken off.
			const club = clubs.get(Math.abs(id));
			sizes.set(club, (sizes.get(club) ?? 0) + 1);
		}
		// No more than three of the twelve may come from one club, the bench included.
		expect(Math.max(...sizes.values())).toBeLessThanOrEqual(3);
		const { c, vc } = lineUpOf(page);
		expect(c && vc).toBeTruthy();
		await expect(submit(page)).toHaveClass(/active/);
	}
});

test("in poker one of the proposed players sits on the bench", async ({
	page,
	control,
}) => {
	await openNext(page, control, "poker");
	const { bench, field } = await fill(page);
	expect(field).toHaveLength(6);
	expect(bench).toHaveLength(1);
	await expect(submit(page)).toHaveClass(/active/);
});
