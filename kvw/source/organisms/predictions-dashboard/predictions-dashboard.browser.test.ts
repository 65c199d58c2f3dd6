/*
 * Tests the predictions dashboard in a real page against a server that is played by one reply
 * function. A test makes a tournament with cup and entries with enter, which also stores what the
 * server will answer for each entry, and then places the element, mostly through show. The
 * variables viewer, listed and config.token decide who looks and what the strip gets to hear, so
 * they must be set before the element asks.
 */
import { beforeAll, beforeEach, expect, test } from "vitest";
import { server } from "../../lib/model/testing";
import "../../../../client/navigation";
import texts from "../../../../sandbox/texts/en/predictions_dashboards.json";
import { frames, place } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { MatchInCollection } from "../../models/match-in-collection";
import { Prediction } from "../../models/prediction";
import type { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import { translate } from "../../services/texts/translation";
import type { PredictionsDashboard } from "./predictions-dashboard";
import "./predictions-dashboard";

const ME = 9;
const SOMEBODY = 10;
/**
 * Only the middle of the three parts is filled: the user's id as JSON in base64.
 */
const token = `.${btoa(JSON.stringify({ id: ME }))}.`;

/**
 * One counter serves entries, matches in collections, predictions and answers, so ids drawn from
 * it never recur between tests.
 */
let ids = 5000;
/** What each entry foretells by now, by its id. */
const forecasts = new Map<number, object>();
/** Holds back the answer that tells who looks. */
let viewer = Promise.resolve();
/** The tournaments in the user's strip. */
let listed: Tournament[] = [];

beforeAll(async () => {
	config.token = token;
	User.create([
		{ id: ME, uid: ME },
		{ id: SOMEBODY, uid: SOMEBODY },
	]);
	server.reply = async ({ url }) => {
		if (url.includes("/translations/"))
			return { predictions_dashboards: texts };
		const { pathname } = new URL(url, location.href);
		// The path begins with a slash, so the first piece is empty and skipped:
		// "/fantasy_teams/5000" gives the resource "fantasy_teams", the id "5000" and no action.
		const [, resource, id, action] = pathname.split("/");
		// The variable is read at each request, so a test can put a pending promise there and let
		// it go later.
		if (resource === "users") await viewer;
		if (resource === "users") return config.token ? { user: { id: ME } } : {};
		if (resource === "tournaments" && !action) return { tournament: { id } };
		if (resource !== "fantasy_teams") return {};
		if (id === "@me")
			return { tournaments: listed.map((one) => ({ id: one.id })), sports: {} };
		return forecasts.get(Number(id)) ?? {};
	};
	// Comes after the reply is set, since that is where the texts are served from.
	await translate("predictions_dashboards");
});

// Single tests empty the token or fill the list, which must not reach the next one. The stored
// forecasts stay, each under its own id.
beforeEach(() => {
	config.token = token;
	listed = [];
	FantasyTeam.clearHTTPCache();
});

/** An entry that foretells the score of one match, and has an answer if asked for. */
function enter(contest: Tournament, userId: number, { answers = 0 } = {}) {
	const id = ids++;
	const { id: tournamentId, matchCollectionId } = contest;
	// A match with a group is what makes the entry show up in groupStage and groupsList.
	const { id: realMatchId } = match("football", {
		teams: ["Norvik", "Brava"],
		details: { groupStage: "A" },
	});
	const gameweek = 1;
	MatchInCollection.create({
		id: ids++,
		matchCollectionId,
		realMatchId,
		gameweek,
	});
	// Kept for the server only, so predictions reach the dashboard by loading. One prediction
	// gives the two steps groupstage and playoff; with answers set to 1, bonus_questions is the
	// third.
	forecasts.set(id, {
		fantasyTeam: { id, tournamentId, userId, name: `Entry ${id}` },
		tournament: { id: tournamentId },
		predictions: [
			{
				id: ids++,
				fantasyTeamId: id,
				tournamentId,
				type: "outcome",
				realMatchId,
				score: [2, 1],
			},
		],
		answers: Array.from({ length: answers }, () => ({ id: ids++ })),
		matchCollection: { id: matchCollectionId },
		predictionRules: [],
	});
	return FantasyTeam.create({ id, tournamentId, userId, name: `Entry ${id}` });
}

/**
 * By default the start is over, so the forecasts of others can be seen; "waiting" hides them.
 */
const cup = (status = "in_progress") =>
	tournament({ type: "prediction", gameType: "football", status });

async function show({ id }: Tournament, team?: FantasyTeam) {
	const named = team ? `team="${team.id}"` : "";
	const dashboard = await place<PredictionsDashboard>(
		`<kv-predictions-dashboard tournament="${id}" ${named}></kv-predictions-dashboard>`,
	);
	const find = (selector: string) =>
		dashboard.shadowRoot?.querySelector<HTMLElement>(selector);
	await expect.poll(() => find("kv-participants")).toBeTruthy();
	/** What comes after the strip's report. */
	const settle = async () => {
		// With an empty token this passes at once, as no strip is waited for then.
		await expect
			.poll(() => !config.token || find("kv-tournament-selector"))
			.toBeTruthy();
		await frames(10);
	};
	await settle();
	return { dashboard, find, settle };
}

test("a tournament of another kind has no forecasts, but a way to others", async () => {
	// The type makes loadContest throw after loading, which is the failure looked for here.
	const { id } = tournament({ type: "fantasy" });
	const dashboard = await place<PredictionsDashboard>(
		`<kv-predictions-dashboard tournament="${id}"></kv-predictions-dashboard>`,
	);
	await expect
		.poll(() =>
			dashboard.shadowRoot
				?.querySelector("[role=alert] kv-button")
				?.getAttribute("href"),
		)
		.toBe("/tournaments");
});

test("a report of the strip leads from somebody's entry to one's own, but not between one's own", async () => {
	const contest = cup();
	const first = enter(contest, ME);
	const second = enter(contest, ME);
	const other = enter(contest, SOMEBODY);
	// The strip learns of the contest from this list, and its report is what sets off the change
	// of entry.
	listed = [contest];

	const { dashboard: own } = await show(contest, second);
	expect(own.team).toBe(second);
	const { dashboard, settle } = await show(contest, other);
	// It is the first and not the second, because setTeam without an entry takes the head of
	// ownTeams.
	await expect.poll(() => dashboard.team).toBe(first);

	// Whom somebody has chosen in the ranking he wants to see.
	dashboard.setTeam(other);
	// Choosing the entry by setTeam has set the mark that keeps #showOwn from replacing it when a
	// report comes.
	emitter.emit("participated:tournament");
	await settle();
	expect(dashboard.team).toBe(other);
});

test("without an entry there is the ranking, which opens those of others", async () => {
	// The server then names no user, so ownTeams is empty and no entry gets chosen.
	config.token = "";
	const contest = cup();
	const other = enter(contest, SOMEBODY);
	const { dashboard, find } = await show(contest);
	expect(dashboard.team).toBeUndefined();
	expect(find(".empty")?.textContent).toBe(texts.without_entry);
	expect(find("kv-dashboard-prize-distribution")).toBeTruthy();
	const chosen: unknown[] = [];
	dashboard.addEventListener("select:tournament", ({ team }) =>
		chosen.push(team),
	);
	// A plain Event has no team field, so it is added by hand; the sidebar's listener reads
	// event.team.
	find("kv-participants")?.dispatchEvent(
		Object.assign(new Event("select:team"), { team: other }),
	);
	await expect.poll(() => find("kv-dashboard-group-stage")).toBeTruthy();
	// The event comes once the entry has loaded, and a single time for the one choice.
	expect(chosen).toEqual([other]);
});

test("until the start others' forecasts are hidden, and one's own can be changed", async () => {
	const contest = cup("waiting");
	const { dashboard, find } = await show(contest, enter(contest, SOMEBODY));
	expect(find("kv-no-peeking")).toBeTruthy();
	expect(find(".edit")).toBeNull();
	const own = enter(contest, ME);
	dashboard.setTeam(own);
	await expect.poll(() => find("kv-dashboard-group-stage")).toBeTruthy();
	expect(find("kv-no-peeking")).toBeNull();
	expect(find(".edit")).toBeTruthy();
	// Given a string, toMatch looks for it anywhere in the address, so whatever stands before it
	// doesn't matter.
	expect(dashboard.linkEditPrediction).toMatch(
		`/prediction-edit/${contest.seasons?.[0]}/${contest}/${own}`,
	);
});

test("one's own forecast shows, even if it is there before it is known who looks", async () => {
	const contest = cup("waiting");
	const team = enter(contest, ME);
	// The user may have been asked for in earlier tests; the request held back below has to be
	// made anew.
	User.clearHTTPCache();
	let tell = () => {};
	// The promise runs its function at once, so tell is already the real resolve when the element
	// is placed.
	viewer = new Promise((resolve) => {
		tell = resolve;
	});
	const dashboard = await place<PredictionsDashboard>(
		`<kv-predictions-dashboard tournament="${contest}" team="${team}"></kv-predictions-dashboard>`,
	);
	await expect.poll(() => dashboard.forecast.answer).toBeTruthy();
	await frames();
	// The forecast is in, but loadContest still waits for the user, so isOwn is false and the
	// entry counts as hidden until tell is called.
	expect(dashboard.contest.answer).toBeUndefined();
	tell();
	const find = (selector: string) =>
		dashboard.shadowRoot?.querySelector(selector);
	await expect.poll(() => find("kv-dashboard-group-stage")).toBeTruthy();
	expect(find("kv-no-peeking")).toBeNull();
});

test("a tab stays from entry to entry, unless one lacks it", async () => {
	const contest = cup();
	const [rich, poor] = [
		enter(contest, ME, { answers: 1 }),
		enter(contest, SOMEBODY),
	];
	const { dashboard, find } = await show(contest, rich);
	await expect.poll(() => dashboard.steps).toHaveLength(3);
	dashboard.selectStep("bonus_questions");
	await frames();
	expect(find("kv-dashboard-question-stage")).toBeTruthy();
	// The chosen tab is remembered though this entry lacks it: activeStep falls back to the first
	// step, and the return to the rich entry finds bonus_questions again.
	dashboard.setTeam(poor);
	await expect.poll(() => find("kv-dashboard-group-stage")).toBeTruthy();
	dashboard.setTeam(rich);
	await expect.poll(() => find("kv-dashboard-question-stage")).toBeTruthy();
});

test("what an entry foretold before it was changed doesn't count any more", async () => {
	const contest = cup();
	const team = enter(contest, ME);
	const [now] = Reflect.get(forecasts.get(team.id) ?? {}, "predictions");
	// A second record for the same match, with another id and score, that the server's answer
	// doesn't contain.
	Prediction.create({ ...now, id: ids++, score: [0, 0] });
	expect(team.predictions).toHaveLength(1);
	const { dashboard, find } = await show(contest, team);
	await expect.poll(() => dashboard.groupStage).toHaveLength(1);
	const cards = () =>
		find("kv-dashboard-group-stage")?.shadowRoot?.querySelectorAll(
			"kv-dashboard-match",
		);
	await expect.poll(cards).toHaveLength(1);
	// The model holds both predictions, while groupStage reads the loaded answer and so finds only
	// the one with 2 to 1.
	expect(team.predictions).toHaveLength(2);
	expect(dashboard.groupStage[0]?.score).toEqual([2, 1]);
});

test("another tournament shows its own entry, and the last one that was chosen", async () => {
	const [first, second, third] = [cup(), cup(), cup()];
	const { dashboard } = await show(first, enter(first, ME));
	const [, own] = [enter(second, ME), enter(third, ME)];
	// Nothing is awaited between the two choices, so what belongs to the second tournament may
	// still be loading when the third is chosen.
	dashboard.selectTournament({ tournament: second });
	dashboard.selectTournament({ tournament: third });
	await expect.poll(() => dashboard.steps).toHaveLength(2);
	expect(dashboard.team).toBe(own);

	// A host names the tournament alone.
	dashboard.tournament = second;
	// The entry of the third tournament is stray here: #follow drops it, and #showOwn puts the
	// user's own in its place.
	await expect.poll(() => dashboard.team?.tournament).toBe(second);
});
