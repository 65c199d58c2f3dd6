import { failureKey } from "../../kvw/source/services/network/failure";
import { isUnanswered } from "../../kvw/source/services/network/request";
import { serverNow } from "../../kvw/source/services/network/server-time";
import * as accounts from "./account-requests";
import { confirmationOf } from "./confirmation.service";

// When an answer is lost, browsers send the same again by themselves, and so do people: the second copy is
// refused because of the first, and has succeeded all the same.

type Account = Parameters<typeof accounts.register>[0];
type NewPassword = Parameters<typeof accounts.saveReset>[0];

/** What our idea of the server's time may be off by. */
const TOLERANCE = 2000;

/** The last sign-up, as it was sent first. */
let first: { fields: string; at: number } | undefined;

/** Whether an account was made by what this page has sent. */
async function isOurs(
	{ email = "", username }: Account,
	sentAt: number,
	isConfirmed: boolean,
) {
	const user = await confirmationOf(email);
	return (
		user?.username === username &&
		Boolean(user?.confirmedAt) === isConfirmed &&
		Date.parse(user?.createdAt ?? "") > sentAt - TOLERANCE
	);
}

/** Makes an account. Gives no answer when that was lost. */
async function signUp<T>(
	account: Account,
	make: () => Promise<T>,
	{ isConfirmed = false } = {},
): Promise<T | undefined> {
	const fields = JSON.stringify(account);
	if (first?.fields !== fields) first = { fields, at: serverNow() };
	const { at } = first;
	try {
		return await make();
	} catch (error) {
		const isTaken = failureKey(error).endsWith("InUse");
		const isMade =
			isTaken && (await isOurs(account, at, isConfirmed).catch(() => false));
		if (!isMade) throw error;
		return undefined;
	}
}

export async function register(account: Account): Promise<void> {
	await signUp(account, () => accounts.register(account));
}

/**
 * Gives the account of a social sign-up its name, and the token that signs in. Without one the account is
 * there, and its network signs in.
 */
export async function nameAccount(
	confirmationToken: string,
	account: { email?: string; username: string },
): Promise<string | undefined> {
	const { username } = account;
	const answer = await signUp(
		account,
		() => accounts.setUsername({ confirmationToken, username }),
		{ isConfirmed: true },
	);
	return answer?.token;
}

/** The last new password without an answer, with its link. */
let unanswered: string | undefined;

/**
 * Stores a new password with the link of a mail. That serves once: if it was good a moment ago, and isn't
 * now, this password has used it.
 */
export async function saveNewPassword(fields: NewPassword): Promise<void> {
	const sent = JSON.stringify(fields);
	const wasGood =
		sent === unanswered || (await accounts.testResetToken(fields.resetToken));
	unanswered = undefined;
	try {
		await accounts.saveReset(fields);
	} catch (error) {
		if (wasGood && failureKey(error) === "user.invalid_token") return;
		if (isUnanswered(error)) unanswered = sent;
		throw error;
	}
}
