import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { type MatchFields, match } from "./match";
import { played } from "./match-stats";

interface Horse {
	name: string;
	trainer?: string;
	rider?: string;
	/** Without them the horse is still to run. */
	points?: number;
	isPriced?: boolean;
	/** What it did, and the lane. */
	[stat: string]: unknown;
}

/** A day at the races that loads without a server: the horses of each heat, and whoever is with them. */
export function raceDay(
	heats: readonly (readonly Horse[])[],
	fields: MatchFields = {},
): RealMatch {
	const day = match("horses", {
		status: "live",
		details: { name: "Fjordbanen", periods: heats.length },
		...fields,
	});
	const everybody: RealPlayerMatchStat[] = [];
	const enter = (entry: RealPlayerMatchStat) => {
		if (entry.realPlayer) entry.realPlayer.dravoId = entry.realPlayerId;
		everybody.push(entry);
		return entry;
	};
	const people = new Map<string, RealPlayerMatchStat>();
	const racingId = (name: string, position: string) => {
		const known = people.get(name);
		const person =
			known ?? enter(played(day, { name, position, isPriced: true }));
		people.set(name, person);
		return person.realPlayerId;
	};
	for (const [index, horses] of heats.entries()) {
		for (const horse of horses) {
			const { name, trainer, rider, points, isPriced = true, ...stats } = horse;
			enter(
				played(day, {
					name,
					isPriced,
					position: "v75",
					batch: index + 1,
					status: points === undefined ? "not_started" : "finished",
					totalPoints: points,
					stats: {
						...stats,
						trainer_dravo: racingId(trainer ?? "Eikmark", "coach"),
						rider_dravo: racingId(rider ?? "Bjerelund", "rider"),
					},
				}),
			);
		}
	}
	day.load = async () => ({
		realMatch: day,
		realPlayers: everybody.flatMap(({ realPlayer }) => realPlayer ?? []),
		realPlayerMatchStats: everybody,
	});
	return day;
}
