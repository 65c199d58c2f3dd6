/*
 * Draws a user's balance and the movements of his money, or a notice where the id is no user's.
 * The latter covers both an id of the wrong form and one that the wallet doesn't know.
 */
import { $ } from "../../../kvw/source/lib/template";
import "../../../kvw/source/molecules/balance-detailed/balance-detailed";
import { heading } from "../../services/heading";
import { movements } from "../../services/movements";
import { isUserId, noUser } from "../../services/no-user";
import css from "./style.css?inline";
import type { UserBalancePage } from "./user-balance.page";

export default (page: UserBalancePage) => {
	const { id, tab } = page;
	return [
		$("style", {}, [css]),
		heading(page, "User balance", { person: page.username }),
		// New elements for each user: nothing of the one before is left in them.
		isUserId(id) && !page.isUnknown
			? $("div", { key: id }, [
					$("div", { class: "card money", "data-private": "" }, [
						$("kv-balance-detailed", { "user-id": id, "cashier-view": true }),
					]),
					movements(page, {
						id,
						shown: tab,
						// The chosen tab is stored on the page, from where the next drawing passes
						// it as `shown`.
						show: (chosen) => {
							page.tab = chosen;
						},
						context: "user-profile",
					}),
				])
			: noUser(page),
	];
};
