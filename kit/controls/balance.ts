/*
 * Shows the short and the detailed balance with made-up sums, still loading and failed. `purse`
 * makes either one by its tag, with a `reload` that does nothing.
 */
import { e } from "../../kvw/source/lib/e";
import type { User } from "../../kvw/source/models/tillora/user";
import "../../kvw/source/molecules/balance/balance";
import "../../kvw/source/molecules/balance-detailed/balance-detailed";
import type { Control } from "../control";

/**
 * The cast lets a few fields stand for a whole user; reading another one gives undefined. Bonus
 * and pending sums are the same in each example, the bonus as text.
 */
const money = (mainAccount: number, inPlay: number) =>
	({
		inPlay,
		mainAccount: { balance: mainAccount },
		bonusAccount: { balance: "7.50" },
		pendingWithdrawalsAccount: { balance: 3 },
	}) as User;

/** The kit has no server. */
const purse = (tag: string, user?: User, fields: object = {}) =>
	e(tag, { user, reload: () => {}, ...fields });

const bar = (user: User) =>
	e(
		"div",
		{
			style:
				"padding: 8px 16px; background: var(--chrome); color: var(--on-chrome)",
		},
		purse("kv-balance", user),
	);

/**
 * These are functions, so an element is made when its example is drawn. The last two have no user;
 * `loading` tells the failed one from the one still waiting.
 */
export default {
	title: "Balance",
	examples: {
		"In a bar": () => bar(money(100, 5)),
		"Much money in a bar": () => bar(money(1234567.89, 98765.43)),
		"At the cashier": () =>
			purse("kv-balance-detailed", money(1234567.89, 98765.43), {
				cashierView: true,
			}),
		"In a panel": () =>
			purse("kv-balance-detailed", money(1234.5, 5), { gridView: true }),
		"On its way": () => purse("kv-balance-detailed"),
		"Can't be loaded": () =>
			purse("kv-balance-detailed", undefined, { loading: { state: "failed" } }),
	},
} satisfies Control;
