import { DAY } from "../frame/clock";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";

type Payer = Row<"wallet", "users">;

interface Limit {
	type: "bets" | "loss";
	amount: number;
	/** An exclusion never ends. */
	end: number;
	isExclusion: boolean;
}

const endOf = (start: number, days: number): number =>
	days ? start + days * DAY : Number.POSITIVE_INFINITY;

/** The limit that a user has set himself, as long as it runs, and since when his stakes count. */
function running(
	{ clock }: World,
	payer: Payer,
): (Limit & { since: number }) | undefined {
	const {
		selfProtectionStart: start,
		selfProtectionDuration,
		$limitSince,
	} = payer;
	if (!start) return undefined;
	const days = selfProtectionDuration ?? 0;
	const end = endOf(Date.parse(start), days);
	if (end <= clock.now()) return undefined;
	return {
		type: payer.selfProtectionType ?? "bets",
		amount: payer.selfProtectionLimit ?? 0,
		end,
		isExclusion: days === 0,
		since: Date.parse($limitSince ?? start),
	};
}

/** Whether somebody could play more, or sooner, than he can now. Who limits his losses may stake his winnings. */
function isLooser(wanted: Limit, present: Limit): boolean {
	if (wanted.isExclusion) return false;
	return (
		wanted.end < present.end ||
		wanted.amount > present.amount ||
		(wanted.type === "loss" && present.type === "bets")
	);
}

/** Starts a limit. While another one runs, only administrators may put a looser one in its place. */
export function setLimit(
	world: World,
	payer: Payer,
	fields: Partial<Payer>,
	{ mayLoosen }: { mayLoosen: boolean },
): void {
	const now = world.clock.now();
	const days = numberIn(fields.selfProtectionDuration);
	const isExclusion = days === 0;
	const amount = numberIn(fields.selfProtectionLimit);
	// Whoever wants to stop playing can, whatever else the form holds.
	if (!(days >= 0) || !(amount >= 0 || isExclusion)) {
		refuse("user.invalid_limit");
	}
	const wanted: Limit = {
		type: fields.selfProtectionType === "loss" ? "loss" : "bets",
		amount: amount || 0,
		end: endOf(now, days),
		isExclusion,
	};
	const present = running(world, payer);
	if (present && !mayLoosen && isLooser(wanted, present)) {
		refuse("user.looser_limit");
	}
	world.wallet.users.patch(payer, {
		selfProtectionType: wanted.type,
		selfProtectionLimit: wanted.amount,
		selfProtectionDuration: days,
		selfProtectionStart: new Date(now).toISOString(),
		// Else the same limit, saved again, would give a second allowance.
		$limitSince: new Date(present?.since ?? now).toISOString(),
	});
}

/** An empty field is no 0, which would exclude for ever. */
const numberIn = (value: unknown): number =>
	value === null || value === "" ? Number.NaN : Number(value);

export function removeLimit({ wallet }: World, payer: Payer): void {
	wallet.users.patch(payer, {
		selfProtectionType: null,
		selfProtectionLimit: null,
		selfProtectionDuration: null,
		selfProtectionStart: null,
		$limitSince: undefined,
	});
}

/** Refuses what goes beyond the limit that the user has set himself. */
export function keepLimit(world: World, payer: Payer, cost: number): void {
	const limit = running(world, payer);
	if (!limit || !cost) return;
	if (limit.isExclusion) refuse("user.limit_reached");
	let used = cost;
	for (const one of world.wallet.transactions.where("$userId", payer.id)) {
		if (!one.betId || Date.parse(one.createdAt) < limit.since) continue;
		if (one.type === "debit") used += one.amount;
		else if (limit.type === "loss") used -= one.amount;
	}
	// What is less than a cent comes of adding fractions up.
	if (used - limit.amount > 0.001) refuse("user.limit_reached");
}
