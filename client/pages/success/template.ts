/*
 * Draws how a payment stands. A declined one takes the whole page, without heading or button; the
 * others keep both and differ in what lies between. With neither a known state nor a failure, that
 * part stays empty.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import { $, type Child } from "../../../kvw/source/lib/template";
import { loadFailure } from "../../../kvw/source/services/loading/load-failure";
import { withCurrency } from "../../../kvw/source/services/texts/money";
import { heading } from "../../services/heading";
import { refused } from "../error/refused";
import css from "./style.css?inline";
import type { SuccessPaymentPage } from "./success.page";

/**
 * The operation chooses the text: "deposit" has its own, and whatever else is approved is told as
 * a withdrawal.
 */
const approved = (page: SuccessPaymentPage) =>
	$("div", { key: "approved", class: "done" }, [
		$("kv-icon", { name: "ui--success" }),
		$("p", { class: "amount" }, [
			// With a blank between the two, on whichever side the currency stands.
			withCurrency(page.t, ` ${page.transactionAmount}`).trimStart(),
		]),
		$("p", {}, [
			page.t(
				page.transactionOperation === "deposit"
					? "successfully_deposit"
					: "successfully_withdrawal",
			),
		]),
		$("bdi", { class: "soft" }, [page.transactionProvider]),
	]);

/**
 * The status becomes part of the text's key, so "requested" asks for transaction_requested, and
 * each pending status needs such a text.
 */
const pending = ({ t, transaction }: SuccessPaymentPage) =>
	$("div", { key: "pending", class: "empty" }, [
		$("kv-icon", { class: "default-col", name: "ui--status_pending" }),
		$("p", {}, [
			t(`@transaction_request_status.transaction_${transaction?.status}`),
		]),
	]);

/**
 * The failure is looked at last, so a payment whose state is known stays on screen even if loading
 * it again has failed.
 */
function result(page: SuccessPaymentPage): Child {
	if (page.state === "success") return approved(page);
	if (page.state === "pending") return pending(page);
	return (
		page.hasFailed &&
		loadFailure(page, () => page.load(), "@transaction_request_status.failed")
	);
}

export default (page: SuccessPaymentPage) => {
	// Read once, so that heading, content and button agree within one render.
	const isRefused = page.state === "declined";
	return [
		$("style", {}, [css]),
		$("div", { role: "status", class: { result: page.transaction } }, [
			!isRefused && heading(page, page.t("payment_status")),
			isRefused ? refused(page) : result(page),
		]),
		!isRefused &&
			$("kv-button", { success: true, "(click)": () => page.goToCashier() }, [
				page.t(page.switchContext),
			]),
	];
};
