import { expect, test, vi } from "vitest";
import { record } from "..";
import type { Change, Recording } from "../recording";
import { place, playHere, wait } from "../testing";

const changesOf = ({ changes }: Recording): Change[] =>
	changes.flatMap((batch) => batch.changes);

/** An element with a shadow root that holds this. */
function placeHost(markup: string) {
	const host = place("<section></section>").firstElementChild as HTMLElement;
	const root = host.attachShadow({ mode: "open" });
	root.innerHTML = markup;
	return { host, root };
}

test("a recording holds the page and its shadow trees, numbered in their order", () => {
	const { host } = placeHost("<b></b>");
	host.innerHTML = `a<!-- b --><svg class="c"></svg>`;
	const recording = record({ root: host })();
	const { id } = recording.tree;
	expect(JSON.stringify(recording.tree)).toBe(
		JSON.stringify({
			id,
			name: "SECTION",
			attrs: [],
			shadow: {
				id: id + 1,
				name: "#document-fragment",
				content: [
					{ id: id + 2, name: "B", attrs: [], shadow: null, content: [] },
				],
			},
			content: [
				{ id: id + 3, name: "#text", content: "a" },
				{ id: id + 4, name: "#comment", content: [] },
				{
					id: id + 5,
					name: "svg",
					attrs: [{ name: "class", value: "c" }],
					shadow: null,
					content: [],
				},
			],
		}),
	);
	expect(Object.keys(recording)).toEqual([
		"tree",
		"changes",
		"width",
		"height",
		"document",
	]);
	expect(recording.changes).toMatchObject([{ changes: [] }]);
	expect(record({ root: host })().tree.id).toBe(id + 6);
});

/** The same numbers in every run. */
function dice(seed: number) {
	let state = seed;
	return (sides: number) => {
		state = (state * 48271) % 2147483647;
		return state % sides;
	};
}

/** A tree as text. Places among siblings are not recorded. */
function shapeOf(node: Node): string {
	if (node.nodeType === Node.TEXT_NODE) return `"${node.nodeValue}"`;
	const { attributes, shadowRoot } = node as Element;
	const children = [...node.childNodes].map(shapeOf).toSorted();
	const marks = [...(attributes ?? [])].map(({ value }) => value);
	const shadow = shadowRoot ? `#${shapeOf(shadowRoot)}` : "";
	return `${marks}${shadow}(${children})`;
}

test.each([1, 2, 3, 4, 5, 6, 7, 8])(
	"however nodes are made, moved and removed in one turn, the replay ends as the page (%i)",
	async (seed) => {
		const roll = dice(seed * 7919);
		const root = place("<main id=root></main>").firstElementChild as Element;
		const nodes: Element[] = [root];
		const pick = () => nodes[roll(nodes.length)] as Element;
		const make = () => {
			const made = document.createElement("div");
			made.id = `n${nodes.length}`;
			if (roll(3) === 0) made.attachShadow({ mode: "open" });
			nodes.push(made);
			return made;
		};
		const steps = [
			() => pick().append(make()),
			() => pick().shadowRoot?.append(make()),
			() => {
				const [node, parent] = [pick(), pick()];
				if (node !== root && !node.contains(parent)) {
					const into = parent.shadowRoot ?? parent;
					// A shadow tree may hold the new parent, too.
					try {
						into.append(node);
					} catch {}
				}
			},
			() => {
				const node = pick();
				if (node !== root) node.remove();
			},
			() => pick().setAttribute("class", String(roll(100))),
			() => pick().append(String(roll(100))),
			() => {
				const text = pick().firstChild;
				if (text instanceof Text) text.data += "!";
			},
		];
		const change = () => steps[roll(steps.length)]?.();
		for (let step = 0; step < 20; step++) change();
		const stop = record();
		for (let turn = 0; turn < 30; turn++) {
			for (let step = roll(12); step >= 0; step--) change();
			await Promise.resolve();
		}
		await wait(5);
		const recording = stop();
		const { page, player } = playHere(recording, { plugins: [] });
		player.seek(1);
		const replayed = page.querySelector("#root") as Element;
		expect(shapeOf(replayed)).toBe(shapeOf(root));
	},
);

test("a press goes on to the page, and is recorded once where it was", () => {
	const { host, root } = placeHost("<button>x</button>");
	const button = root.firstElementChild as HTMLElement;
	const heard = vi.fn();
	host.addEventListener("mousedown", heard);
	const stop = record();
	const { height, left, top, width } = button.getBoundingClientRect();
	const press = (name: string) =>
		button.dispatchEvent(
			new MouseEvent(name, {
				bubbles: true,
				composed: true,
				clientX: left + width / 4,
				clientY: top + height * 3,
			}),
		);
	press("mousedown");
	press("mouseup");
	const key = { key: "s", bubbles: true, composed: true };
	button.dispatchEvent(new KeyboardEvent("keydown", key));
	button.dispatchEvent(new KeyboardEvent("keydown", { ...key, ctrlKey: true }));
	expect(heard).toHaveBeenCalledOnce();
	const changes = changesOf(stop());
	const [down] = changes;
	expect(changes).toEqual([
		{
			type: "pointerdown",
			target: expect.any(Number),
			value: { x: expect.closeTo(0.25, 1), y: 1 },
		},
		{ ...down, type: "pointerup" },
		// Each root on its way hears a key.
		{ type: "keydown", value: "s" },
		{ type: "keydown", value: "s" },
	]);
});

test("twenty moves in a tenth of a second are one, to the last place", async () => {
	const box = place("<p>x</p>").firstElementChild as HTMLElement;
	const { left, width } = box.getBoundingClientRect();
	const move = (share: number) =>
		box.dispatchEvent(
			new MouseEvent("mousemove", {
				bubbles: true,
				clientX: left + width * share,
			}),
		);
	const stop = record();
	for (let step = 1; step <= 20; step++) move(step / 40);
	await wait(150);
	move(1);
	const moves = changesOf(stop()).filter(({ type }) => type === "move");
	expect(moves).toMatchObject([{ value: { x: 0.5 } }]);
});

test("of what is private only the shape is recorded, however it gets there", async () => {
	const secret = "acct-77";
	const markup = `<div class="card"><a href="/${secret}" title="${secret}">${secret}</a></div>`;
	const wizard = place(`<article data-private>${markup}</article>
		<input type="password" value="${secret}"><input type="hidden" value="${secret}">
		<input autocomplete="one-time-code" value="${secret}"><i token="${secret}"></i>
		<b share="eyJh.eyJi.${secret}">/challenge/eyJh.eyJi.${secret}</b>`)
		.firstElementChild as HTMLElement;
	const inner = wizard.appendChild(document.createElement("section"));
	const shadow = inner.attachShadow({ mode: "open" });
	shadow.innerHTML = markup;
	const stop = record();
	shadow.querySelector("a")?.setAttribute("href", `/${secret}/2`);
	(shadow.querySelector("a")?.firstChild as Text).data = `${secret}!`;
	shadow.append(secret);
	await wait(0);
	// What has left the wizard is private all the same.
	const link = shadow.querySelector("a") as HTMLElement;
	link.remove();
	link.append(secret);
	document.body.append(link);
	await wait(0);
	const late = place(`<p>public</p>`).firstElementChild as HTMLElement;
	await wait(0);
	late.textContent = secret;
	late.dataset.private = "";
	link.dispatchEvent(
		new KeyboardEvent("keydown", { key: "@", altKey: true, bubbles: true }),
	);
	await wait(0);
	link.remove();
	const text = JSON.stringify(stop());
	expect(text).not.toContain(secret);
	expect(text).not.toContain(`"@"`);
	expect(text).toContain(`{"name":"class","value":"card"}`);
	expect(text).toContain(`"public"`);
});

test("elements whose module comes late, and style sheets that roots share, look the same in the replay", async () => {
	const sheet = new CSSStyleSheet();
	sheet.replaceSync("b:only-child { color: rgb(1, 2, 3) }");
	place("<test-late></test-late>");
	const stop = record();
	await wait(0);
	class Late extends HTMLElement {
		constructor() {
			super();
			this.attachShadow({ mode: "open" }).innerHTML = "<b>late</b>";
		}
	}
	customElements.define("test-late", Late);
	await wait(0);
	const root = document.querySelector("test-late")?.shadowRoot as ShadowRoot;
	root.adoptedStyleSheets = [sheet];
	root.querySelector("b")?.setAttribute("class", "x");
	await wait(5);
	const { context, page, player } = playHere(stop(), { plugins: [] });
	player.seek(1);
	const replayed = page.querySelector("test-late")?.shadowRoot;
	const text = replayed?.querySelector("b") as Element;
	expect(context.getComputedStyle(text).color).toBe("rgb(1, 2, 3)");
	expect(replayed?.textContent).toBe("late");
});
