import http from "../../kvw/source/services/http";
import {
	StrayAnswer,
	segment,
} from "../../kvw/source/services/network/request";

// What the auth API does for accounts, apart from signing in and out.

/** What the auth API knows about a person. */
export interface Person {
	readonly id?: number | string;
	email?: string | null;
	username?: string | null;
	firstName?: string | null;
	lastName?: string | null;
	dateOfBirth?: string | null;
	pan?: string | null;
	state?: string | null;
	city?: string | null;
	address?: string | null;
	postCode?: string | null;
	phoneNumber?: string | number | null;
}

export const availability = (
	query: { email: string } | { username: string } | { pan: string },
): Promise<{ exists: boolean }> => http.get("/users/availability", query);

export const register = (account: {
	email?: string;
	username?: string;
	password?: string;
	confirmPassword?: string;
}): Promise<unknown> => http.post("/users", account);

/** Asks for a mail with a link that sets a new password. */
export const reset = (fields: { email: string }): Promise<unknown> =>
	http.post("/auth/reset", fields);

export const saveReset = (fields: {
	password: string;
	resetToken: string;
}): Promise<unknown> => http.patch("/auth/reset", fields);

export const testResetToken = (resetToken: string): Promise<unknown> =>
	http.get("/auth/reset", { resetToken });

/** A user's personal record, by the id or a record that has it. */
export async function profile(
	user: number | string | { id: number | string },
): Promise<{ user: object }> {
	const id = typeof user === "object" ? user.id : user;
	const answer = await http.get<{ user?: object }>(`/users/${segment(id)}`);
	if (!answer.user) throw new StrayAnswer("No user");
	return { user: answer.user };
}

/** Changes a personal record. The answer holds the fields that have changed. */
export const saveProfile = (
	id: number | string,
	fields: object,
): Promise<object> => http.patch(`/users/${segment(id)}`, fields);

/** One time that somebody has signed in. */
export interface SignIn {
	ip: string;
	userAgent: string;
	signInAt: string;
	/** Missing while it was never closed. */
	signOutAt?: string | null;
}

/** A page of somebody's sign-ins, from 0: ten of them, as the server cuts them. */
export const signIns = (
	id: number | string,
	page: number,
): Promise<{ userSessions: SignIn[]; total: number }> =>
	http.get(`/users/${segment(id)}/sessions`, { page });

export const verifyProfile = (): Promise<unknown> =>
	http.patch("/users/verifyProfile", {});

/** Gives the account of a social sign-up its name. */
export const setUsername = (fields: {
	confirmationToken: string;
	username: string;
}): Promise<{ token: string }> => http.patch("/auth/social", fields);
