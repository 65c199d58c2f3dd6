/*
 * Checks the bar that names a round and steps around the tournament's rounds: the neighbours, the
 * events of a step, stages, dates for daily rounds, and the names of the entry and its owner. The
 * helper show creates a tournament with the given rounds and places the bar with its id; the tests
 * then compare the texts in the shadow root.
 */
import { beforeAll, expect, test } from "vitest";
import gameweeks from "../../../../sandbox/texts/en/gameweeks.json";
import team_gameweek_switcher from "../../../../sandbox/texts/en/team_gameweek_switcher.json";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { User } from "../../models/user";
import type { TeamGameweekSwitcher } from "./team-gameweek-switcher";
import "./team-gameweek-switcher";

beforeAll(() => useTexts({ gameweeks, team_gameweek_switcher }));

const show = (attributes: string, rounds = [1, 2, 3], details = {}) => {
	const { id } = tournament({ details }, { rounds, startsIn: -200 });
	return place<TeamGameweekSwitcher>(
		`<kv-team-gameweek-switcher tournament="${id}" ${attributes}></kv-team-gameweek-switcher>`,
	);
};

const texts = ({ shadowRoot }: Element, selector: string) =>
	[...(shadowRoot?.querySelectorAll(selector) ?? [])].map(
		({ textContent }) => textContent,
	);

// The rounds form a ring. Round 9 is not in the list, so indexOf gives -1: the step back takes
// at(-1), which is 3, and the step on takes index 0, which is 1. With only 4 and 7, both
// neighbours of 4 are 7.
test.each([
	[[1, 2, 3], 2, [1, 3]],
	[[1, 2, 3], 1, [3, 2]],
	[[1, 2, 3], 3, [2, 1]],
	[[1, 2, 3], 9, [3, 1]],
	[[4, 7], 4, [7, 7]],
])("of %j, round %i stands between %j", async (rounds, round, around) => {
	const bar = await show(`round="${round}"`, rounds);
	expect(texts(bar, ".step")).toEqual(around.map(String));

	const heard: unknown[] = [];
	for (const name of ["gameweekChanged", "change:gameweek"])
		document.addEventListener(
			name,
			(event) => heard.push([event.type, Reflect.get(event, "gameweek")]),
			{ once: true },
		);
	// One step emits both events with the same round, gameweekChanged first.
	bar.shadowRoot?.querySelector<HTMLElement>(".next")?.click();
	await frames();
	expect(heard).toEqual([
		["gameweekChanged", around[1]],
		["change:gameweek", around[1]],
	]);
	expect(texts(bar, ".shown .round")).toEqual([`Round ${around[1]}`]);
});

test("a single round leads nowhere", async () => {
	const bar = await show(`round="5"`, [5]);
	expect(texts(bar, ".round")).toEqual(["Round 5"]);
});

// The keys 3 and 6 are the last rounds of the stages. No end lies before round 3, one lies before
// 4, and both lie before 7, which therefore has no stage.
test.each([
	[3, "Stage 1"],
	[4, "Stage 2"],
	[7, ""],
])("round %i belongs to %o", async (round, stage) => {
	const bar = await show(`round="${round}"`, [3, 4, 7], {
		stages: { 6: 2, 3: 2 },
	});
	expect(texts(bar, ".stage")).toEqual([stage]);
});

test("the days of daily rounds are dates", async () => {
	// January has 31 days, so day 32 is 1 February and day 45 is 14 February.
	const bar = await show(`round="32" gw-as-date`, [1, 32, 45]);
	expect(texts(bar, ".round")).toEqual(["1 Jan", "1 Feb", "14 Feb"]);
});

test("the entry and its owner are named as far as they are known", async () => {
	const user = User.create({ id: 97_001, name: "" });
	const team = FantasyTeam.create({ id: 97_002, name: "A%26B" });
	const bar = await show(`round="1" team="${team.id}"`);
	const names = () => texts(bar, ".name, .owner");
	expect(names()).toEqual([]);
	// Creating the entry again under its id updates the one that the bar shows, and the bar
	// redraws without a call to render.
	FantasyTeam.create({ id: team.id, userId: user.id });
	await frames();
	expect(names()).toEqual(["A&B"]);
	User.create({ id: user.id, name: "Ada" });
	bar.render();
	await frames();
	expect(names()).toEqual(["A&B", "by Ada"]);
});
