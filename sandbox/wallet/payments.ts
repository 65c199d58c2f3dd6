import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { tell } from "./accounts";
import { book, cents } from "./bets";
import { isManualCredit } from "./providers";
import type { RequestStatus, TransactionRequest } from "./transaction-requests";

type Payer = Row<"wallet", "users">;

/** These wait for somebody: no money has arrived or left yet. */
const OPEN: RequestStatus[] = ["requested", "pending", "processing"];

export const isOpen = ({ status }: Pick<TransactionRequest, "status">) =>
	OPEN.includes(status);

/** What a request starts with; the rest has a usual value. */
export type Wanted = Pick<
	TransactionRequest,
	"providerId" | "operation" | "amount" | "status"
> &
	Partial<TransactionRequest>;

/** Notes a deposit or a withdrawal. What is withdrawn is locked until the request ends. */
export function begin(
	world: World,
	payer: Payer,
	wanted: Wanted,
): TransactionRequest {
	const { wallet, clock } = world;
	const { operation, amount } = wanted;
	const provider = wallet.providers.get(wanted.providerId);
	const request = wallet.transactionRequests.add({
		userId: payer.id,
		fee:
			provider && operation === "deposit"
				? cents((amount * provider.depositFeeRatio) / 100) ||
					provider.depositFeeStatic
				: 0,
		type: null,
		comment: null,
		createdAt: clock.time(),
		info: null,
		...wanted,
	});
	if (operation === "withdraw") {
		lock(world, payer, amount);
		book(world, payer, { kind: "withdraw_lock", amount: -amount });
		tell(world, payer);
	}
	return request;
}

/** Takes a request to another status. It ends once: then its money moves, and never again. */
export function advance(
	world: World,
	request: TransactionRequest,
	status: RequestStatus,
	more: Partial<TransactionRequest> = {},
): void {
	if (!isOpen(request)) refuse("transaction_request.ended");
	const { wallet } = world;
	wallet.transactionRequests.patch(request, { ...more, status });
	const payer = wallet.users.need(request.userId);
	if (!isOpen(request)) {
		if (request.operation === "withdraw") payOut(world, payer, request);
		else if (status === "approved") payIn(world, payer, request);
	}
	// Whoever watches the request learns by this that something has become of it.
	tell(world, payer);
}

function payIn(world: World, payer: Payer, request: TransactionRequest): void {
	const { wallet } = world;
	const { amount, providerId, $bonusCodeId } = request;
	const isCredit = isManualCredit(wallet.providers.get(providerId));
	book(world, payer, { kind: isCredit ? "manual_credit" : "deposit", amount });
	const code = wallet.bonusCodes.get($bonusCodeId);
	if (!code) return;
	const bonus = Math.min(
		(amount * code.percentageDeposit) / 100,
		code.depositLimit ?? Number.POSITIVE_INFINITY,
	);
	const account = wallet.accounts.need(payer.bonusAccountId);
	account.balance = cents(account.balance + bonus);
}

function payOut(
	world: World,
	payer: Payer,
	{ amount, status }: TransactionRequest,
): void {
	lock(world, payer, -amount);
	book(world, payer, { kind: "withdraw_unlock", amount });
	if (status === "approved") {
		book(world, payer, { kind: "withdraw", amount: -amount });
	}
}

function lock({ wallet }: World, payer: Payer, amount: number): void {
	const account = wallet.accounts.need(payer.pendingWithdrawalsAccountId);
	account.balance = cents(account.balance + amount);
}
