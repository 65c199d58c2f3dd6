/*
 * Plays small recordings in a real browser and looks at the page that comes out. One group feeds
 * in records that try to run scripts or load pages, another holds files that must be refused. The
 * rest drive the player by its bar, in a pop-up and in an iframe. Players start at different
 * moments: a pop-up or an iframe has to be ready before its page can be examined, so those tests
 * wait for it.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { play } from "..";
import { isRecording } from "../is-recording";
import type { NodeRecord } from "../recording";
import { element, playHere, recordingOf, wait } from "../testing";
import type { Frame } from "./stage";

/**
 * Leaves its mark on the windows above as well, so that a script run inside a frame would also be
 * noticed by the test.
 */
const RUN = "parent.ran = true; top.ran = true";
const LOAD = `data:text/html,<script>${RUN}</script>`;
const svg = (...content: NodeRecord[]) => element("svg", {}, content);

/** What a file may bring to run a script or load a page. */
const hostile: Record<string, NodeRecord> = {
	script: element("SCRIPT", {}, RUN),
	"script in lower case": element("script", {}, RUN),
	"script in mixed case": element("sCrIpT", {}, RUN),
	"SVG's script": svg(element("script", {}, RUN)),
	"SVG's script with a prefix": svg(element("x:script", {}, RUN)),
	"a script in foreign content": svg(
		element("foreignObject", {}, [element("SCRIPT", {}, RUN)]),
	),
	"a listener": element("IMG", { src: "data:,", onerror: RUN }),
	"a listener in upper case": element("IMG", { src: "data:,", ONERROR: RUN }),
	"a listener of SVG": element("svg", { onload: RUN }),
	"a listener of an unknown element": element("X-Y", { onclick: RUN }),
	"a frame": element("IFRAME", { src: `javascript:${RUN}` }),
	"a frame with a document": element("iframe", {
		srcdoc: `<script>${RUN}</script>`,
	}),
	"an object": element("OBJECT", { data: LOAD }),
	"an embedded page": element("EMBED", { src: LOAD }),
	"a link": element("A", { href: ` java\nscript:${RUN}` }, "link"),
	"a link to a page": element("A", { href: "/elsewhere" }, "link"),
	"SVG's link": svg(element("a", { href: `javascript:${RUN}` })),
	"an animated link": svg(
		element("a", {}, [
			element("animate", { attributeName: "href", to: `javascript:${RUN}` }),
		]),
	),
	"a form": element("FORM", { action: `javascript:${RUN}` }, [
		element("BUTTON", { formaction: `javascript:${RUN}` }, "send"),
	]),
	"a refresh": element("META", {
		"http-equiv": "refresh",
		content: `0;url=${LOAD}`,
	}),
	"a base": element("BASE", { href: "https://evil.test/" }),
	"a page to come": element("LINK", { rel: "prerender", href: "/elsewhere" }),
	"a drawing from elsewhere": svg(
		element("use", { href: `data:image/svg+xml,<svg id="x"/>#x` }),
	),
	"a field that hides the form's own members": element("FORM", {}, [
		element("INPUT", { name: "appendChild" }),
		element("INPUT", { id: "setAttribute" }),
		element("B", {}, "after"),
	]),
	"a shadow root where there can be none": {
		...element("IMG"),
		shadow: { id: 51, name: "#document-fragment", content: [] },
	},
	"an image that hides the document's members": element("IMG", {
		name: "createElement",
	}),
};

/**
 * No element of the rebuilt page may match this, whether it came as a tag or got one of the
 * attributes.
 */
const DANGEROUS = `script, iframe, frame, object, embed, meta, animate, set, foreignObject,
	[srcdoc], [action], [formaction], [http-equiv], [rel=prerender]`;

/**
 * querySelectorAll doesn't look into shadow roots, so each open one is walked in turn. Its list is
 * static: presses that change the page don't disturb the walk.
 */
function* everything(root: ParentNode): Generator<Element> {
	for (const each of root.querySelectorAll("*")) {
		yield each;
		if (each.shadowRoot) yield* everything(each.shadowRoot);
	}
}

/**
 * Wraps a record in the shadow root of a custom element, so that a case can be placed there too.
 */
const inShadow = (record: NodeRecord): NodeRecord => ({
	...element("X-HOST"),
	shadow: { id: 50, name: "#document-fragment", content: [record] },
});

// The recording carries each case in the first tree, inside a shadow root, among nodes added to
// node 10, and as attributes set one by one on node 11.
test.each(Object.entries(hostile))(
	"nothing in a file runs or loads a page: %s",
	async (_, record) => {
		const place = { id: 10, name: "P", content: [] };
		const changes = [
			{
				type: "childList" as const,
				target: 10,
				value: { added: [record, inShadow(record)], removed: [] },
			},
			// Harmless at first, and changed later.
			...(record.attrs ?? []).map(({ name, value }) => ({
				type: "attributes" as const,
				target: 11,
				name,
				value,
			})),
		];
		// The same element and content, but without attributes and under the id that the attribute
		// changes aim at.
		const later = { ...record, id: 11, attrs: [] };
		const recording = recordingOf(
			[place, later, record, inShadow(record)],
			[{ time: 1, changes }],
		);
		// The check of the shape lets these records pass, so it is the rebuilding that has to make
		// them harmless.
		expect(isRecording(JSON.parse(JSON.stringify(recording)))).toBe(true);
		const { context, page, player } = playHere(recording);
		player.seek(1);
		// The one base allowed is that of placeContainer. A recorded one would raise the count,
		// and could turn all relative addresses elsewhere.
		const base = page.querySelectorAll("base");
		expect(base).toHaveLength(1);
		expect(page.baseURI).toBe(`${location.origin}/`);
		for (const each of everything(page)) {
			expect(each.matches(DANGEROUS), each.outerHTML).toBe(false);
			for (const { name, value } of each.attributes) {
				expect(name).not.toMatch(/^on/i);
				// Looks for the end of the word only, so that an address with a line break inside,
				// like "java", break, "script:", is found too.
				expect(value).not.toMatch(/script:/i);
			}
			// The player's own buttons are examined above but not pressed, since that would start
			// a play.
			if (each.closest(".playback-controls")) continue;
			// The player holds presses back by a listener on the document: composed lets them get
			// there out of shadow roots, and cancelable lets them be stopped.
			const press = { bubbles: true, cancelable: true, composed: true };
			each.dispatchEvent(new context.MouseEvent("click", press));
			// Unlike submit, requestSubmit validates the form and fires its event, as a press on a
			// button would.
			if (each.localName === "form") (each as HTMLFormElement).requestSubmit();
		}
		// Scripts and loads may start late, so they get a moment before the mark is looked for.
		await wait(30);
		expect(
			Reflect.get(window, "ran") ?? Reflect.get(window.top ?? {}, "ran"),
		).toBe(undefined);
		// A page that had navigated away would have another document.
		expect(context.document).toBe(page);
		// Going back clears and rebuilds the page. The bar must outlast that, even where recorded
		// fields or images carry the names of DOM members.
		player.seek(0);
		expect(page.querySelector(".playback-controls")).toBeTruthy();
	},
);

// In turn: no object, a list, no fields, no sizes and no batches, a change without a type, and a
// node whose child is null.
test.each([
	"null",
	"[]",
	"{}",
	`{"tree":{"id":0,"name":"#document","content":[]},"changes":[]}`,
	JSON.stringify({ ...recordingOf([]), changes: [{ time: 1, changes: [{}] }] }),
	JSON.stringify(recordingOf([{ id: 1, name: "P", content: [null] } as never])),
])("%s is no recording", (text) => {
	expect(isRecording(JSON.parse(text))).toBe(false);
});

// Almost forty seconds lie between the second and third batch. The page rests at 200 for that
// long, so polling can't miss it, and moving the slider saves the wait.
test("the bar plays to the end and again, and a play goes on from where the slider is moved", async () => {
	const text = element("P", {}, "0");
	// Text changes aim at the text node, not at the paragraph around it, so the id is taken from
	// the child.
	const [{ id = 0 } = {}] = text.content as NodeRecord[];
	const batch = (time: number) => ({
		time,
		changes: [
			{ type: "characterData" as const, target: id, value: String(time) },
		],
	});
	const recording = recordingOf([text], [100, 200, 40_000, 40_100].map(batch));
	// The last batch changes nothing. Its time, 40 200, is the length against which the fractions
	// are measured.
	recording.changes.splice(-1, 1, { time: 40_200, changes: [] });
	const { page, player } = playHere(recording);
	const find = <E extends Element>(selector: string) =>
		page.querySelector<E>(`.playback-controls ${selector}`) as E;
	const toggle = find<HTMLInputElement>(".toggle");
	const slider = find<HTMLInputElement>(".progress");
	expect(toggle.value).toBe("▶");
	toggle.click();
	expect([toggle.value, player.stopped]).toEqual(["▋▋", false]);
	await vi.waitFor(() =>
		expect(page.querySelector("p")?.textContent).toBe("200"),
	);
	slider.value = "100";
	slider.dispatchEvent(new Event("input"));
	// The fraction isn't capped after the last batch, so a late frame gives a little more than 1.
	expect(await player.promise).toBeGreaterThanOrEqual(1);
	expect(page.querySelector("p")?.textContent).toBe("40100");
	expect([toggle.value, slider.value, player.stopped]).toEqual([
		"▶",
		"100",
		true,
	]);
	// Playing again rebuilds the first tree at once, before any frame, so the text is back at 0
	// right after the press.
	toggle.click();
	expect(page.querySelector("p")?.textContent).toBe("0");
	toggle.click();
	expect(player.stopped).toBe(true);

	const link = find<HTMLAnchorElement>(".download");
	expect(link.download).toBe("recording.json");
	const saved = await (await fetch(link.href)).json();
	// The recording goes through JSON as well, because fields that are undefined are lost in the
	// file.
	expect(saved).toEqual(JSON.parse(JSON.stringify(recording)));
});

test("a pop-up that shows one player is taken for the next", async () => {
	// The spy still opens real windows. It keeps them, to be compared below and closed even if the
	// test fails.
	const opened = vi.spyOn(window, "open");
	onTestFinished(() => {
		for (const { value } of opened.mock.results) value?.close();
	});
	const documents = new Set<Document>();
	for (const word of ["first", "second"]) {
		const player = play(recordingOf([element("P", {}, word)]), {
			type: "popup",
		});
		// The map of plug-ins is empty until the page is ready. A seek before that would build
		// nothing.
		await vi.waitFor(() => expect(player.plugins.size).toBeGreaterThan(0));
		player.seek();
		expect(player.document.querySelector("p")?.textContent).toBe(word);
		documents.add(player.document);
		// A player can be awaited like a promise, and gives its window.
		expect(await player).toBe(player.context);
	}
	// Two documents, but one window: the second player reuses the pop-up and starts there with a
	// fresh document.
	expect(documents.size).toBe(2);
	expect(opened.mock.results[0]?.value).toBe(opened.mock.results[1]?.value);
});

test("an iframe plays once its caller has placed it", async () => {
	const player = play(recordingOf([element("P", {}, "framed")]), {
		type: "iframe",
	});
	const { element: frame } = player.context as Frame;
	// The frame isn't in the page yet, so this play is queued and starts once the frame is ready.
	const end = player.play();
	document.body.append(frame);
	onTestFinished(() => frame.remove());
	// The document may still be missing while the frame loads, hence the question mark.
	await vi.waitFor(() =>
		expect(player.document?.querySelector("p")?.textContent).toBe("framed"),
	);
	expect([frame.width, frame.height]).toEqual(["400", "300"]);
	expect(await end).toBeGreaterThanOrEqual(1);
});
