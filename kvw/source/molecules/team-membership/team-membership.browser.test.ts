/*
 * Places real rows in a page and checks their figures, their prices and above all which presses
 * count. The tests get their rows from `placeRow`, which creates the linked models first and then
 * the element that refers to them by id. Presses are imitated with hand-made events, as the
 * outcome depends on their position, their time and the player who stood there when they began.
 * The replies of `server` are set just before the click that needs them.
 */
import "../../lib/model/testing";
import { beforeAll, expect, test, vi } from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import player_table from "../../../../sandbox/texts/en/player_table.json";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import {
	Gameweek,
	GameweekPrice,
	MatchInCollection,
	RealMatch,
	RealPlayer,
	RealTeam,
	RealTeamMembership,
} from "../../models";
import { figuresOf } from "./figures";
import type { TeamMembership } from "./team-membership";
import "./team-membership";

beforeAll(() => useTexts({ player_table }));

/**
 * Counts on through all tests, so that rows don't share teams, matches or players. The first row
 * takes 400000 and 400001 for its teams and 400002 for the rest.
 */
let ids = 400_000;

/** A row of Luca Ré of Steel City, who play Fjord HK in round 12 and is worth 8M. */
async function placeRow(sport: SportName, looks = `round="12"`, fields = {}) {
	const contest = tournament({}, { sport, leagues: [`${sport} cup`] });
	const { matchCollection, seasons } = contest;
	const seasonId = seasons?.[0]?.id;
	const [home, away] = ["Fjord HK", "Steel City"].map((name) =>
		RealTeam.create({ id: ids++, name }),
	);
	const id = ids++;
	// One number serves as the id of match, price, player and membership, which are different
	// models. The attribute `player` of the row means the membership.
	const shared = { id, realPlayerId: id, realTeamId: away?.id, seasonId };
	RealMatch.create({
		id,
		seasonId,
		gameweek: 12,
		realTeamIds: [home?.id, away?.id],
	});
	// Ties the match to the tournament's own collection, as the row asks for the player's match
	// within a tournament.
	MatchInCollection.create({
		id,
		matchCollectionId: matchCollection?.id,
		realMatchId: id,
	});
	RealPlayer.create({ id, firstName: "Luca", lastName: "Ré" });
	GameweekPrice.create({ ...shared, gameweek: 12, price: 8, active: true });
	const player = RealTeamMembership.create({
		...shared,
		position: "elite",
		form: 5,
		selectedBy: 0.1234,
		totalPoints: 30,
		...fields,
	});
	const row = await place<TeamMembership>(
		`<kv-team-membership player="${id}" tournament="${contest.id}" ${looks}></kv-team-membership>`,
	);
	// What the row draws is in its shadow root, where a query from the document would not reach.
	const find = (selector: string) =>
		row.shadowRoot?.querySelector<HTMLElement>(selector);
	const text = (selector: string) => find(selector)?.textContent;
	return { contest, find, player, row, text };
}

// An `undefined` in the second column takes the default of `placeRow`, which is round 12, while an
// empty string really leaves the round out. That is why the second case shows only his own team:
// without a round the row looks for no match.
test.each<[SportName, string | undefined, string, string]>([
	["football", `round="12"`, "form totalPoints price", "Fjord HK – Steel City"],
	["football", "", "form totalPoints price", "Steel City"],
	["curling", undefined, "form totalPoints price", "Steel City"],
	["golf", undefined, "selectedBy totalPoints price", "Steel City"],
	["cycling_vm", undefined, "selectedBy price", "Steel City"],
	["horses", undefined, "selectedBy totalPoints price", "Elite horse"],
])(
	"tells in %s with %s what counts there",
	async (sport, looks, figures, line) => {
		const { find, row, text } = await placeRow(sport, looks);
		expect(figuresOf(sport).join(" ")).toBe(figures);
		expect(row.shadowRoot?.querySelectorAll(".figure")).toHaveLength(
			figures.split(" ").length,
		);
		// Only the end is compared, because the status and, in a duel, the hidden "Steel City: "
		// come before it.
		expect(text(".fixture")).toMatch(new RegExp(`${line}$`));
		expect(Boolean(find(".status"))).toBe(sport !== "horses");
		// The share 0.1234 is shown as a percentage. Sports without that column find no element
		// and pass by the fallback.
		expect(text(".selectedBy") ?? "12.34").toBe("12.34");
	},
);

test("a press picks him, one on the shirt shows him, and the star is his own", async () => {
	const { find, player, row } = await placeRow("football");
	const heard: string[] = [];
	for (const name of [
		"toggle:real-team-membership",
		"show:real-player",
		"favourite:not-logged-in",
	] as const)
		row.addEventListener(name, () => heard.push(name));
	// No pointer came down before this click, so the row takes the player who stands there now.
	find(".name")?.click();
	find(".info-modal span")?.click();
	// `splice(0)` empties the list as well, so that the last check of this test hears only what
	// the star fires.
	expect(heard.splice(0)).toEqual([
		"toggle:real-team-membership",
		"show:real-player",
	]);

	server.reply = () => ({
		favouritePlayer: { id: 5, realPlayerId: player.realPlayerId },
	});
	const star = find(".player-favourite");
	star?.click();
	await vi.waitFor(() => expect(star?.ariaPressed).toBe("true"));
	// The refusal makes the model's call fail, which the row turns into its event. The star must
	// stay as it was.
	server.reply = () => new Response("", { status: 401 });
	star?.click();
	await vi.waitFor(() => expect(heard).toEqual(["favourite:not-logged-in"]));
	expect(star?.ariaPressed).toBe("true");
});

test("whoever drags the row and lets it go there has not pressed it", async () => {
	const { row } = await placeRow("football");
	const picked = vi.fn();
	row.addEventListener("toggle:real-team-membership", picked);
	// The click needs a `detail` of 1, since the row doesn't check clicks without one for
	// dragging. A way of 40 px ends at 90 and counts as dragged, one of 2 px ends at 52 and is
	// still a press.
	const press = (way: number) => {
		row.dispatchEvent(new MouseEvent("mousedown", { clientX: 50 }));
		row.dispatchEvent(
			new MouseEvent("click", { clientX: 50 + way, detail: 1 }),
		);
	};
	press(40);
	expect(picked).not.toHaveBeenCalled();
	press(2);
	expect(picked).toHaveBeenCalledOnce();
});

test("a press is meant for who stood there when it began, whoever takes the row over before it ends", async () => {
	const { player, row } = await placeRow("football");
	const { player: next } = await placeRow("football");
	const picked: unknown[] = [];
	row.addEventListener("toggle:real-team-membership", (event) =>
		picked.push(event.realTeamMembership),
	);
	// The row changes hands between pointerdown and click. The first press began on `player` and
	// picks him, the second began when `next` was already there.
	const press = (clientX: number) => {
		row.dispatchEvent(new PointerEvent("pointerdown"));
		row.player = next;
		row.dispatchEvent(new MouseEvent("click", { clientX, detail: 1 }));
	};
	// The two presses are 40 px apart, so that the second is not taken for the end of a double
	// click.
	press(10);
	press(50);
	expect(picked).toEqual([player, next]);
});

test.each([100, 200, 300, 400])(
	"a second click after %i ms is meant for nobody, whoever is there by then",
	async (pause) => {
		const [{ row }, { row: next }] = [
			await placeRow("football"),
			await placeRow("football"),
		];
		// Listens on the body, because the two clicks go to different rows.
		const picked = vi.fn();
		document.body.addEventListener("toggle:real-team-membership", picked);
		// The time of an event can't be given to its constructor, so an own property hides the
		// real one. The position is the pause itself: the cases click at 100 and 150, then at 200
		// and 250 and so on, never where an earlier case did.
		const click = (target: Element, clientX: number, timeStamp = pause) => {
			const init = { bubbles: true, clientX, detail: 1 };
			const event = new MouseEvent("click", init);
			Object.defineProperty(event, "timeStamp", { value: timeStamp });
			target.dispatchEvent(event);
		};
		click(row, pause, 0);
		click(next, pause);
		// Had the second click counted, `next` would have been picked too.
		expect(picked).toHaveBeenCalledTimes(1);
		// Somewhere else a click is a first one again.
		click(next, pause + 50);
		expect(picked).toHaveBeenCalledTimes(2);
		document.body.removeEventListener("toggle:real-team-membership", picked);
	},
);

// He is worth 8 now. Bought at 7 he is marked as taxed and costs 7.5M, while bought at 8 or 9 he
// has not become dearer and costs the full 8.0M. The first two cases are a round without prices
// and one that has none for him.
test.each([
	[undefined, "8.0M", false],
	[{}, "8.0M", false],
	[7, "7.5M", true],
	[8, "8.0M", false],
	[9, "8.0M", false],
])("bought at %o he costs %s", async (bought, price, isTaxed) => {
	const { contest, find, player, row, text } = await placeRow("football");
	row.gameweek = Gameweek.create({
		gameweek: 12,
		tournamentId: contest.id,
		initialPrices:
			typeof bought === "number" ? { [player.realPlayerId]: bought } : bought,
	});
	// The round is set after the row was first drawn, so the new price needs another drawing.
	await frames();
	expect(text(".price")).toBe(price);
	expect(find(".price")?.classList.contains("taxed")).toBe(isTaxed);
});
