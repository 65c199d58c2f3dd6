import { onRecordsChanged, tellChanges } from "../model/changes";
import type { ComponentElement } from "./element";

/** The elements in the page that show a record. */
const holders = new Map<object, Set<ComponentElement>>();

/** What each of them holds. */
const held = new WeakMap<ComponentElement, readonly object[]>();
const none: readonly object[] = [];

/** The element that has just been drawn: it shows all that has changed so far. */
let drawn: ComponentElement | undefined;

onRecordsChanged((records) => {
	for (const record of records) {
		for (const element of holders.get(record) ?? [])
			if (element !== drawn) element.render();
	}
});

function change(element: ComponentElement, now: readonly object[]): void {
	const before = held.get(element) ?? none;
	const isSame =
		now.length === before.length &&
		now.every((record, index) => record === before[index]);
	if (isSame) return;
	for (const record of before) {
		const all = holders.get(record);
		all?.delete(element);
		if (all?.size === 0) holders.delete(record);
	}
	for (const record of now) {
		const all = holders.get(record) ?? new Set();
		holders.set(record, all.add(element));
	}
	held.set(element, now);
}

/**
 * Has an element drawn again whenever one of these records changes. Called after each drawing, which
 * may have changed records itself: that is news for the others alone.
 */
export function hold(
	element: ComponentElement,
	records: readonly (object | undefined)[],
): void {
	if (!element.isConnected || (records.length === 0 && !held.has(element)))
		return;
	change(
		element,
		records.filter((record) => record !== undefined),
	);
	drawn = element;
	tellChanges();
	drawn = undefined;
}

/** The element has left the page. */
export function letGo(element: ComponentElement): void {
	change(element, none);
}
