import { resource } from "../frame/part";
import type { Row } from "../frame/records";

/** How a payment goes on: on the provider's page, with a form sent to it, or at once. */
export type Flow = "iframe" | "post" | "api";

/** A way to pay in or out. */
export interface Provider {
	id: number;
	name: string;
	alias: string;
	/** Null = takes no deposits. */
	depositType: Flow | null;
	/** Null = pays nothing out. */
	withdrawalType: Flow | null;
	depositMinAmount: number;
	depositMaxAmount: number;
	withdrawalMinAmount: number;
	withdrawalMaxAmount: number;
	/** Per cent. */
	depositFeeRatio: number;
	depositFeeStatic: number;
}

declare module "../frame/records" {
	interface WalletRecords {
		providers: Provider;
	}
}

/** What an administrator has credited: it waits for another one's approval. */
export const isManualCredit = (provider?: Row<"wallet", "providers">) =>
	provider?.name === "Manual Credit";

export const isBankTransfer = (provider?: Row<"wallet", "providers">) =>
	provider?.name === "Bank Transfer";

const usual: Omit<Provider, "id" | "name" | "alias"> = {
	depositType: null,
	withdrawalType: null,
	depositMinAmount: 10,
	depositMaxAmount: 5000,
	withdrawalMinAmount: 10,
	withdrawalMaxAmount: 500,
	depositFeeRatio: 0,
	depositFeeStatic: 0,
};

const sample: (Pick<Provider, "id" | "name" | "alias"> & Partial<Provider>)[] =
	[
		{
			id: 1,
			name: "Credit Card",
			alias: "credit_card",
			depositType: "post",
			depositMinAmount: 10.5,
			depositFeeRatio: 1.5,
		},
		{
			id: 2,
			name: "Skrill",
			alias: "skrill",
			depositType: "iframe",
			depositFeeStatic: 2,
		},
		{ id: 3, name: "Neteller", alias: "neteller", depositType: "api" },
		{
			id: 4,
			name: "Bank Transfer",
			alias: "bank_transfer_india",
			withdrawalType: "api",
			withdrawalMinAmount: 10.99,
			withdrawalMaxAmount: 500.5,
		},
		{ id: 5, name: "Manual Credit", alias: "manual_credit" },
	];

export default resource({
	api: "wallet",
	name: "providers",
	seed({ wallet }) {
		for (const provider of sample) {
			wallet.providers.add({ ...usual, ...provider });
		}
	},
	calls: {
		GET: (call) => {
			call.payer();
			return { providers: call.world.wallet.providers.all() };
		},
	},
});
