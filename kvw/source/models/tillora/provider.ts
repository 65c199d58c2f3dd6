import { endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";

export type Flow = "iframe" | "post" | "api";

/** A payment provider. */
@model()
@endpoint("providers", { root: config.paymentUrl })
export class Provider extends Resource<WalletRecords> {
	declare name: string;
	declare alias: string;
	/** Without a type the provider takes no deposits, or makes no withdrawals. */
	declare depositType: Flow | null | undefined;
	declare withdrawalType: Flow | null | undefined;
	declare depositMinAmount: number;
	declare depositMaxAmount: number;
	declare withdrawalMinAmount: number;
	declare withdrawalMaxAmount: number;
	/** In per cent. */
	declare depositFeeRatio: number;
	declare depositFeeStatic: number;
}

declare global {
	interface WalletRecords {
		Provider: Provider;
	}
}
