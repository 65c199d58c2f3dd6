/*
 * Presses the retry buttons of the list through each kind of answer, against a fake server, and
 * checks the toast, the rows that remain and the requests sent. The steps build on one another:
 * refused, unreachable and gone leave both rows in place, then two successes empty the list. Each
 * step sets the reply before it presses.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/failed_callbacks.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import "../../models";
import type { FailedCallbacks } from "./failed-callbacks";
import "./failed-callbacks";

/**
 * The records refer to each other by id: connection 1 to tournament 5 and client 2, and slip 8 to
 * user 3, who belongs to client 2 as well. The failure has tags in it, to show that it is drawn as
 * text.
 */
const answer = {
	tournamentConnections: [
		{ id: 1, whiteLabelId: 2, tournamentId: 5, failure: "<b>502</b>" },
	],
	betSlips: [{ id: 8, userId: 3, failure: "timeout", status: "lost" }],
	tournaments: [{ id: 5, name: "Cup", status: "closed", entrantsCount: 4 }],
	users: [{ id: 3, name: "ella", whiteLabelId: 2 }],
	whiteLabels: [{ id: 2, name: "brisvel" }],
};

let retry: () => object | Promise<object>;

beforeEach(async () => {
	await page.viewport(1200, 800);
	await useTexts({ failed_callbacks: texts, failure });
	server.requests = [];
	// Each load gets a copy of its own, so nothing done to one answer shows up in the next.
	server.reply = ({ method }) =>
		method === "POST" ? retry() : structuredClone(answer);
});

const textsOf = ({ shadowRoot }: FailedCallbacks, selector: string) =>
	[...(shadowRoot?.querySelectorAll(selector) ?? [])].map(
		({ textContent }) => textContent,
	);

test("has operators told again, one thing at a time", async () => {
	const list = await place<FailedCallbacks>(
		"<kv-failed-callbacks></kv-failed-callbacks>",
	);
	await vi.waitUntil(() => textsOf(list, "kv-row").length === 2);
	expect(textsOf(list, ".client, .message, .user")).toEqual(
		expect.arrayContaining(["brisvel", "<b>502</b>", "ella", "timeout"]),
	);
	await expectAccessible(list);
	// Clicks all the buttons at once. The first click starts its request, and the second is
	// ignored while that one is under way, so each press sends a single request.
	const press = async () => {
		for (const button of list.shadowRoot?.querySelectorAll<HTMLElement>(
			"kv-row kv-button",
		) ?? [])
			button.click();
		await frames(5);
	};
	const toast = () =>
		[...document.querySelectorAll("kv-notification")].at(-1)?.textContent;

	retry = () => Response.json({ error: "no_answer" }, { status: 422 });
	await press();
	expect(toast()).toBe(texts.no_answer);
	retry = () => {
		throw new TypeError("Failed to fetch");
	};
	await press();
	expect(toast()).toBe(failure.unanswered);
	expect(textsOf(list, "kv-row")).toHaveLength(2);

	const lists = () =>
		server.requests.filter(({ method }) => method === "GET").length;
	const before = lists();
	retry = () =>
		Response.json(
			{ error: "tournament_connection.not_found" },
			{ status: 404 },
		);
	await press();
	expect(toast()).toBe(texts.tournament_connection.not_found);
	// An item that is gone makes the list load once more. The fake server still names it, so the
	// row is there for the next press.
	expect(lists()).toBe(before + 1);

	retry = () => ({});
	await press();
	expect(toast()).toBe(texts.success);
	expect(textsOf(list, "h2")).toEqual(["Bet slips"]);
	await press();
	expect(textsOf(list, "h2")).toEqual([texts.nothing]);
	// Five presses make five requests: the connection's three failures and its success, then the
	// slip, whose turn comes only when the connection has left the list.
	const sent = server.requests.filter(({ method }) => method === "POST");
	expect(sent.map(({ url }) => url.replace("http://game.test/", ""))).toEqual([
		...Array(4).fill("tournament_connections/1/retry"),
		"bet_slips/8/retry",
	]);
});
