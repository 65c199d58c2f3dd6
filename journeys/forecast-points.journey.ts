/*
 * Follows one foretold match from before its beginning to its end and checks the points on the
 * dashboard. foretell first fixes Marcus's forecast at 2-1 in the records, then the test moves the
 * clock and sends live scores as events. The page must be opened after foretell, and the scores
 * must come after the clock has passed the beginning.
 */
import { type Control, expect, test } from "./support/journey";

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;

/** The free cup that begins in twelve days, with Marcus's entry. */
const CUP = 922;
/**
 * The entry has the same number as its cup, though they are different records; the dashboard's
 * address holds both.
 */
const OWN = 922;

interface Foretold {
	id: number;
	fantasyTeamId: number;
	realMatchId?: number;
	score?: number[];
}

/** Lets Marcus foretell 2-1 for the first match, and gives that. */
async function foretell(control: Control) {
	const all = await control.records<Foretold>("game/predictions");
	// Skips predictions without a score, since only those with one belong to a single match that
	// can be played.
	const first = all.find(
		({ fantasyTeamId, score }) => fantasyTeamId === OWN && score,
	);
	const matches = await control.records<{
		id: number;
		seasonId: number;
		realTeamIds: number[];
	}>("game/realMatches");
	const match = matches.find(({ id }) => id === first?.realMatchId);
	if (!first || !match) throw new Error("Marcus foretells nothing.");
	// The first team is named as the winner to agree with 2-1, which the card shows as "H".
	const [realTeamId] = match.realTeamIds;
	const score = [2, 1];
	await control.change(`game/predictions/${first.id}`, { score, realTeamId });
	return match;
}

test("points follow the match, and until it begins nobody sees what others foretell", async ({
	page,
	control,
	signIn,
}) => {
	await signIn("marcus@example.com");
	const match = await foretell(control);
	await page.goto(`/predictions-dashboard/${CUP}`);
	await expect(page).toHaveURL(`/predictions-dashboard/${CUP}/${OWN}`);
	const dashboard = page.locator("kv-predictions-dashboard");
	const edit = dashboard.getByRole("button", { name: "Change your forecast" });
	const card = dashboard.locator("kv-dashboard-match").first();
	await expect(edit).toBeVisible();
	await expect(card.locator(".score-box")).toHaveText(["2", "1", "H"]);

	const rivals = dashboard.locator("kv-participants .row:not(.head, .active)");
	await rivals.first().click();
	await expect(dashboard.locator("kv-no-peeking")).toBeVisible();
	await expect(edit).toHaveCount(0);
	await expect(page).not.toHaveURL(new RegExp(`/${OWN}$`));

	// Speaks to the room of the match's season, and names the match by its id so that the right
	// card changes.
	const play = (status: string, score: number[]) =>
		control.event(
			"matches:live",
			{ realMatches: [{ id: match.id, status, score }] },
			{ room: `live-results#${match.seasonId}` },
		);
	// Half an hour past the beginning, the rival's forecast that was hidden above may be seen.
	await control.moveClock(12 * DAY + 30 * MINUTE);
	await expect(card).toBeVisible();
	await page.goBack();
	await expect(card.locator(".score-box")).toHaveText(["2", "1", "H"]);
	await play("live", [1, 0]);
	// At 1-0 the winner is right but the goals aren't, which gives 1 point.
	await expect(card.locator("kv-bubble")).toHaveText("+1");
	await expect(card.locator(".earned kv-icon")).toBeVisible();
	await expect(edit).toHaveCount(0);

	await play("ended", [2, 1]);
	// At 2-1 both are right: 2 points for the goals and 1 for the winner make 3.
	await expect(card.locator("kv-bubble")).toHaveText("+3");
	await expect(card.locator(".info")).toContainText("FT");
	// The icon stands beside points that may still change, and goes when the match has ended.
	await expect(card.locator(".earned kv-icon")).toHaveCount(0);
	const earned = dashboard.locator(".earned div");
	await expect(earned.filter({ hasText: "Right goals" })).toContainText(
		"2 pts",
	);
	await expect(earned.filter({ hasText: "Right winners" })).toContainText(
		"1 pts",
	);
});
