import { golfRound } from "../../kvw/source/lib/testing/golf";
import { RealMatch } from "../../kvw/source/models/real-match";
import playerStatsTable, {
	type PlayerStatsTable,
} from "../../kvw/source/organisms/player-stats-table/player-stats-table";
import { locale } from "../../kvw/source/services/texts/translation";
import player_stats_table from "../../sandbox/texts/en/player_stats_table.json";
import { painted } from "../painted";

/** As many as start at the biggest tournaments. */
const FIELD = 156;

const realMatch = golfRound(FIELD);
const { realPlayerMatchStats, season } = realMatch;
Object.assign(realMatch, {
	load: async () => ({ realMatch, realPlayerMatchStats }),
});

let table: PlayerStatsTable | undefined;

/** A live message, merged as the socket's are, after which those who listen draw. */
function hear(update: object): void {
	table?.onLive(RealMatch.resolve(update));
	table?.render();
}

/** What one golfer has done by now. */
const progress = (player: number, changes: object) => {
	const { id, stats, totalPoints } = realPlayerMatchStats[player] ?? {};
	return {
		id,
		totalPoints: Number(totalPoints) + 1,
		stats: { ...stats, ...changes },
	};
};

/** Each is done many times; the round makes each time another one. */
const steps: Record<string, (round: number) => void> = {
	"a golf field's first drawing"() {
		table = playerStatsTable({ match: realMatch, season });
		document.body.append(table);
	},
	"a live message about one golfer"(round) {
		const stats = progress(round * 5, { birdie: 10 + round });
		hear({ realPlayerMatchStats: [stats] });
	},
	"a golfer who moves up"(round) {
		const stats = progress(100 + round, { rank: 10 + round });
		hear({ realPlayerMatchStats: [stats] });
	},
};

Object.assign(window, {
	steps: Object.keys(steps),
	async begin() {
		const texts = new Blob([JSON.stringify({ player_stats_table })]);
		await locale("en", URL.createObjectURL(texts));
	},
	/** Takes away what a first drawing is to make. */
	async clear() {
		table?.remove();
		await painted();
	},
	/** Without a step it takes the time that the measurement needs itself. */
	async run(step: string | undefined, round: number) {
		steps[step ?? ""]?.(round);
		// An element draws its frame, what it has loaded in the next, and icons after that.
		for (const _ of [1, 2, 3]) await painted();
	},
});
