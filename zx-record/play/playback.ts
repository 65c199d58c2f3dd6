import type { Change, Recording } from "../recording";
import { placeContainer } from "./container";
import { Controls } from "./plugins/controls";
import { Cursor } from "./plugins/cursor";
import { Keys } from "./plugins/keys";
import { whenReady } from "./ready";
import { Rebuilt } from "./rebuild";
import { openStage, type Stage, type StageType } from "./stage";

/** The kinds of change that plug-ins can answer. */
const ACTIONS = [
	"attributes",
	"childList",
	"characterData",
	"pointerdown",
	"pointerup",
	"move",
	"keydown",
	"keyup",
] as const satisfies Change["type"][];

type Action = (typeof ACTIONS)[number];

/** Shows what the page alone doesn't: it has a method for each kind of change that it answers. */
export type Plugin = {
	[Kind in Action]?: (
		change: Extract<Change, { type: Kind }>,
		target: Node | undefined,
	) => unknown;
};

export type PluginClass = new (
	player: Playback,
	container: HTMLElement,
) => object;

export interface PlayOptions {
	type?: StageType | undefined;
	/** Where to play, instead of a new page. */
	context?: Stage;
	plugins?: PluginClass[];
}

/** The end is reached only once everything has happened. */
const ALMOST = 0.999;

/** Plays a recording in a page of its own. */
export class Playback {
	plugins = new Map<Action, Plugin[]>();
	stopped = true;
	speed = 1;
	promise?: Promise<number>;
	readonly context: Stage;
	readonly onProgress: ((fraction: number) => void)[] = [];

	#container?: HTMLElement;
	#page?: Rebuilt;
	/** What waits for the page. */
	#waiting: (() => void)[] = [];
	/** The play that counts: a new one ends the one before. */
	#turn = 0;
	/** The next batch, and where and when the way there began. */
	#index = 0;
	#from = 0;
	#since = 0;

	constructor(
		readonly recording: Recording,
		{ context, plugins = [Keys, Cursor, Controls], type }: PlayOptions = {},
	) {
		this.context = context ?? openStage(recording, type);
		const isOpening = !context && type !== "iframe";
		whenReady(this.context, isOpening, () => {
			this.#page = new Rebuilt(this.document);
			this.createPlugins(plugins);
			for (const start of this.#waiting.splice(0)) start();
		});
	}

	get document(): Document {
		return this.context.document as Document;
	}

	get window(): Stage {
		return this.context;
	}

	createPlugins(classes: readonly PluginClass[]) {
		this.#container?.remove();
		const container = placeContainer(this.document);
		this.#container = container;
		const made = classes.map((Made) => new Made(this, container) as Plugin);
		this.plugins = new Map(
			ACTIONS.map((action) => [action, made.filter((it) => action in it)]),
		);
	}

	/** Takes out the children of a node, but for what the plug-ins draw. */
	clear(parent: Node) {
		for (const node of [...parent.childNodes])
			if (node !== this.#container) node.remove();
	}

	#apply(index: number) {
		for (const change of this.recording.changes[index]?.changes ?? []) {
			const target =
				"target" in change ? this.#page?.node(change.target) : undefined;
			const needsTarget = change.type !== "keydown" && change.type !== "keyup";
			if (needsTarget && !target) continue;
			if (target) this.#page?.apply(change, target);
			for (const plugin of this.plugins.get(change.type) ?? [])
				plugin[change.type]?.(change as never, target);
		}
	}

	/** Shows the page as it was after this part of the recording; a play that is under way goes on there. */
	seek(from = 0) {
		const { changes, tree } = this.recording;
		this.#page?.forget((parent) => this.clear(parent));
		this.#page?.build(tree);
		const end = changes.at(-1)?.time ?? 0;
		const found = changes.findIndex(({ time }) => time >= end * from);
		const last = found < 0 ? changes.length : found;
		for (let each = 0; each < last; each++) this.#apply(each);
		const index = Math.max(found, 0);
		this.#index = index;
		this.#from = changes[index - 1]?.time ?? 0;
		this.#since = Date.now();
		return { index, plugins: this.plugins };
	}

	/** Plays from this part of the recording on. The promise tells how far it came. */
	play(from = 0): Promise<number> {
		this.stopped = false;
		this.#turn += 1;
		const turn = this.#turn;
		this.promise = new Promise((resolve) => {
			const start = () => {
				this.seek(from);
				this.#run(turn, resolve);
			};
			if (this.#page) start();
			else this.#waiting.push(start);
		});
		return this.promise;
	}

	#run(turn: number, resolve: (fraction: number) => void) {
		const { changes } = this.recording;
		const end = changes.at(-1)?.time ?? 0;
		const step = () => {
			const time = this.#from + (Date.now() - this.#since) * this.speed;
			const fraction = end ? time / end : 1;
			if (turn !== this.#turn) {
				resolve(fraction);
				return;
			}
			const next = changes[this.#index];
			if (next && time >= next.time) this.#apply(this.#index++);
			const isLeft = this.#index < changes.length;
			// Frames take one batch each: a fast play has some left when its time is over.
			const shown = isLeft ? Math.min(fraction, ALMOST) : fraction;
			for (const callback of this.onProgress) callback(shown);
			if (isLeft && !this.stopped) this.context.requestAnimationFrame(step);
			else resolve(fraction);
		};
		this.context.requestAnimationFrame(step);
	}

	stop(): this {
		this.stopped = true;
		return this;
	}

	progress(callback?: (fraction: number) => void): this {
		if (callback) this.onProgress.push(callback);
		return this;
	}

	/** Whoever awaits a player gets its window. */
	// biome-ignore lint/suspicious/noThenProperty: a player serves as a promise
	then<Result = Stage, Failure = never>(
		fulfilled?: ((context: Stage) => Result | PromiseLike<Result>) | null,
		rejected?: ((reason: unknown) => Failure | PromiseLike<Failure>) | null,
	): Promise<Result | Failure> {
		return Promise.resolve(this.context).then(fulfilled, rejected);
	}

	catch<Failure = never>(
		rejected?: ((reason: unknown) => Failure | PromiseLike<Failure>) | null,
	): Promise<Stage | Failure> {
		return this.then(null, rejected);
	}
}
