/*
 * Exercises the component library in a real browser: small elements defined here are put into the
 * page, drawn, changed and removed, and the tests compare what is then shown, logged or returned.
 * `Sample` records its hook calls in the shared `calls`, which starts empty in each test, while
 * `Host` draws whatever `content` a test gives it. Hooks and renders run in animation frames, so
 * tests wait with `frames` before they look at a drawing. Tags stay registered as long as the page
 * lives, which makes the tests around `test-early` depend on their order.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import pageBus, { emitter } from "../../services/emitter";
import { $, type Child } from "../template";
import {
	Attribute,
	Attributes,
	allElements,
	Component,
	ComponentElement,
	Event as Delegated,
	factory,
	Template,
	Validatable,
	ValidatedElement,
} from ".";

/** What the hooks of the elements under test were called with, in order. */
let calls: unknown[][] = [];

const frame = () =>
	new Promise<void>((resolve) => requestAnimationFrame(() => resolve()));

/**
 * Two by default, because a render that is asked for during one frame may have to wait for the
 * next.
 */
async function frames(count = 2) {
	for (let index = 0; index < count; index++) await frame();
}

/**
 * The `instance` function is what makes an attribute type count as a record class. `toString`
 * matters too: the attribute is written with `String(value)`, so without it the id would be lost
 * as "[object Object]".
 */
const record = {
	instance: (id: string) => ({ id: Number(id), toString: () => id }),
};

/**
 * Covers the kinds of attribute in one element: text, flag, number, list, record, a name in camel
 * case, and `hint`, which is not observed. Its hooks log to `calls`, and some of them write
 * attributes themselves to show that this does no harm.
 */
@Component("test")
@Template<Sample>((sample) => [
	$("style", {}, ["p { margin: 0 }"]),
	$("p", { "(click)": () => calls.push(["click", sample.label]) }, [
		sample.label ?? "",
	]),
	sample.isOpen && $("slot"),
])
@Attribute("label", String)
@Attribute("is-open", Boolean)
@Attribute("count", Number)
@Attribute("showPosition", String)
@Attribute("items", Array)
@Attribute(
	"season",
	record as unknown as {
		new (): { id: number };
		instance(id: string): { id: number };
	},
)
@Attributes("hint")
class Sample extends ComponentElement {
	declare label: string | undefined;
	declare isOpen: boolean;
	declare count: number | undefined;
	declare showPosition: string | undefined;
	declare items: unknown[] | undefined;
	declare season: { id: number } | undefined;
	declare hint: string | undefined;
	declare fires: { valueChanged: { value: number; detail: object } };

	labelChange(now: string | null, before: string | null) {
		calls.push(["label", now, before]);
		// Lets a test make one element fail in the middle of its hooks by setting the label to
		// "fail".
		if (now === "fail") throw new Error("failed hook");
	}
	showPositionChange(now: string | null) {
		calls.push(["showPosition", now]);
	}
	countChange() {
		// Writing `hint` from within a hook asks for another drawing but calls no further hook,
		// since `Attributes` doesn't observe its names.
		this.hint = "counted";
	}
	override changed(changes: Map<string, unknown>) {
		calls.push(["changed", [...changes.keys()]]);
		// Assigns the label its own text. The browser reports such a write as well, so if it
		// counted as a change, this hook would set itself off again and again. The `&&` keeps an
		// undefined label from becoming the text "undefined".
		this.label = this.label && `${this.label}`;
	}
	override attached() {
		// Logging the paragraph's text proves that the first drawing is finished when `attached`
		// runs.
		calls.push(["attached", this.shadowRoot?.querySelector("p")?.textContent]);
	}
	override detached() {
		calls.push(["detached"]);
	}

	/**
	 * Listens for clicks on the paragraph from the element itself, beside the template's own
	 * listener, so one click logs twice. The decorator is imported as `Delegated` to leave the
	 * name `Event` to the browser's class.
	 */
	@Delegated("click", "p")
	clicked(_event: Event, node: Element) {
		calls.push(["delegated", node.localName]);
	}
}
const sample = factory(Sample);

declare global {
	interface HTMLElementTagNameMap {
		"test-sample": Sample;
		"test-host": Host;
		"test-early": Early;
		"test-field": Field;
		"test-tabs": Tabs;
		"test-broken": Broken;
	}
}

/**
 * The template calls `content` anew at each drawing, so a test can replace the function, or change
 * a variable that it reads, and then ask for a render.
 */
@Component("test")
@Template<Host>((host) => host.content())
class Host extends ComponentElement {
	content: () => Child[] = () => [];
}
const host = factory(Host);

/**
 * Without encapsulation there is no shadow root: the style and the paragraph become children of
 * the element itself.
 */
@Component("test", { encapsulation: "none" })
@Template(() => [
	$("style", {}, [".open { margin: 3px }"]),
	$("p", { class: "open" }),
])
class Open extends ComponentElement {}

@Component("test")
@Validatable()
@Attribute("value", String)
class Field extends ValidatedElement {
	declare value: string | undefined;
}

@Component("test")
@Attribute("tab", String)
class Tabs extends ComponentElement {
	declare tab: string | undefined;
	override created() {
		// Sets a default only where no tab was given. The class is added to the list rather than
		// assigned, so that one from outside can stand beside it.
		this.tab ??= "first";
		this.classList.add("own");
	}
}

@Component("test")
@Template(() => ["drawn all the same"])
class Broken extends ComponentElement {
	override created() {
		throw new Error("broken");
	}
}

const text = (element: Element) => element.shadowRoot?.textContent;

beforeEach(() => {
	calls = [];
});
// Emptying the body detaches the elements, which may log once more. That does no harm, as `calls`
// is replaced before the next test.
afterEach(() => document.body.replaceChildren());

describe("attributes", () => {
	// The empty text differs by type: `Number("")` is 0, a flag is true because the attribute is
	// there, and a list is undefined because an empty text is never handed to `JSON.parse`.
	test.each([
		["count", "abc", Number.NaN],
		["count", "", 0],
		["is-open", "false", false],
		["is-open", "", true],
		["items", "[1]", [1]],
		["items", "", undefined],
		["showPosition", "left", "left"],
	] as const)("%s of %j reads %j", (name, value, expected) => {
		const element = sample();
		// On HTML elements the browser lower-cases the name, here and in the property's getter, so
		// "showPosition" is found again although it is stored as "showposition".
		element.setAttribute(name, value);
		const property = name === "is-open" ? "isOpen" : name;
		expect(element[property]).toEqual(expected);
	});

	test("a flag can be set where the page's markup says that it is false", () => {
		const element = sample();
		element.setAttribute("is-open", "false");
		element.isOpen = true;
		expect(element.getAttribute("is-open")).toBe("");
		element.isOpen = false;
		expect(element.hasAttribute("is-open")).toBe(false);
	});

	test("a record is passed on by its id", () => {
		const element = sample({ season: { id: 42, toString: () => "42" } });
		// The record is written as its text "42"; reading the property passes that to `instance`,
		// which makes a new object with the number 42.
		expect(element.getAttribute("season")).toBe("42");
		expect(element.season?.id).toBe(42);
	});

	test("a template may write an attribute as its property", async () => {
		const element = host();
		element.content = () => [
			$("test-sample", { isOpen: true, showPosition: "left" }),
		];
		document.body.append(element);
		await frames();
		const inner = element.shadowRoot?.querySelector("test-sample");
		expect([inner?.isOpen, inner?.showPosition]).toEqual([true, "left"]);
	});

	test("hooks run once a frame, with the last two texts, and in declaration's spelling", async () => {
		const element = sample({ label: "a" });
		document.body.append(element);
		element.label = "before the first render";
		await frames();
		// No `label` hook ran for the two values set so far: what happens before the first render
		// is simply drawn, and `attached` finds the later text.
		expect(calls).toEqual([["attached", "before the first render"]]);
		calls = [];
		element.label = "b";
		element.label = "c";
		element.showPosition = "left";
		// A single frame is enough for the hooks. The two writes to the label become one call with
		// the new text "c" and the one just before it, "b", and `changed` follows once with both
		// names as they were declared.
		await frames(1);
		expect(calls).toEqual([
			["label", "c", "b"],
			["showPosition", "left"],
			["changed", ["label", "showPosition"]],
		]);
		expect(text(element)).toContain("c");
	});

	test("an element that fails keeps no other from its hooks and its render", async () => {
		const error = vi.spyOn(console, "error").mockImplementation(() => {});
		const [first, second] = [sample(), sample()];
		document.body.append(first, second);
		await frames();
		first.label = "fail";
		second.label = "fine";
		await frames();
		expect(text(second)).toContain("fine");
		expect(error.mock.calls[0]?.[0]).toBe("test-sample:");
		error.mockRestore();
	});
});

describe("lifecycle", () => {
	test("attached and detached come in pairs", async () => {
		const element = sample();
		document.body.append(element);
		element.remove();
		await frames();
		// Added and removed within the same task, the element never got its first drawing, so
		// neither hook may run.
		expect(calls).toEqual([]);
		document.body.append(element);
		await frames();
		expect(allElements().get("test-sample")?.has(element)).toBe(true);
		element.remove();
		// There is no waiting here: `detached` has to run during `remove()` itself.
		expect(calls.map(([name]) => name)).toEqual(["attached", "detached"]);
	});

	test("what an element listens to while it is in the page ends when it leaves", async () => {
		const [target, bus, heard] = [new EventTarget(), emitter(), vi.fn()];
		const element = host();
		const error = vi.spyOn(console, "error").mockImplementation(() => {});
		// The first callback throws when the element leaves; the two listeners and the last
		// callback must be ended nevertheless. Being called at each attachment, the hook sets
		// everything up again for the second visit.
		element.attached = () =>
			element
				.whileAttached(() => {
					throw new Error("keeps no other from ending");
				})
				.listen(target, "online offline", heard)
				.listen(bus, "three", heard)
				.whileAttached(() => heard("stopped"));
		const tell = () => {
			for (const name of ["online", "offline"])
				target.dispatchEvent(new Event(name));
			bus.emit("three", 3);
			return heard.mock.calls.splice(0).length;
		};
		for (const _ of ["first visit", "second visit"]) {
			document.body.append(element);
			await frames();
			// Three calls: "online" and "offline", which one text of two names registers, and the
			// message of the bus.
			expect(tell()).toBe(3);
			element.remove();
			expect(heard.mock.calls.splice(0)).toEqual([["stopped"]]);
			expect(tell()).toBe(0);
		}
		// Outside the page `listen` must register nothing, for no departure would follow to end
		// it.
		element.listen(target, "online", heard);
		expect(tell()).toBe(0);
		// One failure for each of the two visits, logged rather than thrown out of `remove()`.
		expect(error).toHaveBeenCalledTimes(2);
		error.mockRestore();
	});

	// Has to run before any other test that calls `defineEarly`. A tag can't be unregistered, and
	// once it is defined the element would have its class from the start.
	test("what was set before the class was there goes through its typed properties", async () => {
		document.body.innerHTML = "<test-early></test-early>";
		const element = document.body.firstElementChild as Early;
		// On an element without its class this makes a plain property of its own, which would hide
		// the accessor of the prototype. The upgrade has to take it away and assign it again for
		// the attribute to become "7".
		element.value = 7;
		defineEarly();
		await frames();
		expect(element.getAttribute("value")).toBe("7");
		expect(text(element)).toBe("7");
	});

	test("a created hook may give its element attributes and children, however it is made", async () => {
		defineEarly();
		// The browser refuses an element whose constructor adds attributes or children when it
		// comes from `createElement`. So `created` can't run in the constructor; it must have run
		// by the time the element is in the page.
		const element = document.createElement("test-early");
		document.body.append(element);
		expect(element.title).toBe("made");
		expect(element.childElementCount).toBe(1);
	});

	test("what the created hook sets holds, unless the template says otherwise", async () => {
		const element = host();
		// Several elements alike, with a different one among them, show that each keeps its own
		// default: "first" for the undefined ones, "other" where the template gives a tab.
		const tabs = [undefined, undefined, undefined, "other", undefined];
		element.content = () =>
			tabs.map((tab) => $("p", {}, [$("test-tabs", { class: "given", tab })]));
		document.body.append(element);
		await frames();
		const all = element.shadowRoot?.querySelectorAll<Tabs>("test-tabs") ?? [];
		expect(Array.from(all, (one) => one.tab)).toEqual(
			tabs.map((tab) => tab ?? "first"),
		);
		for (const one of all) expect(one.className).toBe("given own");
	});

	// The request made during the first drawing is granted, the one made during the second is
	// dropped. The count stays at 2 although six frames would leave room for more.
	test("a template that asks for its own render is drawn once more, not for ever", async () => {
		let count = 0;
		const element = host();
		element.content = () => {
			count += 1;
			element.render();
			return [];
		};
		document.body.append(element);
		await frames(6);
		expect(count).toBe(2);
	});

	// `late` is drawn first, with "old". Then `other` changes the word and asks for a render that
	// comes too late for this frame; it must be kept for the next one rather than lost.
	test("a render asked for after the element's turn follows in the next frame", async () => {
		const late = host();
		const other = host();
		let word = "old";
		late.content = () => [word];
		other.content = () => {
			word = "new";
			late.render();
			return [];
		};
		document.body.append(late, other);
		await frames(3);
		expect(text(late)).toBe("new");
	});
});

describe("style sheets", () => {
	test("elements share one, and follow texts that change with their state, in the template's order", async () => {
		const [first, second, third] = [host(), host(), host()];
		let width = 0;
		const draw = (own?: string): Child[] => [
			$("style", {}, ["p { margin: 1px }", "p { padding: 1px }"]),
			own && $("style", {}, [own]),
			$("p"),
		];
		first.content = () => draw();
		second.content = () => draw();
		third.content = () => draw(width ? `p { padding: ${width}px }` : undefined);
		document.body.append(first, second, third);
		await frames();
		const look = ({ shadowRoot }: Element) => {
			const { margin, padding } = getComputedStyle(
				shadowRoot?.querySelector("p") as Element,
			);
			return `${margin} ${padding}`;
		};
		const drawn = third.shadowRoot?.firstChild;
		const looks = [look(third)];
		// The loop assigns the outer `width`, which the third element's `content` reads. With 5
		// and 7 its own sheet comes after the shared one and wins; with 0 it has none, and the
		// padding returns to 1px.
		for (width of [5, 7, 0]) {
			third.render();
			await frames();
			looks.push(look(third));
		}
		expect(looks).toEqual(["1px 1px", "1px 5px", "1px 7px", "1px 1px"]);
		// Changing sheets must not rebuild the content: the paragraph is the same node as before.
		expect(third.shadowRoot?.firstChild).toBe(drawn);
		expect([look(first), look(second)]).toEqual(["1px 1px", "1px 1px"]);
		// Both hold the same sheet object, not equal copies, and the markup below contains no
		// style element.
		expect(first.shadowRoot?.adoptedStyleSheets[0]).toBe(
			second.shadowRoot?.adoptedStyleSheets[0],
		);
		expect(first.shadowRoot?.innerHTML).toBe("<p></p>");
	});

	test("an element without a shadow root keeps them among its children", async () => {
		const element = factory(Open)();
		document.body.append(element);
		await frames();
		// The first child is the style element, so the second one is the paragraph to measure.
		const [, text] = element.children;
		expect(getComputedStyle(text as Element).marginTop).toBe("3px");
	});

	test("a module that is loaded again while the page runs brings its new one", async () => {
		// Each call declares a new class for the same tag. The browser's registry accepts a name
		// only once, so the new template has to reach the class that is registered already.
		const load = (margin: string) => {
			@Component("test")
			@Template(() => [$("style", {}, [`p { margin: ${margin} }`]), $("p")])
			class Reloaded extends ComponentElement {}
			return factory(Reloaded)();
		};
		const element = load("1px");
		document.body.append(element);
		// After the round with "1px" two elements have that margin; after the one with "2px" all
		// three must have the new margin, those drawn earlier included.
		for (const margin of ["1px", "2px"]) {
			document.body.append(load(margin));
			await frames();
			for (const { shadowRoot } of document.body.children)
				expect(
					getComputedStyle(shadowRoot?.firstElementChild as Element).margin,
				).toBe(margin);
		}
	});
});

describe("failures", () => {
	// Vitest runs the returned function after each test, which gives the console its own `error`
	// back.
	beforeEach(() => {
		const error = vi.spyOn(console, "error").mockImplementation(() => {});
		return () => error.mockRestore();
	});

	test("a drawing that failed half-way doesn't harm the next one", async () => {
		const element = host();
		let count = 0;
		// Throws in the second drawing only, after the paragraph and before the elements behind
		// it. The third drawing must still insert the `b` that the second one should have added
		// and bring both numbers to 3.
		const hook = () => {
			if (count === 2) throw new Error("once");
		};
		element.content = () => {
			count += 1;
			return [
				$("p", { "*failing": { hook } }, [count]),
				count > 1 && $("b", {}, [$("i")]),
				$("em", {}, [count]),
			];
		};
		document.body.append(element);
		await frames();
		for (const _ of [2, 3]) {
			element.render();
			await frames();
		}
		expect(element.shadowRoot?.innerHTML).toBe(
			"<p>3</p><b><i></i></b><em>3</em>",
		);
	});

	test("an element that fails while it is created doesn't take its host along", async () => {
		const element = host();
		document.body.append(element);
		await frames();
		// The failing element is made while its host is being drawn, so an error that escaped
		// would break off the host's drawing too.
		element.content = () => ["host", $("test-broken")];
		element.render();
		await frames();
		const broken = element.shadowRoot?.querySelector("test-broken");
		expect(text(element)).toBe("host");
		expect(text(broken as Element)).toBe("drawn all the same");
	});
});

describe("events", () => {
	test("emit crosses shadow roots and carries its fields on the event", async () => {
		const element = host();
		element.content = () => [$("test-sample", { label: "x" })];
		document.body.append(element);
		await frames();
		// The listener on the body hears the event only if it bubbles and leaves the shadow root
		// of the host.
		const heard = new Promise<Event>((resolve) =>
			document.body.addEventListener("valueChanged", resolve, { once: true }),
		);
		const inner = element.shadowRoot?.querySelector("test-sample");
		inner?.emit("valueChanged", { value: 5, detail: { a: 1 } });
		expect(await heard).toMatchObject({
			value: 5,
			detail: { a: 1 },
			cancelable: false,
		});
	});

	test("the type checker refuses what no element declares", () => {
		const element = sample();
		const hear = () => {};
		element.emit("valueChanged", { value: 1, detail: {} });
		// @ts-expect-error: a name of no event
		element.emit("valueChangd", { value: 1, detail: {} });
		// @ts-expect-error: a field of another type
		element.emit("valueChanged", { value: "1", detail: {} });
		// @ts-expect-error: a field too many
		element.emit("valueChanged", { value: 1, detail: {}, valeu: 1 });
		// @ts-expect-error: an event of another element
		element.emit("openChanged", { open: true });
		// It may stand inside, though.
		$("test-sample", { "(valueChanged)": hear, "(openChanged)": hear });
		// @ts-expect-error: a name of no event
		$("test-sample", { "(valueChangd)": hear });
		// @ts-expect-error: a field that the event doesn't have
		$("test-sample", { "(valueChanged)": ({ valeu }) => valeu });
		// @ts-expect-error: a name of no event
		element.addEventListener("valueChangd", hear);
		// @ts-expect-error: one of the two is no message
		element.listen(pageBus, "user:logout user:logotu", hear);
		// @ts-expect-error: a message without its value
		pageBus.emit("notifications:count");
	});

	test("later elements of a tag answer their own listeners and show their own data", async () => {
		// Two elements of one tag, because what is prepared for the first may be used again for
		// the second; the second must not answer with the first one's label.
		const labels = ["one", "two"];
		for (const label of labels) document.body.append(sample({ label }));
		await frames();
		calls = [];
		for (const element of document.body.children)
			element.shadowRoot?.querySelector("p")?.click();
		const clicks = calls.filter(([name]) => name === "click");
		expect(clicks.map(([, label]) => label)).toEqual(labels);
		expect(calls).toContainEqual(["delegated", "p"]);
	});
});

describe("update", () => {
	test("the latest call wins, whichever load ends last", async () => {
		const element = sample();
		document.body.append(element);
		// A placeholder that satisfies the type. The promise calls its executor at once, so
		// `finish` is the real resolver before anyone uses it.
		let finish = (_data: object) => {};
		const slow = new Promise<object>((resolve) => {
			finish = resolve;
		});
		const loaded = vi.fn();
		element.addEventListener("load", loaded);
		const first = element.update(slow);
		// A list of promises and plain objects is merged into one answer. It arrives while the
		// first load is still open, whose "old" must then change nothing and fire no second
		// `load`.
		await element.update([Promise.resolve({ label: "new" }), { count: 3 }]);
		finish({ label: "old" });
		await first;
		expect([element.label, element.count]).toEqual(["new", 3]);
		expect(loaded).toHaveBeenCalledOnce();
	});

	test("an answer replaces nothing that the element inherits, only what its class declares", async () => {
		const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
		const element = sample({ id: "kept" });
		// Parsed from text, because in an object literal `__proto__` would set the prototype,
		// while `JSON.parse` makes it an ordinary key that the update has to deal with.
		const answer = JSON.parse(
			`{"innerHTML": "<i></i>", "id": 5, "render": 1, "remove": {}, "__proto__": {"x": 1},
			  "label": "declared", "fresh": "new"}`,
		);
		await element.update(answer);
		expect(element.outerHTML).toBe(
			`<test-sample id="kept" label="declared"></test-sample>`,
		);
		expect([typeof element.remove, typeof element.render]).toEqual([
			"function",
			"function",
		]);
		expect(element).toBeInstanceOf(ComponentElement);
		expect(element).toHaveProperty("fresh", "new");
		warn.mockRestore();
	});

	test("a call that a failing one overtakes ends without a failure", async () => {
		const error = vi.spyOn(console, "error").mockImplementation(() => {});
		const element = sample();
		const first = element.update({ label: "old" });
		element.update(Promise.reject(new Error("down")));
		// The first call had its data from the start, yet it ends with undefined and sets no
		// label, since the second overtook it before it could apply anything.
		expect(await first).toBeUndefined();
		expect(element.label).toBeUndefined();
		expect(error).toHaveBeenCalledOnce();
		error.mockRestore();
	});

	test("a failed load is logged, releases the loading area and keeps the data", async () => {
		const error = vi.spyOn(console, "error").mockImplementation(() => {});
		// The area stands outside the host's shadow root while the loading element is inside, so
		// `update` has to look beyond the root to find it.
		const area = document.createElement("kv-loading") as HTMLElement & {
			pending: unknown[];
		};
		area.pending = [];
		const outer = host();
		outer.content = () => [$("test-sample", { label: "kept" })];
		area.append(outer);
		document.body.append(area);
		await frames();
		const inner = outer.shadowRoot?.querySelector("test-sample") as Sample;
		const done = inner.update(Promise.reject(new Error("down")));
		// Checked before anything is awaited: the load must be entered in the area as soon as
		// `update` is called.
		expect(area.pending).toHaveLength(1);
		expect(await done).toBeUndefined();
		expect(area.pending).toHaveLength(0);
		expect(inner.label).toBe("kept");
		error.mockRestore();
	});
});

describe("latest", () => {
	// A promise whose two ends are handed out, so that a test decides in which order loads succeed
	// or fail.
	function late() {
		let resolve = (_answer: string) => {};
		let reject = (_error: Error) => {};
		const promise = new Promise<string>((...ends) => {
			[resolve, reject] = ends;
		});
		return { promise, resolve, reject };
	}

	test("only the last load of a task has a result or a failure", async () => {
		const element = sample();
		const [first, second, third] = [late(), late(), late()];
		const answers = [first, second, third].map(({ promise }) =>
			element.latest("teams", promise),
		);
		const other = element.latest("prizes", Promise.resolve("prizes"));
		// The loads end in reverse order. Both overtaken ones give undefined, even the one that
		// fails, and "prizes" is untouched because each task name is counted by itself.
		third.resolve("new");
		second.reject(new Error("overtaken"));
		first.resolve("old");
		expect(await Promise.all(answers)).toEqual([undefined, undefined, "new"]);
		expect(await other).toBe("prizes");
		const failure = Promise.reject(new Error("down"));
		await expect(element.latest("teams", failure)).rejects.toThrow("down");
	});

	test("equal requests that share an answer give it once; a task that is given up gives none", async () => {
		const element = sample();
		const { promise, resolve } = late();
		// Both calls wait for the same promise, so being the latest must be decided by the call:
		// the first gives undefined, the second the answer.
		const answers = [1, 2].map(() => element.latest("teams", promise));
		const dropped = element.latest("prizes", promise);
		// Called without a promise, `latest` gives the task up, and the load that is under way
		// ends with undefined.
		element.latest("prizes");
		resolve("answer");
		expect(await Promise.all([...answers, dropped])).toEqual([
			undefined,
			"answer",
			undefined,
		]);
	});
});

// A blank value reports just that, although it is also too short and doesn't match the pattern.
// "four" breaks two rules at once: 4 letters are more than 3, and they aren't all "a".
test.each([
	["", ["can't be blank"]],
	["four", ["must be 3 or less characters long", "letters a only"]],
	["a", ["must be 2 or more characters long"]],
	["aaa", []],
])("validation of %j", (value, errors) => {
	const field = factory(Field)({ value });
	field.required = true;
	field.maxlength = 3;
	field.minlength = 2;
	field.pattern = /^a+$/;
	field.setAttribute("pattern", "^a+$");
	field.patternErrorMessage = "letters a only";
	expect(field.validate()).toBe(errors.length === 0);
	expect(field.errors).toEqual(errors);
});

/**
 * Describes for the type checker the class that exists only inside `defineEarly`, so that the tag
 * map and the tests can name it.
 */
interface Early extends ComponentElement {
	value: number | undefined;
}

function defineEarly() {
	// Registering a tag twice throws, so whichever test comes second uses the class of the first.
	if (customElements.get("test-early")) return;
	@Component("test")
	@Template<ComponentElement & Early>((early) => [early.value])
	@Attribute("value", Number)
	class Early extends ComponentElement {
		declare value: number | undefined;
		override created() {
			this.title = "made";
			this.append(document.createElement("i"));
		}
	}
}
