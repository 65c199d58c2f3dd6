/*
 * Places the payout table and the list of fixed prizes in the page and compares the text of their
 * lines with what a tournament should pay. Both loads are mocked, so a test decides what answer
 * comes back, and has to do so before it places the table, which loads on being attached. The
 * helpers turn a shadow root into plain arrays of texts.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import type { Answer } from "../../lib/model";
import { frames, place, typeAtOnce, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { WhiteLabel } from "../../models/white-label";
import { config } from "../../services/config";
import type { Prizes } from "../prizes/prizes";
import "../prizes/prizes";
import type { PrizeDistribution } from "./prize-distribution";
import "./prize-distribution";

const loadUser = vi.spyOn(User, "load");
const load = vi.spyOn(Tournament.prototype, "load");

beforeAll(() => {
	config.currencyTemplate = "{currency}{amount}";
	return useTexts({
		prizes: { place_single: "{place}", place_grouped: "{from} to {to}" },
		prize_distribution: { right_rows: "{count} right" },
	});
});
// Empty answers are set again before each test, so that a role or winners from one don't reach the
// next.
beforeEach(() => {
	loadUser.mockResolvedValue({});
	load.mockResolvedValue({});
});

/**
 * The record has to exist first, since the markup refers to it by id. `looks` goes into the tag as
 * further attributes, such as `preview`.
 */
const show = async (fields: object, looks = "") => {
	const record = tournament(fields);
	const table = await place<PrizeDistribution>(
		`<kv-prize-distribution tournament="${record.id}" ${looks}></kv-prize-distribution>`,
	);
	await frames(3);
	return { record, table };
};

/**
 * Holds until the next call or the next test, so it comes before `show`.
 */
const signIn = (id: number, role: string) =>
	loadUser.mockResolvedValue({ user: User.create({ id, role }) } as Answer);

const rows = (table: Element) =>
	[...(table.shadowRoot?.querySelectorAll("kv-row") ?? [])].map((row) =>
		[...row.children].map((cell) => cell.textContent),
	);

// Seven entries make a pool of 70: three places get 20, which is 28.57%, and the fourth gets the
// remaining 10. With a pool of 0 the share would be 0 divided by 0, which is written as 0.00%.
// Jackpots are listed from the highest count down, though the limits name 3 before 12.
test.each([
	// fields, rows
	[
		{
			buyIn: 100,
			fantasyTeamsCount: 10,
			prizeDistributionType: "winner_takes_all",
		},
		[["1", "100.00%", "€1,000"]],
	],
	[
		{ fantasyTeamsCount: 7, prizeDistributionType: "double_or_nothing" },
		[
			["1", "28.57%", "€20"],
			["2", "28.57%", "€20"],
			["3", "28.57%", "€20"],
			["4", "14.29%", "€10"],
		],
	],
	[{ buyIn: 0 }, [["1", "0.00%", "€0"]]],
	[{ prizeDistributionType: "jackpot" }, []],
	[
		{
			type: "pickem",
			prizeDistributionType: "jackpot",
			details: { subtractiveRake: 30, jackpotLimits: { 3: 0.5, 12: 1 } },
		},
		[
			["12 right", "100.00%", "€140"],
			["3 right", "50.00%", "€70"],
		],
	],
])("%o pays %j", async (fields, paid) => {
	const { record, table } = await show(fields);
	await vi.waitFor(() => expect(rows(table)).toEqual(paid));
	// Drawing leaves the record alone.
	expect(record.prizePoolAmount).toBeUndefined();
});

test("numbers of entries are tried without a trace in the tournament's record", async () => {
	const { record, table } = await show(
		{ fantasyTeamsCount: 160, prizePoolAmount: 1600 },
		"preview",
	);
	const button = () => table.shadowRoot?.querySelector("kv-button");
	expect(rows(table)).toHaveLength(20);
	button()?.click();
	await frames();
	expect(rows(table)).toHaveLength(24);
	expect(button()).toBeNull();

	const field = table.shadowRoot?.querySelector("kv-form-control input");
	const input = field as HTMLInputElement;
	typeAtOnce(input, "20000");
	await frames();
	// Without a limit in the tournament 10,000 is the most that can be tried. Typing also closes
	// the full list, hence 20 rows and the button again.
	expect(table.entries).toBe(10_000);
	expect(rows(table)).toHaveLength(20);
	expect(button()).not.toBeNull();

	// The count is 5 times ten to the power of the slider's value, rounded down: 1.5 gives 158.1,
	// so 158.
	for (const [value, entries] of [
		[0, 5],
		[1.5, 158],
		[3, 5000],
	] as const) {
		table.shadowRoot
			?.querySelector("kv-slider")
			?.emit("update:slider", { slider: value });
		expect(table.entries).toBe(entries);
	}
	expect(record).toMatchObject({
		fantasyTeamsCount: 160,
		prizePoolAmount: 1600,
	});
});

// The columns are the limit, the entries at first, and the numbers of fields and sliders. A limit
// of 2 leaves nothing to choose; with 4 a slider that starts from 5 has no length; 0 is no limit,
// so the 100 entries stand.
test.each([
	[2, 2, 0, 0],
	[4, 4, 1, 0],
	[36, 36, 1, 1],
	[0, 100, 1, 1],
])(
	"where %d teams can enter, it begins with %d, and no more can be tried",
	async (maxFantasyTeams, entries, fields, sliders) => {
		const { table } = await show(
			{ fantasyTeamsCount: 100, maxFantasyTeams },
			"preview",
		);
		const count = (name: string) =>
			table.shadowRoot?.querySelectorAll(name).length;
		expect(table.entries).toBe(entries);
		expect([count("kv-form-control"), count("kv-slider")]).toEqual([
			fields,
			sliders,
		]);
		table.adjustCount(3);
		expect(table.entries).toBe(maxFantasyTeams || 5000);
	},
);

test("every place follows the slider, those out of view once it rests", async () => {
	const { record, table } = await show({}, "preview");
	table.adjustCount(3);
	table.showAll();
	await frames();
	table.adjustCount(2.9);
	const { pool, prizes = [] } = record.prizeForecast({
		fantasyTeamsCount: table.entries,
	});
	const ratio = (amount = 0) => `${((100 * amount) / pool).toFixed(2)}%`;
	// The first rows are in view and follow at once. Groups further down may keep their old shares
	// until the slider's timer ends, so the whole list is compared only by waiting.
	await frames();
	expect(rows(table)).toHaveLength(prizes.length);
	expect(rows(table)[0]?.[1]).toBe(ratio(prizes[0]));
	await vi.waitFor(() =>
		expect(rows(table).map(([, share]) => share)).toEqual(prizes.map(ratio)),
	);
});

test("a closed tournament shows its winners, and those who run it what has changed", async () => {
	const closed = { id: 600, status: "closed", fantasyTeamsCount: 20 };
	const winner = (id: number, fields: object) => ({
		id,
		name: `Bouncerscorer ${id}`,
		userId: id,
		tournamentId: closed.id,
		...fields,
	});
	// Scores are stored here at twice what is shown: 240 appears as 120, and 270 as 135.
	const before = {
		last_payout: 100,
		last_payout_rank: 3,
		last_payout_score: 240,
	};
	const owner = User.create({ id: 1, uid: 71, whiteLabelId: 1 });
	User.create({ id: 3, uid: 73 });
	WhiteLabel.create({ id: owner.whiteLabelId, name: "kelvane" });
	load.mockResolvedValue({
		fantasyTeams: FantasyTeam.create([
			winner(1, { rank: 1, score: 270, payout: 150, extra: before }),
			winner(2, {
				rank: 2,
				score: 90,
				payout: 50,
				extra: {
					last_payout: 60,
					last_payout_rank: 2,
					last_payout_score: 90,
				},
			}),
			winner(3, { rank: 3, score: 160, payout: 0 }),
		]),
	});
	signIn(9, "admin");
	const { table } = await show(closed);
	const paid = [
		["1", "Bouncerscorer 1", "75.00%", "€150"],
		["2", "Bouncerscorer 2", "25.00%", "€50"],
		["3", "Bouncerscorer 3", "0.00%", "€0"],
	];
	// The second winner has no line of changes, as rank and score are what they were and the
	// payout hasn't risen. The third has nothing recorded from an earlier payout, which counts as
	// changed, and shows just the present score.
	await vi.waitFor(() =>
		expect(rows(table)).toEqual([
			paid[0],
			["", "kelvane #71", "120 (3) ->  135", "€50"],
			paid[1],
			paid[2],
			["", " #73", "80", "€0"],
		]),
	);
	expect(load).toHaveBeenCalledWith("payouts");
	// Beside the lobby's list it is as narrow as this.
	table.style.width = "250px";
	for (const name of table.shadowRoot?.querySelectorAll(".name") ?? [])
		expect(name.scrollWidth).toBeLessThanOrEqual(name.clientWidth);
	signIn(8, "user");
	const { table: plain } = await show(closed);
	await vi.waitFor(() => expect(rows(plain)).toEqual(paid));
});

test("fixed prizes are grouped by the places that win them", async () => {
	const list = (prizes: string[]) => {
		const { id } = tournament({ prizes });
		return place<Prizes>(`<kv-prizes tournament="${id}"></kv-prizes>`);
	};
	const lines = ({ shadowRoot }: Prizes) =>
		[...(shadowRoot?.querySelectorAll("dl > div") ?? [])].map((line) =>
			[...line.children].map((part) => part.textContent),
		);
	const goods = await list([
		"A week\nin Goa\nfor two",
		"A <b>bat",
		"A <b>bat",
		"A cap",
	]);
	expect(lines(goods)).toEqual([
		["1", "in Goa, for two"],
		["2 to 3", "A <b>bat"],
		["4", "A cap"],
	]);
	// Places are grouped by prize even when they aren't neighbours: A spans 1 to 3 although the
	// second place wins B.
	expect(lines(await list(["A", "B", "A"]))).toEqual([
		["1 to 3", "A"],
		["2", "B"],
	]);
});
