import type { Contestant, Row, SmallElement, State } from "./contestant";
import { lit } from "./lit";
import { ours } from "./ours";
import { plain } from "./plain";

const ROWS = 1000;
const CHILDREN = 1000;
const ROUNDS = 15;
const contestants: Contestant[] = [plain, lit, ours];

/** Frames run when the measurement says so: waiting for the screen is no work. */
let frames: FrameRequestCallback[] = [];
window.requestAnimationFrame = (callback) => frames.push(callback);
function runFrames(): void {
	while (frames.length > 0) {
		const due = frames;
		frames = [];
		for (const callback of due) callback(performance.now());
	}
}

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

async function time(work: () => unknown): Promise<number> {
	await new Promise((resolve) => setTimeout(resolve));
	const start = performance.now();
	const done = work();
	runFrames();
	await done;
	runFrames();
	document.body.getBoundingClientRect();
	return performance.now() - start;
}

type Times = Record<string, Record<string, number[]>>;

async function measure(contestant: Contestant, times: Times): Promise<void> {
	const note = (step: string, value: number) => {
		times[step] ??= {};
		const own = times[step];
		own[contestant.name] = [...(own[contestant.name] ?? []), value];
	};
	const parent = document.createElement("div");
	document.body.append(parent);
	const draw = contestant.mount(parent);
	runFrames();
	let state: State = { rows: [], marked: undefined };
	for (const [name, step] of Object.entries(steps)) {
		state = step(state);
		note(name, await time(() => draw(state)));
	}
	parent.textContent = "";
	const { addChildren } = contestant;
	if (addChildren) {
		let children: ArrayLike<SmallElement> = [];
		const add = () => {
			children = addChildren(parent, CHILDREN);
			return children[CHILDREN - 1]?.updateComplete;
		};
		note("1,000 child elements", await time(add));
		const ten = Array.from(children).slice(0, 10);
		const change = () => {
			for (const child of ten) child.label = "changed";
			return ten.at(-1)?.updateComplete;
		};
		note("change ten of them", await time(change));
	}
	parent.remove();
}

async function run(): Promise<Times> {
	await measureAll({});
	const times: Times = {};
	for (let round = 0; round < ROUNDS; round++) await measureAll(times);
	return times;
}

async function measureAll(times: Times): Promise<void> {
	for (const contestant of contestants) await measure(contestant, times);
}

Object.assign(window, { run });
