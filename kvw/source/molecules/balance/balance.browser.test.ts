import "../../lib/model/testing";
import { expect, onTestFinished, test } from "vitest";
import texts from "../../../../sandbox/texts/en/balance.json";
import { server } from "../../lib/model/testing";
import { place, useTexts } from "../../lib/testing";
import { config } from "../../services/config";
import type { Balance } from "./balance";
import "./balance";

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
	await expect.poll(() => shadowRoot?.querySelector(".money")).toBeTruthy();
	const link = shadowRoot?.querySelector("a");
	expect(link?.querySelector("kv-icon")?.getAttribute("name")).toBe(icon);
});
