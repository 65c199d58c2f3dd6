/*
 * Opens the confirmation page with different links and replaces `patch`, which confirms, and
 * `get`, which asks about the address. Most tests set the answers, open a link and wait for the
 * heading, because the page renders before the request is settled. They cover refusals, links that
 * replace one another, and visitors who are already signed in.
 */
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { frames, place, useTexts } from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import http from "../../../kvw/source/services/http";
import texts from "../../../sandbox/texts/en/confirm_email.json";
import failure from "../../../sandbox/texts/en/failure.json";
import type { ConfirmEmailVerify } from "./confirm-email-verify.page";
import "./confirm-email-verify.page";

const patch = vi.spyOn(http, "patch");
const get = vi.spyOn(http, "get");

beforeAll(async () => {
	config.isDepositCashoutDisabled = () => true;
	await useTexts({ confirm_email: texts, failure });
});
beforeEach(() => {
	patch.mockReset();
	get.mockReset();
});

const open = (token: string, email = "a+b@example.org") =>
	place<ConfirmEmailVerify>(
		`<zxt-confirm-email-verify email="${email}" token="${token}"></zxt-confirm-email-verify>`,
	);
const heading = (page: ConfirmEmailVerify) =>
	page.shadowRoot?.querySelector("h1")?.textContent;

test.each([
	["already_confirmed", texts.already_confirmed.title],
	["not_found", "There is no account for a+b@example.org"],
	["server.failed", failure.unknown],
	[undefined, failure.unknown],
])("a confirmation refused with %s says so", async (error, title) => {
	// The refusal comes as an object with an `error` key; without one the general failure text is
	// due.
	patch.mockRejectedValue({ error });
	get.mockResolvedValue({ user: { email: "a+b@example.org" } });
	const page = await open("1");
	await expect.poll(() => heading(page)).toBe(title);
	// The plus sign has to be encoded in the path, while the @ stays.
	expect(patch).toHaveBeenCalledWith("/confirmations/a%2Bb@example.org", {
		confirmationToken: "1",
	});
});

// The link carries a sentence instead of an address, so the title that repeats no address is
// expected.
test("of a link only an e-mail address is shown", async () => {
	patch.mockRejectedValue({ error: "not_found" });
	const page = await open("1", "Call 0800 123 now");
	await expect.poll(() => heading(page)).toBe(texts.not_found.title);
});

test("each link is sent once, and the late answer to an earlier one changes nothing", async () => {
	const answers: ((answer: object) => void)[] = [];
	patch.mockImplementation(
		() => new Promise((resolve) => answers.push(resolve)),
	);
	const page = await open("1");
	// Both attributes change together, yet this is one new link and may cost only one more
	// request.
	page.token = "2";
	page.email = "b@example.org";
	await frames(3);
	expect(patch).toHaveBeenCalledTimes(2);
	// The first answer belongs to a link that has been replaced, so the heading must stay absent.
	// The second carries no token either, but its link is current and is reported as no longer
	// working.
	answers[0]?.({});
	await frames(3);
	expect(heading(page)).toBe(undefined);
	answers[1]?.({});
	await expect.poll(() => heading(page)).toContain("doesn't work any more");
});

function signIn(email: string) {
	// Only the middle of the three parts is filled, with the user as base64 JSON.
	config.token = `.${btoa(JSON.stringify({ id: 5, email }))}.`;
	onTestFinished(() => {
		config.token = undefined;
	});
}

test("a link doesn't move somebody who is signed in to another account", async () => {
	signIn("c@example.org");
	// Kept from before the page opens, to prove that the token in the answer isn't adopted.
	const { token } = config;
	patch.mockResolvedValue({ token: "another's" });
	get.mockResolvedValue({ user: { email: "a+b@example.org" } });
	const page = await open("1");
	await expect.poll(() => heading(page)).toBe(texts.already_confirmed.title);
	expect(config.token).toBe(token);
});

test("a link that writes the user's address in capitals is confirmed all the same", async () => {
	signIn("A+B@Example.org");
	const page = await open("1");
	await expect.poll(() => heading(page)).toBe(texts.confirmed.title);
	// The signed-in user already has this address, so the page answers without a request.
	expect(patch).not.toHaveBeenCalled();
});
