/*
 * Runs in the browser and lets the measuring side step through a contestant by way of functions on
 * `window`. `start` makes a generator, `prepare` resumes it up to the next step and stores the
 * work it yields, and `run` carries that work out. After `start`, `prepare` and `run` have to take
 * turns until `prepare` gives nothing; on that last call the generator removes its elements.
 * Animation frames are queued here, and `runFrames` works them off.
 */
import type { Contestant, Row, SmallElement, State } from "./contestant";
import { lit } from "./lit";
import { ours } from "./ours";
import { plain } from "./plain";

const ROWS = 1000;
const CHILDREN = 1000;

/** Frames run when the measurement says so: waiting for the screen is no work. */
let frames: FrameRequestCallback[] = [];
window.requestAnimationFrame = (callback) => frames.push(callback);
function runFrames(): void {
	while (frames.length > 0) {
		// The queue is swapped first, so callbacks that ask for another frame land in the next
		// pass; the loop ends once a pass asks for none.
		const due = frames;
		frames = [];
		for (const callback of due) callback(performance.now());
	}
}

/**
 * Since 7919 and 1000 share no factor, all names differ and stand out of order: ids 1, 2 and 3 get
 * Player 0, 919 and 838. That gives `sort` rows to move.
 */
const makeRows = (): Row[] =>
	[...Array(ROWS).keys()].map((id) => ({
		id: id + 1,
		name: `Player ${(id * 7919) % ROWS}`,
		team: `Team ${id % 20}`,
		price: (id % 90) / 10 + 4,
		points: id % 37,
	}));

/** The steps in their order; each gets the state that the one before left. */
const steps: Record<string, (state: State) => State> = {
	create: () => ({ rows: makeRows(), marked: undefined }),
	"change every 10th": ({ rows }) => ({
		rows: rows.map((row, index) =>
			index % 10 ? row : { ...row, points: row.points + 1 },
		),
		marked: undefined,
	}),
	"mark one": ({ rows }) => ({ rows, marked: 500 }),
	"swap two": ({ rows, marked }) => {
		const next = [...rows];
		[next[1], next[998]] = [next[998] as Row, next[1] as Row];
		return { rows: next, marked };
	},
	sort: ({ rows, marked }) => ({
		rows: [...rows].sort((a, b) => a.name.localeCompare(b.name)),
		marked,
	}),
	"remove one": ({ rows, marked }) => ({
		rows: rows.filter((_, index) => index !== 400),
		marked,
	}),
	clear: () => ({ rows: [], marked: undefined }),
};

type Work = () => unknown;

/** All steps of a contestant; what a step needs is prepared before its time is taken. */
function* workOf(contestant: Contestant): Generator<[name: string, Work]> {
	const parent = document.createElement("div");
	document.body.append(parent);
	const draw = contestant.mount(parent);
	runFrames();
	let state: State = { rows: [], marked: undefined };
	for (const [name, step] of Object.entries(steps)) {
		state = step(state);
		yield [name, () => draw(state)];
	}
	parent.textContent = "";
	const { addChildren } = contestant;
	if (addChildren) {
		let children: ArrayLike<SmallElement> = [];
		yield [
			"1,000 child elements",
			() => {
				children = addChildren(parent, CHILDREN);
				return children[CHILDREN - 1]?.updateComplete;
			},
		];
		// Reached when `prepare` resumes the generator, after the work above has run, so children
		// drawn in a frame are there to be copied.
		const ten = Array.from(children).slice(0, 10);
		yield [
			"change ten of them",
			() => {
				for (const child of ten) child.label = "changed";
				return ten.at(-1)?.updateComplete;
			},
		];
	}
	parent.remove();
}

const contestants: Contestant[] = [plain, lit, ours];
let running: Generator<[name: string, Work]>;
let work: Work = () => {};

Object.assign(window, {
	contestants: contestants.map(({ name }) => name),
	start(index: number) {
		running = workOf(contestants[index] as Contestant);
	},
	/** Prepares the next step and gives its name; nothing when there is none. */
	prepare(): string | undefined {
		const { value, done } = running.next();
		if (done) return undefined;
		work = value[1];
		return value[0];
	},
	async run() {
		const done = work();
		// Has to come before the await: work that resolves from a queued frame would otherwise
		// never finish.
		runFrames();
		await done;
		runFrames();
		// Reading a box forces style and layout, so their cost falls within the run.
		document.body.getBoundingClientRect();
	},
});
