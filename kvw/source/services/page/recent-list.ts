import { localStore } from "./storage";

/** Long enough to find one's way back to something, short enough that nobody means it anew. */
const LASTS = 60 * 60 * 1000;

interface Dated<Item> {
	item: Item;
	since: number;
}

/**
 * What all tabs of the site have to know for an hour, also after a reload. What a page has put there
 * itself holds for that page until it removes it, whatever the other tabs have learnt meanwhile.
 */
export class RecentList<Item extends object> {
	#own: readonly Item[] = [];

	/** @param key where the browser keeps it */
	constructor(readonly key: string) {}

	get #dated(): Dated<Item>[] {
		try {
			const all: Dated<Item>[] = JSON.parse(
				localStore.getItem(this.key) ?? "[]",
			);
			return all.filter(({ since }) => Math.abs(Date.now() - since) < LASTS);
		} catch {
			return [];
		}
	}

	/** What every tab knows. */
	get shared(): readonly Item[] {
		return this.#dated.map(({ item }) => item);
	}

	/** What this page has to heed. Its own items come first. */
	get items(): readonly Item[] {
		return [...this.#own, ...this.shared];
	}

	/** Adds an item, in place of those that the test finds. */
	put(item: Item, replaces: (item: Item) => boolean): void {
		this.#own = [...this.#own.filter((one) => !replaces(one)), item];
		const others = this.#dated.filter((one) => !replaces(one.item));
		this.#keep([...others, { item, since: Date.now() }]);
	}

	remove(isMeant: (item: Item) => boolean): void {
		this.#own = this.#own.filter((one) => !isMeant(one));
		this.#keep(this.#dated.filter((one) => !isMeant(one.item)));
	}

	#keep(all: readonly Dated<Item>[]) {
		if (all.length) localStore.setItem(this.key, JSON.stringify(all));
		else localStore.removeItem(this.key);
	}
}
