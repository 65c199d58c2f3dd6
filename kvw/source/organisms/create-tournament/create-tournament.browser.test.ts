/*
 * Runs the tournament form in a browser against a scripted server and checks what it sends, what
 * it holds back and what it tells. The reply set up before each test answers for the viewer, the
 * seasons and the matches, and hands every POST to `save`, which tests replace to refuse, lose or
 * delay an answer. `open` places a form and chooses matches through its picker; `posts` and
 * `toasts` then read the outcome. Many tests look at `missing`, which names what keeps the form
 * from being sent and is undefined once nothing does.
 */
import "../../lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import create_tournament from "../../../../sandbox/texts/en/create_tournament.json";
import edit_fixtures from "../../../../sandbox/texts/en/edit_fixtures.json";
import failure from "../../../../sandbox/texts/en/failure.json";
import tournament from "../../../../sandbox/texts/en/tournament.json";
import { server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	typeAtOnce,
	useTexts,
} from "../../lib/testing";
import { match, seasonOf } from "../../lib/testing/match";
import { Assertion } from "../../models/assertion";
import { Choice } from "../../models/choice";
import { Question } from "../../models/question";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import type { CreateTournament } from "./create-tournament";
import "./create-tournament";

/**
 * The football matches lie in gameweeks 2 and 3, which the tests of wildcards, stored forms and
 * pick'ems count on. `open` chooses just the first unless told otherwise.
 */
const fixtures = {
	football: [
		match("football", { teams: ["Rovers", "Fjord"], gameweek: 2 }),
		match("football", { teams: ["Rovers", "Delta"], gameweek: 3 }),
	],
	hockey: [match("hockey", { teams: ["Ice", "Snow"], gameweek: 1 })],
};
const sports = ["football", "hockey"] as const;

/** Who is signed in; nobody is a guest. */
let user: { id: number; uid: number; role: string } | undefined;
/**
 * Called anew for each POST, so a test can change the outcome between two presses.
 */
let save: () => object | Promise<object>;

/**
 * Of the token's three parts only the middle one is filled: base64 of JSON with the id and role.
 * The cache is emptied so that the next question about the viewer reaches the server and gets the
 * new user.
 */
const signIn = (role: string) => {
	User.clearHTTPCache();
	user = { id: 5, uid: 1005, role };
	config.token = `.${btoa(JSON.stringify({ id: user.uid, role }))}.`;
};

beforeAll(() =>
	useTexts({ create_tournament, edit_fixtures, failure, tournament }),
);

beforeEach(() => {
	server.requests = [];
	signIn("user");
	save = () => ({ tournament: { id: 90 }, token: "a.b.c" });
	server.reply = ({ method, url }) => {
		if (method === "POST") return save();
		// For a guest the answer has no user at all, just the brand whose form it is.
		if (url.includes("users/@me"))
			return { ...(user && { user }), whiteLabel: { id: 1, name: "kelvane" } };
		if (url.includes("seasons/@me"))
			return {
				whiteLabelSeasons: sports.map((sport, index) => ({
					id: index + 1,
					seasonId: seasonOf(sport).id,
				})),
			};
		// The season in the address decides whose matches come back; an address without a known
		// one gets football's.
		const sport = sports.find((one) =>
			url.includes(`season_id=${seasonOf(one).id}`),
		);
		return {
			realMatches: fixtures[sport ?? "football"].map(({ id }) => ({ id })),
		};
	};
});

/** Places the form, with these matches chosen. */
async function open(attributes = "", chosen = fixtures.football.slice(0, 1)) {
	const form = await place<CreateTournament>(
		`<kv-create-tournament financial="₹" ${attributes}></kv-create-tournament>`,
	);
	// The tournament is there only after the first answers, and the picker needs some frames more
	// before matches can be added to it.
	await vi.waitUntil(() => form.tournament);
	await frames(3);
	const { picker } = form;
	if (picker) for (const one of chosen) picker.add(one, picker.selected);
	await frames(3);
	return form;
}

const posts = () =>
	server.requests
		.filter(({ method }) => method === "POST")
		// biome-ignore lint/suspicious/noExplicitAny: the tests name what they read
		.map(({ body }) => body as any);

const toasts = () =>
	[...document.querySelectorAll("kv-notification")].map(
		({ textContent }) => textContent,
	);

test("a tournament of chosen matches is sent once, however often the button is pressed", async () => {
	const form = await open();
	const saved = vi.fn();
	form.addEventListener("saved:tournament", ({ token, tournament }) =>
		saved(tournament.id, token),
	);
	await expectAccessible(form);
	const button =
		form.shadowRoot?.querySelector<HTMLElement>(".total kv-button");
	button?.click();
	// The second press comes before the first has its answer, when a repeated request would do
	// harm.
	button?.click();
	await vi.waitUntil(() => saved.mock.calls.length);

	expect(saved.mock.calls).toEqual([[90, "a.b.c"]]);
	// Matching against an array checks its length too, so this also proves that there was one
	// POST. The id of the match is a string, being a key of the picker's matches.
	expect(posts()).toMatchObject([
		{
			tournament: {
				gameType: "football",
				userId: 5,
				whiteLabelId: 1,
				buyIn: 10,
			},
			connections: ["1"],
			matches: { 2: [String(fixtures.football[0]?.id)] },
		},
	]);
	expect(toasts()).toEqual([create_tournament.success]);
});

test("a tournament begins with the game type of its season, and each kind with its own figures", async () => {
	const hockey = await open('sport="hockey"', fixtures.hockey);
	expect(hockey.tournament).toMatchObject({ gameType: "hockey", captains: 0 });

	const duel = await open("head-to-head");
	expect(duel.tournament).toMatchObject({ maxFantasyTeams: 2, copies: 1 });
	// The same element becomes another form with its attributes.
	duel.headToHead = false;
	// Zero stands for no limit to the teams, where a duel has exactly 2.
	await vi.waitUntil(() => duel.tournament?.maxFantasyTeams === 0);
	expect(duel.userCreatedType).toBeUndefined();

	// No season of this sport is on offer, so the form has nothing to build on and shows a single
	// card.
	const none = await open('sport="golf"');
	expect(none.season).toBeUndefined();
	expect(none.shadowRoot?.querySelectorAll(".card")).toHaveLength(1);
});

test("a guest's tournament gets its owner after the log-in; an affiliate first sees what is fixed for him", async () => {
	for (const [role, expected] of [
		["user", [{ tournament: { userId: 5 } }]],
		["affiliate", []],
	] as const) {
		// Each round begins as a guest: no user in the answer and no token.
		server.requests = [];
		user = undefined;
		config.token = "";
		const form = await open("prevent-submit");
		const asked = vi.fn();
		form.addEventListener("attempt:submit", asked);
		// With `prevent-submit` the form announces the attempt and sends nothing, which leaves
		// room for a log-in.
		form.submit();
		expect([asked.mock.calls.length, posts()]).toEqual([1, []]);

		signIn(role);
		form.preventSubmit = false;
		form.submit();
		// The form has to learn who signed in before it can decide, so the user is waited for as
		// well as the end of its work.
		await vi.waitUntil(() => form.user && !form.isBusy);
		expect(posts()).toMatchObject(expected);
		// An affiliate's tournament is changed to a free and private one. He sees that first, and
		// has to press again to send it.
		if (role === "affiliate")
			expect(form.tournament).toMatchObject({ buyIn: 0, isPrivate: true });
		form.remove();
	}
});

test("after a lost answer, another press with other figures makes no second tournament", async () => {
	const form = await open();
	// The request fails without an answer, so the tournament may or may not have been made.
	save = () => Promise.reject(new TypeError("Failed to fetch"));
	form.submit();
	await expect.poll(toasts).toContain(create_tournament.tournament_unknown);

	save = () => ({ tournament: { id: 91 } });
	// Other figures would normally make another tournament. Here the uuid has to stay, or a first
	// request that did arrive would leave two of them.
	if (form.tournament) form.tournament.buyIn = 20;
	form.submit();
	await expect.poll(toasts).toContain(create_tournament.tournament_either);
	const [first, second] = posts();
	expect(second.uuid).toBe(first.uuid);
});

test("a refusal is told with what the service says of it, apart from a lack of money", async () => {
	const form = await open();
	const refused = vi.fn();
	form.addEventListener("tournament:submiterror", ({ financial, total }) =>
		refused(financial, total),
	);
	// Submits against a 422 with this body and returns the latest toast, once the form is idle
	// again.
	const refuse = async (body: object) => {
		save = () => Response.json(body, { status: 422 });
		form.submit();
		await vi.waitUntil(() => !form.isBusy);
		return toasts().at(-1);
	};
	const details = { limit: 2 };
	expect(
		await refuse({ message: "tournament.bench_too_large", details }),
	).toContain("room for 2.");
	// A lack of money raises no toast, and the one of the refusal before is gone, so there is one
	// fewer. The event is fired for both refusals, with the currency and the total.
	const before = toasts().length;
	await refuse({ message: "user.cant_afford" });
	expect(toasts()).toHaveLength(before - 1);
	expect(refused.mock.calls).toEqual([
		["₹", 11],
		["₹", 11],
	]);
});

test("a match that has begun is named and given up, so that the next press can succeed", async () => {
	const form = await open("", []);
	const { picker } = form;
	const [begun, left] = fixtures.football as [RealMatch, RealMatch];
	picker?.toggle(begun);
	const answer = server.reply;
	// From now on the server offers just the other match, as it would once the first has begun.
	// Everything else is answered as before.
	server.reply = (sent) =>
		sent.url.includes("real_matches")
			? { realMatches: [{ id: left.id }] }
			: answer(sent);
	const refusal = {
		message: "tournament.match_started",
		details: { value: "Rovers – Fjord" },
	};
	save = () => Response.json(refusal, { status: 422 });
	form.submit();
	await expect.poll(() => toasts().at(-1)).toContain("Rovers – Fjord");
	// The match is taken out of the choice without anybody's doing, so the form now asks for
	// matches instead of running into the same refusal again.
	await expect.poll(() => form.missing).toBe("matches");
	expect(Object.keys(picker?.allMatches ?? {})).toEqual([]);
});

test("answers that players couldn't tell apart are not sent", async () => {
	const form = await open("guess-score");
	expect(form.missing).toBe("questions");
	const { id: questionId } = Question.create({
		tournamentId: form.tournament?.id,
	});
	// The two answers differ in their value alone, and that isn't enough to tell them apart.
	// Giving one of them a team settles it.
	const [first] = Assertion.create([{ value: 2 }, { value: 3 }]).map(
		(assertion) => {
			Choice.create({ questionId, assertion });
			return assertion;
		},
	);
	expect(form.missing).toBe("answers");
	Object.assign(first ?? {}, { realTeam: fixtures.football[0]?.teams[0] });
	expect(form.missing).toBeUndefined();
});

test("what nobody could play is not made", async () => {
	// The match that `open` chooses belongs to no group, so there is nothing to forecast yet.
	const forecast = await open("predictions");
	expect(forecast.missing).toBe("forecast");
	const group = { gameweek: 2, details: { groupStage: "A" } };
	const { picker } = forecast;
	picker?.add(match("football", group), picker.selected);
	expect(forecast.missing).toBeUndefined();
	const final = { gameweek: 7, details: { playOffStage: "F" } };
	// The same choice stops being enough once a play-off match joins the single match of group A.
	picker?.add(match("football", final), picker.selected);
	expect(forecast.missing).toBe("groups");
	forecast.remove();

	// Two clubs play.
	const form = await open();
	// Two clubs with 5 players each give 10, one short of a football team of 11; with 6 each there
	// are 12.
	form.setFigure("maxPlayersPerTeam", 5);
	expect(form.missing).toBe("players");
	form.setFigure("maxPlayersPerTeam", 6);
	expect(form.missing).toBeUndefined();
	form.updateFormation({ value: "five_a_side" });
	// Four from each of two clubs are plenty for five a side, but make just 8 for football. Going
	// back to football therefore has to correct the figure, or the form would be stuck on
	// "players".
	form.setFigure("maxPlayersPerTeam", 4);
	form.updateFormation({ value: "football" });
	expect(form.missing).toBeUndefined();
});

test("the number of teams is corrected however it got there, or marked", async () => {
	const form = await open();
	const field = (name: string) =>
		form.shadowRoot?.querySelector(`input[name=${name}]`) as HTMLInputElement;
	const teams = field("maxFantasyTeams");
	// Whoever only passes through the field leaves it without a limit.
	teams.focus();
	await userEvent.keyboard("{Shift}");
	// Corrections come after a pause. This waits long enough to show that none follows when
	// nothing was typed.
	await new Promise((resolve) => setTimeout(resolve, 500));
	expect(form.tournament?.maxFantasyTeams).toBe(0);
	// The least number of teams is 2, and a fraction is cut off: -3 becomes 2 and 3.5 becomes 3.
	for (const [pasted, shown] of [
		["-3", "2"],
		["3.5", "3"],
	] as const) {
		await userEvent.fill(teams, pasted);
		expect(form.missing).toBeUndefined();
		// The corrected number has to reach the input as well as the tournament, or the page would
		// show something else than what is sent.
		await expect.poll(() => teams.value).toBe(shown);
		expect(form.tournament?.maxFantasyTeams).toBe(Number(shown));
	}
	// Whoever goes on at once corrects it himself.
	for (const input of [teams, field("captains")]) typeAtOnce(input, "1");
	// Moving on to another field at once leaves the 1 uncorrected. It is then reported as a wrong
	// figure until a proper number is typed.
	expect(form.missing).toBe("figures");
	await userEvent.fill(teams, "4");
	expect(form.missing).toBeUndefined();
});

test("a bench that a game type doesn't have takes nobody", async () => {
	const form = await open();
	form.updateFormation({ value: "flexi_five" });
	await frames();
	const bench = form.shadowRoot?.querySelector(
		"input[name=goalkeeperSubstitutes]",
	) as HTMLInputElement;
	// This game type has no place for a substitute goalkeeper, so the 1 goes back to 0 both in the
	// field and in the tournament.
	await userEvent.fill(bench, "1");
	expect([bench.value, form.tournament?.goalkeeperSubstitutes]).toEqual([
		"0",
		0,
	]);
});

test("another season leaves the chosen matches, another sport neither them nor their questions", async () => {
	const form = await open("guess-score");
	Question.create({ tournamentId: form.tournament?.id, points: 2 });
	// The number of chosen matches, then the number of questions.
	const left = () => [
		Object.keys(form.picker?.allMatches ?? {}).length,
		form.tournament?.questions.length,
	];
	// Another season alone keeps both, so matches of several seasons can stand together. A change
	// of sport drops both, since questions about matches of the old sport make no sense in the new
	// one.
	form.season = seasonOf("hockey");
	await frames(5);
	expect(left()).toEqual([1, 1]);
	form.changeSport({ sport: "hockey" });
	expect(left()).toEqual([0, 0]);
	expect(form.missing).toBe("matches");
});

test("what still stands on the page of another sport or context can't be chosen or sent", async () => {
	const form = await open();
	// A selector that finds nothing is passed over silently, so the checks after each press have
	// to show its effect.
	const press = (selector: string, root = form.shadowRoot) =>
		root?.querySelector<HTMLElement>(selector)?.click();
	const { picker } = form;
	expect(form.missing).toBeUndefined();
	// Changing the context takes the chosen match away, and going back doesn't bring it again.
	press("kv-chip[value=season]", picker?.shadowRoot);
	expect(form.missing).toBe("matches");
	press("kv-chip[value=gameweek]", picker?.shadowRoot);
	await vi.waitUntil(() => picker?.realMatches.length);
	await frames(3);

	// No frame is awaited after the change, so the page still shows football's matches and game
	// types. Pressing them must neither choose a match nor turn the tournament back to football.
	form.changeSport({ sport: "hockey" });
	press("kv-toggle.match", picker?.shadowRoot);
	press("kv-toggle[value=five_a_side]");
	expect([form.missing, form.tournament?.gameType]).toEqual([
		"matches",
		"hockey",
	]);
	await vi.waitUntil(() => picker?.realMatches.length);
	await frames(3);
	// The same press counts again once the matches of hockey are on the page.
	press("kv-toggle.match", picker?.shadowRoot);
	expect(Object.keys(picker?.allMatches ?? {})).toEqual([
		String(fixtures.hockey[0]),
	]);
});

test("the season that somebody chooses stays when those of its context come", async () => {
	const form = await open();
	for (const [context, chosen, expected] of [
		["season", "hockey", "hockey"],
		["gameweek", undefined, "football"],
	] as const) {
		// A new context loads its seasons again. Hockey is chosen while that is under way and must
		// survive the answer; in the second round nobody chooses, and the form comes back to
		// football.
		form.priceContext = context;
		if (chosen) form.chooseSeason(seasonOf(chosen));
		await frames();
		await vi.waitUntil(() => form.offer.state === "loaded");
		expect(form.season).toBe(seasonOf(expected));
	}
});

// Each row has the attributes of the form, a figure that can't be, and one that can.
test.each([
	["", { guaranteedPrizePoolAmount: -5 }, { guaranteedPrizePoolAmount: 5 }],
	["", { budget: 0 }, { budget: 1 }],
	[
		"",
		{ prizeDistributionType: "jackpot", jackpotLimits: {} },
		{ jackpotLimits: { 3: 1 } },
	],
	["head-to-head", { copies: 2.5 }, { copies: 2 }],
])(
	"a number that can't be is marked and not sent (%s %j)",
	async (kind, wrong, right) => {
		signIn("admin");
		const form = await open(kind);
		form.setPrizePoolType("guaranteed");
		const marked = () =>
			form.shadowRoot?.querySelectorAll(".hint.error").length;
		// Written straight into the tournament, past the fields and their corrections, which is
		// why the form has to be rendered by hand.
		Object.assign(form.tournament ?? {}, wrong);
		form.render();
		await frames(3);
		// Exactly one hint is marked, so the wrong figure is pointed out and no other is blamed.
		expect([form.missing, marked()]).toEqual(["figures", 1]);
		await expectAccessible(form);
		form.submit();
		expect(posts()).toEqual([]);
		Object.assign(form.tournament ?? {}, right);
		form.render();
		await frames(3);
		expect([form.missing, marked()]).toEqual([undefined, 0]);
	},
);

test("the answer to a form that has become another one is not told there, and one that leads on sends nothing", async () => {
	const form = await open();
	const saved = vi.fn();
	form.addEventListener("saved:tournament", saved);
	// Replaced once the POST arrives; calling it then lets the waiting request finish at a moment
	// the test chooses.
	let answer = (_: object) => {};
	save = () =>
		new Promise((resolve) => {
			answer = resolve;
		});
	form.submit();
	await vi.waitUntil(() => posts().length);
	form.headToHead = true;
	await vi.waitUntil(() => form.tournament?.copies);
	// The new form can be filled in already, although the request of the old one is still on its
	// way.
	expect([form.isLocked, form.isBusy]).toEqual([false, true]);
	answer({ tournament: { id: 92 } });
	await vi.waitUntil(() => !form.isBusy);
	expect(saved).not.toHaveBeenCalled();

	const [first] = fixtures.football;
	if (first) form.picker?.add(first, form.picker.selected);
	// Nothing is missing from the new form, so the closing alone explains why the next submit
	// sends nothing.
	expect(form.missing).toBeUndefined();
	form.close();
	form.submit();
	expect(posts()).toHaveLength(1);
});

test("the rows of a pick'em are sent once, also by a form that has begun anew", async () => {
	const form = await open("pickem");
	// Attaching a second time must not leave two listeners for the event below, or the rows would
	// be sent twice.
	form.attached();
	await vi.waitUntil(() => !form.isBusy);
	// Somebody had other prizes in mind than money, and all brands but none in the end.
	Object.assign(form.tournament ?? {}, { prizes: ["A car"] });
	form.labels = { 1: false, 2: false };
	const [first, second] = fixtures.football;
	// Holds just the fields that the body is made from; the cast covers the rest.
	const player = (realPlayerId: number, realMatch = first) =>
		({
			realPlayerId,
			realMatchId: realMatch?.id,
			realMatch,
		}) as RealPlayerMatchStat;
	form.setPickemTab("2way");
	emitter.emit("pickem:saveTournament", {
		playerRows: [
			[player(1), player(2)],
			[player(3), player(4, second)],
		],
	});
	await vi.waitUntil(() => !form.isBusy);
	// Three players share the first match, which is listed once under its gameweek. The draw
	// stands between the two players and moves the second to index 2. With every brand switched
	// off, the form's own one is sent.
	expect(posts()).toMatchObject([
		{
			tournament: { type: "pickem", gameType: "football", prizes: [] },
			connections: ["1"],
			matches: { 2: [first?.id], 3: [second?.id] },
			pickemType: "2way",
			pickemCollections: [
				{
					rowIndex: 1,
					game: "match",
					pickemPlayers: [
						{ realPlayerId: 1, rowIndex: 0 },
						{ draw: true, rowIndex: 1 },
						{ realPlayerId: 2, rowIndex: 2 },
					],
				},
				{ rowIndex: 2 },
			],
		},
	]);
});

test("a tournament for things isn't sent before one of them is named", async () => {
	const form = await open();
	form.setPrizeType("prizes");
	// Adds an empty row, which doesn't count as a prize.
	form.addPrize();
	await form.save();
	expect([form.missingText, posts()]).toEqual([
		"Say what can be won: add a prize.",
		[],
	]);
	// Enter asks for the next one, which may stay empty.
	for (const [row, prize] of [" ", "A ball ", ""].entries()) {
		form.setPrize(row, prize);
		form.addPrize();
	}
	await form.save();
	// Rows that are blank are dropped, and the spaces around the others are trimmed.
	expect(posts()[0].tournament.prizes).toEqual(["A ball"]);
});

test("a pick'em whose jackpot needs more right rows than there are isn't sent", async () => {
	const form = await open("pickem");
	const [realMatch] = fixtures.football;
	const row = [1, 2, 3].map(
		(realPlayerId) =>
			({
				realPlayerId,
				realMatchId: realMatch?.id,
				realMatch,
			}) as RealPlayerMatchStat,
	);
	// Hides the `save` of the file within this test; the POST at the end is still answered by that
	// one. Each call sends a ticket of three rows.
	const save = () =>
		emitter.emit("pickem:saveTournament", { playerRows: [row, row, row] });
	// Four right rows are asked for where three exist, so this prize could never be won.
	form.addJackpotPrize({ count: 4, percentage: 50 });
	save();
	expect(form.missingText).toBe(
		"The ticket has 3 rows: nobody can get more of them right. Change the prizes.",
	);
	// Without any prize left the jackpot is just as impossible to win, but the form says so in
	// other words.
	for (const prize of form.jackpotPrizes) form.removeJackpotPrize(prize);
	save();
	expect(form.missingText).toBe(
		"Nobody could win the jackpot. Add a prize to it.",
	);
	expect(posts()).toEqual([]);
	form.addJackpotPrize({ count: 3, percentage: 100 });
	save();
	await vi.waitUntil(() => posts().length);
});

test("what a single gameweek has no use for is not sent", async () => {
	const form = await open('price-context="season"', []);
	// Chooses gameweeks 2 and 3, the span that the wildcard then gets.
	form.picker?.selectAll();
	await frames(3);
	expect(form.canSubmit).toBe(true);
	form.addWildcard();
	expect(form.tournament?.wildcardsAttributes).toEqual([
		{ fromGameweek: 2, toGameweek: 3 },
	]);
	Object.assign(form.tournament ?? {}, { lateJoin: 3 });

	form.priceContext = "gameweek";
	await frames(3);
	// One gameweek is left in this context, where neither wildcards nor joining late apply. Both
	// are still set on the tournament, so it is the body that has to leave them out.
	await vi.waitUntil(() => form.picker?.selectedGameweeks.length === 1);
	const [first] = fixtures.football;
	if (first && form.picker) form.picker.add(first, form.picker.selected);
	form.submit();
	await vi.waitUntil(() => posts().length);
	const [{ tournament }] = posts();
	expect([tournament.wildcardsAttributes, tournament.lateJoin]).toEqual([
		[],
		undefined,
	]);
});

test("a stored form comes back whole, in another context, too", async () => {
	signIn("admin");
	const before = await open('price-context="season"', []);
	before.picker?.selectAll();
	await frames(3);
	Object.assign(before.tournament ?? {}, {
		name: "Sunday Cup",
		maxPlayersPerTeam: 9,
		prizes: ["A ball"],
	});
	const { picker, priceContext, season, tournament } = before;
	// Going through JSON leaves plain data, as a store would: no models, and the season as a mere
	// id.
	const stored = JSON.parse(
		JSON.stringify({
			priceContext,
			season: season?.id,
			tournament,
			customGws: picker?.customGws,
		}),
	);
	before.remove();

	// Starts with another sport and context, so that whatever matches afterwards has come from the
	// stored form.
	const after = await open('sport="hockey"', []);
	after.restore(stored);
	await vi.waitUntil(() => after.selectedGameweeks.length === 2);
	await frames(5);
	expect(after.season).toBe(seasonOf("football"));
	// Neither the sport nor the kind of prizes was stored: the one follows from the season, the
	// other from the prizes of the tournament.
	expect([after.sport, after.priceContext, after.prizeType]).toEqual([
		"football",
		"season",
		"prizes",
	]);
	expect(after.tournament).toMatchObject({
		name: "Sunday Cup",
		maxPlayersPerTeam: 9,
		prizes: ["A ball"],
	});
	// The stored tournament was a plain object, but the form needs a model with its methods, such
	// as the `toJSON` used for sending.
	expect(after.tournament).toBeInstanceOf(Tournament);
	expect(after.selectedGameweeks.map(({ gameweek }) => gameweek)).toEqual([
		2, 3,
	]);
});
