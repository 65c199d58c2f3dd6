import { failureKey } from "../../kvw/source/services/network/failure";
import { serverNow } from "../../kvw/source/services/network/server-time";
import * as accounts from "./account-requests";
import { confirmationOf } from "./confirmation.service";

type Account = Parameters<typeof accounts.register>[0];

/** What our idea of the server's time may be off by. */
const TOLERANCE = 2000;

/** The last registration, as it was sent first. */
let first: { fields: string; at: number } | undefined;

/** Whether an account was made by what this page has sent. */
async function isOurs({ email = "", username }: Account, sentAt: number) {
	const user = await confirmationOf(email);
	return (
		user?.username === username &&
		!user?.confirmedAt &&
		Date.parse(user?.createdAt ?? "") > sentAt - TOLERANCE
	);
}

/**
 * Makes an account. When an answer is lost, browsers send the registration again by themselves, and
 * so do people: its second copy is refused because of the first, and has succeeded all the same.
 */
export async function register(account: Account): Promise<void> {
	const fields = JSON.stringify(account);
	if (first?.fields !== fields) first = { fields, at: serverNow() };
	const { at } = first;
	try {
		await accounts.register(account);
	} catch (error) {
		const isTaken = failureKey(error).endsWith("InUse");
		if (!isTaken || !(await isOurs(account, at).catch(() => false)))
			throw error;
	}
}
