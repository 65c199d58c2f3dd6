/*
 * Lists users in a table that can be filtered, and opens a dialog with the credit form for the one
 * picked. The filter reaches the table's request through `parameters`, which turns its entries
 * into conditions. `addCredit` waits for the form's events: either one closes the dialog and
 * leaves a notification in its place.
 */
import { factory, Template } from "../../../kvw/source/lib/component";
import modal from "../../../kvw/source/services/overlays/modal";
import notify, { A_WHILE } from "../../../kvw/source/services/overlays/notify";
import { Translation } from "../../../kvw/source/services/texts/translation";
import transactionManualCredit from "../../components/transaction-manual-credit/transaction-manual-credit.component";
import Page from "../../page";
import { type Account, UserTable } from "../../services/user-table/user-table";
import template from "./template";

/** Found by any part of them. */
const STRING_FIELDS = ["firstName", "lastName", "username", "email"];

/**
 * " Ann " sought as username becomes ["username", { $ilike: "%Ann%" }], while an id of 7 becomes
 * ["id", "7"], an exact value. Blank input gives undefined, so no pattern of bare wildcards is
 * built from it.
 */
const condition = ([name, text]: [string, string | number]) => {
	const sought = String(text).trim();
	const isPart = STRING_FIELDS.includes(name);
	return [
		name,
		sought && isPart ? { $ilike: `%${sought}%` } : sought || undefined,
	];
};

/** Where administrators pick the user to whom they give money. No menu leads here. */
@Page("/manual-deposit/new", {}, { role: "admin" })
@Template(template)
@Translation("users")
export class ManualNewDeposit extends UserTable {
	override readonly perPage = 20;

	/**
	 * The conditions are spread last, so they replace entries of the same name from the
	 * superclass, even with undefined where a field is blank.
	 */
	override get parameters(): object {
		const sought = Object.entries(this.filter).map(condition);
		return { ...super.parameters, ...Object.fromEntries(sought) };
	}

	addCredit({ id, username }: Account) {
		const form = transactionManualCredit({ user_id: id, username });
		const dialog = modal(form);
		form.addEventListener("manualcredit:added", ({ amount }) => {
			dialog.close();
			// It is paid once somebody approves it there.
			const address = this.link("user-transactions", { user: id });
			notify(this.t.html("credit.added", { address, amount }), {
				level: "success",
				timeout: A_WHILE,
				markup: true,
			});
		});
		form.addEventListener("manualcredit:error", ({ error }) => {
			dialog.close();
			// Takes the first of the base errors alone; the default covers an empty list.
			const [reason = ""] = error.errors.base;
			notify(reason, { level: "danger", timeout: A_WHILE });
		});
	}
}

export default factory(ManualNewDeposit);
