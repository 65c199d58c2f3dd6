/*
 * Mounts the row in a real browser with the English texts, once for each case, and compares its
 * name, figures and note with what is expected before it checks accessibility.
 */
import { expect, onTestFinished, test } from "vitest";
import texts from "../../../../sandbox/texts/en/provider.json";
import { e } from "../../lib/e";
import { expectAccessible, frames, useTexts } from "../../lib/testing";
import "./payment-provider";

/**
 * One maximum is text, so that both kinds of amount are covered. The ratio of 0 lets the fixed fee
 * of 2 show.
 */
const method = {
	depositMinAmount: 5,
	depositMaxAmount: "2500.5",
	withdrawalMinAmount: 7,
	withdrawalMaxAmount: 70,
	depositFeeRatio: 0,
	depositFeeStatic: 2,
};

// The name with a tag in it must come out as plain text.
test.each([
	[{ name: "Credit Card" }, true, "Credit or debit card", "CreditCardDeposit"],
	[{ name: "Paypal" }, true, "PayPal", "Default"],
	[{ name: "PayPal" }, false, "PayPal", "Default"],
	[{ name: "Bank Transfer" }, true, "Bank transfer", "Default"],
	[{ name: "Bank Transfer" }, false, "Bank transfer", "BankTransferWithdrawal"],
	[{ name: "A <b>new one" }, true, "A <b>new one", "Default"],
	[{ name: "PayU", depositFeeRatio: 1.5 }, true, "PayU", "PayUDeposit"],
] as const)("%o, paying in: %s", async (fields, deposit, name, information) => {
	await useTexts({ provider: texts });
	const provider = { ...method, ...fields };
	const row = e("kv-payment-provider", { provider, deposit });
	document.body.append(row);
	onTestFinished(() => row.remove());
	await frames();
	const parts = ["name", "figures", "about"].map(
		(part) => row.shadowRoot?.querySelector(`.${part}`)?.textContent,
	);
	// Neighbouring elements add no blank to `textContent`, hence "5.00Max".
	const bounds = deposit ? "Min €5.00Max €2500.50" : "Min €7.00Max €70.00";
	const fee = "depositFeeRatio" in fields ? "1.5 %" : "€2";
	expect(parts).toEqual([name, `${bounds}Fee ${fee}`, texts[information]]);
	await expectAccessible(row);
});
