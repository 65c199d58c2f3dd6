import { afterEach, beforeAll, expect, test, vi } from "vitest";
import { place, useTexts } from "../../../kvw/source/lib/testing";
import { BetSlip } from "../../../kvw/source/models/betting";
import live_results from "../../../sandbox/texts/en/live_results.json";
import { current } from "../../services/auth.service";
import logIn from "../../services/login.service";
import type { LiveResultsPage } from "./live-results.page";
import "./live-results.page";

vi.mock("../../services/login.service", () => ({ default: vi.fn() }));
vi.mock("../../services/auth.service", () => ({ current: vi.fn() }));
vi.mock("../../../kvw/source/organisms/live-results/live-results", () => ({}));

const token = {
	id: 5,
	role: "user",
	username: "anna",
	email: "anna@example.com",
	iat: 0,
	exp: 0,
};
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
	const slip = new BetSlip();
	const component = { showConfirm: vi.fn() };
	page.shadowRoot
		?.querySelector("kv-live-results")
		?.dispatchEvent(
			Object.assign(new Event("attempt:saveSlip"), { slip, component }),
		);
	return { slip, component };
}

test("a guest signs in, and the bet is placed without another press", async () => {
	vi.mocked(logIn).mockImplementation(async () => {
		vi.mocked(current).mockReturnValue(token);
		return token;
	});
	const { slip, component } = await placeBet();
	await vi.waitFor(() =>
		expect(component.showConfirm).toHaveBeenCalledExactlyOnceWith(slip),
	);
	expect(logIn).toHaveBeenCalledWith({
		state: "login",
		hint: live_results.login_to_place_bet,
	});
});

test("who closes the dialog places no bet", async () => {
	vi.mocked(logIn).mockRejectedValue(new Error("closed"));
	const { component } = await placeBet();
	await vi.waitFor(() => expect(logIn).toHaveBeenCalled());
	expect(component.showConfirm).not.toHaveBeenCalled();
});
