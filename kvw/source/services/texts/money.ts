import { $, type Hook, type VNode } from "../../lib/template";
import { config } from "../config";
import { clean, fill } from "./markup";
import { format, formatSum } from "./number";
import { type Translate, translate } from "./translation";

const AMOUNT = "currency.amount";

/** The rate of an amount that the user has typed: it reads as he typed it. */
export const AS_TYPED = 1;

type Write = (amount: number) => string | number;

const dataOf = (
	amount?: number | null,
	rate = Number(config.conversionRate),
	write: Write = format,
) => ({
	currency: config.currency || "€",
	amount: write((amount || 0) * rate),
});

/** A sum with both decimals, or as `write` has it, for a text of an element that is on screen already. */
export function sumText(
	t: Translate,
	amount: number,
	rate?: number,
	write: Write = formatSum,
): string {
	const data = dataOf(amount, rate, write);
	return config.currencyTemplate
		? fill(config.currencyTemplate, data)
		: t(`@${AMOUNT}`, data);
}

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
