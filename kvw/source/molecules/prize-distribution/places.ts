import { $, type Child, type VNode } from "../../lib/template";
import { round } from "../../models/rounding";
import { money } from "../../services/texts/money";
import { formatSum } from "../../services/texts/number";

/** So many places are drawn together. */
const GROUP = 10;

/** How far up and down from what is in view the list follows a moving slider, in places. */
const IN_VIEW = 20;

export const share = (amount: number, pool: number) =>
	`${formatSum(round((100 * amount) / pool || 0, 2))}%`;

export const cell = (name: string, content: Child): VNode =>
	$("span", { class: name, role: "cell" }, [content]);

interface Group {
	node: VNode;
	size: number;
	/** What it was drawn from. */
	version: readonly unknown[];
}

/**
 * The list of paid places, of which there may be more than a thousand. A group of them is drawn
 * again only when its prizes have changed, and while a slider changes them all, first what is in view.
 */
export class Places {
	isMoving = false;
	private groups: Group[] = [];
	private top = 0;

	/** `form` is the text that amounts are written with. */
	draw(prizes: readonly number[], pool: number, form: string): VNode[] {
		const version = [prizes, form];
		const count = Math.ceil(prizes.length / GROUP);
		this.groups = Array.from({ length: count }, (_, index) => {
			const first = index * GROUP;
			const known = this.groups[index];
			if (known && this.isGood(known, version, first, prizes.length))
				return known;
			const amounts = prizes.slice(first, first + GROUP);
			const node = group(amounts, pool, first);
			return { node, size: amounts.length, version };
		});
		return this.groups.map(({ node }) => node);
	}

	private isGood(
		{ size, version }: Group,
		now: readonly unknown[],
		first: number,
		total: number,
	): boolean {
		if (version.every((part, index) => part === now[index])) return true;
		const isOutOfView = Math.abs(first - this.top) > IN_VIEW;
		return (
			this.isMoving && isOutOfView && size === Math.min(GROUP, total - first)
		);
	}

	onScroll({ scrollHeight, scrollTop }: Element) {
		this.top = (scrollTop / scrollHeight) * this.groups.length * GROUP;
	}
}

const group = (amounts: readonly number[], pool: number, first: number) =>
	$(
		"div",
		{ role: "rowgroup" },
		amounts.map((amount, index) =>
			$("kv-row", { role: "row" }, [
				cell("place", first + index + 1),
				cell("ratio", share(amount, pool)),
				cell("prize", money(amount)),
			]),
		),
	);
