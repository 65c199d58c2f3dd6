import type { Answer, Params } from "../../lib/model";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { config } from "../config";
import { signedIn } from "../network/login-token";
import { complete, isIntroduced } from "../network/request";

/** Gives nothing when the server takes a user for a guest, as it does once it has ended his session. */
async function ask(parameters: Params): Promise<Answer | undefined> {
	const answer = await User.load("@me", parameters);
	if (!signedIn() || !answer.whiteLabel || answer.user) return answer;
	User.purge("@me");
	return undefined;
}

/**
 * Loads who looks, with his tickets, and the brand: for a guest that alone. Whose session the server has
 * ended has to sign in.
 */
export async function loadViewer(parameters: Params = {}): Promise<Answer> {
	const { token } = config;
	const answer =
		(await ask(parameters)) ??
		// The first answer may have been kept from before the session was renewed.
		(await ask(parameters)) ??
		((await isIntroduced(`${User.root}/${User.path}`, token)) &&
			(await ask(parameters)));
	if (!answer) throw { message: "user.not_logged_in" };
	return signedIn() ? complete(answer, "user") : answer;
}

/**
 * The same with what he plays and his tickets. These are asked for once he is known: whose session has ended
 * gets a guest's answer there, without any.
 */
export async function loadPlayer(parameters: Params = {}): Promise<Answer> {
	const viewer = await loadViewer(parameters);
	const own = await Tournament.load("@me", parameters);
	const player = { ...viewer, ...own };
	// Who is taken to have no ticket pays for what he has.
	return signedIn() ? complete(player, "tournamentTickets") : player;
}
