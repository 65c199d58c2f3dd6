import type { Checkable } from "./checkable";

const steps: Record<string, number> = {
	ArrowLeft: -1,
	ArrowUp: -1,
	ArrowRight: 1,
	ArrowDown: 1,
};

export const groupOf = (radio: Element): Element | null =>
	radio.closest("[role=radiogroup]");

const radiosOf = (group: Element): Checkable[] =>
	[...group.querySelectorAll<Checkable>("[role=radio]")].filter(
		(radio) => groupOf(radio) === group,
	);

/** The groups in which something has changed since they were settled. */
const unsettled = new Set<Element>();

function settleAll(): void {
	for (const group of unsettled) {
		const radios = radiosOf(group);
		const enabled = radios.filter(({ disabled }) => !disabled);
		const stop = enabled.find(({ checked }) => checked) ?? enabled[0];
		for (const radio of radios) radio.tabIndex = radio === stop ? 0 : -1;
	}
	unsettled.clear();
}

/**
 * Leaves the keyboard one stop in a group: the chosen radio button, or the first. All that change
 * together are settled once.
 */
export function settle(group: Element): void {
	if (unsettled.size === 0) queueMicrotask(settleAll);
	unsettled.add(group);
}

/** Moves the choice of a group with the arrow keys. */
export function moveChoice(radio: Checkable, event: KeyboardEvent): void {
	const step = steps[event.key];
	const group = groupOf(radio);
	if (!step || !group || event.target !== radio) return;
	event.preventDefault();
	const radios = radiosOf(group).filter(({ disabled }) => !disabled);
	const next = radios.at((radios.indexOf(radio) + step) % radios.length);
	next?.focus();
	next?.click();
}
