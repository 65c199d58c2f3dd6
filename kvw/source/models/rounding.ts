/** A number without the noise that sums of binary fractions gather: 0.1 + 0.2 gives 0.3. */
export const exact = (value: number): number => Number(value.toPrecision(14));

/** A number rounded to so many decimals, halves upward; never a negative zero. */
export function round(value: number, decimals = 0): number {
	const unit = 10 ** decimals;
	return Math.round(exact(value * unit)) / unit + 0;
}

/** An amount as it can be paid: without what is below a hundredth. */
export const payable = (amount: number): number =>
	Math.floor(exact(amount * 100)) / 100;

/** The nearest whole number; halves go away from zero: a loss of 2.5 is one of 3. */
export const whole = (value: number): number =>
	Math.sign(value) * Math.round(Math.abs(value)) || 0;

/** The number that a text or a number stands for; none for what is blank. */
export function toNumber(value: unknown): number | undefined {
	const number = Number.parseFloat(String(value));
	return Number.isNaN(number) ? undefined : number;
}
