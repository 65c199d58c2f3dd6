import {
	personalFields,
	takenKeys,
	type UniqueField,
} from "../../shared/personal-fields";
import rules from "../../shared/validate/user";
import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import { Reply } from "../frame/reply";
import type { World } from "../frame/world";
import { sendConfirmation } from "./confirmations";
import { sendMail } from "./mails";
import { hash } from "./password";
import { PASSWORD, people } from "./people";

export type Role =
	| "guest"
	| "user"
	| "tester"
	| "support"
	| "translator"
	| "author"
	| "affiliate"
	| "manager"
	| "admin";

/** A person's account. Its id is the auth id, which the other APIs call `uid`. */
export interface Account {
	id: number;
	email: string;
	username: string;
	role: Role;
	firstName?: string | null;
	lastName?: string | null;
	dateOfBirth?: string | null;
	pan?: string | null;
	address?: string | null;
	postCode?: string | null;
	city?: string | null;
	state?: string | null;
	country?: string | null;
	countryName?: string | null;
	phoneCountryCode?: string | null;
	phoneNumber?: string | null;
	locale?: string | null;
	campaignId?: number | null;
	createdAt: string;
	confirmedAt: string | null;
	lockedAt: string | null;
	resetPasswordSentAt?: string | null;
	lastSeen?: string | null;
	currentSignInAt?: string | null;
	lastSignInAt?: string | null;
	currentSignInIp?: string | null;
	lastSignInIp?: string | null;
	/** Asks the user to check the stored personal data. */
	confirmDetails?: boolean;
	/** Absent for the many who only play in the sample data: nobody can sign in as them. */
	$password?: string;
	/** The one-time password that this account asks for. */
	$otp?: string;
	$confirmationToken?: string;
	$resetToken?: string | null;
	/** Wrong log-ins in a row. */
	$failures?: number;
	/** What the account shows, for whoever looks for one to sign in with. */
	$about?: string;
}

declare module "../frame/records" {
	interface AuthRecords {
		accounts: Account;
	}
}

export const sameText = (one?: unknown, other?: unknown): boolean =>
	String(one ?? "").toLowerCase() === String(other ?? "").toLowerCase();

export const withEmail = (world: World, email: unknown): Account | undefined =>
	world.auth.accounts.find((account) => sameText(account.email, email));

const taken = (
	world: World,
	field: UniqueField,
	value: unknown,
	own?: Account,
): boolean =>
	world.auth.accounts.find(
		(other) => other !== own && !!value && sameText(other[field], value),
	) !== undefined;

/** Gives a new account its user in the games and its accounts in the wallet. */
export function enrol(
	{ game, wallet }: World,
	account: Account,
	{ id, balance = 0 }: { id?: number; balance?: number } = {},
): void {
	const { id: uid, username: name, firstName, lastName, campaignId } = account;
	const role = account.role === "translator" ? "support" : account.role;
	game.users.add({
		id,
		uid,
		name,
		firstName,
		lastName,
		role,
		whiteLabelId: 1,
		subscribed: false,
		mutedUntil: null,
	});
	// The wallet counts people on its own: nobody has the same id everywhere.
	const payer = id && id + 7;
	const accounts = [balance, 0, 0].map((sum, index) =>
		wallet.accounts.add({
			id: payer && payer * 100 + index + 1,
			balance: sum,
		}),
	);
	const [mainAccountId, bonusAccountId, pendingWithdrawalsAccountId] =
		accounts.map((one) => one.id) as [number, number, number];
	wallet.users.add({
		id: payer,
		uid,
		name,
		role,
		status: "unknown",
		reason: null,
		inPlay: 0,
		mainAccountId,
		bonusAccountId,
		pendingWithdrawalsAccountId,
		campaignId,
	});
}

/** The user name as it is kept, if it is well-formed and free. */
export function validName(world: World, name: unknown): string {
	const checked = rules.validateUsername({ username: name });
	if (typeof checked === "string") return refuse(checked);
	if (taken(world, "username", checked.username)) refuse(takenKeys.username);
	return checked.username;
}

function register({ world, body }: Call): object {
	const checked = rules.validateAccount(body);
	if (typeof checked === "string") return refuse(checked);
	const { email, password } = checked as { email: string; password: string };
	const banned = world.auth.blacklist.find((one) => one.email === email);
	if (banned || taken(world, "email", email)) refuse(takenKeys.email);
	const account = world.auth.accounts.add({
		email,
		username: validName(world, body.username),
		role: "user",
		createdAt: world.clock.time(),
		confirmedAt: null,
		lockedAt: null,
		$password: hash(password),
	});
	enrol(world, account);
	sendConfirmation(world, account);
	return {};
}

function availability({ world, query }: Call): object {
	const fields = Object.keys(takenKeys) as UniqueField[];
	return { exists: fields.some((name) => taken(world, name, query[name])) };
}

/** The account in the path, for its owner and for administrators. */
function owned(call: Call): Account {
	call.signedIn();
	if (call.account?.id !== call.id) call.only("admin");
	return call.world.auth.accounts.need(call.id);
}

function change(call: Call): Partial<Account> {
	const { world, body } = call;
	const account = owned(call);
	const changed = Object.fromEntries(
		Object.entries(body).filter(
			([name, value]) =>
				!name.startsWith("$") &&
				name !== "id" &&
				value !== (account[name as keyof Account] ?? null),
		),
	) as Partial<Account>;
	if (!call.is("admin")) {
		const allowed = changeable(call);
		if (Object.keys(changed).some((name) => !allowed.includes(name))) {
			refuse("user.not_allowed", {}, 403);
		}
	}
	for (const [field, key] of Object.entries(takenKeys)) {
		if (
			taken(world, field as UniqueField, changed[field as UniqueField], account)
		) {
			refuse(key);
		}
	}
	world.auth.accounts.patch(account, changed);
	const { id, username: name, role } = account;
	Object.assign(world.game.users.where("uid", id)[0] ?? {}, { name, role });
	Object.assign(world.wallet.users.where("uid", id)[0] ?? {}, { name, role });
	return changed;
}

/** Once the data are checked, people change no more than their phone number. */
function changeable(call: Call): readonly string[] {
	const { status } = call.payer();
	if (status === "unknown") return personalFields;
	const checked = ["incorrect", "corrected", "verified"].includes(status);
	return checked ? ["phoneNumber"] : [];
}

/** Writes to somebody whose identity has been looked at what has come of it. */
function announce(call: Call): void {
	call.only("admin");
	const { wallet, auth } = call.world;
	// What the wallet has stored counts, not what is sent.
	const { uid, status, reason } = wallet.users.need(Number(call.body.id));
	const { email, username } = auth.accounts.need(uid);
	const news: Partial<Record<typeof status, string>> = {
		verified: "your identity is verified.",
		incorrect: `something is wrong with your documents: ${reason}`,
		suspended: `your account is suspended. ${reason ?? ""}`,
	};
	sendMail(call.world, {
		to: email,
		subject: "Your identity",
		text: `Hi ${username}, ${news[status] ?? "we are looking at your documents."}`,
		button: "See how it stands",
		path: "/account/verify",
	});
}

/** Columns of the table that bear another name than what they show. */
const FIELDS: Record<string, keyof Account> = {
	resetPassword: "resetPasswordSentAt",
};

/** One page of the accounts that an administrator's filters leave. */
function listed(call: Call): { users: Account[]; total: number } {
	call.only("admin", "support");
	const { query, world } = call;
	const users = world.auth.accounts.filter((account) =>
		Object.entries(query).every(([name, wanted]) => {
			// The last column of the table holds a button alone.
			const isFilter = !name.startsWith("$") && name !== "external";
			if (!isFilter || wanted === "") return true;
			const field = FIELDS[name] ?? (name as keyof Account);
			const value = String(account[field] ?? "").toLowerCase();
			if (name === "id") return value === String(wanted);
			const part =
				typeof wanted === "object"
					? (wanted as { $ilike?: string }).$ilike
					: String(wanted);
			return value.includes((part ?? "").replace(/^%|%$/g, "").toLowerCase());
		}),
	);
	for (const [name, way] of Object.entries(call.map("$sort")).reverse()) {
		const field = FIELDS[name] ?? (name as keyof Account);
		users.sort((one, other) => {
			const [a, b] = [one[field] ?? "", other[field] ?? ""];
			if (a === b) return 0;
			return (a > b ? 1 : -1) * Number(way);
		});
	}
	const start = call.number("$skip") ?? 0;
	const page = users.slice(start, start + (call.number("$limit") ?? 50));
	// With the link to a new password one can sign in as anybody.
	const maySeeTokens = call.is("admin");
	return {
		users: page.map((account) => ({
			...account,
			...(maySeeTokens && { resetPasswordToken: account.$resetToken ?? null }),
		})),
		total: users.length,
	};
}

const COLUMNS = ["id", "username", "email", "role", "createdAt", "confirmedAt"];

function csv(call: Call): Reply {
	const cell = (value: unknown) =>
		`"${String(value ?? "").replaceAll('"', '""')}"`;
	const rows = listed(call).users.map((account) =>
		COLUMNS.map((name) => cell(account[name as keyof Account])).join(","),
	);
	return new Reply([COLUMNS.join(","), ...rows].join("\n"), 200, {
		"Content-Type": "text/csv; charset=utf-8",
	});
}

export default resource({
	api: "auth",
	name: "accounts",
	path: "users",
	keys: { campaignId: null },
	after: ["game/white-labels"],
	seed(world) {
		for (const { id, balance, daysAgo, ...account } of people(world)) {
			const since = -daysAgo * DAY;
			const added = world.auth.accounts.add({
				lockedAt: null,
				confirmedAt: world.clock.time(since),
				createdAt: world.clock.time(since),
				...account,
				id: id && id + 1000,
			});
			enrol(world, added, { id, balance });
		}
	},
	controls: {
		"GET accounts": ({ auth }) =>
			auth.accounts
				.filter((account) => account.$about !== undefined)
				.map(({ email, role, $about }) => ({
					email,
					password: PASSWORD,
					role,
					about: $about,
				})),
	},
	calls: {
		GET: listed,
		POST: register,
		"GET availability": availability,
		"GET csv": csv,
		"PATCH verifyProfile": (call) => {
			call.signedIn();
			if (call.account) call.account.confirmDetails = false;
		},
		"POST verification": announce,
		"GET :id": (call) => ({ user: owned(call) }),
		"PATCH :id": change,
		"GET :id/sessions": (call) => {
			const { id } = owned(call);
			const all = call.world.auth.sessions.where("accountId", id).toReversed();
			return { userSessions: call.page(all, 10), total: all.length };
		},
	},
});
