/*
 * Ties the payment server's `bonus_activations/payouts` endpoint to a record class that declares
 * no fields.
 */
import { endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";

@model()
@endpoint("bonus_activations/payouts", { root: config.paymentUrl })
export class BonusPayout extends Resource<WalletRecords> {}

declare global {
	interface WalletRecords {
		BonusPayout: BonusPayout;
	}
}
