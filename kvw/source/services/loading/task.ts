import type { ComponentElement } from "../../lib/component/element";
import { holdArea } from "../../lib/component/merge-loaded";
import { Latest } from "../../lib/latest";
import { $, type Child } from "../../lib/template";
import { signedIn } from "../network/login-token";
import { type Complete, complete, isUnanswered } from "../network/request";
import type { Translate } from "../texts/translation";
import { loadFailure } from "./load-failure";
import { briefly } from "./patience";

/** How a load stands; "late" means that people should be told of it. */
export type LoadState = "loading" | "late" | "loaded" | "failed";

/** What a screen says of a load after so many milliseconds. */
const PATIENCE = 300;

/**
 * Something that an element loads: how it stands, what has come, why it failed, and the way to try
 * again. It draws the element whenever that changes, and a loading area around the element waits for it.
 *
 *     readonly slips = new Task(this, () => BetSlip.load(), "betSlips");
 *
 *     override attached() {
 *         this.slips.run();
 *     }
 *
 * and in the template:
 *
 *     show(slips, ({ betSlips }) => betSlips.map(row))
 *
 * The names are those of the records and lists that the answer has to hold: `{}` is a failure, not an
 * empty list. An answer that a later load has overtaken, or that comes when the element has left the
 * page, changes nothing.
 *
 * - What the load depends on is read in its function, or handed to `run` and on to it.
 * - When the element turns to something else, another match, say, `clear` comes before `run`.
 * - Lists that others change, or with pages, load with `loadAfresh` and `lastingPage` of `lists.ts`.
 * - What live messages change afterwards is a field of the element. `take` fills it with each answer:
 *   `new Task(...).take(({ betSlips }) => { this.betSlips = betSlips; })`.
 * - For what a screen can do without, such as a count, there is `SmallTask`.
 */
export class Task<
	Answer extends object,
	Name extends keyof Answer = never,
	Wish extends unknown[] = [],
> {
	state: LoadState = "loading";
	/** The latest answer. It stays while a newer one is on its way, and when that fails. */
	answer: Complete<Answer, Name> | undefined;
	/** Why the latest load has failed. It stays until the next one has ended, or somebody tries again. */
	failure: object | undefined;
	readonly isSmall: boolean = false;

	readonly #latest = new Latest();
	readonly #names: readonly Name[];
	#wish?: Wish;
	#take?: (answer: Complete<Answer, Name>) => unknown;
	#patience?: ReturnType<typeof setTimeout>;
	/** Who was signed in when it was loaded: the next one sees nothing of it. */
	#reader: unknown;

	constructor(
		readonly element: ComponentElement & { t: Translate },
		readonly load: (...wish: Wish) => Promise<Answer>,
		...names: Name[]
	) {
		this.#names = names;
	}

	/** Calls back with each answer, whoever has asked for it. */
	take(callback: (answer: Complete<Answer, Name>) => unknown): this {
		this.#take = callback;
		return this;
	}

	/** Loads, and gives the answer if it is one and still wanted. It never rejects. */
	async run(...wish: Wish): Promise<Complete<Answer, Name> | undefined> {
		const { element } = this;
		const reader = signedIn()?.id;
		if (reader !== this.#reader) this.answer = undefined;
		this.#reader = reader;
		this.#wish = wish;
		const isPlaced = element.isConnected;
		const answer = this.#ask(wish);
		holdArea(element, this.isSmall ? briefly(answer).catch(() => {}) : answer);
		this.#turn("loading");
		this.#patience = setTimeout(() => this.#turn("late"), PATIENCE);
		const ending = await this.#latest.take(
			"load",
			answer.then(
				(it) => ({ answer: it }),
				(failure: unknown) => ({ failure }),
			),
		);
		if (!ending) return undefined;
		if (isPlaced && !element.isConnected) {
			this.#turn("loading");
			return undefined;
		}
		if ("failure" in ending) {
			console.warn(`${element.localName}:`, ending.failure);
			this.failure = Object(ending.failure);
			// The next visit begins without it.
			if (isPlaced) element.whileAttached(() => this.#forgive());
			this.#turn("failed");
			return undefined;
		}
		this.answer = ending.answer;
		this.#forgive();
		this.#take?.(ending.answer);
		this.#turn("loaded");
		return ending.answer;
	}

	async #ask(wish: Wish): Promise<Complete<Answer, Name>> {
		return complete(await this.load(...wish), ...this.#names);
	}

	/** Loads the same once more. */
	again(): Promise<unknown> {
		this.#forgive();
		return this.run(...(this.#wish ?? ([] as unknown as Wish)));
	}

	/** Forgets what has come and drops what is on its way: it was about something else. */
	clear(): void {
		this.#latest.take("load");
		this.answer = undefined;
		this.#forgive();
		this.#turn("loading");
	}

	#forgive() {
		this.failure = undefined;
	}

	#turn(state: LoadState) {
		clearTimeout(this.#patience);
		this.state = state;
		this.element.render();
	}
}

/**
 * A task for something that the screen can do without. A loading area waits no longer than a second for
 * it, and its failure takes a line.
 */
export class SmallTask<
	Answer extends object,
	Name extends keyof Answer = never,
	Wish extends unknown[] = [],
> extends Task<Answer, Name, Wish> {
	override readonly isSmall = true;
}

/** A task, whatever its load is told. */
type Drawn<Answer extends object, Name extends keyof Answer = never> = Pick<
	Task<Answer, Name>,
	"again" | "answer" | "element" | "failure" | "isSmall"
>;

/**
 * Says that some of the tasks have failed, if so, with the way to try again. `text` is the key of a text
 * that says it better.
 */
export function taskFailure(
	tasks: Drawn<object> | readonly Drawn<object>[],
	text?: string,
): Child {
	const failed = [tasks].flat().filter(({ failure }) => failure);
	const [first] = failed;
	if (!first) return undefined;
	const { element, failure, isSmall } = first;
	const usual = isUnanswered(failure) ? "unanswered" : "unknown";
	const again = () => {
		for (const task of failed) task.again();
	};
	return loadFailure(element, again, text ?? `@failure.${usual}`, { isSmall });
}

/**
 * Draws what a task has brought. Before the first answer, `waiting` stands there; a failure says so,
 * above what was there before.
 */
export function show<Answer extends object, Name extends keyof Answer>(
	task: Drawn<Answer, Name>,
	content: (answer: Complete<Answer, Name>) => Child,
	{ text, waiting }: { text?: string; waiting?: () => Child } = {},
): Child {
	const { answer, failure } = task;
	const drawn = answer && content(answer);
	if (failure) return [taskFailure(task, text), drawn];
	return drawn ?? waiting?.() ?? $("div", { "aria-busy": "true" });
}
