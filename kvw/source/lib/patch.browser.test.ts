/*
 * Draws trees of virtual nodes into real elements and compares the resulting markup, element
 * identity and property effects. Most tests go through `screen`, which patches one element from
 * the last tree to the next, as repeated renders do. The random tests take a drawing into an empty
 * element as the truth, so they need no expected markup of their own. They cover both ways to
 * update: patching a drawn tree and adopting a copied pattern.
 */
import { describe, expect, test, vi } from "vitest";
import { adoptContent, patchContent } from "./patch";
import { contentPattern } from "./pattern";
import { $, type Child } from "./template";
import { setChildren, VNode } from "./vnode";

const rootOf = (content: readonly Child[]) => {
	const root = new VNode("#root", undefined, {}, "");
	setChildren(root, content);
	return root;
};

const nothing = rootOf([]);

/** Draws one content after another into one element, as the renders of a component do. */
function screen() {
	const element = document.createElement("div");
	let drawn = nothing;
	return {
		element,
		show(...content: Child[]) {
			const next = rootOf(content);
			patchContent(element, drawn, next);
			// The next patch finds its elements through the nodes of this tree, so it has to be
			// the one drawn last.
			drawn = next;
			return element.innerHTML;
		},
	};
}

const drawAfresh = (content: readonly Child[]) => screen().show(...content);

/** A small generator, so that a failing run can be repeated. */
function randomFrom(seed: number) {
	let state = seed;
	return (limit: number) => {
		// The product stays below 2^53, so it is exact. Seed 1 gives the state 16807, and
		// `random(3)` then returns 16807 % 3 = 1. A seed of 0 would stay 0 for ever.
		state = (state * 16807) % 2147483647;
		return state % limit;
	};
}

/**
 * Makes all random choices up front and returns a function that builds new nodes from them. Two
 * calls therefore give equal trees that share no nodes, one to patch with and one to draw afresh.
 */
function randomContent(random: (limit: number) => number): () => Child[] {
	const keys = [...Array(8).keys()]
		.filter(() => random(3) > 0)
		.sort(() => random(2) - 0.5);
	const texts = keys.map(() => random(5));
	const flags = [random(2), random(2), random(3)];
	return () => [
		flags[0] ? $("b", { title: "first" }, ["always"]) : null,
		keys.map((key, index) =>
			$(key % 4 ? "p" : "i", { key, class: { odd: key % 2 } }, [
				texts[index] as number,
				flags[1] ? $("u", {}, [key]) : undefined,
			]),
		),
		flags[2] === 1
			? "text"
			: $("b", {}, [flags[2] ? $("i") : { "[innerHTML]": "<u>x</u>" }]),
		...texts.map((text) => $("s", {}, [text])),
	];
}

describe("comparing trees", () => {
	test("whatever was drawn before, the result is that of a fresh drawing", () => {
		for (let seed = 1; seed <= 300; seed++) {
			const random = randomFrom(seed);
			const { show } = screen();
			// Each round patches what the round before left, so a mistake in the kept nodes can
			// also show up later.
			for (let round = 0; round < 6; round++) {
				const content = randomContent(random);
				expect(show(...content()), `seed ${seed}`).toBe(drawAfresh(content()));
			}
		}
	});

	test("a copy of any drawing turns into any other", () => {
		for (let seed = 1; seed <= 300; seed++) {
			const random = randomFrom(seed);
			const pattern = contentPattern(rootOf(randomContent(random)()));
			const content = randomContent(random);
			const element = document.createElement("div");
			element.append(document.importNode(pattern.dom, true));
			// `pattern.node` has to describe exactly what the copy holds, since only differences
			// from it are written.
			adoptContent(element, pattern.node, rootOf(content()));
			expect(element.innerHTML, `seed ${seed}`).toBe(drawAfresh(content()));
		}
	});

	test("nodes with a key keep their elements, wherever they move", () => {
		const { element, show } = screen();
		const rows = (...keys: number[]) =>
			show(keys.map((key) => $("p", { key }, [key])));
		rows(1, 2, 3, 4, 5);
		const before = new Map([...element.children].map((p) => [p.innerHTML, p]));
		// The ends settle 1 and 5 by moving them, then 2 and 4 match in place; 9 is made and 3
		// removed. Having no earlier element, 9 is compared with itself below.
		rows(5, 2, 9, 4, 1);
		for (const p of element.children)
			expect(before.get(p.innerHTML) ?? p).toBe(p);
	});

	test("what is left out above a field doesn't cost the field", () => {
		const { element, show } = screen();
		// A hint that is `false` still counts as a place. Both drawings thus have equally many,
		// and the hint's `div` isn't taken for the field's, which has the same tag.
		const form = (hint: boolean) =>
			show(hint && $("div", {}, ["hint"]), $("div", {}, [$("input")]));
		form(false);
		const field = element.querySelector("input");
		form(true);
		expect(element.querySelector("input")).toBe(field);
	});

	test("an element that moved itself away stays there, and is still drawn", () => {
		const { element, show } = screen();
		const draw = (text: string, ...more: string[]) =>
			show(
				$("i", { key: "layer" }, [text]),
				...more.map((key) => $("p", { key })),
			);
		draw("one", "a", "b");
		const layer = element.querySelector("i") as HTMLElement;
		// The comment keeps the number of child nodes equal to the number of drawn nodes. In the
		// last `show()`, only the check of each node's parent tells that the layer is elsewhere
		// and must be removed by itself.
		layer.replaceWith(document.createComment("layer"));
		document.body.append(layer);
		draw("two", "c", "b", "a");
		expect(layer.textContent).toBe("two");
		expect(layer.parentElement).toBe(document.body);
		show();
		expect(layer.isConnected).toBe(false);
	});

	test("a node made once may stand in several places", () => {
		// A node holds one element, so a node that already has one is copied before it is drawn in
		// another place.
		const shared = $("b", {}, [$("i", {}, ["shared"])]);
		const [first, second] = [screen(), screen()];
		for (const { show } of [first, second, first, second])
			expect(show(shared, $("p", {}, [shared]))).toBe(
				"<b><i>shared</i></b><p><b><i>shared</i></b></p>",
			);
	});

	test("so may a list of nodes, each with its own elements", () => {
		const list = [$("b", {}, ["one"]), $("i", {}, ["two"])];
		const { element, show } = screen();
		const both = "<b>one</b><i>two</i>";
		for (const _ of [1, 2])
			expect(show($("p", {}, list), $("p", {}, list))).toBe(
				`<p>${both}</p><p>${both}</p>`,
			);
		// Patching writes into the arrays of children. If both parents held the same array,
		// emptying the first could take out the elements of the second.
		expect(show($("p", {}, []), $("p", {}, list))).toBe(
			`<p></p><p>${both}</p>`,
		);
		expect(element.querySelectorAll("b")).toHaveLength(1);
	});
});

describe("properties", () => {
	test("each form of a name has its effect, and its end", () => {
		const { element, show } = screen();
		const hook = vi.fn();
		const click = vi.fn();
		const first = { hook };
		show(
			$("input", {
				class: ["a", { b: true, c: false }],
				style: { color: "red", "--gap": 2 },
				"[value]": "typed",
				"[disabled]": false,
				"(click)": click,
				"*first": first,
				name: "field",
				required: true,
				checked: false,
				"aria-label": 5,
			}),
		);
		const field = element.firstElementChild as HTMLInputElement;
		expect(element.innerHTML).toBe(
			'<input class="a b" name="field" required="" aria-label="5" style="color: red; --gap: 2;">',
		);
		expect(field.value).toBe("typed");
		field.click();
		field.classList.add("own");
		// The same function in a new object: hooks are compared by object, so it runs again and is
		// given the first one.
		const second = { hook };
		show($("input", { "*first": second, style: { "--gap": 3 } }));
		field.click();
		expect(click).toHaveBeenCalledOnce();
		expect(hook.mock.calls).toEqual([
			[field, "first", undefined],
			[field, "first", first],
		]);
		expect(element.innerHTML).toBe('<input class="own" style="--gap: 3;">');
		// A DOM property that is no longer named gets the empty value of its former type, here ""
		// for a string.
		expect(field.value).toBe("");
	});

	test("an equal value doesn't undo what the element changed itself", () => {
		const { element, show } = screen();
		show($("input", { "[value]": "cricket" }));
		const field = element.firstElementChild as HTMLInputElement;
		field.value = "football";
		// Values are compared with those of the previous node, not with the element, so nothing is
		// written here.
		show($("input", { "[value]": "cricket" }));
		expect(field.value).toBe("football");
	});

	test("markup is cleaned, texts are never markup", () => {
		const hostile = '<b>x</b><img src="x" onerror="alert(1)">';
		const { element, show } = screen();
		// The same string goes in once as text and once through `clean`, which drops the `onerror`
		// attribute.
		show($("p", {}, [hostile]), $("p", {}, [{ "[innerHTML]": hostile }]));
		const [text, markup] = element.children;
		expect(text?.textContent).toBe(hostile);
		expect(markup?.innerHTML).toBe('<b>x</b><img src="x">');
	});

	test("drawings inside an svg are svg elements", () => {
		const { element, show } = screen();
		const dots = (count: number) =>
			show(
				$("svg", { viewBox: "0 0 9 9" }, [
					[...Array(count).keys()].map((x) =>
						$("g", {}, [$("circle", { r: x })]),
					),
				]),
			);
		dots(1);
		// The first group is kept and six are new: three are made one by one, and from the fourth
		// on they are copied from a pattern. Both ways have to use the SVG namespace.
		dots(7);
		for (const circle of element.querySelectorAll("circle"))
			expect(circle).toBeInstanceOf(SVGCircleElement);
		// Without this count, the loop above would also pass with no circles at all.
		expect(element.querySelectorAll("circle")).toHaveLength(7);
	});
});
