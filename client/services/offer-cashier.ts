import type { ComponentElement } from "../../kvw/source/lib/component";
import { prompt } from "../../kvw/source/services/overlays/modal";
import type { Translate } from "../../kvw/source/services/texts/translation";

/**
 * Asks somebody who can't afford an entry whether he wants to pay money in, and opens the cashier in
 * another window: what he has made for the entry stays where it is.
 */
export async function offerCashier(
	page: ComponentElement & { t: Translate },
): Promise<void> {
	try {
		await prompt(page.t("goto-cashier"), {
			type: "yesno",
			icon: "ui--original-wallet",
		});
		const cashier = page.link("cashier");
		// Browsers inside of apps open no other window. Back leads to the entry, which its address holds.
		if (!window.open(cashier, "_blank")) page.kvwConfig.navigate(cashier);
	} catch {
		// Not now.
	}
}
