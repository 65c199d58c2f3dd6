/*
 * Draws the same pick list and small elements with the components of `kvw`. `List` gets its state
 * from `mount`, which asks for a drawing each time, while `Children` makes its elements from
 * `count` when the host itself is drawn. So `addChildren` returns before its elements exist, and
 * its caller may pick them out only after the frames have run.
 */
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../kvw/source/lib/component";
import { $ } from "../../kvw/source/lib/template";
import {
	type Contestant,
	listStyle,
	type SmallElement,
	type State,
	smallStyle,
} from "./contestant";

const noop = () => {};

@Component("bench")
@Template<List>(({ state: { rows, marked } }) => [
	$("style", {}, [listStyle]),
	$("table", {}, [
		$(
			"tbody",
			{},
			rows.map((row) =>
				$("tr", { key: row.id, class: { marked: row.id === marked } }, [
					$("td", {}, [row.id]),
					$("td", {}, [$("a", { "(click)": noop }, [row.name])]),
					$("td", {}, [row.team]),
					$("td", {}, [`${row.price} ${row.points}`]),
					$("td", {}, [$("button", { "(click)": noop }, ["+"])]),
				]),
			),
		),
	]),
])
class List extends ComponentElement {
	state: State = { rows: [], marked: undefined };
}

@Component("bench")
@Template<Small>((small) => [
	$("style", {}, [smallStyle]),
	$("b", { "(click)": noop }, [small.label]),
	$("span", {}, [small.points]),
])
@Attribute("label", String)
@Attribute("points", Number)
class Small extends ComponentElement {
	declare label: string | undefined;
	declare points: number | undefined;
}

@Component("bench")
@Template<Children>(({ count }) =>
	[...Array(count).keys()].map((index) =>
		$("bench-small", { label: `Player ${index}`, points: index }),
	),
)
class Children extends ComponentElement {
	count = 0;
}

declare global {
	interface HTMLElementTagNameMap {
		"bench-small": Small;
	}
}

export const ours: Contestant = {
	name: "ours",
	mount(parent) {
		const list = factory(List)();
		parent.append(list);
		return (state) => {
			list.state = state;
			// Turns the callback of `render` into a promise, which `run` in the page awaits after
			// it has run the frames.
			return new Promise<void>((resolve) => list.render(resolve));
		};
	},
	addChildren(parent, count) {
		const host = factory(Children)();
		// Set before the host enters the page, so its first drawing sees the full count and not 0.
		host.count = count;
		parent.append(host);
		// The host draws in the next frame, so the list fills while the time is taken.
		return host.shadowRoot?.children as unknown as ArrayLike<SmallElement>;
	},
};
