import type { Provider } from "../../models/tillora/provider";

/** A payment method's name as one word: its logo is the icon "social--" and this. */
export const logoOf = ({ name }: Pick<Provider, "name">): string =>
	name.replace(/\s/g, "").toLowerCase();
