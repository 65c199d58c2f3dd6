/*
 * Tests the reset-password page in a browser, with the two http methods it depends on replaced by
 * spies. A token that begins with "good" passes the link test and another is refused, so each test
 * picks its case by the token it opens. Links are tested asynchronously, which is why the tests
 * wait for the form before they type.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { frames, place, useTexts } from "../../../kvw/source/lib/testing";
import http from "../../../kvw/source/services/http";
import texts from "../../../sandbox/texts/en/reset-password.json";
import urlRouter from "../../services/url-router";
import type { ResetPasswordPage } from "./reset-password.page";
import "./reset-password.page";

const get = vi.spyOn(http, "get");
const patch = vi.spyOn(http, "patch");

beforeAll(() => useTexts({ "reset-password": texts }));
// Sets both answers anew before each test, since the last tests make them reject. Resetting patch
// also forgets its calls, on which saved() relies.
beforeEach(() => {
	get.mockImplementation(async (_path, query) => {
		const { resetToken } = query as { resetToken: string };
		// A plain object with a message key is enough for the page to take this as a refusal of
		// the link, not as a failed request.
		if (!resetToken.startsWith("good")) throw { message: "user.invalid_token" };
		return { valid: true };
	});
	patch.mockReset().mockResolvedValue({});
});

const open = (token: string) =>
	place<ResetPasswordPage>(
		`<zxt-reset-password-page token="${token}"></zxt-reset-password-page>`,
	);
const root = (page: ResetPasswordPage) => page.shadowRoot as ShadowRoot;
const shown = (page: ResetPasswordPage) => root(page).textContent;
/**
 * Fills the fields in their order on the page; with a single password the confirmation stays
 * untouched.
 */
const fill = async (page: ResetPasswordPage, ...passwords: string[]) => {
	const inputs = [...root(page).querySelectorAll("input")];
	for (const [index, password] of passwords.entries())
		await userEvent.fill(inputs[index] as HTMLInputElement, password);
	await frames();
};
/**
 * The bodies of the requests so far, taken from the second argument of each call.
 */
const saved = () => patch.mock.calls.map(([, body]) => body);

test("each link is tested, and the next one starts with a clean form", async () => {
	const page = await open("good-1");
	await vi.waitFor(() => expect(root(page).querySelector("form")).toBeTruthy());
	await fill(page, "Passw0rd");
	// Changes the attribute on the same element, so one page goes through three links and must
	// drop what was typed for the first.
	page.token = "bad";
	await vi.waitFor(() => expect(shown(page)).toContain("has been used"));
	page.token = "good-2";
	await vi.waitFor(() => expect(root(page).querySelector("form")).toBeTruthy());
	expect(page.password).toBe("");
	expect(root(page).querySelector("input")?.value).toBe("");
});

test("a password that breaks a rule is not sent", async () => {
	const page = await open("good");
	await vi.waitFor(() => expect(root(page).querySelector("form")).toBeTruthy());
	// The two have 8 characters each, which is long enough for the page to compare them while the
	// second is typed.
	await fill(page, "passw0rd", "passw0rD");
	expect(shown(page)).toContain(texts.password.no_match);
	await fill(page, "passw0rd", "passw0rd");
	// Leaving the second field checks just that the two agree, so the form may be sent. The rule
	// is then enforced by savePassword itself, before any request.
	await userEvent.tab();
	await frames();
	expect(page.canNotSubmit).toBe(false);
	await page.savePassword();
	await frames();
	expect(shown(page)).toContain(texts.password.insecure);
	expect(saved()).toEqual([]);
});

// Each row gives what happens between saving and the end of the pause, and how often the router is
// to be called.
test.each([
	["follows", (_page: ResetPasswordPage) => {}, 1],
	["leaves alone who has gone", (page: ResetPasswordPage) => page.remove(), 0],
])(
	"a new password is sent once, and the log-in %s",
	async (_way, act, count) => {
		const replace = vi.spyOn(urlRouter, "replace").mockReturnValue(undefined);
		// Spying again on a method that is already spied on gives the same spy, so calls from the
		// row before have to be cleared.
		replace.mockClear();
		const page = await open("good");
		await vi.waitFor(() =>
			expect(root(page).querySelector("form")).toBeTruthy(),
		);
		await fill(page, "Passw0rd", "Passw0rd");
		// Switched on after typing, just before savePassword sets its timer.
		vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
		// The second call starts while the first still waits for its answer, finds isSaving set
		// and returns, so one body is sent.
		await Promise.all([page.savePassword(), page.savePassword()]);
		expect(saved()).toEqual([{ password: "Passw0rd", resetToken: "good" }]);
		act(page);
		// Goes past the pause of 3000 ms. A removed page has a new handler by then, and the timer
		// leaves the address alone.
		vi.advanceTimersByTime(5000);
		vi.useRealTimers();
		expect(replace).toHaveBeenCalledTimes(count);
		if (!count) expect(page.password).toBe("");
	},
);

test.each([
	["by its own first copy", true, texts.success_changed],
	["before it was sent", false, texts.user.invalid_token],
])("a link that was used %s", async (_when, isGood, told) => {
	const page = await open("good");
	await vi.waitFor(() => expect(root(page).querySelector("form")).toBeTruthy());
	await fill(page, "Passw0rd", "Passw0rd");
	// From here on the link is refused, though it was good when the page opened.
	if (!isGood) get.mockRejectedValue({ message: "user.invalid_token" });
	patch.mockRejectedValue({ message: "user.invalid_token" });
	await page.savePassword();
	await frames();
	expect(shown(page)).toContain(told);
	// A link that is still good leads to one request, and its refusal is told as a success; one
	// that is refused beforehand leads to none.
	expect(saved()).toHaveLength(isGood ? 1 : 0);
});
