/*
 * Prepares a league of four clubs with five matches to come, then builds a tournament from it,
 * removes a gameweek and drags matches between the others. The matches are laid out so that clubs
 * clash, as the form must not let a club play twice in a gameweek. What was built is checked in
 * the request.
 */
import { creation } from "./support/creation";
import { expect, test } from "./support/journey";

const HARVEST_CUP = 18;
const DAY = 24 * 60 * 60 * 1000;

test("a player shares the matches of a league out among gameweeks of his own", async ({
	page,
	control,
	signIn,
}) => {
	const clubs = (
		await control.records<{ seasonId: number; realTeamId: number }>(
			"game/seasonParticipations",
		)
	)
		.filter(({ seasonId }) => seasonId === HARVEST_CUP)
		.map(({ realTeamId }) => realTeamId);
	expect(clubs).toHaveLength(4);
	// The count was checked above, so the zeros are never used and merely satisfy the types.
	const [a = 0, b = 0, c = 0, d = 0] = clubs;
	// The league was over, and no form offered it.
	await control.send("POST", "records/game/whiteLabelSeasons", {
		seasonId: HARVEST_CUP,
	});
	let start = Date.now() + 2 * DAY;
	const play = async (gameweek: number, ...realTeamIds: number[]) => {
		// Each match starts a day after the one before: the first in three days, the fifth in
		// seven.
		start += DAY;
		const { id } = await control.send<{ id: number }>(
			"POST",
			"records/game/realMatches",
			{
				seasonId: HARVEST_CUP,
				realTeamIds,
				gameweek,
				status: "pending",
				startTime: new Date(start).toISOString(),
				updatedAt: new Date().toISOString(),
				winningTeamId: null,
				timerReference: null,
				matchTypeEnum: 0,
				details: {},
			},
		);
		return String(id);
	};
	const ab = await play(2, a, b);
	const cd = await play(2, c, d);
	await play(3, a, c);
	await play(3, a, d);
	const bc = await play(4, b, c);

	await signIn("marcus@example.com");
	await page.goto("/create-tournament/fantasy");
	const { gameweeks, matches, rounds, ...form } = creation(page);
	await form.chooseSport("Football");
	await form.chooseContext("season");
	await form.chooseSeason(HARVEST_CUP);
	await form.selectRest();
	await expect(gameweeks).toContainText(["2", "3", "4"]);
	await form.unfold(rounds.nth(1));
	// A club plays once in a gameweek.
	await expect(matches).toHaveCount(2);
	// Club a is in both matches of gameweek 3, so one of them is left out.
	await expect(matches.and(page.locator(":not(.added)"))).toHaveCount(1);

	// Taking out the middle gameweek moves the last one up: what was 4 is now 3, with the match of
	// b and c.
	await gameweeks.nth(1).locator(".head > .square").click();
	await expect(gameweeks).toContainText(["2", "3"]);
	const inLast = gameweeks.nth(1).locator("li.match");
	await expect(inLast).toHaveCount(1);
	// Dropping a match where it already lies changes nothing.
	await inLast.locator("kv-match-status").dragTo(gameweeks.nth(1));
	await expect(inLast).toHaveCount(1);
	await gameweeks.nth(0).locator(".fold").click();
	const inFirst = gameweeks.nth(0).locator("li.match");
	// This is the match of a and b, and b already plays in the target gameweek, so it has to stay
	// where it was.
	await inFirst.first().locator("kv-match-status").dragTo(gameweeks.nth(1));
	await expect(inFirst).toHaveCount(2);
	await expect(gameweeks).toHaveCount(2);

	await form.submit.click();
	await expect(page).toHaveURL(/\/participate\/\d+\/new\//);
	await expect(page.locator("kv-field .place").first()).toBeVisible();
	const sent = await control.requests("POST", "/game/tournaments");
	expect(sent).toHaveLength(1);
	expect(sent[0]?.body).toMatchObject({
		tournament: { gameType: "football" },
		matches: { 2: [ab, cd], 3: [bc] },
	});
});
