import { withModule } from "../../kvw/source/atoms/module-loader/module-loader";
import { e } from "../../kvw/source/lib/e";
import { config } from "../../kvw/source/services/config";
import crossTab from "../../kvw/source/services/cross-tab";
import emitter from "../../kvw/source/services/emitter";
import {
	type Dialog,
	type DialogOptions,
	modal,
} from "../../kvw/source/services/modal";
import { notifyFailure } from "../../kvw/source/services/notify";
import { isPhone } from "../../kvw/source/services/phone-shell";
import { isWithdrawalHeld } from "../../kvw/source/services/withdrawal-hold";
import { profile } from "./account-requests";
import { current } from "./auth.service";
import { blurBehind } from "./blur";

interface Profile {
	id: number;
	username: string;
}

/** What an accepted payment tells. */
type Accepted = Event & { transactionRequest?: { id?: number } };

/** Who pays, as the auth API knows him. */
let payer: { id: number; profile: Promise<Profile> } | undefined;
/** The wizard that is open. */
let present: Dialog | undefined;
/** The same, as long as it is a deposit. */
let depositing: Dialog | undefined;
let isOpening = false;

const isOpen = (dialog?: Dialog): dialog is Dialog =>
	Boolean(dialog?.isOpen && dialog.isConnected);

export const forgetPayer = () => {
	payer = undefined;
};

// The form of the personal data says so when it has saved them.
document.addEventListener("user:iscomplete", forgetPayer);

/** The signed-in user's data, as the payment services want them; asked for once. */
export async function payerData(): Promise<object> {
	const id = current()?.id ?? 0;
	if (payer?.id !== id) {
		const load = profile(id).then(({ user }) => user as Profile);
		payer = { id, profile: load };
		load.catch(forgetPayer);
	}
	const data = await payer.profile;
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

/** Opens a wizard, and after it the payment that it has made. */
function open(
	wizard: HTMLElement,
	load: () => Promise<unknown>,
	options?: DialogOptions,
): Dialog {
	const dialog = modal(withModule(wizard, load), {
		class: "deposit-modal",
		...options,
	});
	wizard.addEventListener("force:close", () => dialog.close());
	wizard.addEventListener(
		"success:transaction-request",
		({ transactionRequest }: Accepted) => {
			emitter.emit("user:status", "empty");
			crossTab("balance:updated", { updated: Math.random() });
			dialog.close();
			if (transactionRequest?.id) showPayment(transactionRequest.id);
		},
	);
	present = dialog;
	return blurBehind(dialog);
}

/** Opens one wizard at a time, however long its data take and however often somebody presses. */
async function once(show: () => Promise<unknown>): Promise<void> {
	if (isOpening || isOpen(present)) return;
	isOpening = true;
	try {
		await show();
	} catch (error) {
		notifyFailure(error);
	} finally {
		isOpening = false;
	}
}

/** Opens the deposit wizard. */
export const deposit = (options?: DialogOptions): Promise<void> =>
	once(async () => {
		const userData = await payerData();
		const wizard = e("kv-deposit", { userData, ...waysBack() });
		const load = () => import("../../kvw/source/organisms/deposit/deposit");
		const dialog = open(wizard, load, options);
		depositing = dialog;
		wizard.addEventListener("error:transaction-request", () => {
			dialog.close();
			showPayment();
		});
	});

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

/** Opens the withdrawal wizard, which speaks of refusals itself. */
export const withdraw = (): Promise<void> =>
	once(async () => {
		const [userData, restrictedWithdrawal] = await Promise.all([
			payerData(),
			isWithdrawalHeld(),
		]);
		const wizard = e("kv-withdrawal", {
			alias: "bank_transfer_india",
			btExtraRequirements: REQUIREMENTS,
			userData,
			...waysBack(),
			cancelUrl: wayBack("cancelled"),
			restrictedWithdrawal,
		});
		const load = () =>
			import("../../kvw/source/organisms/withdrawal/withdrawal");
		open(wizard, load, { keepOpen: true });
	});
