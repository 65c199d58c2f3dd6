/*
 * Renders the figures of a user as one definition list, the fantasy entries before the moxley
 * ones. Each value is written by the function registered under its name in `writers`, and a name
 * without one is taken for an amount of money.
 */
import { $, type VNode } from "../../lib/template";
import { config } from "../../services/config";
import { show } from "../../services/loading/task";
import dates from "../../services/texts/dates";
import css from "./style.css?inline";
import type { UserCop } from "./user-cop";

type Figure = number | string | null | undefined;

/**
 * Null, undefined and an empty string all read "0".
 */
const count = (value: Figure) => String(value || 0);

/** The server tells what players have won back of each 1; the rest is ours. */
const ourShare = (value: Figure) =>
	value === null ? "0%" : `${((1 - Number(value)) * 100).toFixed(2)}%`;

/**
 * `Number(null)` is 0, so a null amount reads "0.00" and the currency.
 */
const amount = (value: Figure) =>
	`${Number(value).toFixed(2)} ${config.currency}`;

const writers: Record<string, (value: Figure) => string> = {
	fantasyProfitPercentage: ourShare,
	moxleyLastBet: (value) => (value ? dates(value).format("lll") : ""),
	moxleyPendingBetsCount: count,
	moxleyBetsCount: count,
	moxleyPercentageProfit: ourShare,
};

/**
 * The name of a figure is its key, its text and its choice of writer at once.
 */
const rows = ({ t }: UserCop, figures: Record<string, Figure>): VNode[] =>
	Object.entries(figures).map(([name, value]) =>
		$("div", { key: name, class: "row" }, [
			$("dt", { class: "name" }, [t(name)]),
			$("dd", { class: "figure" }, [(writers[name] ?? amount)(value)]),
		]),
	);

export default (cop: UserCop) => [
	$("style", {}, [css]),
	show(cop.figures, ({ fantasy, moxley }) =>
		$("dl", { class: "card" }, [...rows(cop, fantasy), ...rows(cop, moxley)]),
	),
];
