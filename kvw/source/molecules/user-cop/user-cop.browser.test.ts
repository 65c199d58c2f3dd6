/*
 * Places the element against a scripted server and reads the text of its `dd` cells. The first
 * answer covers the ways of writing a figure, null values included; the second, after a change of
 * id, ends in an alert.
 */
import "../../lib/model/testing";
import { expect, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/user-cop.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { UserCop } from "./user-cop";
import "./user-cop";

const figures = ({ shadowRoot }: UserCop) =>
	[...(shadowRoot?.querySelectorAll("dd") ?? [])].map(
		({ textContent }) => textContent,
	);

test("writes shares, counts, dates and amounts, and nothing of the user before", async () => {
	await useTexts({ "user-cop": texts });
	vi.spyOn(console, "warn").mockReturnValue();
	let answer: object = {
		fantasy: { fantasyBuyIn: null, fantasyProfitPercentage: 0.25 },
		moxley: {
			moxleyLastBet: null,
			moxleyBetsCount: null,
			moxleyPendingBetsCount: 7,
			moxleyStake: "12.5",
			moxleyPercentageProfit: 1.5,
		},
	};
	// The closure reads `answer` at each request, so assigning it later changes the next reply.
	server.reply = () => answer;
	const cop = await place<UserCop>('<kv-user-cop id="1003"></kv-user-cop>');
	await vi.waitUntil(() => figures(cop).length);
	// Shares are what remains of 1: 0.25 gives 75.00%, and 1.5 gives -50.00%.
	expect(figures(cop)).toEqual([
		"0.00 €",
		"75.00%",
		"",
		"0",
		"7",
		"12.50 €",
		"-50.00%",
	]);
	await expectAccessible(cop);

	answer = { fantasy: { fantasyProfitPercentage: null } };
	cop.id = "1005";
	await frames(2);
	// The old figures must go on the change of id, not only when the next answer arrives.
	expect(figures(cop)).toEqual([]);
	await vi.waitUntil(() => cop.shadowRoot?.querySelector("[role=alert]"));
	expect(figures(cop)).toEqual([]);
});
