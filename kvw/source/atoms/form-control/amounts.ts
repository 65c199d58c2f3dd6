/** Signs that look like a part of an amount: the point of "Rs.", the minus of "500/-" and "500,-", a second comma. */
const BESIDE = /[\p{L}\p{M}]{2,}\.?|[/.,][-–−]|[.,]{2}/gu;

/** Digits with what parts them: blanks only between thousands. */
const NUMBERS = /-?[.,]?\d+(?:(?:[.,'’]|\s(?=\d{3}(?!\d)))\d+)*(?:e\d+)?/g;

/** Whether the last of some signs, typed one after the other, is none of the number's. */
export const isBeside = (signs: string): boolean =>
	signs.replace(BESIDE, " ").endsWith(" ");

/**
 * What of a key or of a pasted text belongs into a number. Of a text with several numbers nothing does: together
 * they would make an amount that nobody meant.
 */
export function numberIn(text: string): string {
	const plain = text
		.replace(BESIDE, " ")
		.replace(/[०-९]/g, (digit) => String(digit.charCodeAt(0) - 0x966))
		.replace(/[–−]/g, "-");
	if (/^[.,-]$/.test(plain)) return plain;
	const [number = "", other] = plain.match(NUMBERS) ?? [];
	return other ? "" : number.replace(/[\s'’]/g, "");
}

/** Whether three digits or more behind a comma are thousands: not in "0,125" or "1.234,500". */
const canPartThousands = (whole: string) =>
	!whole.includes(".") && /[1-9]/.test(whole);

/**
 * A number with its last comma or point as the decimal one, unless that parts thousands: a comma before
 * more than two digits, or the last of several points.
 */
export function withPoint(text: string): string {
	const [, whole = text, mark = "", rest = ""] =
		/^(.*)([.,])([^.,]*)$/.exec(text) ?? [];
	const isDecimal =
		mark === ","
			? !/(\d\D*){3}/.test(rest) || !canPartThousands(whole)
			: !whole.includes(mark);
	return whole.replace(/[.,]/g, "") + (isDecimal ? "." : "") + rest;
}

/** Whether something was typed into a number before its end. */
export function isInserted(before: string, now: string): boolean {
	let start = 0;
	while (start < before.length && before[start] === now[start]) start++;
	return start < before.length && now.endsWith(before.slice(start));
}
