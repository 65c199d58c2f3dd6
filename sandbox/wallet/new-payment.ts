/*
 * Turns the body of a payment call into a transaction request. The checks for the chosen direction
 * run first, because begin already locks the money of a withdrawal. Withdrawals then wait as
 * "requested" and deposits as "pending"; a deposit with the flow "api" may be settled within the
 * same call by its code. The answer holds the request and whatever the browser needs to go on: a
 * page address, a form, or neither.
 */
import type { Call } from "../frame/call";
import type { Row } from "../frame/records";
import { refuse } from "../frame/refusal";
import { afford, cents } from "./bets";
import { advance, begin } from "./payments";
import { formFor, pageOf } from "./provider-page";
import type { RequestStatus } from "./transaction-requests";

/** Where a bank transfer goes. */
const BANK = [
	"iban",
	"swift",
	"bankName",
	"bankAddress",
	"accountNumber",
	"accountHolder",
] as const;

export type BankDetails = Record<(typeof BANK)[number], string>;

type Provider = Row<"wallet", "providers">;
type Fields = Record<string, unknown>;

export const text = (value: unknown): string | undefined =>
	typeof value === "string" && value !== "" ? value : undefined;

/** Takes a deposit or a withdrawal, and says how it goes on. */
export function create(call: Call): object {
	const payer = call.payer();
	const { wallet } = call.world;
	const sent = (call.body.transactionRequest ?? {}) as Fields;
	const provider = wallet.providers.need(Number(sent.providerId));
	const isWithdrawal = sent.operation === "withdraw";
	const amount = cents(Number(sent.amount));
	// This may still be null, when the provider doesn't serve that direction; both checks below
	// refuse that.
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
	// The code "000000" declines the deposit, "111111" leaves it pending, and another one, such as
	// "123456", approves it and books the money.
	if (flow === "api" && !isWithdrawal) {
		const status = verdict(text(sent.verificationCode));
		if (status) advance(call.world, transactionRequest, status);
	}
	// The request is copied after advance, so the answer to a deposit settled at once carries its
	// new status.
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

/**
 * Both ends are allowed: with limits of 10 and 500, 10.00 and 500.00 pass and 500.01 doesn't. NaN
 * fails the comparisons and so counts as outside.
 */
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
	// An empty string counts as missing here, since text turns it into undefined.
	const isIdentified = text(sent.accountId) && text(sent.verificationCode);
	if (depositType === "api" && !isIdentified) {
		refuse(`${name} needs your account and its code.`);
	}
}

/**
 * The first reason that applies ends the call, so the order decides what the payer reads:
 * identity, provider, range, daily limit, balance.
 */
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
