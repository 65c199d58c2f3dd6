import { onTestFinished } from "vitest";
import { play } from ".";
import type { PlayOptions } from "./play/playback";
import type { NodeRecord, Recording } from "./recording";

/** Markup in the page, until the test is over. */
export function place(markup: string): HTMLElement {
	const box = document.createElement("div");
	box.innerHTML = markup;
	document.body.append(box);
	onTestFinished(() => box.remove());
	return box;
}

export const wait = (time: number) =>
	new Promise((resolve) => setTimeout(resolve, time));

/** A window of the site's that no policy guards, and the player in it. */
export function playHere(
	recording: Recording,
	options: Omit<PlayOptions, "context"> = {},
) {
	const frame = document.createElement("iframe");
	frame.width = "400";
	frame.height = "300";
	document.body.append(frame);
	onTestFinished(() => frame.remove());
	const context = frame.contentWindow as Window & typeof globalThis;
	const player = play(recording, { ...options, context });
	return { context, page: context.document, player };
}

/** A recording of a page with this in its body. */
export const recordingOf = (
	content: NodeRecord[],
	changes: Recording["changes"] = [],
): Recording => ({
	tree: {
		id: 0,
		name: "#document",
		content: [
			{
				id: 1,
				name: "HTML",
				content: [
					{ id: 2, name: "HEAD", content: [] },
					{ id: 3, name: "BODY", content },
				],
			},
		],
	},
	changes: [...changes, { time: 1000, changes: [] }],
	width: 400,
	height: 300,
	document: { width: 400, height: 300 },
});

let id = 100;

export const element = (
	name: string,
	attributes: Record<string, string> = {},
	content: NodeRecord[] | string = [],
): NodeRecord => ({
	id: id++,
	name,
	attrs: Object.entries(attributes).map(([name, value]) => ({ name, value })),
	shadow: null,
	content:
		typeof content === "string"
			? [{ id: id++, name: "#text", content }]
			: content,
});
