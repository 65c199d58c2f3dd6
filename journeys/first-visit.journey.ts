import { type Control, expect, test } from "./support/journey";

/** What tells that the page has all that it asks for. */
const pages = {
	"/front": "kv-lumora-landing dd:text('₹')",
	"/tournaments": "kv-tournament-list kv-row",
	"/tournaments/cricket/admin_created/all/open": "kv-tournament-list kv-row",
	"/live-results": "kv-results .score",
	"/enter/1001": "kv-field .place",
};

const pagesOfUsers = {
	"/": "kv-tournament-list kv-row",
	"/live-results": "kv-results .score",
	"/enter/1001": "kv-field .place",
	"/dashboard": "kv-field kv-player",
};

/** A round of one of Anna's entries that are being played. Which there are depends on the time of day. */
async function dashboard({ records }: Control): Promise<string> {
	const running = (await records("game/tournaments"))
		.filter(({ status }) => status === "in_progress")
		.map(({ id }) => id);
	const entry = (await records("game/fantasyTeams")).find(
		({ tournamentId, userId }) =>
			userId === 5 && running.includes(tournamentId),
	);
	const round = (await records("game/gameweeks")).find(
		({ fantasyTeamId }) => fantasyTeamId === entry?.id,
	);
	return `/dashboard/${entry?.tournamentId}/${entry?.id}/${round?.gameweek}`;
}

const visits = [
	...Object.entries(pages).map((page) => ["a guest", ...page] as const),
	...Object.entries(pagesOfUsers).map((page) => ["Anna", ...page] as const),
];

for (const [visitor, address, sign] of visits)
	test(`${address} finds what the host page has asked for, for ${visitor}`, async ({
		page,
		control,
		signIn,
	}) => {
		// Such a token is renewed before the page is shown.
		if (visitor === "Anna") await signIn("anna@example.com", { age: 60 });
		await page.goto(
			address === "/dashboard" ? await dashboard(control) : address,
		);
		await page.locator(sign).first().waitFor();
		// Nothing is left over, and nothing was asked for again.
		expect(await page.evaluate(() => globalThis.headStart?.size)).toBe(0);
		const requests = await control.requests("GET", "/game/*");
		const asked = requests.map(({ path, query }) => `${path}?${query}`).sort();
		expect(asked.join()).toContain("/game/translations/en");
		// The number of unread messages is asked for again when the session has been renewed.
		const once = asked.filter((one) => !one.includes("notifications/count"));
		expect(once).toEqual([...new Set(once)]);
	});
