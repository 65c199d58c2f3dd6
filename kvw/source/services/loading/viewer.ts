import type { Answer, Params } from "../../lib/model";
import { User } from "../../models/user";
import { signedIn } from "../network/login-token";
import { complete } from "../network/request";

/** Loads who looks, with his tickets, and the brand: for a guest that alone. */
export async function loadViewer(parameters: Params = {}): Promise<Answer> {
	const answer = await User.load("@me", parameters);
	return signedIn() ? complete(answer, "user") : answer;
}
