/*
 * Checks the wallet's record classes, in part against a scripted server: such a test sets
 * `server.reply`, calls a class and looks at the records or at `server.requests`. Others build
 * records directly with `resolve` or `create`. The tests share `config`, so what one sets there
 * stays for the next unless it is cleared. The last test loads the modules afresh under another
 * configuration.
 */
import "../../lib/model/testing";
import { expect, test, vi } from "vitest";
import { Base } from "../../lib/model";
import { server } from "../../lib/model/testing";
import { config } from "../../services/config";
import { User as GameUser } from "../user";
import { Account, Bet, Campaign, Document, TransactionRequest, User } from ".";

test("the wallet has users and bets of its own", async () => {
	server.reply = () => ({
		user: { id: 5, uid: 42, mainAccountId: 7 },
		accounts: [{ id: 7, balance: "100.00" }],
	});
	const { user } = await Account.load("my");
	expect(server.requests[0]?.url).toBe("http://wallet.test/accounts/my?");
	expect(user).toBe(User.instance(5));
	expect(user).not.toBeInstanceOf(GameUser);
	expect(user?.mainAccount?.balance).toBe("100.00");
	// The shared registry keeps the game's class under `User`, though the wallet has one of that
	// name.
	expect(Base.models.User).toBe(GameUser);

	// The `sub` 42 matches the record's `uid`, not its `id` 5. The role in the token does not
	// count: `isAdmin` reads the record's own.
	config.token = `e30=.${btoa('{"sub":"42","role":"admin"}')}.x`;
	expect(User.current).toBe(user);
	expect(user?.isAdmin).toBe(false);
	config.token = undefined;
	expect(User.current).toBeUndefined();
});

test("what the wallet tells of money isn't undone by an answer from before", async () => {
	const money = (balance: number) => ({
		user: { id: 6, uid: 43, mainAccountId: 8 },
		accounts: [{ id: 8, balance }],
	});
	server.reply = () => money(100);
	await Account.load("my");
	// The last load must ask again: the first answer, if cached, would bring back 100.
	server.reply = () => money(150);
	Account.takeNews(money(150));
	const { user } = await Account.load("my");
	expect(user?.mainAccount?.balance).toBe(150);
});

test("the ledger leads from a movement to its pool and user", () => {
	const { transactions } = Bet.resolve({
		transactions: [{ id: 1, betId: 2, createdAt: "2026-01-01T00:00:00Z" }],
		bets: [{ id: 2, poolId: 3, userId: 5, uid: 91 }],
		pools: [{ id: 3, game: "fantasy", uid: 41 }],
	});
	// The path runs by ids: `betId` 2, then `poolId` 3 and `userId` 5.
	const bet = transactions?.[0]?.bet;
	expect(transactions?.[0]?.createdAt?.isValid()).toBe(true);
	expect([bet?.uid, bet?.pool?.uid, bet?.user?.id]).toEqual([91, 41, 5]);
	expect(bet?.pool?.bets).toEqual([bet]);
});

test("a campaign's share grows with the total", () => {
	const campaign = Campaign.create({
		code: "spring",
		ladder: [
			[0, 5],
			[1000, "7"],
			[5000, 10],
		],
		minimumCommission: "6",
	});
	// A threshold must lie below the total, so 1000 still gets the 5 of the first step, raised to
	// the minimum of 6; 1001 gets 7. For 0 no threshold fits and the first step serves.
	const shares = [0, 500, 1000, 1001, 10_000].map((total) =>
		campaign.commission(total),
	);
	expect(shares).toEqual([6, 6, 6, 7, 10]);
	config.baseUrl = "https://play.test";
	expect(campaign.landingUrl).toBe("https://play.test/l/spring");
});

test("a request is valid when its way of payment has all it needs", () => {
	const base = { amount: "20", operation: "withdraw", providerId: 1 };
	const bank = {
		...base,
		iban: "EE1",
		bankName: "Bank",
		bankAddress: "Street",
		accountNumber: "1",
		accountHolder: "Anna",
	};
	const direct = { ...base, accountId: "1", verificationCode: "2" };
	// The flags stand for `isValid`, `isValidBT` and `isValidVerif`, in this order.
	const cases: [object, boolean[]][] = [
		[{ ...base, amount: "0" }, [false, false, false]],
		[{ ...base, providerId: undefined }, [false, false, false]],
		[base, [true, false, false]],
		[bank, [true, true, false]],
		[{ ...bank, iban: "" }, [true, false, false]],
		[direct, [true, false, true]],
	];
	for (const [data, valid] of cases) {
		const request = TransactionRequest.create(data as { amount: string });
		expect([request.isValid, request.isValidBT, request.isValidVerif]).toEqual(
			valid,
		);
	}
});

test("documents are uploaded with a status of exactly 200", async () => {
	server.requests = [];
	const form = new FormData();
	form.append("files[]", new File(["a"], "a.png"));
	server.reply = () => new Response(null, { status: 200 });
	expect(await Document.uploadFiles(form)).toEqual({});
	expect(server.requests[0]).toMatchObject({
		url: "http://wallet.test/documents",
		body: form,
	});
	// No content type is set by hand, since `fetch` must add the multipart boundary itself.
	expect([...(server.requests[0]?.headers.keys() ?? [])]).toEqual([
		"accept",
		"authorization",
	]);
	server.reply = () => Response.json({}, { status: 201 });
	await expect(Document.uploadFiles(form)).rejects.toMatchObject({
		status: 201,
	});
});

test("without a wallet its users and bets leave the game's alone", async () => {
	// The decorators read `config` while a class is being defined, so the modules are reset and
	// the addresses set before the classes are imported.
	vi.resetModules();
	const { config } = await import("../../services/config");
	config.root = "http://game.test";
	config.paymentUrl = "";
	const { User: Game } = await import("../user");
	await import(".");
	const { Base: Fresh } = await import("../../lib/model");
	expect(Fresh.models.User).toBe(Game);
	expect(Object.keys(Fresh.models)).not.toContain("Bet");
	// `Pool` has no `"null"` fallback for its root, unlike `Bet` and `User`.
	expect(Object.keys(Fresh.models)).toContain("Pool");
});
