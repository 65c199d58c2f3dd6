import { localStore } from "./storage";

/** Long enough to find one's way back to something, short enough that nobody means it anew. */
const LASTS = 60 * 60 * 1000;

interface Dated<Item> {
	item: Item;
	since: number;
}

/** What all tabs of the site have to know for an hour, also after a reload. */
export class RecentList<Item extends object> {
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

	get items(): readonly Item[] {
		return this.#dated.map(({ item }) => item);
	}

	/** Adds an item, in place of those that the test finds. */
	put(item: Item, replaces: (item: Item) => boolean): void {
		const others = this.#dated.filter((one) => !replaces(one.item));
		this.#keep([...others, { item, since: Date.now() }]);
	}

	remove(isMeant: (item: Item) => boolean): void {
		this.#keep(this.#dated.filter((one) => !isMeant(one.item)));
	}

	#keep(all: readonly Dated<Item>[]) {
		if (all.length) localStore.setItem(this.key, JSON.stringify(all));
		else localStore.removeItem(this.key);
	}
}
