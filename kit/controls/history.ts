/*
 * Shows a player's past entries and the summary card with its charts. The entries are created at
 * import and, like `stats`, shared by the examples. `history` lays fixed data over the real
 * component, while `card` waits for the component to announce its charts and then fills them
 * through the event's setters.
 */
import "../../client/navigation";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import type { ReadyCharts } from "../../kvw/source/molecules/statistic/statistic";
import statistic from "../../kvw/source/molecules/statistic/statistic";
import myGames from "../../kvw/source/organisms/my-games/my-games";
import type { Control } from "../control";

/**
 * Turns days into hours for `startsIn`: an entry of -40 days passes -960.
 */
const DAY = 24;

/**
 * Raised with each entry, so the four get 97000 to 97003 and none replaces another.
 */
let ids = 97_000;

/**
 * `fields` is spread last, so the won entry's 12,500 replaces the payout of 0.
 */
const entry = (days: number, played: object, fields: object) =>
	FantasyTeam.create({
		id: ids++,
		tournamentId: tournament(played, { startsIn: days * DAY }).id,
		payout: 0,
		...fields,
	});

const fantasyTeams = [
	entry(-1, { status: "in_progress", name: "Sunday Sixes" }, { rank: 12 }),
	entry(-40, { status: "closed", buyIn: 250 }, { rank: 1, payout: 12_500 }),
	entry(
		-41,
		{
			status: "closed",
			name: "The longest name that anyone has given to a Sunday afternoon",
		},
		{ rank: 1204 },
	),
	entry(-42, { status: "cancelled" }, { rank: null }),
];

/**
 * The figures agree with each other: 421 of 1204 is about 0.35, the same share as the 35 to 65 in
 * the doughnut.
 */
const stats = {
	tournamentsCount: 1204,
	payoutsCount: 421,
	itm: 0.35,
	totalBuyIn: 12_040,
	totalRake: 1204,
	totalPayout: 15_230.5,
	rois: [],
	fantasyTeamsCount: [],
};

/** The kit has no server to ask. */
const history = (properties: object) => () =>
	Object.assign(myGames(), {
		// Properties of the instance win over methods of its prototype, so these empty hooks run
		// instead. They are set before the element is handed out and thus before it can be
		// attached.
		attached() {},
		changed() {},
		perPage: 15,
		page: 0,
		total: 40,
		sport: "allSports",
		sports: { cricket: 34, football: 6 },
		fantasyTeams,
		stats,
		listing: { state: "loaded" },
		figures: { state: "loaded" },
		...properties,
	});

const card = (roi: number[]) => () => {
	const element = statistic();
	element.addEventListener("chart:ready", (event) => {
		const ready = event as Event & ReadyCharts;
		// Custom properties resolve only while the element is in the document, so the colours are
		// read in this handler and not when the element is made.
		const style = getComputedStyle(element);
		ready.setStatData(stats);
		ready.setDoughnutData({
			labels: ["ITM"],
			datasets: [
				{
					data: [35, 65],
					backgroundColor: ["--trend", "--trend-rest"].map((name) =>
						style.getPropertyValue(name),
					),
				},
			],
		});
		// Labels are derived from the values, so both arrays stay equally long: eight values give
		// 1210 to 1217.
		ready.setLineChartData({
			labels: roi.map((_, index) => `12${index + 10}`),
			datasets: [{ data: roi }],
		});
	});
	return element;
};

export default {
	title: "History of entries",
	examples: {
		"The summary": card([-100, 20, 40, -35, 180, 60, -100, 15]),
		"By month": history({ financial: "₹" }),
		"Sorted, without money": history({ order: "rank", descending: true }),
		"Nothing played": history({ fantasyTeams: [], sports: {}, total: 0 }),
	},
} satisfies Control;
