/*
 * Runs the manual deposit page in a browser against a fake server, from the search for a user to
 * credits that are refused, lost or repeated. Posts are answered by `credit`, which the tests
 * exchange as they go, and `server.requests` keeps what was sent. `open`, `openForm` and `create`
 * build on each other in this order, as there is no form to look into before the second.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import modalTexts from "../../../sandbox/texts/en/modal.json";
import texts from "../../../sandbox/texts/en/users.json";
import "../../navigation";
import type { ManualNewDeposit } from "./manual-new-deposit.page";
import "./manual-new-deposit.page";

/** What the wallet says to a credit. */
let credit: (body: { manualCredit: object }) => object;

beforeEach(async () => {
	await useTexts({ users: texts, modal: modalTexts });
	localStorage.clear();
	server.requests = [];
	credit = (body) => body;
	// `credit` is read at each request, so a test can change the answer while the form stays open.
	// Until then a post gets its own body back, which counts as booked.
	server.reply = ({ body, method }) =>
		method === "POST"
			? credit(body as never)
			: { users: [{ id: 1001, username: "oscar" }], total: 41 };
	vi.spyOn(console, "warn").mockReturnValue();
	// Modals and notifications stand in the document, outside the page, and would be found by the
	// next test.
	onTestFinished(() => {
		for (const it of document.querySelectorAll("kv-modal, kv-notification"))
			it.remove();
	});
});

async function open() {
	const page = await place<ManualNewDeposit>(
		"<zxt-manual-new-deposit></zxt-manual-new-deposit>",
	);
	await vi.waitUntil(() => page.users);
	await frames(3);
	return page;
}

/**
 * Looked up at each call, since the form goes with its modal and the next opening brings another.
 */
const form = () => document.querySelector("kv-transaction-manual-credit");
const inForm = <E extends HTMLElement>(selector: string) =>
	form()?.shadowRoot?.querySelector<E>(selector) as E;

async function openForm(page: ManualNewDeposit) {
	page.shadowRoot?.querySelector<HTMLElement>(".actions kv-button")?.click();
	await vi.waitUntil(() => inForm(".content"));
	await frames(3);
}

/**
 * Clicks twice at once, so that the counts of posts below also show that a second press sends
 * nothing.
 */
async function create() {
	const button = inForm("kv-button");
	button.click();
	button.click();
	// Ends, too, when the form has closed: `undefined` counts as not submitting.
	await vi.waitUntil(() => !form()?.credit.$isSubmitting);
	await frames(3);
}

const sent = () =>
	server.requests
		.filter(({ method }) => method === "POST")
		.map(({ body }) => body as { uuid: string; manualCredit: object });
const toast = () => document.querySelector("kv-notification")?.textContent;
const notice = () => inForm(".notice")?.textContent;

test("finds users by a part of their names, and one by the number", async () => {
	const page = await open();
	const type = (name: string, text: string) => {
		const field = page.shadowRoot?.querySelector(`[name=${name}] input`);
		return userEvent.fill(field as HTMLInputElement, text);
	};
	await type("username", "osc");
	await type("id", "1001");
	await type("email", " ");
	// How many there are on the way depends on how fast it is typed.
	const lastQuery = () => {
		const [, query = ""] = server.requests.at(-1)?.url.split("?") ?? [];
		return decodeURIComponent(query);
	};
	// The name is searched as a part, the id as it is, and an email of blanks adds no condition.
	await expect
		.poll(lastQuery)
		.toBe("$limit=20&$sort[id]=-1&username[$ilike]=%osc%&id=1001");
	await expectAccessible(page);
});

test("gives what was typed, or says why not", async () => {
	const page = await open();
	await openForm(page);
	await expectAccessible(form() as HTMLElement);
	expect(inForm(".content").textContent).toContain("User name: oscar");
	await create();
	expect(sent()).toEqual([
		{
			manualCredit: { amount: 10, comment: "", user_id: 1001 },
			uuid: expect.any(String),
		},
	]);
	await expect.poll(toast).toContain("10 credit added. It awaits approval");
	expect(
		document.querySelector("kv-notification a")?.getAttribute("href"),
	).toBe("/admin/user-balance/1001/financial");
	await vi.waitUntil(() => !form());

	// A list under `errors.base` closes the form and shows its first entry as a notification. The
	// plain `error` further down stays in the form as a notice.
	credit = () =>
		Response.json({ errors: { base: ["Too much.", "Far."] } }, { status: 422 });
	document.querySelector("kv-notification")?.remove();
	await openForm(page);
	await userEvent.clear(inForm("[name=amount] input"));
	// The decimal comma leaves as a point, and a typed amount is sent as text, while the untouched
	// 10 above is a number.
	await userEvent.type(inForm("[name=amount] input"), "2500,5");
	await create();
	expect(sent()[1]).toMatchObject({ manualCredit: { amount: "2500.5" } });
	await expect.poll(toast).toBe("Too much.");
	await vi.waitUntil(() => !form());

	credit = () => Response.json({ error: "user.not_allowed" }, { status: 422 });
	await openForm(page);
	await create();
	expect(notice()).toBe("user.not_allowed");
});

test("a credit without an answer is repeated, and one from before isn't taken for another", async () => {
	const page = await open();
	// A request that fails like this may still have reached the wallet, so the form can't say that
	// nothing was booked.
	const lose = () => Promise.reject(new TypeError("Failed to fetch"));
	await openForm(page);
	credit = lose;
	await create();
	expect(notice()).toContain("may have been booked");
	const [first] = sent();
	credit = () => ({ manualCredit: first?.manualCredit });
	await create();
	await expect.poll(toast).toContain("10 credit added.");
	// The repeat has the same `uuid`, by which a wallet can tell it from a second credit.
	expect(sent()[1]).toEqual(first);
	await vi.waitUntil(() => !form());

	await openForm(page);
	credit = lose;
	await create();
	// Closes the form while its credit has no answer, so that the next one opens with that
	// question unsettled.
	document.querySelector<HTMLElement>("kv-modal")?.remove();
	await openForm(page);
	const third = sent()[2];
	// Answers the lost credit as booked when its `uuid` comes again, and returns any other body as
	// it is.
	credit = (body) =>
		(body as unknown as typeof third)?.uuid === third?.uuid
			? { manualCredit: third?.manualCredit }
			: body;
	await create();
	expect(notice()).toContain("has been booked");
	await create();
	// Five posts carry three different values: the first two share one, and the lost credit is
	// asked for again under its own before the new one goes out.
	expect(new Set(sent().map(({ uuid }) => uuid)).size).toBe(3);
	await vi.waitUntil(() => !form());
});

test("a wallet that doesn't say which of two credits it has booked isn't taken to mean the last", async () => {
	const page = await open();
	await openForm(page);
	credit = () => Promise.reject(new TypeError("Failed to fetch"));
	await create();
	await userEvent.fill(inForm("[name=amount] input"), "200");
	// An empty answer doesn't say whether the 10 or the 200 was booked, so neither may be reported
	// as added.
	credit = () => ({});
	await create();
	expect(notice()).toContain("only one of the two has been booked");
	expect(toast()).toBeUndefined();
	// The answer is still empty, but after this further press the 200 counts as added.
	await create();
	await expect.poll(toast).toContain("200 credit added.");
	await vi.waitUntil(() => !form());
});
