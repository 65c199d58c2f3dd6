import { Provider } from "../../models/tillora/provider";
import { StrayAnswer } from "../request";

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
