import type { Call } from "../frame/call";
import { HOUR } from "../frame/clock";
import { part } from "../frame/part";
import { refuse } from "../frame/refusal";
import { html, redirect } from "../frame/reply";
import { issue, read } from "../frame/token";
import type { World } from "../frame/world";
import { type Account, enrol, validName, withEmail } from "./accounts";
import { loginToken, openSession } from "./sessions";

/** Somebody whom a social network knows and who still needs a user name here. */
interface Newcomer {
	newcomer: string;
	exp: number;
}

const confirmation = ({ clock }: World, email: string): string =>
	issue({ newcomer: email, exp: clock.now() + HOUR } satisfies Newcomer);

/** What a network's sign-in leads to: a login token, or the way to a new account. */
function answer(call: Call, email: string): Record<string, string> {
	const account = withEmail(call.world, email);
	if (!account) {
		return { confirmationToken: confirmation(call.world, email), email };
	}
	if (account.lockedAt) refuse("account_locked", {}, 403);
	return {
		token: loginToken(call.world, account, openSession(call, account)),
	};
}

/** A phone has signed in at the network itself and sends what it got there. */
function device(call: Call): object {
	const { user, token } = call.body as {
		user?: { userId?: string; email?: string };
		token?: string;
	};
	// A real service asks the network whether the token is its own and this user's.
	if (!user?.userId || !token) return refuse("user.invalid_login", {}, 401);
	const email = user.email ?? `${user.userId}@social.example.com`;
	const { confirmationToken, ...rest } = answer(call, email);
	const account = withEmail(call.world, email);
	return { user: account ?? { email, confirmationToken }, ...rest };
}

function finish(call: Call): object {
	const { world, body } = call;
	const newcomer = read<Newcomer>(body.confirmationToken);
	if (!newcomer?.newcomer || newcomer.exp < world.clock.now()) {
		return refuse("user.invalid_token");
	}
	const { newcomer: email } = newcomer;
	if (withEmail(world, email)) refuse("user.emailInUse");
	const account: Account = world.auth.accounts.add({
		email,
		username: validName(world, body.username),
		role: "user",
		createdAt: world.clock.time(),
		confirmedAt: world.clock.time(),
		lockedAt: null,
	});
	enrol(world, account);
	return { token: loginToken(world, account, openSession(call, account)) };
}

/** Stands in for the network's own page, in the window that the site has opened. */
const page = (network: string, success: string): string => {
	const link = (email: string) =>
		`?${new URLSearchParams({ success, email }).toString().replaceAll("&", "&amp;")}`;
	return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Sign in</title>
<style>
	body { font: 16px/1.5 system-ui, sans-serif; max-width: 22rem; margin: 3rem auto; padding: 0 1rem; color: #17251f }
	a { display: block; padding: .75rem 1rem; margin: .5rem 0; border: 1px solid #c5d0ca; border-radius: 8px; color: inherit; text-decoration: none }
</style>
<h1>${network === "google" ? "Google" : "Facebook"}, played by the local services</h1>
<p>Who is signing in?</p>
<a href="${link("anna@example.com")}">Anna, who has an account</a>
<a href="${link("newcomer@example.com")}">Somebody new</a>
</html>`;
};

export default part({
	api: "auth",
	path: "auth",
	calls: {
		"POST device/facebook": device,
		"POST device/google": device,
		"PATCH social": finish,
	},
	pages: {
		"GET /social/:network": (call) => {
			const success = call.text("success") ?? `${call.world.site}/auth/go`;
			// The token goes to the site alone.
			if (!success.startsWith(`${call.world.site}/`)) refuse("unknown_site");
			const email = call.text("email");
			if (!email) return html(page(call.params.network ?? "", success));
			return redirect(`${success}?${new URLSearchParams(answer(call, email))}`);
		},
	},
});
