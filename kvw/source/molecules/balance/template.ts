import { $, type VNode } from "../../lib/template";
import { retry } from "../../services/loading/load-failure";
import { money } from "../../services/texts/money";
import type { Balance } from "./balance";
import css from "./style.css?inline";

/** A bar has no room for longer sums, unless their figures are narrow. */
const LONG = 10_000;

/** What there is to play with, and what is in play. */
function sums({ t, user }: Balance): VNode {
	const balance = Number(user?.mainAccount?.balance ?? 0);
	const inPlay = Number(user?.inPlay ?? 0);
	const long = Math.max(balance, inPlay) >= LONG;
	const classes = { money: true, long };
	return $("div", { key: "money", class: classes, "data-private": "" }, [
		$("b", {}, [money(balance)]),
		$("small", {}, [money(inPlay), " ", t("head_in_play")]),
	]);
}

/** Says why there is none, in the room of two short lines. */
const failure = (element: Balance): VNode =>
	$("div", { key: "failed", role: "alert" }, [
		$(
			"button",
			{
				class: "plain failed",
				type: "button",
				...retry(() => element.reload()),
			},
			[
				element.t("@balance-detailed.failed"),
				" ",
				$("u", {}, [element.t("@failure.again")]),
			],
		),
	]);

export default (element: Balance) => {
	const { depositIcon, hasFailed, hidePayment, link, t, user } = element;
	return [
		$("style", {}, [css]),
		(user || hasFailed) &&
			!hidePayment &&
			$("a", { key: "deposit", href: link("cashier") }, [
				$("kv-icon", { name: depositIcon }),
				t("deposit"),
			]),
		user ? sums(element) : hasFailed && failure(element),
	];
};
