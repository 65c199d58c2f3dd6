/**
 * How long the model layer takes for what screens do all the time. `npm run bench:model` prints a
 * table; no test depends on it.
 *
 * - The relations of 800 players after one new record: 50,000 records in the store may cost at most
 *   twice what 2,000 cost.
 * - A live message of 20 records must leave time for the frame it arrives in: 16 ms.
 */
import {
	Base,
	belongsTo,
	hasMany,
	model,
	onRecordsChanged,
} from "../../kvw/source/lib/model";

@model()
@hasMany("benchStats")
class BenchPlayer extends Base {
	declare benchStats: BenchStat[];
}

@model()
@belongsTo("benchPlayer")
class BenchStat extends Base {
	declare benchPlayer: BenchPlayer | undefined;
	declare benchPlayerId: number;
	declare points: number;
}

declare global {
	interface GameRecords {
		BenchPlayer: BenchPlayer;
		BenchStat: BenchStat;
	}
}

// As in the page, somebody is told of all changes.
onRecordsChanged(() => {});

const PLAYERS = 800;
const FEW = 15;
const MANY = 301;

/** A statistic as the server sends it: two dozen fields. */
function stat(id: number, player: number) {
	const data: Record<string, unknown> = {
		id,
		benchPlayerId: player,
		benchMatchId: id % 380,
		status: "playing",
		points: id % 17,
	};
	for (let count = 1; count <= 20; count++) data[`count${count}`] = id % count;
	return data;
}

const answer = (first: number, count: number, player: (id: number) => number) =>
	// Data comes as text, and so in the shape that the parser gives it.
	JSON.parse(
		JSON.stringify({
			benchStats: Array.from({ length: count }, (_, place) =>
				stat(first + place, player(first + place)),
			),
		}),
	) as object;

/** The median time of a step in milliseconds; what `prepare` does is not counted. */
function median<T>(
	runs: number,
	prepare: (run: number) => T,
	step: (prepared: T) => void,
) {
	const times = Array.from({ length: runs }, (_, run) => {
		const prepared = prepare(run);
		const start = performance.now();
		step(prepared);
		return performance.now() - start;
	});
	return times.sort((a, b) => a - b)[runs >> 1] as number;
}

const rows: Record<string, string> = {};
const players = Array.from({ length: PLAYERS }, (_, place) =>
	BenchPlayer.instance(place + 1),
);
let next = 1;
const evenly = (id: number) => (id % PLAYERS) + 1;

function fill(size: number) {
	const count = size - BenchStat.all.length;
	BenchStat.resolve(answer(next, count, evenly));
	next += count;
}

function readRelations() {
	let count = 0;
	for (const player of players) count += player.benchStats.length;
	return count;
}

for (const size of [2_000, 50_000]) {
	fill(size);
	const time = median(
		MANY,
		() => BenchStat.instance(next++, { benchPlayerId: 1 }),
		readRelations,
	);
	rows[`relations of ${PLAYERS} players, ${size} records`] = time.toFixed(3);
}

rows["the same again, nothing new"] = median(
	MANY,
	() => {},
	readRelations,
).toFixed(3);

rows["answer of 10,000 new records"] = median(
	FEW,
	() => {
		next += 10_000;
		return answer(next - 10_000, 10_000, () => 0);
	},
	(data) => BenchStat.resolve(data),
).toFixed(3);

rows["answer of 10,000 known records"] = median(
	FEW,
	() => answer(1, 10_000, evenly),
	(data) => BenchStat.resolve(data),
).toFixed(3);

rows["live message of 20 records, and the relations"] = median(
	MANY,
	(run) => answer(run * 20 + 1, 20, evenly),
	(data) => {
		BenchStat.resolve(data);
		readRelations();
	},
).toFixed(3);

console.log(`${BenchStat.all.length} records at the end`);
console.table(
	Object.entries(rows).map(([what, time]) => ({ what, ms: Number(time) })),
);
