import type { AccountVerification } from "../../kvw/source/models/tillora/account-verification";
import http from "../../kvw/source/services/http";
import type { Person } from "./account-requests";

// What the auth API does for those who check identities.

/** What administrators learn of a person; nothing when there is no such account. */
export async function accountOf(
	id: number,
): Promise<(Person & { createdAt?: string }) | undefined> {
	const { total, users } = await http.get<{
		total: number;
		users: Person[];
	}>("/users", { id });
	return total > 0 ? users[0] : undefined;
}

/** Lets somebody know what has been decided on his identity. */
export const announceVerification = (
	verification: AccountVerification,
): Promise<unknown> => http.post("/users/verification", verification);
