/*
 * Checks the page with a bank transfer's details against a faked server that answers in two steps,
 * first the transaction and then the account of its user. The second step can be held back, which
 * shows what stands on the page before the name is known and what a late answer does. The results
 * are read from the table cells and from the download link.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { TransactionRequest } from "../../../kvw/source/models/tillora/transaction-request";
import { User } from "../../../kvw/source/models/user";
import failure from "../../../sandbox/texts/en/failure.json";
import transaction_request from "../../../sandbox/texts/en/transaction_request.json";
import type { BankTransferDetailsPage } from "./bank-transfer-details.page";
import "./bank-transfer-details.page";

/**
 * By transaction id. The userId leads to a user, whose uid leads to the account: 1045 has userId
 * 10, thus uid 1003, thus Marcus Lind.
 */
const payers: Record<string, object> = {
	1045: { iban: "NO93", bankAddress: "1 Quay, Oslo", amount: "30", userId: 10 },
	1050: { iban: "NO11", swift: "HARB", amount: 3, userId: 12 },
};
const accounts: Record<string, object> = {
	1003: { id: 1003, firstName: "Marcus", lastName: "Lind" },
	1005: { id: 1005, firstName: "Anna", lastName: "Holm" },
};
/** Holds back the accounts. */
let account: Promise<unknown>;

beforeEach(async () => {
	await useTexts({ failure, transaction_request });
	account = Promise.resolve();
	server.reply = async ({ url }) => {
		const { pathname, searchParams } = new URL(url);
		if (pathname === "/users") {
			// Each request waits for the promise that is set when it arrives, so replacing it
			// later doesn't release an earlier request.
			await account;
			return { users: [accounts[searchParams.get("id") ?? ""]] };
		}
		const id = pathname.split("/").at(-1) ?? "";
		return {
			transactionRequest: { id: Number(id), ...payers[id] },
			users: [
				{ id: 10, uid: 1003, name: "marcus" },
				{ id: 12, uid: 1005, name: "anna" },
			],
		};
	};
});

const open = async (id: number) => {
	const page = await place<BankTransferDetailsPage>(
		`<zxt-bank-transfer-details-page transaction="${id}"></zxt-bank-transfer-details-page>`,
	);
	// Waits for the transaction only, as the account may be held back.
	await vi.waitUntil(() => page.request.answer);
	await frames(3);
	return page;
};
const cells = ({ shadowRoot }: BankTransferDetailsPage) =>
	[...(shadowRoot?.querySelectorAll("td") ?? [])].map(
		({ textContent }) => textContent,
	);
/**
 * The link holds the whole table in its address. Commas of the table are percent-encoded there, so
 * the first plain comma ends the prefix.
 */
const lastLine = async ({ shadowRoot }: BankTransferDetailsPage) => {
	const link = shadowRoot?.querySelector<HTMLAnchorElement>("a[download]");
	const [, text = ""] = link?.href.split(",") ?? [];
	return decodeURIComponent(text).split("\n").at(-1);
};

test("names the bank account before its owner, and never mixes up two", async () => {
	let arrive = () => {};
	account = new Promise<void>((resolve) => {
		arrive = resolve;
	});
	const page = await open(1045);
	expect(cells(page)).toEqual(["", "NO93", "", "", "1 Quay, Oslo", "", "30"]);
	// The address is quoted for its comma, and the last comma is followed by the name that is
	// still missing.
	expect(await lastLine(page)).toBe('NO93,,,"1 Quay, Oslo",,30,');

	page.transaction = TransactionRequest.instance(1050);
	// In time for the second account, which is asked for only after its transaction has arrived.
	account = Promise.resolve();
	await expect.poll(() => cells(page)[0]).toBe("Anna Holm");
	// Marcus's account arrives last and must not displace Anna's.
	arrive();
	await frames(4);
	expect(await lastLine(page)).toBe("NO11,HARB,,,,3,Anna Holm");
	// An account's id is another player's in the game.
	expect(User.all).toEqual([]);
	await expectAccessible(page);
});

test.each([
	[500, failure.unknown],
	[404, transaction_request.not_found],
])(
	"says after the status %i that the data can't be had",
	async (status, text) => {
		vi.spyOn(console, "warn").mockReturnValue();
		server.reply = () => Response.json({}, { status });
		const page = await place<BankTransferDetailsPage>(
			`<zxt-bank-transfer-details-page transaction="7"></zxt-bank-transfer-details-page>`,
		);
		await expect
			.poll(() => page.shadowRoot?.querySelector("[role=alert]")?.textContent)
			.toContain(text);
	},
);
