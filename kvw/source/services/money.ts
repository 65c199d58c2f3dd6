import { $, type Hook, type VNode } from "../lib/template";
import { config } from "./config";
import { clean, fill } from "./markup";
import { format, formatSum } from "./number";
import { type Translate, translate } from "./translation";

const AMOUNT = "currency.amount";

const dataOf = (
	amount?: number | null,
	write: (amount: number) => string = format,
) => ({
	currency: config.currency || "€",
	amount: write((amount || 0) * Number(config.conversionRate)),
});

/** A sum with both decimals, for a text of an element that is on screen already. */
export function sumText(t: Translate, amount: number): string {
	const data = dataOf(amount, formatSum);
	return config.currencyTemplate
		? fill(config.currencyTemplate, data)
		: t(`@${AMOUNT}`, data);
}

/** An amount as money text: each language's table says where the currency sign goes. */
export async function currency(
	amount?: number | null,
	translation = AMOUNT,
): Promise<string> {
	const data = dataOf(amount);
	return config.currencyTemplate
		? fill(config.currencyTemplate, data)
		: String(await translate(translation, data));
}

/** Fills its element with the money text once that is there. */
export class MoneyHook implements Hook<HTMLElement> {
	#isReplaced = false;

	constructor(
		readonly amount?: number | null,
		readonly translation?: string,
	) {}

	async hook(
		element: HTMLElement,
		_name: string,
		previous?: MoneyHook,
	): Promise<void> {
		if (previous) previous.#isReplaced = true;
		const text = await currency(this.amount, this.translation).catch(() => {
			// Without a language table the amount must still be readable.
			const data = dataOf(this.amount);
			return `${data.currency} ${data.amount}`;
		});
		if (this.#isReplaced) return;
		// Tables hold hundreds of amounts, and hardly a language has markup around them.
		const only = element.firstChild;
		if (/[<&]/.test(text)) element.innerHTML = clean(text);
		else if (only instanceof Text && !only.nextSibling) only.data = text;
		else element.textContent = text;
	}
}

/** A money text for templates. */
export const money = (amount?: number | null, translation?: string): VNode =>
	$("span", { "*money": new MoneyHook(amount, translation) });
