import type { Recording } from "../recording";

export type StageType = "tab" | "popup" | "iframe";

/** Where a recording is played: a window, or what stands for one. */
export interface Stage {
	/** An iframe has none until it is placed. */
	readonly document?: Document | undefined;
	readonly console?: Console | undefined;
	requestAnimationFrame(callback: FrameRequestCallback): number;
	addEventListener(name: "load", listener: () => void): void;
	close?(): void;
}

const TITLE = "Loading player...";

/** The policy is a second wall: nothing that could run or load a page is built in the first place. */
const PAGE = `<!doctype html>
<html lang="en">
	<head>
		<meta charset="UTF-8">
		<meta name="viewport" content="width=device-width, initial-scale=1.0">
		<meta http-equiv="X-UA-Compatible" content="ie=edge">
		<meta http-equiv="Content-Security-Policy" content="script-src 'none'; frame-src 'none'; object-src 'none'; form-action 'none'">
		<title>${TITLE}</title>
	</head>
	<body></body>
</html>`;

let address: string | undefined;

/** The player's page. It has the site's origin, so that the recorded page can be built there. */
function pageAddress(): string {
	address ??= URL.createObjectURL(new Blob([PAGE], { type: "text/html" }));
	return address;
}

/** An iframe with the player's page, for the caller to place. */
export class Frame implements Stage {
	readonly element = document.createElement("iframe");

	constructor(width: number, height: number) {
		const { element } = this;
		element.src = pageAddress();
		element.width = String(width);
		element.height = String(height);
		element.style.border = "0";
	}

	get window(): (Window & typeof globalThis) | undefined {
		return (this.element.contentWindow ?? undefined) as
			| (Window & typeof globalThis)
			| undefined;
	}

	get document(): Document | undefined {
		return this.window?.document;
	}

	get console(): Console | undefined {
		return this.window?.console;
	}

	requestAnimationFrame(callback: FrameRequestCallback): number {
		return this.window?.requestAnimationFrame(callback) ?? 0;
	}

	addEventListener(name: "load", listener: () => void) {
		this.element.addEventListener(name, listener);
	}
}

export function openStage(
	{ document: page, height, width }: Recording,
	type: StageType = "tab",
): Stage {
	const w = Math.min(width, page.width);
	const h = Math.min(height, page.height);
	if (type === "iframe") return new Frame(w, h);
	const opened =
		type === "popup"
			? open(
					pageAddress(),
					TITLE,
					`width=${w},height=${h},resizable,scrollbars=yes`,
				)
			: open(pageAddress());
	if (!opened) throw new Error("The browser has opened no window.");
	// Wherever its user goes on from there, this page is out of reach.
	opened.opener = null;
	return opened;
}
