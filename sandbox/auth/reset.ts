/*
 * Lets people who forgot their password choose another by a mailed token. POST stores the token
 * and mails its link, GET tells whether a token still holds, and PATCH sets the password and uses
 * the token up.
 */
import { randomBytes } from "node:crypto";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { type Account, withEmail } from "./accounts";
import { sendMail } from "./mails";
import { hash } from "./password";

/**
 * Without `!!token`, a request that brings none would match the first account whose `$resetToken`
 * is absent.
 */
const holder = ({ auth }: World, token: unknown): Account =>
	auth.accounts.find((account) => !!token && account.$resetToken === token) ??
	refuse("user.invalid_token");

export default part({
	api: "auth",
	path: "auth/reset",
	calls: {
		POST: ({ world, body }) => {
			const account = withEmail(world, body.email);
			if (!account) refuse("user.not_found", {}, 404);
			// Replaces an earlier token, so only the link in the latest mail works.
			account.$resetToken = randomBytes(16).toString("hex");
			account.resetPasswordSentAt = world.clock.time();
			sendMail(world, {
				to: account.email,
				subject: "Choose a new password",
				text: `Hi ${account.username}, somebody asked for a new password for your account. If it wasn't you, leave this mail alone and nothing changes.`,
				button: "Choose a new password",
				path: `/reset/${account.$resetToken}`,
			});
		},
		GET: ({ world, query }) => {
			holder(world, query.resetToken);
			return { valid: true };
		},
		PATCH: ({ world, body }) => {
			const account = holder(world, body.resetToken);
			if (typeof body.password !== "string" || body.password.length < 8) {
				refuse("password.tooShort");
			}
			// The link serves once. The lock goes too, as `logIn` refuses a locked account even
			// with the right password.
			Object.assign(account, {
				$password: hash(body.password),
				$resetToken: null,
				$failures: 0,
				resetPasswordSentAt: null,
				lockedAt: null,
			});
		},
	},
});
