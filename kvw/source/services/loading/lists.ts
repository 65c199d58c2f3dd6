/**
 * The habits of every list that others change while somebody looks: money, entries, scores, requests.
 *
 *     readonly slips = new Task(
 *         this,
 *         () => lastingPage(this, (page) => BetSlip.load({ page, $reload: true })),
 *         "betSlips",
 *     );
 *
 *     override attached() {
 *         loadAfresh(this, () => this.slips.run());
 *     }
 *
 * What sorts and filters the list is read as `page` is, and `run` follows each change of it. `Task` is in
 * `task.ts`.
 */
import type { ComponentElement } from "../../lib/component/element";
import emitter from "../emitter";
import { soon } from "../live/soon";

/**
 * Loads at each visit, whenever the connection was gone for so long that messages were missed, and when people
 * have signed in again because their session had ended.
 */
export function loadAfresh(list: ComponentElement, load: () => unknown): void {
	list.listen(emitter, "socket:reload", soon(list, load));
	load();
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
