import { $, type Hook, type VNode } from "../../lib/template";
import { config } from "../config";
import { clean, fill } from "./markup";
import { format, formatSum } from "./number";
import { type Translate, translate } from "./translation";

const AMOUNT = "currency.amount";

/** The rate of an amount that the user has typed: it reads as he typed it. */
export const AS_TYPED = 1;

const sign = () => config.currency || "€";

const dataOf = (
	amount?: number | null,
	rate = Number(config.conversionRate),
	write: (amount: number) => string = format,
) => ({ currency: sign(), amount: write((amount || 0) * rate) });

/**
 * An amount that is written already, with the currency on the language's own side. For a text of an element
 * that is on screen already.
 */
export function withCurrency(
	t: Translate,
	amount: string | number,
	currency = sign(),
): string {
	const data = { currency, amount };
	if (config.currencyTemplate) return fill(config.currencyTemplate, data);
	// Without a language table the amount must still be readable.
	const plain = `${currency}${amount}`;
	return t(`@${AMOUNT}`, data, plain) || plain;
}

/** The same for a sum, which gets both decimals. */
export const sumText = (t: Translate, amount: number, rate?: number): string =>
	withCurrency(t, dataOf(amount, rate, formatSum).amount);

/** An amount as money text: each language's table says where the currency sign goes. */
export async function currency(
	amount?: number | null,
	translation = AMOUNT,
	rate?: number,
): Promise<string> {
	const data = dataOf(amount, rate);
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
		readonly rate?: number,
	) {}

	async hook(
		element: HTMLElement,
		_name: string,
		previous?: MoneyHook,
	): Promise<void> {
		if (previous) previous.#isReplaced = true;
		const { amount, rate, translation } = this;
		const text = await currency(amount, translation, rate).catch(() => {
			// Without a language table the amount must still be readable.
			const data = dataOf(amount, rate);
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

/** The same for an amount that the user has typed. */
export const typedMoney = (amount?: number | null): VNode =>
	$("span", { "*money": new MoneyHook(amount, undefined, AS_TYPED) });
