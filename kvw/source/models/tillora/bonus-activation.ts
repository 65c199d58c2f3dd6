/*
 * Maps the wallet's `bonus_codes/activations` endpoint to a record class whose one declared member
 * is the link to its user.
 */
import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import type { User } from "./user";

@model()
@endpoint("bonus_codes/activations", { root: config.paymentUrl })
@belongsTo("user")
export class BonusActivation extends Resource<WalletRecords> {
	declare user: User | undefined;
}

declare global {
	interface WalletRecords {
		BonusActivation: BonusActivation;
	}
}
