import { randomBytes, randomUUID } from "node:crypto";
import type { Call } from "../frame/call";
import { DAY, HOUR, MINUTE, SECOND } from "../frame/clock";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import { issue, read } from "../frame/token";
import type { World } from "../frame/world";
import { type Account, withEmail } from "./accounts";
import { matches } from "./password";

/** One signed-in browser or phone. */
export interface Session {
	id: number;
	accountId: number;
	ip: string;
	userAgent: string;
	signInAt: string;
	signOutAt?: string;
	/** In the login token. */
	$key: string;
	/** Serves once, and for a moment longer: tabs share it, and an answer may get lost. */
	$refreshToken?: string;
	/** Its predecessors, with the times at which they end. */
	$formerTokens?: Record<string, number>;
}

declare module "../frame/records" {
	interface AuthRecords {
		sessions: Session;
	}
}

export interface LoginToken {
	id: number;
	exp: number;
	iat: number;
	session: string;
}

const TOKEN_LIFE = HOUR;
const REFRESH_LIFE = 30 * DAY;
/** So long does a refresh token count after it has been replaced. */
const REPLACED_LIFE = 30 * SECOND;

/** The token that proves a session, with what the client shows of its user. */
export function loginToken(
	world: World,
	account: Account,
	session: Session,
	{ age = 0, life = TOKEN_LIFE } = {},
): string {
	const { id, role, username, email } = account;
	const issued = world.clock.now() - age;
	return issue({
		id,
		role,
		username,
		email,
		iat: Math.floor(issued / 1000),
		exp: Math.floor((issued + life) / 1000),
		...(account.confirmDetails && { confirmDetails: true }),
		session: session.$key,
	});
}

/** What a login token says; nothing for a foreign or expired one, or after its log-out. */
export function validToken(
	{ auth, clock }: World,
	text: unknown,
): LoginToken | undefined {
	const token = read<LoginToken>(text);
	if (!token || token.exp * 1000 <= clock.now()) return undefined;
	// A session from before a restart is unknown here, and its token still counts.
	const [session] = auth.sessions.where("$key", token.session);
	return session?.signOutAt ? undefined : token;
}

export function openSession(call: Call, account: Account): Session {
	const { auth, clock } = call.world;
	const ip = call.ip;
	auth.accounts.patch(account, {
		lastSignInAt: account.currentSignInAt ?? null,
		lastSignInIp: account.currentSignInIp ?? null,
		currentSignInAt: clock.time(),
		currentSignInIp: ip,
		lastSeen: clock.time(),
	});
	return auth.sessions.add({
		accountId: account.id,
		ip,
		userAgent: call.headers["user-agent"] ?? "",
		signInAt: clock.time(),
		$key: randomUUID(),
	});
}

/** The account with a fresh pair of tokens. */
function signedIn(world: World, account: Account, session: Session): object {
	if (session.$refreshToken) {
		session.$formerTokens ??= {};
		session.$formerTokens[session.$refreshToken] =
			world.clock.now() + REPLACED_LIFE;
	}
	session.$refreshToken = randomBytes(24).toString("base64url");
	return {
		...account,
		token: loginToken(world, account, session),
		refreshToken: session.$refreshToken,
	};
}

function logIn(call: Call): object {
	const { world, body } = call;
	const account = body.email ? withEmail(world, body.email) : undefined;
	if (!account) return refuse("user.invalid_login", {}, 401);
	const right =
		matches(body.password, account.$password) &&
		(!account.$otp || account.$otp === String(body.otp ?? ""));
	if (!right) {
		account.$failures = (account.$failures ?? 0) + 1;
		const many = account.$failures >= 5;
		return refuse(many ? "user.login_5" : "user.invalid_login", {}, 401);
	}
	if (account.lockedAt) return refuse("account_locked", {}, 403);
	if (!account.confirmedAt) {
		return refuse("user.not_confirmed", { email: account.email }, 403);
	}
	account.$failures = 0;
	return signedIn(world, account, openSession(call, account));
}

const counts = (world: World, session: Session, refreshToken: string) =>
	session.$refreshToken === refreshToken ||
	Number(session.$formerTokens?.[refreshToken]) > world.clock.now();

/** Goes on with the session of a refresh token; without one, with that of the login token. */
function refresh(call: Call): object {
	const { world, body } = call;
	const { sessions, accounts } = world.auth;
	const { refreshToken } = body;
	const token = validToken(world, body.token);
	const own = token && sessions.where("$key", token.session)[0];
	const session = refreshToken
		? sessions.find((one) => counts(world, one, String(refreshToken)))
		: own;
	// A session from before a restart is unknown here, and goes on.
	const id = session?.accountId ?? (own ? undefined : token?.id);
	const account = accounts.get(id);
	const age = session ? world.clock.now() - Date.parse(session.signInAt) : 0;
	const isOver = session?.signOutAt || age > REFRESH_LIFE;
	if (!account || account.lockedAt || isOver)
		return refuse("user.invalid_login", {}, 401);
	account.lastSeen = world.clock.time();
	return signedIn(world, account, session ?? openSession(call, account));
}

function logOut(call: Call): void {
	const { world, body } = call;
	const token = call.token ?? validToken(world, body.token);
	if (!token) return;
	const [session] = world.auth.sessions.where("$key", token.session);
	if (session) session.signOutAt = world.clock.time();
}

export default resource({
	api: "auth",
	name: "sessions",
	path: "auth",
	after: ["auth/accounts"],
	seed({ auth, clock }) {
		const anna = withEmail({ auth } as World, "anna@example.com");
		if (!anna) return;
		for (let day = 24; day > 0; day--) {
			auth.sessions.add({
				accountId: anna.id,
				ip: day % 5 ? "203.0.113.24" : "198.51.100.7",
				userAgent: day % 5 ? "Firefox, Linux" : "Safari, iPhone",
				signInAt: clock.time(-day * DAY),
				signOutAt: clock.time(-day * DAY + 35 * MINUTE),
				$key: randomUUID(),
			});
		}
	},
	controls: {
		// Signs somebody in without a request: with a token of any age and any life left.
		"POST tokens": (world, { email, age = 0, left }) => {
			const account = withEmail(world, email) ?? refuse("no such account");
			const session = world.auth.sessions.add({
				accountId: account.id,
				ip: "",
				userAgent: "control port",
				signInAt: world.clock.time(),
				$key: randomUUID(),
				$refreshToken: randomUUID(),
			});
			const token = loginToken(world, account, session, {
				age: Number(age) * SECOND,
				life:
					left === undefined
						? TOKEN_LIFE
						: (Number(age) + Number(left)) * SECOND,
			});
			return { token, refreshToken: session.$refreshToken };
		},
	},
	calls: { POST: logIn, PATCH: refresh, DELETE: logOut },
});
