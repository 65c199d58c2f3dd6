/*
 * Checks in a real browser what the entry panel tells, by reading its rows from the shadow root as
 * pairs of label key and text. The first test covers a full entry and then the same panel without
 * its round. The two tables after it cover the choice between transfers and funds, and how a
 * team's value is written by sport. Each test creates its records before it places the element,
 * which refers to them by id.
 */
import { beforeAll, expect, test } from "vitest";
import fantasy from "../../../../sandbox/texts/en/fantasy.json";
import "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { entry } from "../../lib/testing/entry";
import { lineUp } from "../../lib/testing/line-up";
import { FantasyTeam } from "../../models/fantasy-team";
import { User } from "../../models/user";
import { WhiteLabel } from "../../models/white-label";
import type { DashboardTeamInfo } from "./dashboard-team-info";
import "./dashboard-team-info";

beforeAll(() =>
	useTexts({
		fantasy,
		dashboard_team_info: {
			id: "{name} #{id} {client}",
			team_price_value: "₹{price}",
		},
	}),
);

/** The panel's values by the keys of their labels. */
const facts = ({ shadowRoot }: Element) =>
	Object.fromEntries(
		[...(shadowRoot?.querySelectorAll("dl > div") ?? [])].map((row) => [
			row.className,
			row.querySelector("dd")?.textContent,
		]),
	);

/**
 * The tournament comes from the record passed in; any other attribute has to be spelled out by the
 * caller.
 */
const show = ({ tournament }: ReturnType<typeof entry>, attributes = "") =>
	place<DashboardTeamInfo>(
		`<kv-dashboard-team-info tournament="${tournament?.id}" ${attributes}></kv-dashboard-team-info>`,
	);

test("an entry's round in figures", async () => {
	const gameweek = lineUp("football", {
		hasStarted: true,
		fantasyTeamsCount: 230,
	});
	// The entry is created under the id that the round already refers to, so that both belong
	// together.
	const { fantasyTeamId: id } = gameweek;
	const { id: whiteLabelId } = WhiteLabel.create({ id: 99_001, name: "kel" });
	User.create({ id: 99_002, uid: 71, name: "Ada", whiteLabelId });
	// Months count from 0, so 11 is December. The date is built in local time, which makes the
	// expected "14:05" hold in any time zone.
	const createdAt = new Date(2026, 11, 24, 14, 5).toISOString();
	// "%26" is an encoded ampersand: the panel is expected to show the decoded name, "A&B".
	const known = { name: "A%26B", userId: 99_002, rank: 12, createdAt };
	FantasyTeam.create({ id, ...known, funds: 12.345 });
	gameweek.score = 58;
	const panel = await show(gameweek, `team="${id}" gameweek="${gameweek.id}"`);
	const { activePlayers, finishedPlayers, remainingPlayers } = gameweek;
	expect(facts(panel)).toEqual({
		team_owner: "Ada #71 kel",
		team_name: "A&B",
		team_value: `${gameweek.totalCost.toFixed(1)}M`,
		remaining_funds: "12.3M",
		finished_players: String(finishedPlayers.length),
		active_players: String(activePlayers.length),
		remaining_players: String(remainingPlayers.length),
		current_points: "58",
		current_position: "12th/ 230",
		created_at: "24 Dec 2026 14:05",
	});

	// Without a round the finished and active counts fall back to 0, while the remaining players
	// and the points stay empty. The rows themselves remain, so their text is "" and not
	// undefined.
	panel.gameweek = undefined;
	await frames();
	expect(facts(panel)).toMatchObject({
		team_value: "",
		finished_players: "0",
		active_players: "0",
		remaining_players: "",
		current_points: "",
	});
});

test.each([
	// transfers used, their limit, rounds, what is left to spend; what the panel tells
	[0, 5, 6, 1, { transfers: "0/5" }],
	[4, 0, 6, 12.345, { remaining_funds: "12.3M" }],
	[undefined, 5, 6, 0, { remaining_funds: "0.0M" }],
	// Nobody tells it of others' teams.
	[undefined, 5, 6, undefined, {}],
	[3, 5, 1, 1, { transfers: "3/5" }],
	[undefined, null, 1, 1, {}],
])(
	"%s of %s transfers in %i rounds, %s left: %o",
	async (used, most, rounds, funds, told) => {
		// Builds the round numbers from 1 up: 6 gives 1 to 6. With a single round the funds are
		// never told.
		const gameweek = entry({
			rounds: Array.from({ length: rounds }, (_, index) => index + 1),
			maxTransfersTotal: most,
		});
		FantasyTeam.create({ id: gameweek.fantasyTeamId, funds });
		// An undefined count leaves the attribute out altogether, which differs from "0": 0 of 5
		// transfers is still shown as "0/5".
		const count = used === undefined ? "" : `transfer-total="${used}"`;
		const { remaining_funds, transfers } = facts(
			await show(gameweek, `team="${gameweek.fantasyTeamId}" ${count}`),
		);
		// Both rows are expected to be missing unless the case names them, so a row that shows up
		// by mistake fails the test.
		expect({ remaining_funds, transfers }).toEqual({
			remaining_funds: undefined,
			transfers: undefined,
			...told,
		});
	},
);

// The price "0" is a non-empty string, so it is taken over the round's cost, and then gives an
// empty value because its number is 0.
test.each([
	["football", "8.25", "8.25M"],
	["football", "0", ""],
	["horses", "8.25", "₹8.250.000"],
] as const)(
	"in %s, a team of %s millions is worth %o",
	async (sport, price, told) => {
		const panel = await show(entry({ sport }), `price="${price}"`);
		expect(facts(panel).team_value).toBe(told);
	},
);
