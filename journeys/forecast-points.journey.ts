import { type Control, expect, test } from "./support/journey";

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

interface Match {
	id: number;
	seasonId: number;
	startTime: string;
	realTeamIds: number[];
}

/** The free cup that starts in twelve days, with Marcus's entry and the first match that it foretells. */
async function comingCup(control: Control) {
	const all = <T>(name: string) => control.records<T>(`game/${name}`);
	const cups = await all<{ id: number; buyIn: number; status: string }>(
		"tournaments",
	);
	const [me] = (
		await all<{ id: number; name: string; userId: number }>("users")
	).filter(({ name }) => name === "marcus");
	const entries = await all<{
		id: number;
		tournamentId: number;
		userId: number;
		name: string;
	}>("fantasyTeams");
	const predictions = await all<{
		id: number;
		fantasyTeamId: number;
		realMatchId?: number;
		score?: number[];
	}>("predictions");
	const matches = new Map(
		(await all<Match>("realMatches")).map((match) => [match.id, match]),
	);
	const start = ({ realMatchId = 0 }) =>
		Date.parse(matches.get(realMatchId)?.startTime ?? "");
	for (const entry of entries.filter(({ userId }) => userId === me?.id)) {
		const cup = cups.find(({ id }) => id === entry.tournamentId);
		const [first] = predictions
			.filter(({ fantasyTeamId, score }) => fantasyTeamId === entry.id && score)
			.sort((a, b) => start(a) - start(b));
		const match = matches.get(first?.realMatchId ?? 0);
		if (cup?.status !== "waiting" || !first || !match) continue;
		const other = entries.find(
			({ id, tournamentId }) => tournamentId === cup.id && id !== entry.id,
		);
		return { cup, entry, other, match, prediction: first };
	}
	throw new Error("Marcus is in no cup that is to come.");
}

test("points follow the match, and until it begins nobody sees what others foretell", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const { cup, entry, other, match, prediction } = await comingCup(control);
	await control.change(`game/predictions/${prediction.id}`, {
		score: [2, 1],
		realTeamId: match.realTeamIds[0],
	});
	await page.goto(`/predictions-dashboard/${cup.id}`);
	await expect(page).toHaveURL(
		new RegExp(`/predictions-dashboard/${cup.id}/${entry.id}$`),
	);
	const dashboard = page.locator("kv-predictions-dashboard");
	const edit = dashboard.getByRole("button", { name: "Change your forecast" });
	const card = dashboard.locator(`kv-dashboard-match`).first();
	await expect(edit).toBeVisible();
	await expect(card.locator(".score-box")).toHaveText(["2", "1", "H"]);

	await dashboard
		.locator("kv-participants")
		.getByRole("button", { name: other?.name })
		.click();
	await expect(dashboard.locator("kv-no-peeking")).toBeVisible();
	await expect(edit).toHaveCount(0);
	await expect(page).toHaveURL(new RegExp(`/${cup.id}/${other?.id}$`));
	await page.goBack();
	await expect(card).toBeVisible();

	const play = (status: string, score: number[]) =>
		control.event(
			"matches:live",
			{ realMatches: [{ id: match.id, status, score }] },
			{ room: `live-results#${match.seasonId}` },
		);
	await control.moveClock(12 * DAY + 30 * MINUTE);
	await play("live", [1, 0]);
	await expect(card.locator("kv-bubble")).toHaveText("+1");
	await expect(card.locator(".earned kv-icon")).toBeVisible();
	await expect(edit).toHaveCount(0);

	await play("ended", [2, 1]);
	await expect(card.locator("kv-bubble")).toHaveText("+3");
	await expect(card.locator(".info")).toContainText("FT");
	await expect(card.locator(".earned kv-icon")).toHaveCount(0);
	const earned = dashboard.locator(".earned div");
	await expect(earned.filter({ hasText: "Right goals" })).toContainText(
		"2 pts",
	);
	await expect(earned.filter({ hasText: "Right winners" })).toContainText(
		"1 pts",
	);
});
