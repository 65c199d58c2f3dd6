/** A spreadsheet works out a text that begins so. The apostrophe says that it is one, and isn't shown. */
const inert = (text: string) =>
	/^\s*[=+\-@＝＋－＠]/.test(text) ? `'${text}` : text;

function cell(value: string | number | null | undefined): string {
	const text = typeof value === "string" ? inert(value) : String(value ?? "");
	return /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

/** A table for spreadsheets, whichever separator they are used to. */
export const csv = (rows: Parameters<typeof cell>[0][][]): string =>
	['"sep=,"', ...rows.map((row) => row.map(cell).join(","))].join("\n");
