/*
 * Ties the payment server's `crm` endpoint to a record class without declared fields.
 */
import { endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";

@model()
@endpoint("crm", { root: config.paymentUrl })
export class Crm extends Resource<WalletRecords> {}

declare global {
	interface WalletRecords {
		Crm: Crm;
	}
}
