import type { ComponentElement } from "./component/element";
import { nextFrame } from "./next-frame";

/** Attribute name to its old and new text, as the `changed` hook receives it. */
export type Changes = Map<string, [before: string | null, now: string | null]>;

type Callback = () => void;

/** What one animation frame has done so far: each element has one turn at either step. */
interface Frame {
	hooked: Set<ComponentElement>;
	drawn: Set<ComponentElement>;
}

const batch = new Set<ComponentElement>();
const changes = new Map<ComponentElement, Changes>();
let callbacks: [element: ComponentElement, done: Callback][] = [];
let isRequested = false;

/** The element whose `changed` hook runs: what it sets on itself calls no further hook. */
let settling: ComponentElement | undefined;

/** The element whose template runs, and those that asked in it for another render. */
let drawing: ComponentElement | undefined;
const drawnAgain = new WeakSet<ComponentElement>();

function request(): void {
	if (isRequested) return;
	isRequested = true;
	nextFrame(run);
}

/** Queues an element for the next drawing of the page; the callback runs when it is done. */
export function queueRender(element: ComponentElement, done?: Callback): void {
	if (done) callbacks.push([element, done]);
	if (element === drawing) {
		// A template that always asks for its own render would otherwise draw in every frame.
		if (drawnAgain.has(element)) return;
		drawnAgain.add(element);
	}
	batch.add(element);
	request();
}

/** Remembers the change of an observed attribute until the next frame calls the hooks. */
export function queueChange(
	element: ComponentElement,
	name: string,
	before: string | null,
	now: string | null,
): void {
	if (element === settling) return;
	let own = changes.get(element);
	if (!own) {
		own = new Map();
		changes.set(element, own);
	}
	own.set(name, [before, now]);
	request();
}

/** An error in one element must not keep the others from their turn. */
export function attempt(element: ComponentElement, step: Callback): void {
	try {
		step();
	} catch (error) {
		console.error(`${element.localName}:`, error);
	}
}

function callHooks(element: ComponentElement, own: Changes): void {
	// What a hook sets on its element joins this turn where its own turn is still to come.
	for (const [name, [before, now]] of own)
		element.callChangeHook(name, now, before);
	settling = element;
	element.changed?.(own);
}

function runHooks({ hooked }: Frame): boolean {
	let hasRun = false;
	for (const [element, own] of changes) {
		if (hooked.has(element)) continue;
		hooked.add(element);
		hasRun = true;
		attempt(element, () => callHooks(element, own));
		settling = undefined;
		changes.delete(element);
		queueRender(element);
	}
	return hasRun;
}

function runRenders({ drawn }: Frame): boolean {
	let hasRun = false;
	for (const element of batch) {
		if (drawn.has(element)) continue;
		drawn.add(element);
		batch.delete(element);
		hasRun = true;
		attempt(element, () => draw(element));
		drawing = undefined;
	}
	return hasRun;
}

function draw(element: ComponentElement): void {
	const isAgain = drawnAgain.has(element);
	drawing = element;
	const content = element.callTemplate();
	drawing = undefined;
	if (isAgain) drawnAgain.delete(element);
	if (content) element.draw(content);
}

function runCallbacks(): void {
	const due = callbacks.filter(([element]) => !batch.has(element));
	callbacks = callbacks.filter(([element]) => batch.has(element));
	// Children were queued after their parents, and are attached before them.
	for (const [element, done] of due.reverse()) attempt(element, done);
}

function run(): void {
	isRequested = false;
	const frame: Frame = { hooked: new Set(), drawn: new Set() };
	let isBusy = true;
	while (isBusy) {
		const hasHooked = runHooks(frame);
		isBusy = runRenders(frame) || hasHooked;
	}
	runCallbacks();
	if (batch.size > 0 || changes.size > 0) request();
}
