import crossTab from "../../../kvw/source/services/cross-tab";
import modal, { type Dialog } from "../../../kvw/source/services/modal";
import { isPhone } from "../../../kvw/source/services/phone-shell";
import { profile } from "../../services/account-requests";
import { blurBehind } from "../../services/blur";
import type { Header } from "./header.component";

interface Payer {
	id: number;
	username: string;
}

/** Who pays, as the auth API knows him: asked for at the first deposit. */
let payer: Payer | undefined;
/** The dialog that is open. */
let dialog: Dialog | undefined;

const close = () => {
	if (dialog?.isConnected) dialog.close();
	dialog = undefined;
};

// The payment was made in a window of the provider's.
crossTab("update:balance", close);

function open(tag: string, attributes: Record<string, string>): HTMLElement {
	const content = document.createElement(tag);
	for (const [name, value] of Object.entries(attributes))
		content.setAttribute(name, value);
	dialog = modal(content, { class: "deposit-modal" });
	return content;
}

/** Where the payment provider leads back to. */
function wayBack({ kvwConfig }: Header, state: string): string {
	return isPhone()
		? `${kvwConfig.authUrl}/deposit-callback/${state}`
		: `${kvwConfig.baseUrl}/cashier/financial`;
}

/** Opens the deposit dialog, and after it the payment's result. */
export async function deposit(header: Header, id: number): Promise<void> {
	if (!customElements.get("kv-deposit")) return;
	if (payer?.id !== id) payer = (await profile(id)).user as Payer;
	if (header.accountOpen) header.toggleAccount();

	const content = open("kv-deposit", {
		"user-data": JSON.stringify({
			...payer,
			firstName: payer.username,
			lastName: "Lastname",
			country: "IN",
		}),
		"success-url": wayBack(header, "success"),
		"error-url": wayBack(header, "error"),
		"cancel-url": wayBack(header, "cancelled"),
	});
	if (dialog) blurBehind(dialog);

	content.addEventListener("force:close", close);
	content.addEventListener(
		"success:transaction-request",
		({
			transactionRequest: request,
		}: Event & { transactionRequest?: { id?: number } }) => {
			header.reload({ $reload: true });
			close();
			if (request?.id)
				open("kv-transaction-request-status", {
					transaction: String(request.id),
				});
		},
	);
	content.addEventListener("error:transaction-request", () => {
		close();
		open("kv-transaction-request-status", { error: "" });
	});
}
