/**
 * The habits of every list that others change while somebody looks: money, entries, scores, requests.
 *
 *     override attached() {
 *         loadAfresh(this, () => this.load({ $reload: true }));
 *     }
 *
 *     async load(parameters: object = {}) {
 *         const { order } = this;
 *         const answer = lastingPage(this, (page) =>
 *             BetSlip.load({ page, order, ...parameters }),
 *         );
 *         followLoad(this, answer);
 *         await this.update(answer);
 *     }
 */
import type { ComponentElement } from "../lib/component/element";
import emitter from "./emitter";
import { StrayAnswer } from "./request";
import { soon } from "./soon";

/** Loads at each visit, and whenever the connection was gone for so long that messages were missed. */
export function loadAfresh(list: ComponentElement, load: () => unknown): void {
	list.listen(emitter, "socket:reload", soon(list, load));
	load();
}

/** An answer with the list that was asked for. One without it fails: it doesn't even say that there is nothing. */
export function withList<Answer extends object, Name extends keyof Answer>(
	answer: Answer,
	name: Name,
): Answer & { [N in Name]-?: NonNullable<Answer[N]> } {
	if (!Array.isArray(answer[name])) throw new StrayAnswer(`No ${String(name)}`);
	return answer as ReturnType<typeof withList<Answer, Name>>;
}

/** A list that shows one page at a time. */
export interface Paged {
	/** From 0. */
	page: number | undefined;
	perPage: number;
}

/** The latest load of each list: an earlier one no longer turns its pages. */
const latest = new WeakMap<Paged, object>();

/**
 * The page that a list shows. When the list has become so short that there is nothing on it any more,
 * the list goes to the last page that there is.
 */
export async function lastingPage<Answer extends { total?: unknown }>(
	list: Paged,
	load: (page: number) => Promise<Answer>,
): Promise<Answer> {
	const { page = 0, perPage } = list;
	const turn = {};
	latest.set(list, turn);
	const answer = await load(page);
	const last = Math.ceil((Number(answer.total) || 0) / perPage) - 1;
	const isLeft = latest.get(list) !== turn || (list.page ?? 0) !== page;
	if (page <= last || last < 0 || isLeft) return answer;
	list.page = last;
	return load(last);
}

/** How the latest load of a list stands; "late" means that people should be told of it. */
export type LoadState = "loading" | "late" | "loaded" | "failed";

const PATIENCE = 300;

const latecomer = () =>
	new Promise<LoadState>((resolve) =>
		setTimeout(resolve, PATIENCE, "late" satisfies LoadState),
	);

/** Keeps the `state` of a list in step with its latest load. */
export function followLoad(
	list: ComponentElement & { state: LoadState },
	load: Promise<unknown>,
): void {
	list.state = "loading";
	const end = load.then(
		(): LoadState => "loaded",
		(): LoadState => "failed",
	);
	const show = (state?: LoadState) => {
		if (!state) return;
		list.state = state;
		list.render();
	};
	list.latest("state", Promise.race([end, latecomer()])).then(show);
	list.latest("end", end).then(show);
}
