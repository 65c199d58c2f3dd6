import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { afford, cents } from "./bets";
import { advance, begin, isOpen } from "./payments";
import { formFor, pageOf } from "./provider-page";
import { isBankTransfer, isManualCredit } from "./providers";

const STATUSES = [
	"requested",
	"pending",
	"processing",
	"approved",
	"rejected",
	"declined",
	"canceled",
	"expired",
] as const;

export type RequestStatus = (typeof STATUSES)[number];

/** Where a bank transfer goes. */
const BANK = [
	"iban",
	"swift",
	"bankName",
	"bankAddress",
	"accountNumber",
	"accountHolder",
] as const;

/** A deposit or a withdrawal. */
export interface TransactionRequest
	extends Partial<Record<(typeof BANK)[number], string>> {
	id: number;
	userId: number;
	/** A ticket has none. */
	providerId: number | null;
	operation: "deposit" | "withdraw";
	/** Follows from the operation. */
	isWithdrawal?: boolean;
	amount: number;
	fee: number;
	type: "TournamentTicket" | null;
	status: RequestStatus;
	comment: string | null;
	createdAt: string;
	info: { approverId?: number } | null;
	$bonusCodeId?: number;
	/** Where the provider leads back to. */
	$ways?: Partial<Record<"success" | "error" | "cancel", string>>;
	/** What the provider's page has received. */
	$form?: [name: string, value: string][];
	/** When the provider reports a payment that was made already, in milliseconds. */
	$paidAt?: number;
}

declare module "../frame/records" {
	interface WalletRecords {
		transactionRequests: TransactionRequest;
	}
}

type Provider = Row<"wallet", "providers">;
type Fields = Record<string, unknown>;

const text = (value: unknown): string | undefined =>
	typeof value === "string" && value !== "" ? value : undefined;

function create(call: Call): object {
	const payer = call.payer();
	const { wallet } = call.world;
	const sent = (call.body.transactionRequest ?? {}) as Fields;
	const provider = wallet.providers.need(Number(sent.providerId));
	const isWithdrawal = sent.operation === "withdraw";
	const amount = cents(Number(sent.amount));
	const flow = isWithdrawal ? provider.withdrawalType : provider.depositType;
	if (isWithdrawal) mayWithdraw(call, provider, amount);
	else mayDeposit(provider, amount, sent);
	const transactionRequest = begin(call.world, payer, {
		providerId: provider.id,
		operation: isWithdrawal ? "withdraw" : "deposit",
		amount,
		status: isWithdrawal ? "requested" : "pending",
		...Object.fromEntries(BANK.map((name) => [name, text(sent[name])])),
		$bonusCodeId: sent.bonusCodeId
			? wallet.bonusCodes.need(Number(sent.bonusCodeId)).id
			: undefined,
		$ways: {
			success: text(sent.successUrl),
			error: text(sent.errorUrl),
			cancel: text(sent.cancelUrl),
		},
	});
	if (flow === "api" && !isWithdrawal) {
		const status = verdict(text(sent.verificationCode));
		if (status) advance(call.world, transactionRequest, status);
	}
	return {
		transactionRequest: {
			...transactionRequest,
			flow,
			url: flow === "api" ? undefined : pageOf(call, transactionRequest),
			formData: flow === "post" ? formFor(transactionRequest, sent) : undefined,
		},
	};
}

/** What a provider that is asked directly says to a code; nothing while it thinks it over. */
function verdict(code: string | undefined): RequestStatus | undefined {
	if (code === "111111") return undefined;
	return code === "000000" ? "declined" : "approved";
}

const isWithin = (amount: number, least: number, most: number): boolean =>
	amount >= least && amount <= most;

const bounds = (least: number, most: number): string =>
	`between ${least.toFixed(2)} and ${most.toFixed(2)}`;

function mayDeposit(provider: Provider, amount: number, sent: Fields): void {
	const { name, depositType } = provider;
	const { depositMinAmount: least, depositMaxAmount: most } = provider;
	if (!depositType) refuse(`${name} takes no deposits.`);
	if (!isWithin(amount, least, most)) {
		refuse(`${name} takes amounts ${bounds(least, most)}.`);
	}
	const isIdentified = text(sent.accountId) && text(sent.verificationCode);
	if (depositType === "api" && !isIdentified) {
		refuse(`${name} needs your account and its code.`);
	}
}

function mayWithdraw(call: Call, provider: Provider, amount: number): void {
	const { withdrawalMinAmount: least, withdrawalMaxAmount: most } = provider;
	const payer = call.payer();
	// Shown after the field's name.
	const no = (reason: string) =>
		refuse("transaction_request.refused", { errors: { amount: [reason] } });
	if (payer.status !== "verified") {
		no("can be withdrawn once your identity is verified");
	}
	if (!provider.withdrawalType) no(`can't be withdrawn by ${provider.name}`);
	if (!isWithin(amount, least, most)) no(`must be ${bounds(least, most)}`);
	if (payer.withdrawalsInfo?.dailyLimitReached) {
		no("is more than you can withdraw today");
	}
	if (!afford(call.world, payer, amount)) no("is more than your balance");
}

/** The requests of one user; administrators read everybody's. */
function financial(call: Call): object {
	const { wallet } = call.world;
	const own = call.payer();
	const isAdmin = call.is("admin");
	const uid = call.number("userId") ?? (isAdmin ? undefined : own.uid);
	if (uid !== own.uid) call.only("admin");
	const [payer] = uid === undefined ? [] : wallet.users.where("uid", uid);
	const among = (name: string, value?: string) => {
		const wanted = call.list(name);
		return !wanted.length || wanted.includes(value ?? "");
	};
	const id = call.text("id");
	const day = call.text("date") && dayFrom(call.text("date"));
	const rows = (
		uid === undefined
			? wallet.transactionRequests.all()
			: [...wallet.transactionRequests.where("userId", payer?.id ?? 0)]
	).filter(
		(row) =>
			(!id || id === String(row.id)) &&
			among("statuses", row.status) &&
			among("operations", row.operation) &&
			among("providers", wallet.providers.get(row.providerId)?.alias) &&
			(!day || isWithin(Date.parse(row.createdAt), day, day + DAY - 1)),
	);
	const value: Record<string, (row: TransactionRequest) => string | number> = {
		id: (row) => row.id,
		date: (row) => row.createdAt,
		amount: (row) => row.amount,
		status: (row) => row.status,
	};
	const by = value[call.text("order") ?? "date"] ?? value.date;
	if (by) rows.sort((a, b) => (by(a) > by(b) ? 1 : by(a) < by(b) ? -1 : 0));
	if (call.text("descending") !== "false") rows.reverse();
	const transactionRequests = call.page(rows, call.number("limit") ?? 15);
	return withPeople(call, { transactionRequests, total: rows.length });
}

/** The start of a day: milliseconds, or any other form of a time. */
function dayFrom(date = ""): number {
	return Number(date) || Date.parse(date);
}

/** Whoever asked and, for administrators, who decided. */
function withPeople(call: Call, answer: Record<string, unknown>): object {
	if (!call.is("admin")) return call.named(answer, ["campaigns"]);
	const { transactionRequests, transactionRequest } = answer;
	const requests = [transactionRequests ?? transactionRequest].flat();
	const ids = (requests as TransactionRequest[]).map(
		({ info }) => info?.approverId,
	);
	const { users } = call.world.wallet;
	const approvers = [...new Set(ids)].flatMap((id) => users.get(id) ?? []);
	return call.named({ ...answer, users: approvers });
}

/** The request in the path, for its owner and for administrators. */
function owned(call: Call): TransactionRequest {
	const request = call.world.wallet.transactionRequests.need(call.id);
	if (request.userId !== call.payer().id) call.only("admin");
	return request;
}

function cancel(call: Call): void {
	const request = owned(call);
	const provider = call.world.wallet.providers.get(request.providerId);
	// What has been paid stays paid; what a bank is about to pay is stopped by administrators alone.
	const isOnItsWay =
		request.$paidAt !== undefined ||
		request.status === "processing" ||
		(request.status === "pending" &&
			isBankTransfer(provider) &&
			!call.is("admin"));
	if (isOpen(request) && isOnItsWay) refuse("transaction_request.on_its_way");
	advance(call.world, request, "canceled");
}

/** Carries out what an administrator has decided. */
function decide(
	world: World,
	request: TransactionRequest,
	{ status, comment }: Fields,
	approverId: number,
): void {
	const provider = world.wallet.providers.get(request.providerId);
	const wanted = STATUSES.find((one) => one === status);
	if (!wanted) refuse("transaction_request.invalid_status");
	// Nobody has to pay a credit in: its approval is all that it waits for.
	const isApproved = wanted === "pending" && isManualCredit(provider);
	advance(world, request, isApproved ? "approved" : wanted, {
		comment: text(comment) ?? request.comment,
		info: { approverId },
	});
}

export default resource({
	api: "wallet",
	name: "transactionRequests",
	after: ["wallet/users", "wallet/providers", "wallet/bonus-codes"],
	show: (request) => ({
		...request,
		isWithdrawal: request.operation === "withdraw",
	}),
	controls: {
		"POST payments": (world, body) => {
			const { transactionRequests, users } = world.wallet;
			const request = transactionRequests.need(Number(body.id));
			const admin = users.find(({ role }) => role === "admin");
			decide(world, request, body, admin?.id ?? 0);
			return request;
		},
	},
	calls: {
		POST: create,
		"GET financial": financial,
		"GET admin_transactions_count": (call) => {
			call.only("admin");
			const statuses = call.list("statuses");
			const { transactionRequests } = call.world.wallet;
			return {
				transactionsTotal: transactionRequests.filter(
					({ status }) => !statuses.length || statuses.includes(status),
				).length,
			};
		},
		"GET :id": (call) => withPeople(call, { transactionRequest: owned(call) }),
		"DELETE :id": cancel,
		"PATCH :id/update_status": (call) => {
			call.only("admin");
			const request = owned(call);
			const wanted = (call.body.transactionRequest ?? {}) as Fields;
			decide(call.world, request, wanted, call.payer().id);
			return { transactionRequest: request };
		},
	},
});
