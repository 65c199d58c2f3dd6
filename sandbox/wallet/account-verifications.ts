/*
 * Keeps the identity check as fields on the wallet user's own row, so there is no separate record
 * to create or keep in step. A PATCH goes through owned, which finds the row, then mayBecome,
 * which judges the step, and only then is the row patched and the user told. Reads shape the same
 * row with verificationOf, which reveals the verifier to administrators alone. The list filters,
 * sorts and cuts into pages in memory, and the seed writes its samples straight to the rows,
 * without the checks or notices of a PATCH.
 */
import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { part } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { notify } from "../game/notifications";
import type { VerificationStatus } from "./users";

type Payer = Row<"wallet", "users">;

/** The check of somebody's identity, as its screens read it. Everybody has one, under the wallet id. */
interface Verification {
	id: number;
	/** The auth id. */
	uid: number;
	name: string;
	status: VerificationStatus;
	/** Why it is incorrect or suspended. */
	reason: string | null;
	/** Who decided: administrators alone learn it. */
	verifierId?: number | null;
	/**
	 * Set by a refusal too, and kept when the user hands in again, so a value here doesn't mean
	 * that the status is verified.
	 */
	verifiedAt: string | null;
	updatedAt: string | null;
}

/** Somebody still has to look at these. */
const OPEN: VerificationStatus[] = ["pending", "corrected", "in_process"];

/**
 * Reaching one of these records who decided and when; the other statuses leave the earlier
 * verifier in place.
 */
const DECISIONS: VerificationStatus[] = ["verified", "incorrect", "suspended"];

/** What becomes of a status when the user hands in his documents. */
const HANDED_IN: Partial<Record<VerificationStatus, VerificationStatus>> = {
	unknown: "pending",
	incorrect: "corrected",
};

/**
 * For others than administrators the verifierId key is absent, not null, because spreading false
 * adds nothing.
 */
const verificationOf = (call: Call, payer: Payer): Verification => ({
	id: payer.id,
	uid: payer.uid,
	name: payer.name,
	status: payer.status,
	reason: payer.reason,
	...(call.is("admin") && { verifierId: payer.$verifierId ?? null }),
	verifiedAt: payer.$verifiedAt ?? null,
	updatedAt: payer.$checkedAt ?? null,
});

/**
 * The user's own step is tried first, so it is open to administrators for themselves too. Nobody
 * can set pending or corrected for somebody else: from unknown, an administrator can go to
 * verified but not to in_process.
 */
function mayBecome(
	call: Call,
	payer: Payer,
	{ status, reason }: Pick<Verification, "status" | "reason">,
): boolean {
	// Compares row objects, not ids, so it relies on both lookups yielding the same object.
	const isOwn = payer === call.payer();
	if (isOwn && HANDED_IN[payer.status] === status) return true;
	if (!call.is("admin")) return false;
	if (status === "in_process") return OPEN.includes(payer.status);
	// The user has to learn what to correct; a suspension passes without a reason.
	if (status === "incorrect") return reason !== null;
	return DECISIONS.includes(status);
}

/** The user in the path, for himself and for administrators. */
function owned(call: Call): Payer {
	const own = call.payer();
	if (call.id !== own.id) call.only("admin");
	return call.world.wallet.users.need(call.id);
}

function change(call: Call): object {
	const payer = owned(call);
	const { wallet, clock } = call.world;
	const sent = (call.body.accountVerification ?? {}) as Partial<Verification>;
	const status = sent.status ?? payer.status;
	const isRefusal = status === "incorrect" || status === "suspended";
	// Blank text becomes null, and other statuses drop the reason: going from incorrect to
	// corrected clears it. Repeating incorrect without its reason therefore counts as a change and
	// is refused.
	const reason = (isRefusal && String(sent.reason ?? "").trim()) || null;
	// A repetition, as after a lost answer, is no mistake.
	if (status !== payer.status || reason !== payer.reason) {
		if (!mayBecome(call, payer, { status, reason })) {
			refuse("account_verification.invalid_status");
		}
		// Has to come before tell and the answer, which both read the new values from payer.
		wallet.users.patch(payer, {
			status,
			reason,
			$checkedAt: clock.time(),
			...(DECISIONS.includes(status) && {
				$verifierId: call.payer().id,
				$verifiedAt: clock.time(),
			}),
		});
		tell(call.world, payer);
	}
	return { accountVerification: verificationOf(call, payer) };
}

/** Tells a user's open pages how far the check of his identity has come. */
function tell(world: World, payer: Payer): void {
	const { id, uid, status, reason } = payer;
	world.toUser(uid, "verifications:status", { user: { id, status, reason } });
	// The open pages have been told by now; without a game user just the lasting notice is left
	// out.
	const [user] = world.game.users.where("uid", uid);
	if (!user) return;
	if (status === "suspended") {
		const title = "Your account is suspended";
		notify(world, user, "custom", { title, body: reason ?? "" });
	} else {
		notify(world, user, `verification_${status}`, { reason });
	}
}

/**
 * A missing filter becomes the empty string, which every value contains, so it lets all rows
 * through.
 */
const contains = (value: string | null, part = ""): boolean =>
	(value ?? "").toLowerCase().includes(part.toLowerCase());

/** The reviewers' list. */
function listed(call: Call): object {
	call.only("admin");
	const { wallet } = call.world;
	const verifier = ({ $verifierId }: Payer): string => {
		const user = wallet.users.get($verifierId);
		return user ? `${user.name} (#${user.uid})` : "";
	};
	const id = call.text("id");
	// The id must match the whole auth id, so 12 doesn't find 112, while the other texts match in
	// part and in either case.
	const rows = wallet.users.filter(
		(payer) =>
			(call.text("type") !== "recent" || OPEN.includes(payer.status)) &&
			(!id || id === String(payer.uid)) &&
			contains(payer.name, call.text("name")) &&
			contains(payer.status, call.text("status")) &&
			contains(verifier(payer), call.text("verifier")) &&
			contains(payer.$checkedAt ?? null, call.text("updated_at")),
	);

	const value: Record<string, (payer: Payer) => string | number> = {
		id: ({ uid }) => uid,
		name: ({ name }) => name,
		status: ({ status }) => status,
		verifier,
		updated_at: ({ $checkedAt }) => $checkedAt ?? "",
	};
	// Without a sort all values are equal, and the stable sort keeps the order of the rows.
	const by = value[call.text("sort") ?? ""] ?? (() => "");
	const way = call.text("dir") === "asc" ? 1 : -1;
	rows.sort((one, other) => {
		const [a, b] = [by(one), by(other)];
		if (a === b) return 0;
		// Whoever has no such value comes last either way.
		if (a === "" || b === "") return a === "" ? 1 : -1;
		return a > b ? way : -way;
	});

	const limit = call.number("limit") ?? 100;
	// Pages count from 1, and lower numbers are raised to it: page 3 with a limit of 100 starts at
	// row 200.
	const start = (Math.max(1, call.number("page") ?? 1) - 1) * limit;
	const page = rows.slice(start, start + limit);
	return {
		accountVerifications: page.map((payer) => verificationOf(call, payer)),
		users: verifiersOf(call, page),
		total: rows.length,
	};
}

/**
 * The set names a verifier of several rows once, and the empty array makes flatMap skip rows
 * without one.
 */
function verifiersOf({ world }: Call, payers: Payer[]): Payer[] {
	const ids = new Set(payers.map(({ $verifierId }) => $verifierId));
	return [...ids].flatMap((id) => world.wallet.users.get(id) ?? []);
}

/** Whose identity has been looked at: the wallet id, how far that has come, days ago, and why not. */
const SAMPLE: [number, VerificationStatus, number, string?][] = [
	[12, "verified", 40],
	[10, "verified", 35],
	[18, "suspended", 12, "The documents belong to somebody else."],
	[17, "in_process", 1],
	[23, "pending", 0.2],
	[24, "corrected", 0.1],
];

export default part({
	api: "wallet",
	path: "account_verifications",
	after: ["wallet/users"],
	seed({ wallet, clock }) {
		const ada = wallet.users.need(11);
		for (const [id, status, daysAgo, reason = null] of SAMPLE) {
			// Fractions of a day work as well: 0.2 is 4.8 hours ago.
			const $checkedAt = clock.time(-daysAgo * DAY);
			const isDecided = DECISIONS.includes(status);
			wallet.users.patch(wallet.users.need(id), {
				status,
				reason,
				$checkedAt,
				...(isDecided && { $verifierId: ada.id, $verifiedAt: $checkedAt }),
			});
		}
	},
	calls: {
		GET: listed,
		"GET status": (call) => ({
			accountVerification: verificationOf(call, call.payer()),
		}),
		"GET admin_verifications_count": (call) => {
			call.only("admin");
			const { users } = call.world.wallet;
			const open = users.filter(({ status }) => OPEN.includes(status));
			return { verificationsTotal: open.length };
		},
		"GET :id": (call) => {
			const payer = owned(call);
			return {
				accountVerification: verificationOf(call, payer),
				...(call.is("admin") && { users: verifiersOf(call, [payer]) }),
			};
		},
		"PATCH :id": change,
	},
});
