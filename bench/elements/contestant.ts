/** One row of the pick list that every contestant draws. */
export interface Row {
	id: number;
	name: string;
	team: string;
	price: number;
	points: number;
}

export interface State {
	rows: Row[];
	marked: number | undefined;
}

/** A way of drawing the pick list; `draw` has to be done when it returns or resolves. */
export interface Contestant {
	name: string;
	/** Makes an empty list in the page. */
	mount(parent: HTMLElement): (state: State) => unknown;
	/** Adds this many small child elements at once, each with a shadow root, and gives them. */
	addChildren?(parent: HTMLElement, count: number): ArrayLike<SmallElement>;
}

export interface SmallElement extends HTMLElement {
	label: string | undefined;
	points: number | undefined;
	/** For elements that draw by themselves, without waiting for a frame. */
	updateComplete?: Promise<unknown>;
}

export const listStyle = "td { padding: 2px } .marked { font-weight: 600 }";

export const smallStyle =
	":host { display: inline-flex; gap: 4px } b { font-weight: 600 } span { color: #345 }";
