import type { TransactionRequest } from "../../models/tillora/transaction-request";

/** What an administrator may decide, and the status that each decision leads to. */
const STATUS_AFTER = {
	approve: "pending",
	processing: "processing",
	complete: "approved",
	reject: "rejected",
	decline: "declined",
	cancel: "canceled",
} as const;

export type Decision = keyof typeof STATUS_AFTER;

/** The decisions that are open, by the request's status. */
type Buttons = Readonly<Record<string, readonly Decision[]>>;

const WITHDRAW_BUTTONS = {
	bankTransfer: {
		requested: ["approve", "reject"],
		pending: ["processing", "cancel"],
		processing: ["complete", "decline"],
	},
	other: { requested: ["cancel"], pending: ["cancel"] },
} satisfies Record<string, Buttons>;

const DEPOSIT_BUTTONS = {
	manualCredit: { requested: ["approve", "cancel"] },
	other: { requested: ["cancel"], pending: ["cancel"] },
} satisfies Record<string, Buttons>;

/** Whatever its direction: an administrator carries it out. */
export const isBankTransfer = ({ provider }: TransactionRequest): boolean =>
	provider?.name === "Bank Transfer";

function buttonsFor(request: TransactionRequest): Buttons {
	if (isBankTransfer(request)) return WITHDRAW_BUTTONS.bankTransfer;
	if (request.isWithdrawal) return WITHDRAW_BUTTONS.other;
	return request.provider?.name === "Manual Credit"
		? DEPOSIT_BUTTONS.manualCredit
		: DEPOSIT_BUTTONS.other;
}

/** What can be decided on a request now, the way forward first. */
export const decisionsOn = (request: TransactionRequest): readonly Decision[] =>
	buttonsFor(request)[request.status] ?? [];

export const statusAfter = (decision: Decision): string =>
	STATUS_AFTER[decision];

/** Whether a decision has led to this status. Nobody has to pay a credit in: approved, it is paid at once. */
export const isAfter = (decision: Decision, status?: string): boolean =>
	status === STATUS_AFTER[decision] ||
	(decision === "approve" && status === "approved");

/** Whether the user may want to know why. */
export const needsReason = (decision: Decision): boolean =>
	["reject", "decline", "cancel"].includes(decision);
