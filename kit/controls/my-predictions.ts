/*
 * Shows the history of prediction games in three states: with entries, with an empty search and
 * after a failed load. Entries and figures are made once and shared by the examples, which differ
 * only in the properties they put over the defaults.
 */
import "../../client/navigation";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { Tournament } from "../../kvw/source/models/tournament";
import myPredictions from "../../kvw/source/organisms/my-predictions/my-predictions";
import type { Control } from "../control";

let ids = 97_500;

/**
 * Makes a tournament of its own for each entry and links the two by id. The fields come last, so a
 * payout given there replaces the zero.
 */
const entry = (played: object, fields: object = {}) =>
	FantasyTeam.create({
		id: ids++,
		tournamentId: tournament({ type: "prediction", ...played }).id,
		payout: 0,
		...fields,
	});

const fantasyTeams = [
	entry({ status: "closed", buyIn: 250 }, { rank: 1, payout: 12_500 }),
	entry({
		status: "waiting",
		name: "The longest name that anyone has given to a Sunday afternoon",
	}),
	entry({ status: "in_progress" }, { rank: 1204 }),
];

/**
 * The counts rise by 401 from zero, so the first status has none and the third has 802.
 */
const stats = {
	totalPayout: 12_500,
	totalBuyIn: 270,
	totalRake: 27,
	tournamentsCount: 1204,
	fantasyTeamsCount: Tournament.statuses.map((status, index) => ({
		status,
		count: index * 401,
	})),
};

/** The kit has no server to ask. */
const history = (properties: object) => () => {
	const list = Object.assign(myPredictions(), {
		// The hooks are emptied before the list is in the page, as its first request could
		// otherwise overwrite these properties.
		attached() {},
		changed() {},
		page: 0,
		perPage: 15,
		total: 40,
		order: "status",
		sport: "allSports",
		sports: { cricket: 34, football: 6 },
		fantasyTeams,
		stats,
		listing: { state: "loaded" },
		figures: { state: "loaded" },
		...properties,
	});
	list.style.width = "100%";
	return list;
};

export default {
	title: "History of forecasts",
	examples: {
		"Three entries": history({}),
		"Nothing found": history({ fantasyTeams: [], searched: "12" }),
		"Not loaded": history({ fantasyTeams: [], listing: { state: "failed" } }),
	},
} satisfies Control;
