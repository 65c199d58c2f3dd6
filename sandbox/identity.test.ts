/*
 * Checks how a user proves who he is and how he limits himself: documents, the steps of a
 * verification, the reviewers' list, and limits on stakes or losses. The tests act as oscar or
 * marcus on one side and ada, who reviews and administers, on the other, with anna as somebody
 * without rights. The services are shared and reset before each test. The order of calls within a
 * test matters, since each step starts from the state that the last accepted one left.
 */
import { io } from "socket.io-client";
import { afterAll, beforeEach, expect, test } from "vitest";
import { DAY } from "./frame/clock";
import { start } from "./start";
import { call, client } from "./testing";
import { place } from "./wallet/bets";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn } = client(services);

beforeEach(() => control("POST reset"));

/** His wallet id. */
const OSCAR = 8;

/**
 * An order is a method and a path with one space between them; a space within the path would cut
 * it off there.
 */
const wallet = (token: string, order: string, body?: object) => {
	const [method, path] = order.split(" ");
	return call(`${services.wallet}/${path}`, { method, token, body });
};

/**
 * Builds its request itself because files go as a form: `fetch` then sets the content type with
 * the boundary. The brand's name stands before the token in the header.
 */
async function upload(token: string, files: Record<string, string>) {
	const form = new FormData();
	for (const [name, text] of Object.entries(files)) {
		form.append("files[]", new File([text], name, { type: typeOf(name) }));
	}
	const { status } = await fetch(`${services.wallet}/documents`, {
		method: "POST",
		headers: { Authorization: `Bearer kelvane ${token}` },
		body: form,
	});
	return status;
}

const typeOf = (name: string) =>
	name.endsWith(".png") ? "image/png" : "text/html";

/**
 * One call for both sides; the token decides whether oscar or a reviewer asks for the new status.
 */
const review = (token: string, status: string, reason?: string) =>
	wallet(token, `PATCH account_verifications/${OSCAR}`, {
		accountVerification: { id: OSCAR, status, reason },
	});

test("documents are stored as sent, and reach their owner and reviewers alone", async () => {
	const [oscar, anna, ada] = (await Promise.all(
		["oscar", "anna", "ada"].map(signIn),
	)) as [string, string, string];
	expect(await upload("-", { "a.png": "a" })).toBe(401);
	expect(await upload(oscar, {})).toBe(422);
	// The first name has a space and a letter outside ASCII, to show that names survive; the
	// second file is a page with a script.
	const sent = { "mein Paß.png": "picture", "page.html": "<script>" };
	expect(await upload(oscar, sent)).toBe(200);

	const { documents } = (await wallet(oscar, "GET documents")).body;
	expect(documents.map((one: { name: string }) => one.name)).toEqual(
		Object.keys(sent),
	);
	const [picture, page] = documents;
	const opened = await fetch(picture.url);
	expect(await opened.text()).toBe("picture");
	expect(opened.headers.get("content-type")).toBe("image/png");
	// A reviewer's browser runs nothing that somebody has sent.
	const { headers } = await fetch(page.url);
	// As an attachment the page is saved and not shown.
	expect(headers.get("content-disposition")).toMatch(/^attachment/);
	// A document opens by its address without a token, so the same address with another ending
	// must lead nowhere.
	const guessed = picture.url.replace(/\w+$/, "0");
	expect((await fetch(guessed)).status).toBe(404);

	const other = `documents?userId=${OSCAR}`;
	expect((await wallet(ada, `GET ${other}`)).body).toEqual({ documents });
	expect((await wallet(anna, `GET ${other}`)).status).toBe(403);
	const remove = `DELETE documents/${picture.id}`;
	expect((await wallet(anna, remove)).status).toBe(403);
	expect((await wallet(oscar, remove)).status).toBe(200);
	expect((await wallet(oscar, "GET documents")).body.documents).toEqual([page]);
});

test("an identity goes from its user to the reviewer and back", async () => {
	const [oscar, ada] = (await Promise.all(["oscar", "ada"].map(signIn))) as [
		string,
		string,
	];
	const socket = io(services.url, { transports: ["websocket"] });
	// What oscar's own socket is told, in order. It is compared as a whole at the end, so an event
	// too many fails as well.
	const heard: [string, string | null][] = [];
	socket.on("verifications:status", ({ user }) => {
		expect(user.id).toBe(OSCAR);
		heard.push([user.status, user.reason]);
	});
	await new Promise<void>((done) => socket.once("connect", done));
	socket.emit("user", { token: oscar, whiteLabel: "kelvane" });

	// Comes before the first step because nothing can be uploaded while the status is "pending",
	// as the loop checks.
	await upload(oscar, { "a.png": "a" });
	// Who asks, for which status, with what reason, and whether it is refused. A refused step
	// changes nothing, so the next goes on from the last accepted one. The second "pending" is
	// accepted but brings no second event. A reviewer's "incorrect" needs a reason that isn't
	// blank, and the one that oscar sends with "corrected" is dropped.
	const steps: [string, string, string?, string?][] = [
		[oscar, "verified", "", "refused"],
		[oscar, "pending"],
		[oscar, "pending"],
		[oscar, "in_process", "", "refused"],
		[ada, "in_process"],
		[ada, "incorrect", " ", "refused"],
		[ada, "incorrect", "blurred"],
		[oscar, "incorrect", "fine", "refused"],
		[oscar, "corrected", "blurred"],
		[ada, "verified"],
		[ada, "in_process", "", "refused"],
	];
	for (const [index, [token, status, reason, refused]] of steps.entries()) {
		const { body } = await review(token, status, reason);
		// Without the mark this is undefined, which means that no error is expected.
		expect(body.error, `step ${index}`).toBe(
			refused && "account_verification.invalid_status",
		);
		if (status === "pending") {
			expect(await upload(oscar, { "b.png": "b" })).toBe(422);
		}
	}
	// Events come over the socket apart from the HTTP answers, so the last may still be on its
	// way.
	await expect
		.poll(() => heard)
		.toEqual([
			["pending", null],
			["in_process", null],
			["incorrect", "blurred"],
			["corrected", null],
			["verified", null],
		]);
	socket.close();

	const path = `GET account_verifications/${OSCAR}`;
	const { accountVerification, users } = (await wallet(ada, path)).body;
	expect(accountVerification).toMatchObject({ status: "verified", uid: 1001 });
	expect(users).toMatchObject([
		{ id: accountVerification.verifierId, name: "ada" },
	]);
	expect((await wallet(await signIn("anna"), path)).status).toBe(403);
});

test("the decision that the wallet has stored is written to the user", async () => {
	const ada = await signIn("ada");
	const announce = (token: string, body: object) =>
		call(`${services.auth}/users/verification`, {
			method: "POST",
			token,
			body,
		});
	// The wallet stores "incorrect", while the announcement below claims "verified". The mail has
	// to tell of the stored decision, with its reason.
	await review(ada, "incorrect", "blurred");
	const record = { id: OSCAR, status: "verified", reason: null };
	// Oscar may not announce a decision about himself, and no mail may come of it: the list below
	// holds exactly one.
	expect((await announce(await signIn("oscar"), record)).status).toBe(403);
	expect((await announce(ada, record)).status).toBe(200);
	const mails = await control("GET records/auth/mails");
	expect(mails).toMatchObject([
		{ to: "oscar@example.com", text: expect.stringContaining("blurred") },
	]);
});

test("reviewers search, sort and page the verifications", async () => {
	const ada = await signIn("ada");
	// Gives the names of one page in a single string, and the total over all pages.
	const names = async (query: string) => {
		const { body } = await wallet(ada, `GET account_verifications?${query}`);
		const rows = body.accountVerifications as { name: string }[];
		return [rows.map((row) => row.name).join(" "), body.total];
	};
	const recent = "type=recent&limit=2&sort=updated_at";
	// Pages count from 1 here: three rows at two a page leave ivar for page 2.
	expect(await names(`${recent}&dir=desc&page=1`)).toEqual(["jonas mira", 3]);
	expect(await names(`${recent}&dir=desc&page=2`)).toEqual(["ivar", 3]);
	// Thousands have never been looked at; they don't hide the others.
	expect(
		await names("type=all&limit=2&sort=updated_at&dir=asc&page=1"),
	).toEqual(["anna marcus", expect.any(Number)]);
	// The reviewer is given by name, and the beginning of a status is enough to find it.
	expect(
		await names("type=all&sort=id&dir=asc&verifier=ada&status=ver"),
	).toEqual(["marcus anna", 2]);
	const anna = await signIn("anna");
	expect((await wallet(anna, "GET account_verifications")).status).toBe(403);
});

/**
 * His id in the wallet, which differs from the one he has in the games.
 */
const MARCUS = 10;

const limit = (
	token: string,
	selfProtectionType: string,
	selfProtectionLimit: unknown,
	selfProtectionDuration: unknown,
) =>
	wallet(token, `PATCH users/${MARCUS}`, {
		user: { selfProtectionType, selfProtectionLimit, selfProtectionDuration },
	});

// Each row is a change to a limit of 20 for 7 days, with the error it must bring, or none.
// Stricter or equal changes pass. A period of 0 is an exclusion, for which the amount doesn't
// matter, while null is no period at all.
test.each<[string, string, unknown, unknown, string?]>([
	["the same again", "bets", 20, 7],
	["less", "bets", 10, 7],
	["longer", "bets", 20, 30],
	["an exclusion, whatever the amount", "bets", -10, 0],
	["more", "bets", 30, 7, "user.looser_limit"],
	["losses instead of stakes", "loss", 20, 7, "user.looser_limit"],
	["an amount below 0", "bets", -10, 7, "user.invalid_limit"],
	["no period, which is no exclusion", "bets", 20, null, "user.invalid_limit"],
])(
	"who limits himself to 20 a week changes to %s",
	async (_, type, amount, days, error) => {
		const marcus = await signIn("marcus");
		await limit(marcus, "bets", 20, 7);
		expect((await limit(marcus, type, amount, days)).body.error).toBe(error);
	},
);

test("a limit ends by its time, or by an administrator", async () => {
	const marcus = await signIn("marcus");
	await limit(marcus, "bets", 20, 30);
	// The same amount over a shorter time would allow more, so it is refused while the 30 days
	// run.
	expect((await limit(marcus, "bets", 20, 7)).status).toBe(422);
	await control("POST clock", { by: 31 * DAY });
	const later = await signIn("marcus");
	// This would be too loose beside the old limit; it passes because 31 days have gone by.
	expect((await limit(later, "loss", 500, 7)).status).toBe(200);

	// A period of 0 shuts him out, and then not even a limit of 0 for a week may take its place.
	await limit(later, "loss", 500, 0);
	expect((await limit(later, "bets", 0, 7)).status).toBe(422);
	const remove = `DELETE users/${MARCUS}/account_limits`;
	expect((await wallet(later, remove)).status).toBe(403);
	await wallet(await signIn("ada"), remove);
	expect((await limit(later, "loss", 500, 7)).status).toBe(200);
});

test("a limit saved again is no second allowance", async () => {
	const { world } = services;
	const marcus = await signIn("marcus");
	const payer = world.wallet.users.need(MARCUS);
	// Stakes 15 each time, directly in the wallet without a request. One fits under the limit of
	// 20, two make 30.
	const stake = (uid: number) =>
		place(world, payer, { game: "moxley", pool: uid, uid, amount: 15 });
	await limit(marcus, "bets", 20, 7);
	stake(1);
	await control("POST clock", { by: DAY });
	// Saving the same limit a day later must not forget the first 15, so the second stake is still
	// too much.
	await limit(await signIn("marcus"), "bets", 20, 7);
	expect(() => stake(2)).toThrow("user.limit_reached");
	// Nine days after the first stake and eight after the second save, a period of seven days is
	// over from either.
	await control("POST clock", { by: 8 * DAY });
	stake(3);
});
