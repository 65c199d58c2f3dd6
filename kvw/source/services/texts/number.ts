import { config } from "../config";

const formats = new Map<string, Intl.NumberFormat>();

/** Where English puts its commas. */
const groups: Record<string, RegExp> = {
	"en-GB": /\B(?=(\d{3})+$)/g,
	"en-IN": /\B(?=(\d\d)*\d{3}$)/g,
};

interface Decimals {
	least?: number;
	most?: number;
}

/** A number in the signs of a locale, rounded where it has more decimals than it may. */
export function numberText(
	amount: number,
	locale: string,
	{ least = 0, most = 2 }: Decimals = {},
): string {
	const commas = groups[locale];
	const [text, whole = "", decimals = ""] =
		/^(\d+)(?:\.(\d+))?$/.exec(String(amount)) ?? [];
	// The platform's first format costs a phone 40 ms, just when it is to show the lobby.
	if (text && commas && decimals.length <= most) {
		const shown = decimals.padEnd(least, "0");
		return whole.replace(commas, ",") + (shown && `.${shown}`);
	}
	const key = `${locale} ${least} ${most}`;
	const format =
		formats.get(key) ??
		new Intl.NumberFormat(locale, {
			minimumFractionDigits: least,
			maximumFractionDigits: most,
			signDisplay: "negative",
		});
	formats.set(key, format);
	return format.format(amount);
}

function numberLocale(): string {
	const { lang, region } = config;
	if (lang === "en") return region === "IN" ? "en-IN" : "en-GB";
	return lang === "no" ? "nb" : lang;
}

/** A number in the signs of the present language, with at most two decimals. */
export const format = (amount?: number | null): string =>
	numberText(amount || 0, numberLocale());

/** The same with both decimals. */
export const formatSum = (amount: number): string =>
	numberText(amount, numberLocale(), { least: 2 });

type Unit = readonly [size: number, sign: string];

const indianUnits: Unit[] = [
	[10_000_000, "Cr"],
	[100_000, "Lac"],
	[1000, "K"],
];
const units: Unit[] = [
	[1_000_000_000, "B"],
	[1_000_000, "M"],
	[1000, "K"],
];

/** The short form of a large number ("1.23M"); a smaller one is given back as it is. */
export function humanNumbers(amount?: number | null): string | number {
	const value = amount || 0;
	const unit = (config.region === "IN" ? indianUnits : units).find(
		([size]) => value >= size,
	);
	return unit ? format(value / unit[0]) + unit[1] : value;
}

/** A gain with its plus: "+3". */
export const signed = (value: number): string =>
	value > 0 ? `+${value}` : `${value}`;
