/*
 * Shows the details of one bank transfer as a table and offers them as a CSV download. The page
 * object supplies the request, the transaction, the account and the CSV text. A request that is
 * gone ends early with a way back to the list; otherwise the table is drawn, even while there is
 * no transaction.
 */
import "../../../kvw/source/atoms/button/button";
import { $ } from "../../../kvw/source/lib/template";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import { isGone } from "../../../kvw/source/services/network/request";
import { deadEnd } from "../../../kvw/source/services/tournaments/dead-end";
import { heading } from "../../services/heading";
import type { BankTransferDetailsPage } from "./bank-transfer-details.page";
import css from "./style.css?inline";

export default (page: BankTransferDetailsPage) => {
	const { request, transaction } = page;
	const title = heading(page, "Bank transfer", {
		detail: transaction && String(transaction.id),
	});
	if (isGone(request.failure))
		return [
			$("style", {}, [css]),
			title,
			deadEnd(page, "@transaction_request.not_found", [
				"@header.routes.requests",
				"/requests",
			]),
		];
	// The order of the keys is the order of the rows. Until there is a transaction, only the
	// labels and perhaps the name have content.
	const rows = {
		"Full name": page.fullName,
		IBAN: transaction?.iban,
		SWIFT: transaction?.swift,
		"Bank Name": transaction?.bankName,
		"Bank Address": transaction?.bankAddress,
		"Account Number": transaction?.accountNumber,
		Amount: transaction?.amount,
	};
	// The link carries the CSV itself, so the text must be encoded: a bare "#" would cut the data
	// short.
	return [
		$("style", {}, [css]),
		title,
		taskFailure([request, page.account]),
		$("div", { "data-private": "" }, [
			$("table", { class: "card" }, [
				Object.entries(rows).map(([label, value]) =>
					$("tr", {}, [
						$("th", { scope: "row" }, [label]),
						$("td", {}, [value]),
					]),
				),
			]),
			$(
				"a",
				{
					download: "bankTransfer.csv",
					href: `data:text/csv;charset=utf-8,${encodeURIComponent(page.csv)}`,
					// The button in it is where the keyboard stops.
					tabindex: -1,
				},
				[$("kv-button", { primary: true }, ["Download "])],
			),
		]),
	];
};
