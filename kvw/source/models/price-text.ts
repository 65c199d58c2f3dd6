import { numberText } from "../services/texts/number";

const decimals = (amount: number, least: number) =>
	numberText(amount, "en-GB", { least, most: 3 });

/** A price in millions as screens show it: "500k", "5.0M", "1.50B". */
export function priceText(price: number): string {
	const size = Math.abs(price);
	if (size < 1) return `${decimals(price * 1000, 0)}k`;
	if (size >= 1000) return `${decimals(price / 1000, 2)}B`;
	return `${decimals(price, 1)}M`;
}

/** The whole amount: "5.500.000". */
export const fullPriceText = (price: number): string =>
	decimals(price * 1_000_000, 0).replaceAll(",", ".");
