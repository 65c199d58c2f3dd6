import { match } from "../../kvw/source/lib/testing/match";
import { played } from "../../kvw/source/lib/testing/match-stats";
import { Book } from "../../kvw/source/models/betting";
import { RealMatch } from "../../kvw/source/models/real-match";
import { RealMatchEvent } from "../../kvw/source/models/real-match-event";
import results from "../../kvw/source/organisms/results/results";
import { locale } from "../../kvw/source/services/texts/translation";
import texts from "../../sandbox/texts/en/live_events.json";
import { painted } from "../painted";

const PLAYERS = 30;
const EVENTS = 39;
/** How many seconds pass in a round: a single redraw is too short to be measured. */
const REDRAWS = 12;
/** A match, what its players did, and they themselves. */
const RECORDS = 1 + EVENTS + 2 * PLAYERS;

let ids = 500_000;

function event({ id, teams }: RealMatch, minute: number, realPlayerId: number) {
	const goal = { mainType: "goal", subType: 0, position: "forward" };
	const realTeamId = teams[minute % 2]?.id;
	const place = { realMatchId: id, realTeamId, realPlayerId, minute };
	return { id: ids++, ...goal, ...place };
}

/** A live match with all that comes with it. */
function duel(): RealMatch {
	const teams = ["Rovers", "United"];
	const score = [1, 0];
	const live = match("football", { teams, status: "live", period: 1, score });
	const players = Array.from({ length: PLAYERS }, () => played(live));
	for (let minute = 0; minute < EVENTS; minute++) {
		const { realPlayerId = 0 } = players[minute % PLAYERS] ?? {};
		RealMatchEvent.create(event(live, minute, Number(realPlayerId)));
	}
	return live;
}

const shown = duel();
Object.assign(shown, {
	load: async () => ({ realMatchEvents: shown.realMatchEvents }),
});
Object.assign(Book, { load: async () => ({ books: [] }) });
const panel = results({ match: shown, season: shown.season });
const elsewhere = duel();
let records = 2 * RECORDS;

let now = Date.now();
Date.now = () => now;

const steps: Record<string, () => void> = {
	"a second"() {
		now += 1000;
		panel.render();
	},
	// What the match has is looked up again then.
	"a second with a goal elsewhere"() {
		RealMatch.resolve({ realMatchEvents: [event(elsewhere, 1, 1)] });
		steps["a second"]?.();
	},
};

Object.assign(window, {
	steps: Object.keys(steps),
	redraws: REDRAWS,
	async begin() {
		const language = new Blob([JSON.stringify({ live_events: texts })]);
		await locale("en", URL.createObjectURL(language));
		document.body.append(panel);
	},
	/** Without a step it takes the time that the measurement needs itself. */
	async run(step: string | undefined) {
		for (let redraw = 0; redraw < REDRAWS; redraw++) {
			steps[step ?? ""]?.();
			await painted();
		}
	},
	/** Other matches, until there are so many records. */
	fillStore(wanted: number) {
		for (; records < wanted; records += RECORDS) duel();
	},
});
