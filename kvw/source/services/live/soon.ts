import type { ComponentElement } from "../../lib/component/element";
import { config } from "../config";

declare module "../config" {
	interface Configuration {
		/** The seconds over which pages spread what a message makes them ask; 0 asks at once. */
		spreadSeconds?: number | string;
	}
}

const SPREAD_SECONDS = 10;

type Ask = () => unknown;

/** What this page will ask when its moment has come. */
const due = new Set<Ask>();
let isWaiting = false;

/** Asks now what waits for its moment: somebody has pressed something, and looks. */
export function askDue(): void {
	if (document.hidden) {
		document.addEventListener("visibilitychange", askDue, { once: true });
		return;
	}
	isWaiting = false;
	const asks = [...due];
	due.clear();
	for (const ask of asks) {
		try {
			ask();
		} catch (error) {
			console.error(error);
		}
	}
}

/** The milliseconds that this page waits after what all pages notice at once. */
export function ownPause(): number {
	const { spreadSeconds = SPREAD_SECONDS } = config;
	return Math.random() * Number(spreadSeconds) * 1000;
}

function wait(): void {
	isWaiting = true;
	const pause = ownPause();
	if (pause && !document.hidden) setTimeout(askDue, pause);
	else askDue();
}

/**
 * For all that an element asks of the services because of the socket: a message, or a connection that
 * is back. Call it in `attached`:
 *
 *     this.listen(webSocket, "tournament-canceled", soon(this, () => this.load()));
 *
 * Such news reach all open pages at once, and a hundred thousand questions in one moment would bring the
 * platform down. So each page asks at a random moment of the next seconds, a hidden one when somebody
 * looks. The whole page has one moment: equal questions are sent once, however many news and elements
 * there are.
 *
 * What people press is asked at once, and so is what they wait for or bet on: the outcome of a payment,
 * the prices of the exchange.
 */
export function soon(element: ComponentElement, ask: Ask): () => void {
	element.whileAttached(() => due.delete(ask));
	return () => askSoon(ask);
}

/** The same for what no element has to be there for. */
export function askSoon(ask: Ask): void {
	due.add(ask);
	if (!isWaiting) wait();
}
