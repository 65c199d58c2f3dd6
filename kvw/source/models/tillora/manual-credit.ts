import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import type { User } from "./user";

/** Money that an administrator gives. */
@model()
@endpoint("manual_credits", {
	root: config.paymentUrl,
	isPaid: true,
	purpose: ({ user_id }) => user_id,
	receipt: false,
})
@belongsTo("user")
export class ManualCredit extends Resource<WalletRecords> {
	declare user: User | undefined;

	declare amount: number | string;
	declare comment: string | undefined;
	/** The user is named by the server's own form of the key. */
	declare user_id: number;
}

declare global {
	interface WalletRecords {
		ManualCredit: ManualCredit;
	}
}
