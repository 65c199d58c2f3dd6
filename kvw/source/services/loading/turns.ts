/** Tells a piece of work whether its result is still wanted. */
export type IsOvertaken = () => boolean;

/**
 * Does one thing after the other. Of what is asked for while something is under way, only the last
 * follows: it is what somebody wants by then.
 */
export class Turns<Wish> {
	readonly #work: (wish: Wish, isOvertaken: IsOvertaken) => Promise<void>;
	#next: { wish: Wish } | undefined;
	#running: Promise<void> | undefined;

	constructor(work: (wish: Wish, isOvertaken: IsOvertaken) => Promise<void>) {
		this.#work = work;
	}

	/** The result settles when nothing is left to do. */
	ask(wish: Wish): Promise<void> {
		this.#next = { wish };
		this.#running ??= this.#run().finally(() => {
			this.#running = undefined;
		});
		return this.#running;
	}

	async #run(): Promise<void> {
		while (this.#next) {
			const { wish } = this.#next;
			this.#next = undefined;
			await this.#work(wish, () => this.#next !== undefined);
		}
	}
}
