/**
 * The program of auto-fill's worker. It is read as text and runs by itself, so it imports nothing.
 *
 * The choice is random but weighted: first the fewest players of every position, then the other places,
 * both with a bias to those of high priority; then, while that costs too much, cheaper ones for them.
 * Not every run ends in a whole team for the money. Then another one begins.
 */

/**
 * @typedef {object} Player
 * @property {number} id of the real player
 * @property {number} position its index in the tournament's list; -1 for those who can't be chosen
 * @property {number} teamId
 * @property {number} price in tenths, as is the budget
 * @property {number} form the priority; higher is better
 * @property {number} rank the index in `players`
 * @property {number} team the index of the club
 */

/**
 * @typedef {object} Request
 * @property {number[]} existing the players who are kept
 * @property {Record<number, number>} min by position, the fewest players
 * @property {Record<number, number>} max by position, the most players
 * @property {number} total the players of a whole team
 * @property {number} perTeam the most players of a club
 * @property {number} budget for those who are to be chosen
 */

const STRUCT_SIZE = 5;
/** The most rounds of a phase. */
const ROUNDS = 1024;
/** The most runs for one request: so many take a few hundredths of a second. */
const RUNS = 2000;

/** By price, the cheapest first. @type {Player[]} */
let players = [];
/** By priority, the best first. @type {Player[]} */
let playersByForm = [];
/** The same by position. @type {Player[][]} */
let positionsByForm = [];
let teamCount = 0;

/** @param {ArrayBuffer} buffer */
function init(buffer) {
	const numbers = new Int32Array(buffer);
	/** @type {Map<number, number>} */
	const teams = new Map();
	players = [];
	for (let at = 0; at < numbers.length; at += STRUCT_SIZE) {
		const [id = 0, position = -1, teamId = 0, price = 0, form = 0] =
			numbers.subarray(at, at + STRUCT_SIZE);
		const team = teams.get(teamId) ?? teams.size;
		teams.set(teamId, team);
		players.push({ id, position, teamId, price, form, rank: 0, team });
	}
	teamCount = teams.size;
	players.sort((a, b) => a.price - b.price);
	for (const [rank, player] of players.entries()) player.rank = rank;
	playersByForm = [...players].sort((a, b) => b.form - a.form);
	positionsByForm = [];
	for (const player of playersByForm) {
		if (player.position < 0) continue;
		positionsByForm[player.position] ??= [];
		positionsByForm[player.position]?.push(player);
	}
}

/**
 * Any of the list.
 * @param {Player[]} list
 */
const sample = (list) => list[Math.floor(Math.random() * list.length)];

/**
 * One of the list, the first ones more likely than the last.
 * @param {Player[]} list
 */
const sqrtSample = (list) =>
	list[Math.floor((Math.sqrt(list.length) * Math.random()) ** 2)];

/** @param {Player[]} list */
const totalPrice = (list) => list.reduce((sum, { price }) => sum + price, 0);

/** What a request comes to once the kept players are counted. */
class Task {
	/** @param {Request} request */
	constructor({ existing, min, max, total, perTeam, budget }) {
		this.size = total - existing.length;
		this.perTeam = perTeam;
		this.budget = budget;
		this.min = { ...min };
		this.max = { ...max };
		/** By rank, whether somebody is in the team. */
		this.taken = new Uint8Array(players.length);
		this.teams = new Uint16Array(teamCount);
		const ids = new Set(existing);
		for (const player of players) {
			if (!ids.has(player.id)) continue;
			this.taken[player.rank] = 1;
			this.teams[player.team] = (this.teams[player.team] ?? 0) + 1;
			const { position } = player;
			if (position in this.min) this.min[position] = this.least(position) - 1;
			if (position in this.max) this.max[position] = this.most(position) - 1;
		}
		/** Those of the best players first. */
		this.positions = Object.keys(this.min)
			.map(Number)
			.sort((a, b) => bestForm(b) - bestForm(a));
	}

	/** @param {number} position */
	least(position) {
		return this.min[position] || 0;
	}

	/** @param {number} position */
	most(position) {
		return this.max[position] || 0;
	}
}

/** @param {number} position */
const bestForm = (position) => positionsByForm[position]?.[0]?.form ?? 0;

/** One attempt at a team. */
class Run {
	/** @param {Task} task */
	constructor(task) {
		this.task = task;
		/** @type {Player[]} */
		this.chosen = [];
		this.taken = task.taken.slice();
		this.teams = task.teams.slice();
		/** By position, the players chosen. @type {Record<number, number>} */
		this.filled = {};
		for (const position of task.positions) this.filled[position] = 0;
	}

	/** @param {number} position */
	count(position) {
		return this.filled[position] ?? 0;
	}

	/**
	 * @param {Player} player
	 * @param {1 | -1} step
	 */
	tally({ position, rank, team }, step) {
		this.taken[rank] = step > 0 ? 1 : 0;
		this.teams[team] = (this.teams[team] ?? 0) + step;
		this.filled[position] = this.count(position) + step;
	}

	/** @param {Player | undefined} player */
	add(player) {
		if (!player) return;
		this.chosen.push(player);
		this.tally(player, 1);
	}

	/** @param {Player} player */
	isFree({ rank, team }) {
		return !this.taken[rank] && (this.teams[team] ?? 0) < this.task.perTeam;
	}

	/** @param {Player} player */
	hasRoom({ position }) {
		return this.count(position) < this.task.most(position);
	}

	/** The first position that lacks players. */
	get required() {
		const { task } = this;
		for (const position in task.min)
			if (task.least(Number(position)) > this.count(Number(position)))
				return Number(position);
		return undefined;
	}

	fillMinimums() {
		const { task } = this;
		for (const position of task.positions) {
			let list = positionsByForm[position] ?? [];
			for (let left = task.least(position); left > 0; left--) {
				list = list.filter((player) => this.isFree(player));
				this.add(sqrtSample(list));
			}
		}
	}

	fillPlaces() {
		let list = playersByForm;
		for (let round = 0; round < ROUNDS; round++) {
			if (!list.length || this.chosen.length >= this.task.size) return;
			list = list.filter(
				(player) => this.isFree(player) && this.hasRoom(player),
			);
			this.add(sqrtSample(list));
		}
	}

	get isAffordable() {
		return totalPrice(this.chosen) <= this.task.budget;
	}

	/** Exchanges players for cheaper ones until the money is enough. */
	economize() {
		/** @type {Set<Player>} */
		const tried = new Set();
		for (let round = 0; round < ROUNDS && !this.isAffordable; round++) {
			const { chosen } = this;
			const player = sample(chosen.filter((other) => !tried.has(other)));
			if (!player) return;
			tried.add(player);
			const index = chosen.indexOf(player);
			chosen.splice(index, 1);
			this.tally(player, -1);
			this.add(sqrtSample(this.replacements(player)) ?? player);
			// The newcomer takes the place of the one who went.
			const last = chosen.length - 1;
			const [other, newcomer] = [chosen[index], chosen[last]];
			if (other && newcomer) [chosen[index], chosen[last]] = [newcomer, other];
		}
	}

	/**
	 * Those who may come for a player and cost no more, and at the end he himself.
	 * @param {Player} player
	 */
	replacements({ rank }) {
		const { required } = this;
		return players
			.slice(0, rank + 1)
			.filter(
				(other) =>
					this.isFree(other) &&
					this.hasRoom(other) &&
					(required === undefined || other.position === required),
			);
	}

	get isWhole() {
		const { chosen, required, task } = this;
		return (
			chosen.length === task.size &&
			required === undefined &&
			task.positions.every(
				(position) => this.count(position) <= Math.max(0, task.most(position)),
			)
		);
	}
}

/**
 * The first team that is whole and can be paid. Without one, the largest that can be paid; without
 * that, the first.
 * @param {Request} request
 */
function autocomplete(request) {
	const task = new Task(request);
	/** @type {Run | undefined} */
	let best;
	for (let runs = 0; runs < RUNS; runs++) {
		const run = new Run(task);
		run.fillMinimums();
		run.fillPlaces();
		run.economize();
		if (!run.chosen.length) throw new Error("cannot_budget_lower");
		best ??= run;
		if (!run.isAffordable) continue;
		const isLarger = run.chosen.length > best.chosen.length;
		if (run.isWhole || isLarger || !best.isAffordable) best = run;
		if (run.isWhole) break;
	}
	if (!best?.isAffordable) console.log("Cannot budget any lower");
	return best?.chosen.map(({ id }) => id);
}

addEventListener("message", ({ data }) => {
	let value;
	if (data instanceof ArrayBuffer) init(data);
	else if (data.action === "autocomplete") value = autocomplete(data);
	postMessage({ _workerPostId: data._workerPostId, value });
});
