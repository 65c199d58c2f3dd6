/*
 * Draws the pick list and the small elements with Lit. `mount` puts a `LitList` into the page and
 * returns a function that hands it a state and gives back the promise of its update. `addChildren`
 * renders many `LitSmall` elements in one go, and each then draws itself.
 */
import { css, html, LitElement, render } from "lit";
import { repeat } from "lit/directives/repeat.js";
import {
	type Contestant,
	listStyle,
	type SmallElement,
	type State,
	smallStyle,
} from "./contestant";

const noop = () => {};

class LitList extends LitElement {
	state: State = { rows: [], marked: undefined };

	override render() {
		const { rows, marked } = this.state;
		return html`<style>${listStyle}</style><table>
				<tbody>
					${repeat(
						rows,
						(row) => row.id,
						(row) =>
							html`<tr class=${row.id === marked ? "marked" : ""}>
								<td>${row.id}</td>
								<td><a @click=${noop}>${row.name}</a></td>
								<td>${row.team}</td>
								<td>${row.price} ${row.points}</td>
								<td><button @click=${noop}>+</button></td>
							</tr>`,
					)}
				</tbody>
			</table>`;
	}
}
customElements.define("lit-list", LitList);

class LitSmall extends LitElement {
	static override properties = {
		label: { type: String, reflect: true },
		points: { type: Number, reflect: true },
	};
	/**
	 * `css` is called as a plain function with one string and no values, since `smallStyle` is
	 * shared text.
	 */
	static override styles = css([smallStyle] as unknown as TemplateStringsArray);
	/**
	 * `declare` emits no field; an own field would hide the accessors that Lit makes from
	 * `properties`, and a new label would draw nothing.
	 */
	declare label: string | undefined;
	declare points: number | undefined;

	override render() {
		return html`<b @click=${noop}>${this.label}</b><span>${this.points}</span>`;
	}
}
customElements.define("lit-small", LitSmall);

export const lit: Contestant = {
	name: "Lit",
	mount(parent) {
		const list = new LitList();
		parent.append(list);
		return (state) => {
			list.state = state;
			// `state` is no reactive property, so without this call a new state would not be
			// drawn.
			list.requestUpdate();
			return list.updateComplete;
		};
	},
	addChildren(parent, count) {
		const items = [...Array(count).keys()];
		render(
			items.map(
				(index) =>
					html`<lit-small label=${`Player ${index}`} points=${index}></lit-small>`,
			),
			parent,
		);
		return [...parent.querySelectorAll<SmallElement>("lit-small")];
	},
};
