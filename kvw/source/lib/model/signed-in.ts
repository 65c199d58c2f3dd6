import { payload } from "../../services/login-token";
import type { Key } from "./types";

/** Whose login token is held: the user's id in the auth API, and the role. */
export function signedIn(): { id: Key; role: string } | undefined {
	const data = payload() as
		| { id?: Key; sub?: Key; uid?: Key; role: string }
		| undefined;
	const id = data && (data.id ?? data.sub ?? data.uid);
	return id === undefined ? undefined : { id, role: data?.role ?? "" };
}
