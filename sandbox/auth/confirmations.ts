/*
 * Has people prove by a mailed token that an e-mail address is theirs. Registration and the
 * request for another mail both go through `sendConfirmation`; the token then comes back by PATCH,
 * which confirms the account and opens a session, so the user needs no separate log-in.
 */
import { randomBytes } from "node:crypto";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { type Account, withEmail } from "./accounts";
import { sendMail } from "./mails";
import { loginToken, openSession } from "./sessions";

export function sendConfirmation(world: World, account: Account): void {
	// A token that is still open is kept, so a mail sent again bears the same link and the earlier
	// mail goes on working.
	account.$confirmationToken ??= randomBytes(16).toString("hex");
	const address = encodeURIComponent(account.email);
	sendMail(world, {
		to: account.email,
		subject: "Confirm your e-mail address",
		text: `Hi ${account.username}, one tap and you are in the game.`,
		button: "Confirm my address",
		path: `/signup/confirm/${address}/${account.$confirmationToken}`,
	});
}

export default part({
	api: "auth",
	path: "confirmations",
	calls: {
		"GET :email": ({ world, params }) => {
			const account = withEmail(world, params.email);
			if (!account) return {};
			const { email, username, createdAt, confirmedAt } = account;
			return { user: { email, username, createdAt, confirmedAt } };
		},
		"POST :email": ({ world, params }) => {
			const account = withEmail(world, params.email);
			if (!account) refuse("not_found", {}, 404);
			if (account.confirmedAt) refuse("already_confirmed");
			sendConfirmation(world, account);
		},
		"PATCH :email": (call) => {
			const { world, params, body } = call;
			const account = withEmail(world, params.email);
			if (!account) refuse("not_found", {}, 404);
			if (account.confirmedAt) refuse("already_confirmed");
			const token = account.$confirmationToken;
			// A wrong token gets an empty answer, not a refusal. Without `!token`, an account that
			// has none would match a body that has none.
			if (!token || body.confirmationToken !== token) return {};
			account.confirmedAt = world.clock.time();
			account.$confirmationToken = undefined;
			return { token: loginToken(world, account, openSession(call, account)) };
		},
	},
});
