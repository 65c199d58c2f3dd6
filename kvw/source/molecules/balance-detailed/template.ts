/*
 * Draws the amounts as a list, or a failure notice in its place. The notice needs both a failed
 * load and no user, so a refresh that fails leaves the known amounts on show. Trying again reloads
 * with `$reload`.
 */
import { $, type VNode } from "../../lib/template";
import { loadFailure } from "../../services/loading/load-failure";
import { money } from "../../services/texts/money";
import type { BalanceDetailed } from "./balance-detailed";
import css from "./style.css?inline";

function items(purse: BalanceDetailed): VNode {
	const { t, total, user } = purse;
	// An amount that a loaded user lacks shows as 0; without a user a placeholder stands there, so
	// that nobody takes it for an empty account.
	const item = (
		name: string,
		amount: number | string | undefined,
		classes = "",
	) =>
		$("div", { key: name, class: `item ${classes}` }, [
			$("dt", { class: { active: Boolean(classes) } }, [t(name)]),
			$("dd", {}, [
				user
					? money(Number(amount ?? 0))
					: $("span", { class: "skeleton", "aria-hidden": "true" }, ["0,000"]),
			]),
		]);
	return $("dl", { "aria-busy": String(!user), "data-private": "" }, [
		item("current", user?.mainAccount?.balance, "balance"),
		item("in_play", user?.inPlay),
		item("bonus", user?.bonusAccount?.balance),
		item("locked", user?.pendingWithdrawalsAccount?.balance),
		item("total", total, "total"),
	]);
}

export default (purse: BalanceDetailed) => [
	$("style", {}, [css]),
	purse.loading.state === "failed" && !purse.user
		? loadFailure(purse, () => purse.reload({ $reload: true }))
		: items(purse),
];
