import { round } from "./rounding";

/**
 * What is kept back when a player is sold for more than the team paid: half of the rise, rounded up
 * to a tenth. Without a known purchase price there is none.
 */
export function transferTax(price: number, bought?: number): number {
	if (!bought || bought > price) return 0;
	return Math.ceil(round((price - bought) * 5, 1)) / 10;
}

/** What a player fetches when sold. */
export const salePrice = (price: number, bought?: number): number => {
	const tax = transferTax(price, bought);
	return tax ? round(price - tax, 1) : price;
};
