import { notifyRefusal } from "../../kvw/source/services/overlays/notify-refusal";
import { profile, saveProfile } from "./account-requests";

/**
 * Changes somebody's record for an operator, and gives what is known of it then. A failure is told in the
 * server's own words, unless the record has changed all the same: the answer alone may have been lost.
 */
export async function changeAccount(
	id: number | string,
	fields: Readonly<Record<string, unknown>>,
	toast?: number,
): Promise<object> {
	try {
		return { ...fields, ...(await saveProfile(id, fields)) };
	} catch (error) {
		const answer = await profile(id).catch(console.warn);
		const user = { ...answer?.user } as Record<string, unknown>;
		const isDone = Object.entries(fields).every(
			([name, value]) => (user[name] ?? null) === value,
		);
		if (!answer || !isDone) notifyRefusal(error, toast);
		return user;
	}
}
