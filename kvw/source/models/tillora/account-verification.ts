import {
	type Answer,
	belongsTo,
	endpoint,
	model,
	Resource,
} from "../../lib/model";
import { config } from "../../services/config";
import type { User } from "./user";

/** Whether a status comes with a reason. */
export const isRefusal = (status?: AccountVerification["status"]): boolean =>
	status === "incorrect" || status === "suspended";

/** How far the check of a user's identity has come. */
@model()
@endpoint("account_verifications", { root: config.paymentUrl })
@belongsTo("verifier", "User")
export class AccountVerification extends Resource<WalletRecords> {
	static readonly statuses = [
		"unknown",
		"pending",
		"in_process",
		"incorrect",
		"corrected",
		"verified",
	] as const;

	/** Who decided. */
	declare verifier: User | undefined;

	/** The verified user's id in the auth API. */
	declare uid: number;
	declare name: string;
	declare status: (typeof AccountVerification.statuses)[number] | "suspended";
	/** Why it is incorrect or suspended. */
	declare reason: string | null | undefined;
	declare verifierId: number | null | undefined;
	declare verifiedAt: string | null | undefined;
	declare updatedAt: string | null | undefined;

	/** Asks for another status. The record has it once the server has accepted it. */
	changeStatus(
		status: AccountVerification["status"],
		reason = this.reason,
	): Promise<Answer<WalletRecords>> {
		return this.save({
			accountVerification: { ...this.toJSON(), status, reason },
		});
	}
}

declare global {
	interface WalletRecords {
		AccountVerification: AccountVerification;
	}
	interface AnswerValues {
		verificationsTotal: number;
	}
}
