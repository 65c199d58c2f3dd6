import { Provider } from "../../models/tillora/provider";
import { protocolOf } from "../network/protocol";
import { StrayAnswer } from "../network/request";

/** The payment methods. After a failure the wallet is asked afresh. */
export async function paymentMethods(): Promise<Provider[]> {
	try {
		const { providers } = await Provider.load();
		if (providers) return providers;
		throw new StrayAnswer("No payment methods");
	} catch (error) {
		Provider.purge();
		throw error;
	}
}

/** A payment method's name as one word: its logo is the icon "social--" and this. */
export const logoOf = ({ name }: Pick<Provider, "name">): string =>
	name.replace(/\s/g, "").toLowerCase();

/**
 * Whether a provider's page may be opened. What people enter there is for nobody else, so only a page
 * that came unprotected itself leads to one that does.
 */
export function isSafe(address: string): boolean {
	const protocol = protocolOf(address);
	return (
		protocol === "https:" ||
		(protocol === "http:" && location.protocol === "http:")
	);
}

/** Why a payment can't go on at such a page. */
export const UNSAFE = { message: "provider.unsafe" };
