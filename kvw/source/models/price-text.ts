const formats: Intl.NumberFormat[] = [];

/** A number with at least so many decimals. A format is slow to make, so each is made when it is needed. */
function format(amount: number, decimals: number): string {
	const known =
		formats[decimals] ??
		new Intl.NumberFormat("en", {
			minimumFractionDigits: decimals,
			maximumFractionDigits: 3,
			signDisplay: "negative",
		});
	formats[decimals] = known;
	return known.format(amount);
}

/** A price in millions as screens show it: "500k", "5.0M", "1.50B". */
export function priceText(price: number): string {
	const size = Math.abs(price);
	if (size < 1) return `${format(price * 1000, 0)}k`;
	if (size >= 1000) return `${format(price / 1000, 2)}B`;
	return `${format(price, 1)}M`;
}

/** The whole amount: "5.500.000". */
export const fullPriceText = (price: number): string =>
	format(price * 1_000_000, 0).replaceAll(",", ".");
