/*
 * Describes a paid wallet record linked to its user, set up like `ManualCredit`.
 */
import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import type { User } from "./user";

/** Money that an administrator takes. */
@model()
@endpoint("manual_debits", {
	root: config.paymentUrl,
	isPaid: true,
	// Reads the key in the server's spelling, `user_id`, not `userId`.
	purpose: ({ user_id }) => user_id,
	receipt: false,
})
@belongsTo("user")
export class ManualDebit extends Resource<WalletRecords> {
	declare user: User | undefined;
}

declare global {
	interface WalletRecords {
		ManualDebit: ManualDebit;
	}
}
