import { Account } from "../../kvw/source/models/tillora/account";
import type { User as WalletUser } from "../../kvw/source/models/tillora/user";
import "../../kvw/source/models/tillora/user";
import { User } from "../../kvw/source/models/user";
import "../../kvw/source/models/white-label";
import "../../kvw/source/services/live/account-updates";
import emitter from "../../kvw/source/services/emitter";
import { localStore } from "../../kvw/source/services/page/storage";
import { locale } from "../../kvw/source/services/texts/translation";

/** Loads the wallet's record of who is signed in, and tells the page: `user:balance` {user}. */
export async function loadWalletUser(params?: {
	$reload?: boolean;
}): Promise<WalletUser | undefined> {
	const { user } = await Account.load("my", params);
	emitter.emit("user:balance", { user });
	return user;
}

/**
 * The languages that the brand offers. The app changes to the first of them when the user's own is
 * not among them.
 */
export async function offeredLocales(): Promise<string[]> {
	const { whiteLabel } = await User.load("@me");
	const locales = whiteLabel?.locales ?? [];
	if (whiteLabel && !locales.includes(localStore.getItem("locale") ?? ""))
		locale(locales[0] ?? "en").catch(console.error);
	return locales;
}

const verifications: Record<string, string> = {
	unknown: "not_verified",
	in_process: "pending",
	corrected: "pending",
};

/** The key, among the `verification_statuses`, of how far the check of an identity has come. */
export const verificationKey = (status: string): string =>
	verifications[status] ?? status;
