/*
 * Draws the list by hand and reuses the elements of the last state. The function from `mount`
 * keeps a map from row id to element and last row: it drops rows that are gone, makes or refills
 * the others, lets `arrange` put them in order and moves the mark last. Rows are compared by
 * identity, so a changed row has to be a new object.
 */
import { type Contestant, listStyle, type Row, type State } from "./contestant";

const template = document.createElement("template");
template.innerHTML =
	"<tr><td></td><td><a></a></td><td></td><td></td><td><button>+</button></td></tr>";

function fill(cells: HTMLCollection, row: Row): void {
	const [id, name, team, numbers] = cells;
	if (id) id.textContent = String(row.id);
	if (name?.firstElementChild) name.firstElementChild.textContent = row.name;
	if (team) team.textContent = row.team;
	if (numbers) numbers.textContent = `${row.price} ${row.points}`;
}

/** Knows that two rows may have changed places; any other order is set afresh. */
function arrange(body: Element, elements: Element[]): void {
	const { children } = body;
	let start = 0;
	let end = elements.length - 1;
	// Skips what already stands right at both ends. After a swap of the rows at 1 and 998, `start`
	// stops at 1 and `end` at 998, and each element found there belongs in the other's place.
	while (start <= end && children[start] === elements[start]) start++;
	while (end > start && children[end] === elements[end]) end--;
	if (start > end) return;
	const [first, last] = [children[start], children[end]];
	if (first && last && first === elements[end] && last === elements[start]) {
		// Taken before `last` moves, as its neighbour is then another; null puts `first` at the
		// end.
		const after = last.nextSibling;
		body.insertBefore(last, first);
		body.insertBefore(first, after);
	} else body.append(...elements);
}

/** Hand-written code that knows which rows changed: what all others are measured by. */
export const plain: Contestant = {
	name: "plain DOM",
	mount(parent) {
		const style = document.createElement("style");
		style.textContent = listStyle;
		const body = document.createElement("tbody");
		const table = document.createElement("table");
		table.append(body);
		parent.append(style, table);
		body.addEventListener("click", () => {});
		const drawn = new Map<number, { element: Element; row: Row }>();
		let marked: Element | undefined;
		const make = (row: Row) => {
			const element = template.content.firstElementChild?.cloneNode(
				true,
			) as Element;
			fill(element.children, row);
			drawn.set(row.id, { element, row });
			return element;
		};
		return ({ rows, marked: id }: State) => {
			if (rows.length === 0) {
				body.textContent = "";
				drawn.clear();
				return;
			}
			// Removing the gone rows first lets the rest line up: after a single removal `arrange`
			// finds nothing to move.
			const ids = new Set(rows.map((row) => row.id));
			for (const [key, { element }] of drawn) {
				if (ids.has(key)) continue;
				element.remove();
				drawn.delete(key);
			}
			const elements = rows.map((row) => {
				const old = drawn.get(row.id);
				if (!old) return make(row);
				if (old.row !== row) fill(old.element.children, row);
				old.row = row;
				return old.element;
			});
			arrange(body, elements);
			const now = id === undefined ? undefined : drawn.get(id)?.element;
			if (now === marked) return;
			if (marked) marked.className = "";
			if (now) now.className = "marked";
			marked = now;
		};
	},
};
