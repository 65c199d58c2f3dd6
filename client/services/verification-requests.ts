import type { AccountVerification } from "../../kvw/source/models/tillora/account-verification";
import http from "../../kvw/source/services/http";
import { complete } from "../../kvw/source/services/network/request";
import type { Person } from "./account-requests";

// What the auth API does for those who check identities.

/** What administrators learn of a person; nothing when there is no such account. */
export async function accountOf(
	id: number,
): Promise<(Person & { createdAt?: string }) | undefined> {
	const answer = await http.get<{ users?: Person[] }>("/users", { id });
	const { users } = complete(answer, "users");
	// Without an id, the service would name somebody else.
	return users.find((user) => String(user.id) === String(id));
}

/** Lets somebody know what has been decided on his identity. */
export const announceVerification = (
	verification: AccountVerification,
): Promise<unknown> => http.post("/users/verification", verification);
