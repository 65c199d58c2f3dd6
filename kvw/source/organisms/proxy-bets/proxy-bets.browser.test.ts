/*
 * Places the element over a stubbed server and checks which of a partner's books reach the page,
 * which id a picked price reports, and that attaching the element again adds no second set of
 * records. One reply serves both visits.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test } from "vitest";
import { page } from "vitest/browser";
import books from "../../../../sandbox/texts/en/books.json";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { match as makeMatch } from "../../lib/testing/match";
import { Odds } from "../../models/betting";
import type { ProxyBets } from "./proxy-bets";
import "./proxy-bets";

beforeAll(() => useTexts({ books }));

/**
 * An empty team name makes a draw; the odds rise by one from 2.
 */
const offer = (uid: string, ...teams: string[]) => ({
	uid,
	game: "match",
	event: "goals",
	proxyOdds: teams.map((teamName, index) => ({
		uid: `${uid}-${index}`,
		teamName,
		draw: teamName === "",
		odds: 2 + index,
	})),
});

test("a partner's prices on the match can be picked, and are there once after a second visit", async () => {
	const match = makeMatch("football", { teams: ["Wexham", "Fjord"] });
	// Only "a" gets through: "b" begins with a name in another case, "c" with a team that isn't
	// playing, and "d" has no price at all.
	server.reply = () => ({
		proxyBooks: [
			offer("a", "Wexham", "", "Fjord"),
			offer("b", "wexham", "Fjord"),
			offer("c", "Torre", "Wexham"),
			offer("d"),
		],
	});
	const element = await place<ProxyBets>(
		`<kv-proxy-bets match="${match.id}"></kv-proxy-bets>`,
	);
	const prices = page.getByRole("button", { name: /\d\.\d/ });
	await expect.poll(() => prices.elements()).toHaveLength(3);
	await expect.element(prices.nth(1)).toHaveTextContent("Draw");
	await expect
		.element(page.getByRole("heading"))
		.toHaveTextContent(books.match_to_win);

	const picked: unknown[] = [];
	element.addEventListener("slipChanged", (event) =>
		picked.push(Reflect.get(event, "slip")?.bets[0]?.oddsId),
	);
	await prices.first().click();
	expect(picked.at(-1)).toBe("hollix|a-0");

	const parent = element.parentElement;
	element.remove();
	parent?.append(element);
	await frames(6);
	expect(prices.elements()).toHaveLength(3);
	// The ids are built from the partner's uids, so the second load finds these three instead of
	// making six.
	expect(Odds.all).toHaveLength(3);
	expect(Odds.all[0]).toMatchObject({ realMatch: match, row: 0 });
});
