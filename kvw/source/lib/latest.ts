/** Tells the latest answer of a task from those that it has overtaken. */
export class Latest {
	/** How often each task was started: equal requests share one promise, so only that tells them apart. */
	readonly #turns = new Map<string, number>();

	/**
	 * The result of a load, or nothing when the same task was started again meanwhile: its answer or
	 * failure is of no interest any more. Without a load, whatever is on its way counts as overtaken.
	 */
	async take<T>(task: string, load?: Promise<T>): Promise<T | undefined> {
		const turn = (this.#turns.get(task) ?? 0) + 1;
		this.#turns.set(task, turn);
		const isLatest = () => this.#turns.get(task) === turn;
		try {
			const result = await load;
			return isLatest() ? result : undefined;
		} catch (error) {
			if (isLatest()) throw error;
			return undefined;
		}
	}
}
