/**
 * One of the browser's two storages. What the browser doesn't take, because it keeps no site data or
 * has no room left, is kept for as long as the page lives.
 */
class Store {
	readonly #name: "localStorage" | "sessionStorage";
	readonly #untaken = new Map<string, string>();

	constructor(name: "localStorage" | "sessionStorage") {
		this.#name = name;
	}

	/** A browser that keeps no site data refuses even to name its storage. */
	get #browser(): Storage | undefined {
		try {
			return globalThis[this.#name] ?? undefined;
		} catch {
			return undefined;
		}
	}

	getItem(key: string): string | null {
		return this.#browser?.getItem(key) ?? this.#untaken.get(key) ?? null;
	}

	setItem(key: string, value: string): void {
		this.#untaken.delete(key);
		try {
			this.#browser?.setItem(key, value);
		} catch {
			// Without room for the new value the old one would come back.
			this.#browser?.removeItem(key);
		}
		if (!this.outlastsPage(key)) this.#untaken.set(key, value);
	}

	removeItem(key: string): void {
		this.#untaken.delete(key);
		this.#browser?.removeItem(key);
	}

	/** Forgets everything, or all but the value of one key. */
	clear({ except }: { except?: string } = {}): void {
		const kept = except && this.getItem(except);
		this.#untaken.clear();
		this.#browser?.clear();
		if (except && kept) this.setItem(except, kept);
	}

	/** Whether the browser itself holds a value, so that it is still there after a reload. */
	outlastsPage(key: string): boolean {
		return typeof this.#browser?.getItem(key) === "string";
	}
}

/** What all tabs of the site share, and keep. */
export const localStore = new Store("localStorage");

/** What belongs to one tab, until it is closed. */
export const tabStore = new Store("sessionStorage");
