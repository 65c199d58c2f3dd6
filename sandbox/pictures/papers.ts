/*
 * Draws a sample passport or electricity bill for an account, as SVG text. The kind chooses the
 * heading, the picture on the left and which of the owner's fields are listed; the fields are
 * escaped by `plain` before they enter the drawing.
 */
import type { Account } from "../auth/accounts";
import { plain } from "./others";

export type Paper = "passport" | "bill";

/** What each paper says of its owner. */
const lines: Record<Paper, (owner: Account) => (string | null | undefined)[]> =
	{
		passport: ({ firstName, lastName, dateOfBirth, pan }) => [
			lastName,
			firstName,
			dateOfBirth,
			pan,
		],
		bill: ({ firstName, lastName, address, postCode, city, state }) => [
			`${firstName} ${lastName}`,
			address,
			`${postCode} ${city}`,
			state,
		],
	};

const titles: Record<Paper, string> = {
	passport: "PASSPORT",
	bill: "ELECTRICITY BILL",
};

/** A sample of a paper by which people prove who they are and where they live. */
export function paper(kind: Paper, owner: Account): string {
	// Rows stand 50 apart, from 170 to 320 for four lines. A missing value becomes an empty row,
	// so the ones below keep their places.
	const rows = lines[kind](owner).map(
		(line, index) =>
			`<text x="250" y="${170 + index * 50}" font-size="28">${plain(line ?? "")}</text>`,
	);
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 400" font-family="system-ui, sans-serif" fill="#13211b">
<path fill="#f7f3e3" d="M0 0h800v400H0z"/><path fill="#0b5c3f" d="M0 0h800v90H0z"/>
<text x="40" y="58" font-size="34" font-weight="700" fill="#fff">${titles[kind]}</text>
<path fill="#c5d0ca" d="M40 130h170v210H40z"/>
${
	kind === "passport"
		? '<g fill="#56665e"><circle cx="125" cy="205" r="38"/><path d="M65 340c0-55 25-80 60-80s60 25 60 80z"/></g>'
		: '<path fill="#56665e" d="M135 150l-55 100h40l-10 70 60-100h-42z"/>'
}
${rows.join("\n")}</svg>`;
}
