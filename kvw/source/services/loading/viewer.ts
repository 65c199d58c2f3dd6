import type { Answer, Params } from "../../lib/model";
import { User } from "../../models/user";
import { signedIn } from "../network/login-token";
import { complete } from "../network/request";

/**
 * Loads who looks, with his tickets, and the brand: for a guest that alone. Whose session the server has
 * ended counts as one there, and has to sign in.
 */
export async function loadViewer(parameters: Params = {}): Promise<Answer> {
	const answer = await User.load("@me", parameters);
	if (signedIn() && answer.whiteLabel && !answer.user) {
		User.purge("@me");
		throw { message: "user.not_logged_in" };
	}
	return signedIn() ? complete(answer, "user") : answer;
}
