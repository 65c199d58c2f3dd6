import type { RealMatch } from "../../models/real-match";
import { match } from "./match";
import { played } from "./match-stats";

/** What golfers do in a round, one thing more often than another. */
const shots = {
	par: 9,
	birdie: 4,
	eagle: 1,
	bogey: 3,
	double_bogey: 1,
	water: 1,
	three_put: 1,
	missed_gir: 5,
	put15: 2,
	bunker: 2,
	fairway: 11,
};

const names = ["Eichwieser", "Storebakk", "Lambouma", "O’Hanrahan-Castellanos"];

/** A day of a golf tournament, with a field of so many players. */
export function golfRound(size: number): RealMatch {
	const round = match("golf", {
		teams: ["Norway", "France", "Austria", "Ireland"],
		status: "live",
		bout: 2,
	});
	for (let rank = 1; rank <= size; rank++) {
		const counts = Object.entries(shots).map(([name, most], index) => [
			name,
			(rank * (index + 3)) % (most + 1),
		]);
		played(round, {
			name: names[rank % names.length],
			realTeamId: round.realTeamIds?.[rank % names.length],
			isPriced: rank % 9 > 0,
			position: "player",
			status: "playing",
			totalPoints: size - rank,
			stats: { rank, stroke: 62 + rank, ...Object.fromEntries(counts) },
		});
	}
	return round;
}
