/*
 * Puts the dashboard element on a real page and checks what it shows, asks for and announces,
 * against a fake server. The tests make entries with `play`, which also tells the server of them,
 * place the element with `show`, and then act as a host or a user would. The server's answers
 * depend on shared variables: `refusal` replaces an entry's answer, `isHeld` makes it wait in
 * `answers`, and `listed` is the user's own list. These are reset before each test, whereas
 * `entries` keeps growing. Since loads and renders take their time, most outcomes are polled for.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import texts from "../../../../sandbox/texts/en/dashboard.json";
import { server } from "../../lib/model/testing";
import "../../../../client/navigation";
import { frames, place } from "../../lib/testing";
import { entry } from "../../lib/testing/entry";
import { FantasyTeam } from "../../models/fantasy-team";
import type { Gameweek } from "../../models/gameweek";
import { config } from "../../services/config";
import { invalidate } from "../../services/load-team";
import { translate } from "../../services/texts/translation";
import type { Dashboard } from "./dashboard";
import "./dashboard";

/** Entries that the server knows, by id, each in its second round. */
const entries = new Map<string, Gameweek>();
/** The user's own, as he would have them listed. */
let listed: Gameweek[] = [];
/** Whether the answers for entries wait until the test gives them. */
let isHeld = false;
/**
 * One resolver per waiting request, oldest first; `answers.shift()?.()` lets exactly one answer
 * go.
 */
let answers: (() => void)[] = [];
/**
 * Given in place of an entry's answer for as long as it is set, so a test may have to clear it
 * before a retry can succeed.
 */
let refusal: Response | undefined;

beforeAll(async () => {
	// Shaped like a JWT of which only the middle part is filled. Its id, 9, is also that of the
	// user whom the server returns below.
	config.token = `.${btoa(JSON.stringify({ id: 9 }))}.`;
	server.reply = async ({ url }) => {
		if (url.includes("/translations/")) return { dashboard: texts };
		const { pathname, searchParams } = new URL(url, location.href);
		// "/fantasy_teams/12" splits into "", "fantasy_teams" and "12". Without a third part `id`
		// is "", which stands for the list.
		const [, resource, id = ""] = pathname.split("/");
		if (resource === "tournaments") return { tournament: { id } };
		if (resource === "users") return { user: { id: 9, uid: 9 } };
		if (resource === "real_match_events") return { realMatchEvents: [] };
		if (resource !== "fantasy_teams" || id === "@me") return {};
		if (!id)
			return {
				fantasyTeams: listed.map(({ fantasyTeamId }) => ({
					id: fantasyTeamId,
				})),
			};
		// The wait comes before `refusal` is read, so what counts is its value when the answer is
		// released, not when the request came in.
		if (isHeld) await new Promise<void>((resolve) => answers.push(resolve));
		// A response's body can be read only once, and one refusal may have to serve several
		// requests.
		if (refusal) return refusal.clone();
		// Serves requests whose id is no known entry: the first entry added for that tournament is
		// taken instead.
		const tournamentId = Number(searchParams.get("tournament_id"));
		const gameweek =
			entries.get(id) ??
			[...entries.values()].find((one) => one.tournamentId === tournamentId);
		if (!gameweek) return Response.json({}, { status: 404 });
		// An absent round gives `Number(null)`, which is 0, and so falls back to the entry's own
		// round.
		const round = Number(searchParams.get("round")) || gameweek.gameweek;
		// The entry's own round is answered by its id alone, which leads back to the object that
		// `play` made; tests compare it by identity. Any other round needs an id of its own: round
		// 3 of gameweek 7 becomes 703.
		return {
			fantasyTeam: { id: gameweek.fantasyTeamId },
			tournament: { id: gameweek.tournamentId },
			gameweek:
				round === gameweek.gameweek
					? { id: gameweek.id }
					: { ...gameweek, id: gameweek.id * 100 + round, gameweek: round },
		};
	};
	await translate("dashboard");
});

beforeEach(() => {
	listed = [];
	isHeld = false;
	answers = [];
	refusal = undefined;
	// Without emptying both caches an entry loaded earlier could show without a request, and the
	// tests that count requests would fail.
	FantasyTeam.clearHTTPCache();
	invalidate();
	server.requests = [];
});

/**
 * The key is a string because the server looks it up by a piece of the path.
 */
function play(fields: Record<string, unknown> = {}): Gameweek {
	const gameweek = entry(fields);
	entries.set(`${gameweek.fantasyTeamId}`, gameweek);
	return gameweek;
}

/** The entries that were asked for, with their rounds. */
const asked = () =>
	server.requests
		.splice(0)
		.flatMap(({ url }) => /fantasy_teams\/(\d+.*)/.exec(url)?.[1] ?? []);

/**
 * Without a gameweek neither team nor tournament is named, and the dashboard has to choose an
 * entry by itself.
 */
async function show(gameweek?: Gameweek, looks = "") {
	const named = gameweek
		? `tournament="${gameweek.tournamentId}" team="${gameweek.fantasyTeamId}" round="2"`
		: "";
	const dashboard = await place<Dashboard>(
		`<kv-dashboard ${named} ${looks}></kv-dashboard>`,
	);
	const find = (selector: string) =>
		dashboard.shadowRoot?.querySelector<HTMLElement>(selector);
	const tags = () =>
		[...(dashboard.shadowRoot?.querySelectorAll("*") ?? [])].map(
			({ localName }) => localName,
		);
	// While answers are held the switcher can't appear, so waiting for it would only time out.
	if (gameweek && !isHeld)
		await expect.poll(() => find("kv-team-gameweek-switcher")).toBeTruthy();
	return { dashboard, find, tags };
}

const select = (dashboard: Dashboard, { fantasyTeam, tournament }: Gameweek) =>
	dashboard.selectTournament({ team: fantasyTeam, tournament, round: 2 });

// The second is asked for at once and held. The third waits for its turn and is replaced by the
// fourth, so two requests go out, and the second's answer is dropped as overtaken.
test("of several tournaments pressed in a row the last one shows, and none in between is asked for", async () => {
	const [first, second, third, fourth] = [play(), play(), play(), play()];
	const { dashboard } = await show(first as Gameweek);
	const shown: unknown[] = [];
	dashboard.addEventListener("loaded:fantasy-team", (event) =>
		shown.push(Reflect.get(event, "team")),
	);
	// Drops the requests of the visit itself, as `asked` empties the list that it reads.
	asked();
	isHeld = true;
	for (const one of [second, third, fourth]) select(dashboard, one as Gameweek);
	await expect.poll(() => answers).toHaveLength(1);
	expect(dashboard.team).toBe(first?.fantasyTeam);
	answers.shift()?.();
	await expect.poll(() => answers).toHaveLength(1);
	answers.shift()?.();
	await expect.poll(() => dashboard.team).toBe(fourth?.fantasyTeam);
	// Leaves time for a surplus event to arrive before the events are compared.
	await frames(3);
	expect(shown).toEqual([fourth?.fantasyTeam]);
	expect(asked()).toEqual([
		`${second?.fantasyTeamId}?round=2`,
		`${fourth?.fantasyTeamId}?round=2`,
	]);
});

test("another address goes before what was pressed, and another tournament shows its own entry", async () => {
	const [first, second] = [play(), play({ rounds: [1, 2, 3, 4] })];
	const { dashboard } = await show(first);
	isHeld = true;
	select(dashboard, second);
	// The attributes now differ from what the dashboard last saw, so the held answer for the
	// second entry counts as late. With nothing named, the next load picks from `listed`.
	dashboard.team = undefined;
	dashboard.tournament = undefined;
	dashboard.round = undefined;
	listed = [first];
	await expect.poll(() => answers).toHaveLength(1);
	// Has to precede the release, or the request that follows would be held as well.
	isHeld = false;
	answers.shift()?.();
	await expect.poll(() => dashboard.team).toBe(first.fantasyTeam);

	// The entry that is shown says nothing in another tournament.
	dashboard.tournament = second.tournament;
	await expect.poll(() => dashboard.team).toBe(second.fantasyTeam);
});

test("whoever has no entry is told so, and asked nothing more; else the oldest in play opens", async () => {
	const { dashboard, find } = await show();
	await expect
		.poll(() => find(".empty h2")?.textContent)
		.toBe("football: you have no teams yet");
	// The list may well have been requested; `asked` counts only paths with a numeric id.
	expect(asked()).toEqual([]);
	// Only showing something sets `loaded`, and without an entry nothing is shown.
	expect(dashboard.loaded).toBe(false);

	// Creating a team with a known id adds the date to the team that `play` made.
	const age = (gameweek: Gameweek, createdAt: string) =>
		FantasyTeam.create({ id: gameweek.fantasyTeamId, createdAt });
	const [waiting, younger, older] = [
		play({ status: "waiting" }),
		play(),
		play(),
	];
	age(waiting, "2027-01-01T10:00:00Z");
	age(younger, "2027-01-03T10:00:00Z");
	age(older, "2027-01-02T10:00:00Z");
	listed = [waiting, younger, older];
	// With neither team nor tournament named the load is a fresh one, so the empty list from
	// before isn't used again. The entry of January 1 is still waiting and is passed over; of the
	// other two, January 2 wins.
	await dashboard.load();
	expect(dashboard.team).toBe(older.fantasyTeam);
	expect(dashboard.noTournaments).toBe(false);
});

test("a round that can't be shown changes nothing, and the switcher comes back from it", async () => {
	const gameweek = play();
	const { dashboard, find } = await show(gameweek);
	const switcher = find("kv-team-gameweek-switcher") as HTMLElement & {
		round: number;
		next(): void;
	};
	refusal = Response.json({ message: "gameweek.not_found" }, { status: 404 });
	switcher.next();
	expect(switcher.round).toBe(3);
	// The switcher moves to 3 ahead of the answer. After the refusal the dashboard shows its old
	// state again, which writes round 2 back into the switcher.
	await expect.poll(() => switcher.round).toBe(2);
	expect(dashboard.gameweek).toBe(gameweek);
	expect(document.querySelector("kv-notification")).toBeNull();
});

test("of a hidden entry nothing shows that belongs to the one before", async () => {
	const [own, hidden] = [play(), play()];
	const { dashboard, tags } = await show(own);
	expect(tags()).toContain("kv-dashboard-team-info");
	// Set only after the user's own entry has loaded, so that there is something to be left over.
	refusal = Response.json({ message: "gameweeks.no_peeking" }, { status: 403 });
	dashboard.setTeam(hidden.fantasyTeam as FantasyTeam);
	await expect.poll(() => dashboard.team).toBe(hidden.fantasyTeam);
	await frames();
	expect(tags()).toContain("kv-field");
	expect(tags()).not.toContain("kv-dashboard-team-info");
	expect(tags()).not.toContain("kv-score-summary");
});

test("a pick'em ticket has no field, but the standings, from which others open", async () => {
	const [own, other] = [play({ type: "pickem" }), play({ type: "pickem" })];
	refusal = Response.json({ message: "gameweek.not_found" }, { status: 404 });
	const { dashboard, find, tags } = await show();
	const shown: unknown[] = [];
	dashboard.addEventListener("loaded:fantasy-team", ({ team }) =>
		shown.push(team),
	);
	select(dashboard, own);
	await expect.poll(() => find(".main kv-participants")).toBeTruthy();
	expect(tags()).toContain("kv-fixtures");
	expect(tags()).not.toContain("kv-field");
	find("kv-participants")?.dispatchEvent(
		Object.assign(new Event("select:team"), { team: other.fantasyTeam }),
	);
	await expect.poll(() => dashboard.team).toBe(other.fantasyTeam);
	// Choosing from the standings replaces the team alone and keeps the tournament that is shown.
	expect(dashboard.tournament).toBe(own.tournament);
	expect(shown).toEqual([own.fantasyTeam, other.fantasyTeam]);
	expect(asked()).toEqual([]);
});

test("a failure is told in words, and leaves what is on the screen", async () => {
	const [own, other] = [play(), play()];
	const { dashboard, tags } = await show(own);
	refusal = Response.json({ message: "dashboard.failed" }, { status: 500 });
	select(dashboard, other);
	const toast = () => document.querySelector("kv-notification");
	await expect.poll(() => toast()?.textContent).toBe(texts.failed);
	// The toast hangs in the document, outside the dashboard, where a later query would find it.
	toast()?.remove();
	await frames();
	expect(dashboard.team).toBe(own.fantasyTeam);
	expect(tags()).toContain("kv-field");
	expect(tags()).toContain("kv-dashboard-team-info");
});

test("a team that is addressed and can't be had says so, and leads on", async () => {
	const { dashboard, find, tags } = await show(play());
	const other = play();
	const address = (message: string) => {
		refusal = Response.json({ message }, { status: 500 });
		const { fantasyTeam: team, tournament } = other;
		// Setting the attributes, unlike pressing a card, makes this the addressed entry. Its
		// failure therefore takes the field's place instead of leaving the previous entry there.
		Object.assign(dashboard, { team, tournament, round: 2 });
	};
	const failure = () => find(".field .failure");
	address("fantasy_team.not_found");
	await expect.poll(() => failure()?.textContent).toContain(texts.no_such_team);
	expect(tags()).not.toContain("kv-field");
	// Must be cleared before the click, which asks the server again.
	refusal = undefined;
	failure()?.querySelector<HTMLElement>("kv-button")?.click();
	await expect.poll(() => tags()).toContain("kv-field");
	expect(dashboard.team).toBe(other.fantasyTeam);

	// Whether the user has a team there is not known.
	refusal = Response.json({ message: "dashboard.failed" }, { status: 500 });
	const { tournament } = play();
	Object.assign(dashboard, { team: undefined, tournament, round: undefined });
	await expect.poll(() => failure()?.textContent).toContain(texts.failed);
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
});

test("a refresh is locked for three seconds, whatever comes of it", async () => {
	const gameweek = play();
	const { dashboard, find } = await show(gameweek);
	// The visit itself was a refresh.
	const button = find("kv-button[slot=refresh]");
	expect(button?.hasAttribute("disabled")).toBe(true);
	await expect.poll(() => dashboard.refreshTimer).toBe(0);
	await frames();
	expect(button?.hasAttribute("disabled")).toBe(false);
	asked();
	refusal = Response.json({ message: "server.failed" }, { status: 500 });
	button?.click();
	// Each poll empties the list, so the request has to be the only one that a single poll finds.
	await expect.poll(asked).toEqual([`${gameweek.fantasyTeamId}?round=2`]);
	await frames();
	// The countdown starts before the request is sent, so the failure doesn't shorten it.
	expect(button?.textContent).toMatch(/Wait\s+3 s/);
	expect(dashboard.gameweek).toBe(gameweek);
});

const distribution = "kv-dashboard-prize-distribution";
test.each([
	["cash", "€", [], distribution],
	["fixed prizes", "€", ["A car"], "kv-prizes"],
	["no money", "", [], "kv-prizes"],
])(
	"a tournament with %s has one panel for it",
	async (_, financial, prizes, tag) => {
		const { tags } = await show(play({ prizes }), `financial="${financial}"`);
		// Both kinds of panel are kept, so that a second one beside the expected one fails the
		// test.
		const panels = tags().filter((one) =>
			[distribution, "kv-prizes"].includes(one),
		);
		expect(panels).toEqual([tag]);
	},
);

// The entries are in round 2: late entry up to 3 is still open, up to 2 it is over, and a closed
// tournament stays shut even with 3.
test.each<[string, Record<string, unknown>, boolean]>([
	["that hasn't begun", { status: "waiting" }, true],
	["that runs", {}, false],
	["with late entry", { details: { late_join: 3 } }, true],
	["whose late entry is over", { details: { late_join: 2 } }, false],
	["that is over", { status: "closed", details: { late_join: 3 } }, false],
])(
	"friends can be invited to a tournament %s: %#",
	async (_, fields, isOpen) => {
		const { dashboard } = await show(play(fields));
		expect(dashboard.canShare).toBe(isOpen);
	},
);

test.each([
	["in_progress", true],
	["cancelled", false],
])("a team whose tournament is %s can be edited: %s", async (status, can) => {
	const gameweek = play({ status });
	// Matches the id of the signed-in user, which makes the team his own.
	Object.assign(gameweek.fantasyTeam as object, { userId: 9 });
	const { dashboard } = await show(gameweek);
	// The user arrives by a request of his own, possibly after the entry; until then nothing can
	// be edited.
	await expect.poll(() => dashboard.isOwn).toBe(true);
	expect(dashboard.canEditFantasyTeam).toBe(can);
});

test("an invitation leads to the tournament, or by its token to a private one", async () => {
	const { dashboard } = await show(play());
	const urls: string[] = [];
	dashboard.addEventListener("shareTournament", (event) =>
		urls.push(Reflect.get(event, "url")),
	);
	dashboard.share();
	// Its maker may have no entry, whose answer would bring the token.
	Object.assign(dashboard.tournament as object, { token: "d.e.f" });
	dashboard.share();
	dashboard.shown = { ...dashboard.shown, token: "a.b.c" };
	dashboard.share();
	// With no token the link names the tournament, then the tournament's own token is used, and
	// last the one that came with the entry, which goes before it.
	expect(urls).toEqual([
		`/enter/${dashboard.tournament?.id}`,
		"/challenge/d.e.f",
		"/challenge/a.b.c",
	]);
});
