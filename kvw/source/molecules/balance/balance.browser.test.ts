/*
 * Checks in a browser the bar's link for paying in and its notice when the money can't be loaded.
 * Both tests set `server.reply` before they place the element, and wait for `.money` as the sign
 * that a user has been loaded and drawn.
 */
import "../../lib/model/testing";
import { expect, onTestFinished, test } from "vitest";
import texts from "../../../../sandbox/texts/en/balance.json";
import detailed from "../../../../sandbox/texts/en/balance-detailed.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import { server } from "../../lib/model/testing";
import { place, useTexts } from "../../lib/testing";
import { Account } from "../../models/tillora/account";
import { config } from "../../services/config";
import type { Balance } from "./balance";
import "./balance";

// The rupee has an icon of its own, a missing `isDepositCashoutDisabled` hides nothing, and with
// true there is no link and so no icon name.
test.each([
	["₹", () => false, "ui--add_deposit_inr"],
	["€", undefined, "ui--add_deposit"],
	["€", () => true, undefined],
])("with %s the way to pay in is %s", async (currency, isDisabled, icon) => {
	const before = { ...config };
	onTestFinished(() => {
		Object.assign(config, before);
	});
	Object.assign(config, { currency, isDepositCashoutDisabled: isDisabled });
	await useTexts({ balance: texts });
	server.reply = () => ({ user: { id: 3, uid: 5, inPlay: 2 } });
	const { shadowRoot } = await place<Balance>("<kv-balance></kv-balance>");
	// The link is drawn only after loading, so without this wait its absence in the last case
	// would prove nothing.
	await expect.poll(() => shadowRoot?.querySelector(".money")).toBeTruthy();
	const link = shadowRoot?.querySelector("a");
	expect(link?.querySelector("kv-icon")?.getAttribute("name")).toBe(icon);
});

test("money that can't be loaded leaves a word, which asks for it again", async () => {
	await useTexts({ balance: texts, "balance-detailed": detailed, failure });
	Account.clearHTTPCache();
	server.reply = () => ({});
	const { shadowRoot } = await place<Balance>("<kv-balance></kv-balance>");
	const again = () => shadowRoot?.querySelector<HTMLElement>(".failed");
	await expect.poll(() => again()?.textContent).toContain(detailed.failed);
	// The way to pay in stays even when the sums are unknown.
	expect(shadowRoot?.querySelector("a")).toBeTruthy();
	server.reply = () => ({ user: { id: 3, uid: 5, inPlay: 2 } });
	// Cleared once more, so that the new try asks the server instead of meeting the empty answer
	// again.
	Account.clearHTTPCache();
	again()?.click();
	await expect.poll(() => shadowRoot?.querySelector(".money")).toBeTruthy();
	expect(again()).toBeNull();
});
