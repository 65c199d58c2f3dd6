/*
 * Draws the payment card: a heading, and one body chosen by how much is known of the payment. A
 * known state decides first, then a failed load, then the loader. Nothing is remembered here
 * between two drawings, as the card's getters supply both state and failure.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { loadFailure } from "../../services/loading/load-failure";
import { dialogCross } from "../../services/overlays/dialog-cross";
import { typedMoney } from "../../services/texts/money";
import css from "./style.css?inline";
import type { TransactionRequestStatus } from "./transaction-request-status";

/**
 * The card's amount is a string with two decimals, so "20.00" becomes the number 20 again before
 * it is formatted.
 */
const approved = ({ amount, t, transaction }: TransactionRequestStatus) =>
	$("div", { class: "done" }, [
		$("kv-icon", { name: "ui--success" }),
		$("p", { class: "amount" }, [typedMoney(Number(amount))]),
		$("p", {}, [
			t(
				transaction?.operation === "deposit"
					? "successfully_deposit"
					: "successfully_withdrawal",
			),
		]),
		$("bdi", { class: "soft" }, [transaction?.provider?.name]),
	]);

const notice = (icon: VNode, text: string) =>
	$("div", { class: "empty" }, [icon, $("p", {}, [text])]);

function body(card: TransactionRequestStatus): Child {
	const { hasFailed, payment, state, t, transaction } = card;
	if (state === "success") return approved(card);
	if (state === "declined")
		return notice($("kv-icon", { name: "ui--no-team" }), t("declined_message"));
	if (state === "pending")
		return notice(
			$("kv-icon", { class: "default-col", name: "ui--status_pending" }),
			t(`transaction_${transaction?.status}`),
		);
	// Tested after the states, so a failed reload hides no outcome as long as the card still gives
	// one.
	if (hasFailed) return loadFailure(card, () => card.load());
	// There is nothing to say of a status that nobody here knows.
	return payment.state !== "loaded" && $("kv-loader");
}

export default (card: TransactionRequestStatus) => {
	// Without a state the heading falls back to the plain "payment" text.
	const { state, t } = card;
	return [
		$("style", {}, [css]),
		$("header", { class: "dialog-head" }, [
			$("h2", { class: "title" }, [
				t(state ? `payment_status_${state}` : "payment"),
			]),
			dialogCross(t),
		]),
		$("div", { role: "status" }, [body(card)]),
	];
};
