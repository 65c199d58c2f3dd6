import moduleLoader, {
	withModule,
} from "../../kvw/source/atoms/module-loader/module-loader";
import type { ComponentElement } from "../../kvw/source/lib/component";
import { e } from "../../kvw/source/lib/e";
import { config } from "../../kvw/source/services/config";
import crossTab from "../../kvw/source/services/cross-tab";
import emitter from "../../kvw/source/services/emitter";
import { StrayAnswer } from "../../kvw/source/services/network/request";
import {
	type Dialog,
	type DialogOptions,
	modal,
} from "../../kvw/source/services/overlays/modal";
import { isPhone } from "../../kvw/source/services/page/phone-shell";
import { isWithdrawalHeld } from "../../kvw/source/services/payments/withdrawal-hold";
import { profile } from "./account-requests";
import { current } from "./auth.service";
import { blurBehind } from "./blur";

interface Profile {
	id: number;
	username: string;
}

/** Who pays, as the auth API knows him. */
let payer: Profile | undefined;
/** Counts how often the data have become old: an answer from before is not kept. */
let changes = 0;
/** The wizard that is open. */
let present: Dialog | undefined;
/** The same, as long as it is a deposit. */
let depositing: Dialog | undefined;

const isOpen = (dialog?: Dialog): dialog is Dialog =>
	Boolean(dialog?.isOpen && dialog.isConnected);

export const forgetPayer = () => {
	payer = undefined;
	changes++;
};

// The form of the personal data says so when it has saved them.
document.addEventListener("user:iscomplete", forgetPayer);

/**
 * The signed-in user's data, as the payment services want them. They are kept once they are there: who
 * waits for an answer that never comes can press again.
 */
export async function payerData(): Promise<object> {
	const id = current()?.id ?? 0;
	let data = payer?.id === id ? payer : undefined;
	if (!data) {
		const before = changes;
		const { user } = (await profile(id)) as { user?: Profile };
		if (!user) throw new StrayAnswer("No user");
		data = user;
		if (before === changes) payer = data;
	}
	return {
		...data,
		firstName: data.username,
		lastName: "Lastname",
		country: "IN",
	};
}

/** Where the payment's provider leads back to. */
const wayBack = (state: "success" | "error" | "cancelled"): string =>
	isPhone()
		? `${config.authUrl}/deposit-callback/${state}`
		: `${config.baseUrl}/cashier/financial`;

const waysBack = () => ({
	successUrl: wayBack("success"),
	errorUrl: wayBack("error"),
});

const allWaysBack = () => ({ ...waysBack(), cancelUrl: wayBack("cancelled") });

/** Shows how a payment has ended; without its id, that it was refused. */
export function showPayment(id?: number): Dialog {
	const card = e(
		"kv-transaction-request-status",
		id ? { transaction: id } : { error: true },
	);
	const load = () =>
		import(
			"../../kvw/source/molecules/transaction-request-status/transaction-request-status"
		);
	return modal(withModule(card, load), { class: "deposit-modal" });
}

/**
 * Opens a wizard as soon as it has all that it needs, and after it the payment that it has made. There
 * is one at a time.
 */
function open(
	tag: "kv-deposit" | "kv-withdrawal",
	load: () => Promise<unknown>,
	ask: () => Promise<object>,
	options?: DialogOptions,
): Dialog | undefined {
	if (isOpen(present)) return undefined;
	const prepare = async () => {
		const [properties] = await Promise.all([ask(), load()]);
		const wizard = e(tag, properties) as ComponentElement;
		wizard.addEventListener("force:close", () => dialog.close());
		// A withdrawal's wizard speaks of refusals itself.
		wizard.addEventListener("error:transaction-request", () => {
			dialog.close();
			showPayment();
		});
		wizard.addEventListener(
			"success:transaction-request",
			({ transactionRequest }) => {
				emitter.emit("user:status", "empty");
				crossTab("balance:updated", { updated: Math.random() });
				dialog.close();
				if (transactionRequest?.id) showPayment(transactionRequest.id);
			},
		);
		if (isOpen(dialog)) loader.before(wizard);
	};
	const loader = moduleLoader({ load: prepare });
	const dialog = blurBehind(
		modal(loader, { class: "deposit-modal", ...options }),
	);
	present = dialog;
	return dialog;
}

/**
 * Opens the deposit wizard. That of the cashier stays when somebody presses beside it, and leaves to the
 * deployment where those go who cancel at the provider.
 */
export function deposit({ inCashier = false } = {}): void {
	const load = () => import("../../kvw/source/organisms/deposit/deposit");
	const ask = async () => ({
		userData: await payerData(),
		...(inCashier ? waysBack() : allWaysBack()),
	});
	const options = { keepOpen: inCashier };
	depositing = open("kv-deposit", load, ask, options) ?? depositing;
}

/** Ends a deposit that goes on elsewhere: its provider has led back to another tab or to the app. */
function closeDeposit(): boolean {
	if (!isOpen(depositing)) return false;
	depositing.close();
	return true;
}

crossTab("update:balance", closeDeposit);
document.addEventListener("resume", () => {
	if (closeDeposit()) emitter.emit("user:account");
});

/** What people agree to before money goes to their bank. */
const REQUIREMENTS = [
	"resident",
	"restricted_states",
	"cash_out_winnings",
	"deduction",
	"terms_and_conditions",
];

/** Opens the withdrawal wizard. */
export function withdraw(): void {
	const load = () => import("../../kvw/source/organisms/withdrawal/withdrawal");
	const ask = async () => {
		const [userData, restrictedWithdrawal] = await Promise.all([
			payerData(),
			isWithdrawalHeld(),
		]);
		return {
			alias: "bank_transfer_india",
			btExtraRequirements: REQUIREMENTS,
			userData,
			...allWaysBack(),
			restrictedWithdrawal,
		};
	};
	open("kv-withdrawal", load, ask, { keepOpen: true });
}
