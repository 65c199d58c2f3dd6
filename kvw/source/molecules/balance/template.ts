import { $ } from "../../lib/template";
import { money } from "../../services/money";
import type { Balance } from "./balance";
import css from "./style.css?inline";

export default ({ depositIcon, hidePayment, link, t, user }: Balance) => [
	$("style", {}, [css]),
	user &&
		!hidePayment &&
		$("a", { key: "deposit", href: link("cashier") }, [
			$("kv-icon", { name: depositIcon }),
			t("deposit"),
		]),
	user &&
		$("div", { key: "money", class: "money" }, [
			$("b", {}, [money(Number(user.mainAccount?.balance ?? 0))]),
			$("small", {}, [money(Number(user.inPlay ?? 0)), " ", t("head_in_play")]),
		]),
];
