/*
 * Checks that a guest's slip goes on to its confirmation after signing in, and goes nowhere if the
 * dialog is closed. The organism is replaced by nothing, and the test sends its event by hand.
 */
import { beforeAll, expect, test, vi } from "vitest";
import { frames, place, useTexts } from "../../../kvw/source/lib/testing";
import { BetSlip } from "../../../kvw/source/models/betting";
import live_results from "../../../sandbox/texts/en/live_results.json";
import { ensureUser } from "../../services/login.service";
import type { LiveResultsPage } from "./live-results.page";
import "./live-results.page";

// Vitest lifts these mocks above the imports, so the page already gets them.
vi.mock("../../services/login.service", () => ({ ensureUser: vi.fn() }));
vi.mock("../../../kvw/source/organisms/live-results/live-results", () => ({}));

beforeAll(() => useTexts({ live_results }));

test.each([
	["who has signed in needn't press again", true],
	["who closes the dialog places no bet", false],
])("%s", async (_, isUser) => {
	vi.mocked(ensureUser).mockResolvedValue(isUser);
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
	// `ensureUser` answers with a promise, so the handler goes on only after a wait.
	await frames();
	expect(ensureUser).toHaveBeenLastCalledWith(live_results.login_to_place_bet);
	expect(component.showConfirm.mock.calls).toEqual(isUser ? [[slip]] : []);
});
