import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { sortBy } from "../frame/lists";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { payerFor } from "./accounts";
import { type BankDetails, create, text } from "./new-payment";
import { advance, isOpen } from "./payments";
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

/** Where administrators take a request from each status. What is called off is deleted. */
const STEPS: Partial<Record<RequestStatus, readonly unknown[]>> = {
	requested: ["pending", "rejected"],
	pending: ["processing"],
	processing: ["approved", "declined"],
};

/** A deposit or a withdrawal. */
export interface TransactionRequest extends Partial<BankDetails> {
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

type Fields = Record<string, unknown>;

/** The requests of one user; administrators read everybody's. */
function financial(call: Call): object {
	const { wallet } = call.world;
	const isForAll = call.is("admin") && !call.text("userId");
	const payer = isForAll ? undefined : payerFor(call, "userId");
	const among = (name: string, value?: string) => {
		const wanted = call.list(name);
		return !wanted.length || wanted.includes(value ?? "");
	};
	const id = call.text("id");
	const date = call.text("date") ?? "";
	const day = Number(date) || Date.parse(date);
	const rows = (
		payer
			? [...wallet.transactionRequests.where("userId", payer.id)]
			: wallet.transactionRequests.all()
	).filter(
		(row) =>
			(!id || id === String(row.id)) &&
			among("statuses", row.status) &&
			among("operations", row.operation) &&
			among("providers", wallet.providers.get(row.providerId)?.alias) &&
			(!date || isOn(day, row)),
	);
	const value: Record<string, (row: TransactionRequest) => string | number> = {
		id: (row) => row.id,
		date: (row) => row.createdAt,
		amount: (row) => row.amount,
		status: (row) => row.status,
	};
	const by = value[call.text("order") ?? "date"] ?? value.date;
	if (by) sortBy(rows, by);
	if (call.text("descending") !== "false") rows.reverse();
	const transactionRequests = call.page(rows, call.number("limit") ?? 15);
	return withPeople(call, { transactionRequests, total: rows.length });
}

const isOn = (day: number, { createdAt }: TransactionRequest): boolean => {
	const time = Date.parse(createdAt);
	return time >= day && time < day + DAY;
};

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
	// Who got no answer asks again.
	if (request.status === "canceled") return;
	const provider = call.world.wallet.providers.get(request.providerId);
	// What is paid stays paid, and a bank transfer that was approved is stopped by administrators alone.
	const isOnItsWay =
		request.$paidAt !== undefined ||
		request.status === "processing" ||
		(request.status === "pending" &&
			isBankTransfer(provider) &&
			!call.is("admin"));
	if (isOpen(request) && isOnItsWay) refuse("transaction_request.on_its_way");
	advance(call.world, request, "canceled", {
		comment: commentOn(request, call.body),
	});
}

/** The reason that is given for a decision, if any: who sends an empty one takes the last one back. */
const commentOn = (request: TransactionRequest, { comment }: Fields) =>
	comment === undefined ? request.comment : (text(comment) ?? null);

/** Carries out what an administrator has decided. */
function decide(
	world: World,
	request: TransactionRequest,
	sent: Fields,
	approverId: number,
): void {
	const provider = world.wallet.providers.get(request.providerId);
	const wanted = STATUSES.find((one) => one === sent.status);
	if (!wanted) refuse("transaction_request.invalid_status");
	// Nobody has to pay a credit in: its approval is all that it waits for.
	const isApproved = wanted === "pending" && isManualCredit(provider);
	advance(world, request, isApproved ? "approved" : wanted, {
		comment: commentOn(request, sent),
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
			// Who decides may have an old page before him.
			if (isOpen(request) && !STEPS[request.status]?.includes(wanted.status))
				refuse("transaction_request.invalid_status");
			decide(call.world, request, wanted, call.payer().id);
			return { transactionRequest: request };
		},
	},
});
