const format = (minimumFractionDigits: number) =>
	new Intl.NumberFormat("en", {
		minimumFractionDigits,
		maximumFractionDigits: 3,
		signDisplay: "negative",
	});

const whole = format(0);
const tenths = format(1);
const hundredths = format(2);

/** A price in millions as screens show it: "500k", "5.0M", "1.50B". */
export function priceText(price: number): string {
	const size = Math.abs(price);
	if (size < 1) return `${whole.format(price * 1000)}k`;
	if (size >= 1000) return `${hundredths.format(price / 1000)}B`;
	return `${tenths.format(price)}M`;
}

/** The whole amount: "5.500.000". */
export const fullPriceText = (price: number): string =>
	whole.format(price * 1_000_000).replaceAll(",", ".");
