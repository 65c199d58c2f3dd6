import { idle } from "../lib/idle";
import { config } from "./config";

const formats = new Map<string, Intl.NumberFormat>();

function numberLocale(): string {
	const { lang, region } = config;
	if (lang === "en") return region === "IN" ? "en-IN" : "en-GB";
	return lang === "no" ? "nb" : lang;
}

/** A number in the signs of the present language, with at most two decimals. */
export function format(amount?: number | null): string {
	const locale = numberLocale();
	const known =
		formats.get(locale) ??
		new Intl.NumberFormat(locale, { maximumFractionDigits: 2 });
	formats.set(locale, known);
	return known.format(amount || 0);
}

// Phones take long to make one: better while the page waits for its first answers.
if (globalThis.document) idle().then(() => format());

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
