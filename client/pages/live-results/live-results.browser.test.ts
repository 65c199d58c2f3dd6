import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { place, useTexts } from "../../../kvw/source/lib/testing";
import { BetSlip } from "../../../kvw/source/models/betting";
import { Account } from "../../../kvw/source/models/tillora/account";
import http from "../../../kvw/source/services/http";
import live_results from "../../../sandbox/texts/en/live_results.json";
import { current } from "../../services/auth.service";
import logIn from "../../services/login.service";
import type { LiveResultsPage } from "./live-results.page";
import "./live-results.page";

vi.mock("../../services/login.service", () => ({ default: vi.fn() }));
vi.mock("../../services/auth.service", () => ({ current: vi.fn() }));
vi.mock("../../../kvw/source/organisms/live-results/live-results", () => ({}));

const anna = { id: 5, username: "anna" };
const token = {
	id: 5,
	role: "user",
	username: "anna",
	email: "anna@example.com",
	iat: 0,
	exp: 0,
};
const get = vi.spyOn(http, "get");

beforeAll(() => useTexts({ live_results }));
afterEach(() => {
	vi.clearAllMocks();
	vi.mocked(current).mockReturnValue(undefined);
});

/** Lets a bet slip ask for a user, as it does when a bet is to be placed. */
async function placeBet() {
	const page = await place<LiveResultsPage>(
		"<zxt-live-results-page></zxt-live-results-page>",
	);
	expect(get).not.toHaveBeenCalled();
	const slip = new BetSlip();
	const component = {
		preventSubmit: true,
		userData: {},
		user_balance: {},
		showConfirm: vi.fn(),
	};
	page.shadowRoot
		?.querySelector("kv-live-results")
		?.dispatchEvent(
			Object.assign(new Event("attempt:saveSlip"), { slip, component }),
		);
	return { page, slip, component };
}

test("a guest signs in, and the bet is placed without another press", async () => {
	vi.mocked(logIn).mockImplementation(async () => {
		vi.mocked(current).mockReturnValue(token);
		return token;
	});
	get.mockResolvedValue({ user: anna });
	vi.spyOn(Account, "load").mockResolvedValue({
		balance: 90,
		user: { id: 1005, currency: "INR" },
	} as never);
	const { page, slip, component } = await placeBet();
	await vi.waitFor(() =>
		expect(component.showConfirm).toHaveBeenCalledExactlyOnceWith(slip),
	);
	expect(logIn).toHaveBeenCalledWith({
		state: "login",
		hint: live_results.login_to_place_bet,
	});
	expect(component).toMatchObject({ preventSubmit: false, userData: anna });
	expect(page.user).toBe(JSON.stringify(anna));
	await vi.waitFor(() =>
		expect(component.user_balance).toEqual({
			...anna,
			balance: 90,
			user: { ...anna, currency: "INR" },
		}),
	);
});

test("who closes the dialog places no bet", async () => {
	vi.mocked(logIn).mockRejectedValue(new Error("closed"));
	const { component } = await placeBet();
	await vi.waitFor(() => expect(logIn).toHaveBeenCalled());
	expect(component.preventSubmit).toBe(true);
	expect(component.showConfirm).not.toHaveBeenCalled();
});
