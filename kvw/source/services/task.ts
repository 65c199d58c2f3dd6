import type { ComponentElement } from "../lib/component/element";
import { holdArea } from "../lib/component/merge-loaded";
import { Latest } from "../lib/latest";
import { $, type Child } from "../lib/template";
import { loadFailure } from "./load-failure";
import { StrayAnswer } from "./request";
import type { Translate } from "./translation";

/** How a load stands; "late" means that people should be told of it. */
export type LoadState = "loading" | "late" | "loaded" | "failed";

/** An answer with all that was asked for. */
export type Complete<Answer, Name extends keyof Answer> = Answer & {
	[N in Name]-?: NonNullable<Answer[N]>;
};

/**
 * An answer with the records, or lists of them, that were asked for. One without them fails: it doesn't
 * even say that there are none.
 */
export function complete<Answer extends object, Name extends keyof Answer>(
	answer: Answer,
	...names: readonly Name[]
): Complete<Answer, Name> {
	for (const name of names) {
		const value = answer[name];
		if (typeof value !== "object" || value === null)
			throw new StrayAnswer(`No ${String(name)}`);
	}
	return answer as Complete<Answer, Name>;
}

/** What a screen says of a load after so many milliseconds. */
const PATIENCE = 300;

/**
 * Something that an element loads: how it stands, what has come, why it failed, and the way to try
 * again. It draws the element whenever that changes.
 *
 *     readonly slips = new Task(this, () => BetSlip.load({ page: this.page }), "betSlips");
 *
 *     override attached() {
 *         loadAfresh(this, () => this.slips.run());
 *     }
 *
 * In the template:
 *
 *     show(slips, ({ betSlips }) => betSlips.map(row), skeleton)
 *
 * The names are those of the records that an answer has to hold: an empty answer is a failure, not
 * an empty list. An answer that a later load has overtaken changes nothing, and a loading area around
 * the element waits for it.
 */
export class Task<
	Answer extends object,
	Name extends keyof Answer = never,
	Wish extends unknown[] = [],
> {
	state: LoadState = "loading";
	/** The latest answer. It stays while a newer one is on its way. */
	answer: Complete<Answer, Name> | undefined;
	failure: unknown;

	readonly #latest = new Latest();
	readonly #names: readonly Name[];
	#wish?: Wish;
	#patience?: ReturnType<typeof setTimeout>;

	constructor(
		readonly element: ComponentElement & { t: Translate },
		readonly load: (...wish: Wish) => Promise<Answer>,
		...names: Name[]
	) {
		this.#names = names;
	}

	/** Loads, and gives the answer unless it has failed or was overtaken. */
	async run(...wish: Wish): Promise<Complete<Answer, Name> | undefined> {
		this.#wish = wish;
		const answer = this.load(...wish).then((it) =>
			complete(it, ...this.#names),
		);
		holdArea(this.element, answer);
		this.#turn("loading");
		this.#patience = setTimeout(() => this.#turn("late"), PATIENCE);
		try {
			const latest = await this.#latest.take("load", answer);
			if (!latest) return undefined;
			this.answer = latest;
			this.failure = undefined;
			this.#turn("loaded");
			return latest;
		} catch (error) {
			console.warn(`${this.element.localName}:`, error);
			this.failure = error;
			this.#turn("failed");
			return undefined;
		}
	}

	/** Loads the same once more. */
	again(): Promise<unknown> {
		return this.run(...(this.#wish ?? ([] as unknown as Wish)));
	}

	/** Forgets what has come and drops what is on its way: it was about something else. */
	clear(): void {
		this.#latest.take("load");
		this.answer = undefined;
		this.failure = undefined;
		this.#turn("loading");
	}

	#turn(state: LoadState) {
		clearTimeout(this.#patience);
		this.state = state;
		this.element.render();
	}
}

/**
 * Draws what a task has brought, or says that it failed, with the way to try again. Until the first
 * answer, `waiting` stands there.
 */
export function show<Answer extends object, Name extends keyof Answer>(
	task: Task<Answer, Name, never>,
	content: (answer: Complete<Answer, Name>) => Child,
	waiting?: () => Child,
): Child {
	if (task.state === "failed")
		return loadFailure(task.element, () => task.again());
	if (task.answer) return content(task.answer);
	return waiting?.() ?? $("div", { "aria-busy": "true" });
}
