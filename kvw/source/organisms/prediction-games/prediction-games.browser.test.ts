import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { server } from "../../lib/model/testing";
import { frames, place, useTexts } from "../../lib/testing";
import { cup, cupAnswer } from "../../lib/testing/cup";
import { Token } from "../../lib/token";
import { FantasyTeam, Prediction, type Tournament } from "../../models";
import type { Prompt } from "../../molecules/prompt/prompt";
import { config } from "../../services/config";
import type { PredictionGames } from "./prediction-games";
import "./prediction-games";

const EMPTY = "e30=";

/**
 * Counts on through all tests without a reset, so that entries, predictions and answers made here
 * never share an id in the store.
 */
let ids = 800_000;
/** What the server answers by the path; a path without an answer fails. */
let answers: Record<string, () => object>;

/**
 * The user that both the token and the server's answer about the viewer name. An entry with
 * another userId than this id counts as somebody else's.
 */
const login = { id: 9, username: "anna", role: "user" };

beforeEach(async () => {
	// Only texts whose values a test reads are given. Any other text is expected to show as its
	// key, such as prediction_games.cannot_complete.
	await useTexts({
		currency: { amount: "₹{amount}" },
		prediction_games: { confirm_buyin: "{buyIn}, {rake}, {total}?" },
	});
	vi.spyOn(console, "warn").mockImplementation(() => {});
	// Signs the user in: the login stands as base64 JSON between two dots, where a JWT has its
	// payload. A test that needs a guest deletes this token and puts it back.
	config.token = `.${btoa(JSON.stringify(login))}.`;
	answers = { "users/@me": () => ({ user: { id: login.id } }) };
	server.requests = [];
	// Only the path chooses the answer; method and query don't count. So a POST to predictions and
	// a GET of the same path would get the same object, and a test tells them apart by the
	// recorded requests.
	server.reply = ({ url }) => {
		const answer = answers[new URL(url).pathname.slice(1)];
		// The answer is made at each request, so a function put into the table later takes effect
		// at once. Without one the status is 500, which tests use to make loading or saving fail.
		return answer?.() ?? new Response("{}", { status: 500 });
	};
	// Vitest runs the returned function after each test. Dialogs left in the document would
	// otherwise be found by the next test that looks for a question or counts notifications.
	return () => {
		for (const dialog of document.querySelectorAll("kv-modal, kv-notification"))
			dialog.remove();
	};
});

/** Has the server know a cup. */
function serve(tournament: Tournament): Tournament {
	answers[`tournaments/${tournament.id}`] = () => cupAnswer(tournament);
	// There is one answer for the matches of whichever cup is asked for, so the cup served last
	// owns it. With two cups in a test, serve the second only when the first has loaded.
	answers.real_matches = () => cupAnswer(tournament);
	return tournament;
}

async function open(
	tournament: Tournament,
	{ team, token = EMPTY }: { team?: FantasyTeam; token?: string } = {},
): Promise<PredictionGames> {
	// A team makes it an edit, no team a new forecast. Both models enter the markup as their
	// string forms.
	const context = team ? `context="edit" team="${team}"` : `context="new"`;
	return place<PredictionGames>(
		`<kv-prediction-games tournament="${tournament}" ${context} token="${token}"></kv-prediction-games>`,
	);
}

const loaded = async (wizard: PredictionGames) => {
	// Waits for success only: where loading must fail, this would run into its timeout, so such
	// tests call open alone.
	await vi.waitUntil(() => wizard.start.answer);
	return wizard;
};

/** Forecasts all that is open by chance. */
function fillIn(wizard: PredictionGames): void {
	// The order follows the cup: scores make the tables, the tables say who goes on, and those
	// teams enter the play-off. A later step has nothing to choose from before the earlier ones
	// are done.
	wizard.completeGroupstage();
	wizard.completeQualifications();
	wizard.completePlayOff();
	wizard.completeQuestions();
}

/** Picks another winner of a stage by hand, and gives his team's name. */
function pick(wizard: PredictionGames, code: string): string | undefined {
	// Takes the first entry that isn't picked yet, so two calls on an open stage give two
	// different teams. Where only one wins, as in the final, the new pick replaces the old one.
	const [other] = wizard
		.getPlayoffPredictions(code)
		.filter((entry) => !entry.qualified);
	if (other) wizard.togglePlayoff(other, code);
	return other?.team.name;
}

/**
 * Gives names, unlike the function of the same name in the play-off code, which gives the number
 * of winners.
 */
const winnersOf = (wizard: PredictionGames, code: string) =>
	wizard.getQualified(code).map(({ team }) => team.name);

/** The body of the latest request that wrote something. */
const sent = () => server.requests.findLast(({ method }) => method !== "GET");

/**
 * The type alone doesn't tell a winner, as a match score can be an outcome too. The realTeamId
 * makes the difference.
 */
const counted = ({ predictions = [] }: PredictionGames["predictionsData"]) =>
	Object.fromEntries(
		["scores", "rank", "round", "winner"].map((kind) => [
			kind,
			predictions.filter((item) =>
				kind === "winner"
					? item.type === "outcome" && "realTeamId" in item
					: kind in item,
			).length,
		]),
	);

test("a whole cup is forecast, kept in the link, and given back by it", async () => {
	const tournament = serve(cup({}, { questions: [3, 4] }));
	const wizard = await loaded(await open(tournament));
	expect(wizard.predictionSteps.map(({ title }) => title)).toEqual([
		"groupstage",
		"qualifications",
		"playoff",
		"bonus_questions",
	]);
	expect(Token.decode(wizard.token)).toEqual({
		t: null,
		r: tournament.id,
		p: {},
		a: [],
	});

	fillIn(wizard);
	expect(wizard.canSubmit).toBe(true);
	expect(counted(wizard.predictionsData)).toEqual({
		scores: 24,
		rank: 8,
		round: 14,
		winner: 2,
	});

	// Somebody goes on instead of another, and wins.
	const [out] = wizard.qualification.filter((row) => row.qualified);
	const [joins] = wizard.qualification.filter((row) => !row.qualified);
	if (!out || !joins) throw new Error("No rows");
	// The first toggle frees a place and the second gives it to another team. The bracket loses
	// the team that went out, so completePlayOff has to fill the gaps again before the forecast is
	// whole.
	wizard.toggleQualification(out);
	wizard.toggleQualification(joins);
	wizard.completePlayOff();
	const { predictionsData, token = "" } = wizard;
	wizard.remove();
	await frames();
	// Both visits share this tournament object. Its questions must hold no answers once the
	// element is gone, or the second visit could get them from there instead of from the token.
	expect(tournament.questions.map(({ answer }) => answer)).toEqual([
		undefined,
		undefined,
	]);

	const again = await loaded(await open(tournament, { token }));
	expect(again.predictionsData).toEqual(predictionsData);
	expect(again.token).toBe(token);
	expect(again.canSubmit).toBe(true);

	// One place is free: the next visit must not fill it.
	const [first] = again.qualification.filter((row) => row.qualified);
	if (first) again.toggleQualification(first);
	const link = again.token ?? "";
	again.remove();
	// Seven of eight places are taken, and this must not be mistaken for a forecast whose places
	// were never chosen, which the tables would fill.
	const third = await loaded(await open(tournament, { token: link }));
	expect(third.predictedQualifications).toBe(7);
	expect(third.canSubmit).toBe(false);
});

test("typed scores stay, and the address follows when the typing pauses", async () => {
	const tournament = serve(cup());
	const wizard = await loaded(await open(tournament));
	const told = vi.fn();
	wizard.addEventListener("token:update", told);
	const [group, other] = wizard.groupStagePredicitons;
	const [match] = wizard.groupStage;
	if (!match) throw new Error("No match");
	// Two keystrokes in one field: the second gives the whole text, not a further digit. The home
	// side gets 12 and the untouched away side counts as 0, hence the 12:0 below.
	wizard.setScore({ value: "1" }, match, "home");
	wizard.setScore({ value: "12" }, match, "home");
	// Compares identity, not content: withScoreOf makes a new object for the group of the changed
	// match and hands on the others as they are.
	expect(wizard.groupStagePredicitons[0]).not.toBe(group);
	// What hasn't changed needs no drawing.
	expect(wizard.groupStagePredicitons[1]).toBe(other);
	expect(told).not.toHaveBeenCalled();
	// Both keystrokes together lead to one event, after the pause.
	await expect.poll(() => told.mock.calls.length).toBe(1);
	wizard.completeGroupstage();
	// The typed match already has a source, so fill passes over it and gives chance scores to the
	// others only.
	expect(match.score).toEqual([12, 0]);
	expect(wizard.groupStagePredicitons.every((one) => one.completed)).toBe(true);
});

test("what people have filled in stays when chance fills in the rest, also after a reload", async () => {
	const tournament = serve(cup({}, { questions: [3] }));
	let wizard = await loaded(await open(tournament));
	const reload = async () => {
		// Typed scores reach the address only after a pause, so the typing is ended before the
		// token is read. Otherwise the next visit could lack the latest score.
		wizard.finishTyping();
		const { token } = wizard;
		wizard.remove();
		wizard = await loaded(await open(tournament, { token }));
	};
	// Looks the button up at each call, because reload puts another element into the variable.
	const button = () =>
		wizard.shadowRoot?.querySelector<HTMLElement>(".autocomplete");
	// The frames before the click let the page draw the current step, those after it the result. A
	// disabled button then shows that the step has nothing left to fill in.
	const press = async () => {
		await frames();
		button()?.click();
		await frames();
		expect(button()?.ariaDisabled).toBe("true");
	};
	const scores = () => wizard.groupStage.map(({ score }) => score);
	for (const match of wizard.groupStage.slice(0, 12))
		wizard.setScore({ value: "7" }, match, "home");
	const typed = scores().slice(0, 12);
	await reload();
	await press();
	expect(scores().slice(0, 12)).toEqual(typed);
	await expect
		.poll(() => document.querySelector("[aria-live] > p")?.textContent)
		.toContain("filled_in");

	wizard.setActiveStep(2);
	// Two of the four quarter-final winners are picked by hand, and chance has to add the other
	// two without touching them.
	const byHand = [pick(wizard, "QF"), pick(wizard, "QF")];
	const called = scores();
	await reload();
	wizard.setActiveStep(2);
	await press();
	expect(winnersOf(wizard, "QF")).toEqual(expect.arrayContaining(byHand));
	expect(scores()).toEqual(called);
	const { predictionsData } = wizard;
	await reload();
	// All scores and picks came back from the token, so completing again must find nothing open.
	// The questions are left out, since none was answered and completing them would add something
	// new.
	wizard.completeGroupstage();
	wizard.completePlayOff();
	expect(wizard.predictionsData).toEqual(predictionsData);
});

test("presses lead where people want to go, though the page still shows another step", async () => {
	const wizard = await loaded(await open(serve(cup({}, { questions: [3] }))));
	await frames();
	const find = (selector: string) =>
		wizard.shadowRoot?.querySelector<HTMLElement>(selector);
	// Both clicks hit the same drawn button before the page is drawn again. They lead to step 1,
	// not on to step 2.
	find(".next")?.click();
	find(".next")?.click();
	expect(wizard.activeStep).toBe(1);
	wizard.setActiveStep(0);
	find(".autocomplete")?.click();
	// Here the page is behind too: the questions are the current step but not yet drawn. The press
	// must fill them in, which the last true below proves, while the play-off stays open.
	wizard.setActiveStep(3);
	find(".autocomplete")?.click();
	const done = wizard.predictionSteps.map(({ completed }) => completed);
	// The tables tell who goes on.
	expect(done).toEqual([true, true, false, true]);
});

test("nothing can be submitted before all has come", async () => {
	const tournament = serve(cup({}, { groups: 0, playOff: {}, questions: [3] }));
	const { real_matches: matches } = answers;
	// Without this answer the request for the matches gets a 500, so load fails as a whole
	// although the tournament itself has come.
	delete answers.real_matches;
	const wizard = await open(tournament);
	await vi.waitUntil(() => wizard.start.failure);
	expect(wizard.canSubmit).toBe(false);
	await wizard.submit();
	expect(sent()).toBeUndefined();

	answers.real_matches = matches ?? (() => ({}));
	// Starts the same element's loading once more, now with the answer back in place.
	await wizard.start.again();
	wizard.completeQuestions();
	expect(wizard.canSubmit).toBe(true);
});

test("another tournament in the address begins anew", async () => {
	const [first, second] = [cup(), cup()];
	answers[`tournaments/${first.id}`] = () => cupAnswer(first);
	const wizard = await loaded(await open(serve(first)));
	fillIn(wizard);
	serve(second);
	// Tournament and token change together on the living element, as a new address would do it.
	// After the next frames the full forecast of the first cup must no longer count, even before
	// the second has loaded.
	Object.assign(wizard, { tournament: second, token: EMPTY });
	await frames();
	expect(wizard.canSubmit).toBe(false);
	await loaded(wizard);
	// No predictions are listed, and toEqual would also accept the key with the value undefined.
	expect(wizard.predictionsData).toEqual({
		tournamentId: second.id,
		answers: [],
	});
});

/** An entry whose forecast the server has, and an older one that the store still holds. */
async function savedEntry(tournament: Tournament) {
	// A first visit makes the forecast, so that what the server gives back has the very shape that
	// the element sends.
	const maker = await loaded(await open(tournament));
	fillIn(maker);
	const { answers: chosen, predictions = [] } = maker.predictionsData;
	// The entry has no userId, so load takes it for the viewer's own. A test makes it foreign by
	// setting one.
	const team = FantasyTeam.create({ id: ids++, tournamentId: tournament.id });
	const [match] = maker.groupStage;
	maker.remove();
	await frames();
	const fantasyTeamId = team.id;
	// An older score of the first match, lying in the store. If loading read the store instead of
	// the answer, 77:77 would turn up in the forecast.
	Prediction.create({
		id: ids++,
		fantasyTeamId,
		type: "outcome",
		realMatchId: match?.originalId,
		score: [77, 77],
	});
	// The server names a saved score differently from a sent one: scores becomes score, and the
	// old key is blanked. The ids come first in each object, so a field of the item would win over
	// them.
	answers[`fantasy_teams/${team.id}/predictions`] = () => ({
		fantasyTeam: { id: team.id },
		predictions: predictions.map((item) => ({
			id: ids++,
			fantasyTeamId,
			...item,
			...("scores" in item && { score: item.scores, scores: undefined }),
		})),
		answers: chosen.map((item) => ({ id: ids++, fantasyTeamId, ...item })),
	});
	return { team, predictions };
}

test("an edit begins with what is saved, unless the link says more", async () => {
	const tournament = serve(cup({}, { questions: [3] }));
	const { predictions, team } = await savedEntry(tournament);
	answers[`predictions/${team.id}`] = () => ({ fantasyTeam: { id: team.id } });
	// This link names the entry but carries no forecast, so the saved one is shown.
	const link = Token.encode({ t: team.id });
	const wizard = await loaded(await open(tournament, { team, token: link }));
	expect(wizard.predictionsData.predictions).toEqual(predictions);
	expect(Token.decode(wizard.token).t).toBe(team.id);

	pick(wizard, "F");
	const { predictionsData, token } = wizard;
	const saved = vi.fn();
	wizard.addEventListener("saved:prediction", saved);
	await wizard.submit();
	expect(saved.mock.calls[0]?.[0]).toMatchObject({ fantasyTeam: team });
	expect(sent()).toMatchObject({
		method: "PATCH",
		url: `http://game.test/predictions/${team.id}`,
		body: { ...predictionsData, id: team.id },
	});

	// Now the token holds the changed final while the server still answers with the old forecast:
	// the token must win.
	wizard.remove();
	const again = await loaded(await open(tournament, { team, token }));
	expect(again.predictionsData).toEqual(predictionsData);
});

test("the link of somebody else's changes makes a new forecast", async () => {
	const tournament = serve(cup());
	const { predictions, team } = await savedEntry(tournament);
	const marcus = await loaded(
		await open(tournament, { team, token: Token.encode({ t: team.id }) }),
	);
	const { token } = marcus;
	marcus.remove();
	// The first visit was made as the owner, so its token names the entry. From here on the owner
	// is user 10 and the viewer user 9: load calls the entry foreign and withholds the saved
	// forecast, which leaves the token as the only source.
	Object.assign(team, { userId: login.id + 1 });
	const told = vi.fn();
	// Listens on the document, because the event comes while the element is still loading and the
	// test doesn't hold it yet.
	document.addEventListener("token:update", told, { once: true });
	const wizard = await loaded(await open(tournament, { team, token }));
	expect(wizard.predictionsData).toEqual({
		tournamentId: tournament.id,
		answers: [],
		predictions,
	});
	expect(told.mock.lastCall?.[0]).toMatchObject({ context: "new" });
	expect(Token.decode(wizard.token).t).toBeNull();
});

/** Who is named first in a group wins all, and so on down. */
function callInOrder(wizard: PredictionGames) {
	for (const match of wizard.groupStage) {
		// The last character of a name is the place in the group: Team A1 gives 1. The lower
		// number wins each match 2:0, so the tables come out in the order of the names.
		const places = [match.homeTeam, match.awayTeam].map((team) =>
			Number(team?.name.at(-1)),
		) as [number, number];
		wizard.setScore(
			{ value: places[0] < places[1] ? "2" : "0" },
			match,
			"home",
		);
		wizard.setScore(
			{ value: places[0] < places[1] ? "0" : "2" },
			match,
			"away",
		);
	}
}

test("a team that a score throws out takes nobody else with it", async () => {
	const wizard = await loaded(await open(serve(cup())));
	callInOrder(wizard);
	const find = (name: string, code: string) =>
		wizard.getPlayoffPredictions(code).find(({ team }) => team.name === name);
	const choose = (code: string, ...names: string[]) => {
		for (const name of names) {
			const entry = find(name, code);
			if (entry) wizard.togglePlayoff(entry, code);
		}
	};
	// Leaves Team C1 and Team D2 as losers of the semi-finals, so that the match for third place
	// has its two teams before one is picked there.
	choose("QF", "Team A1", "Team B1", "Team C1", "Team D2");
	choose("SF", "Team A1", "Team B1");
	choose("F", "Team B1");
	choose("LF", "Team C1");
	// The last match of group D: its third beats its second.
	const match = wizard.groupStage.at(-1);
	if (!match) throw new Error("No match");
	wizard.setScore({ value: "0" }, match, "home");
	wizard.setScore({ value: "9" }, match, "away");
	// Team D3 goes past Team D2, who drops out of the quarter-finals. The other three winners must
	// keep their picks.
	expect(find("Team D2", "QF")).toBeUndefined();
	expect(winnersOf(wizard, "QF")).toEqual(["Team A1", "Team B1", "Team C1"]);
	// With three quarter-final winners the semi-finals have three of four teams, so isComplete
	// fails and the match for third place has no entrants. Team D3 fills the gap, the losers are
	// C1 and D3, and the earlier pick of C1 must be back.
	choose("QF", "Team D3");
	expect(["SF", "F", "LF"].map((code) => winnersOf(wizard, code))).toEqual([
		["Team A1", "Team B1"],
		["Team B1"],
		["Team C1"],
	]);
});

test("teams that were picked by hand stay until a score changes the tables", async () => {
	const tournament = serve(cup());
	const wizard = await loaded(await open(tournament));
	const [first] = wizard.groupStage;
	if (!first) throw new Error("No match");
	callInOrder(wizard);
	// Looks the row up anew each time, so that the current state is read and not a row from before
	// a toggle.
	const row = (name: string) => {
		const found = wizard.qualification.find(({ team }) => team.name === name);
		if (!found) throw new Error(name);
		return found;
	};
	wizard.toggleQualification(row("Team A2"));
	wizard.toggleQualification(row("Team B3"));
	wizard.completePlayOff();
	// As many as the rank, round and winner predictions of a full cup: 8 + 14 + 2 by the counts of
	// the first test.
	const picked = wizard.predictionsData.predictions?.slice(-24);
	const isPicked = () => row("Team B3").qualified && !row("Team A2").qualified;
	const warnings = () => document.querySelectorAll("kv-notification").length;

	// A higher win changes no place in the table, so the picks by hand hold.
	wizard.setScore({ value: "3" }, first, "home");
	expect(isPicked()).toBe(true);
	// The field is empty for a moment before the next digit.
	wizard.setScore({ value: "" }, first, "home");
	// An empty field counts as no goals, so the match stands at 0:1 and the table turns. The next
	// two lines bring it over 0:0 back to 2:0.
	wizard.setScore({ value: "1" }, first, "away");
	expect(isPicked()).toBe(false);
	wizard.setScore({ value: "0" }, first, "away");
	wizard.setScore({ value: "2" }, first, "home");
	// Only now is the typing over. The tables are as they were, so the picks must be back and
	// nobody is warned about a loss that lasted for a few keystrokes.
	wizard.finishTyping();
	expect(wizard.predictionsData.predictions?.slice(-24)).toEqual(picked);
	expect(warnings()).toBe(0);

	// Another group's table is another matter.
	const last = wizard.groupStage.findLast(
		({ groupStage }) => groupStage === "D",
	);
	if (!last) throw new Error("No match");
	wizard.setScore({ value: "0" }, last, "home");
	wizard.setScore({ value: "9" }, last, "away");
	wizard.finishTyping();
	// The changed table of group D sends its new second team on, while the picks by hand in groups
	// A and B remain.
	expect(row("Team D3").qualified).toBe(true);
	expect([isPicked(), warnings()]).toEqual([true, 0]);

	wizard.setScore({ value: "9" }, first, "away");
	wizard.finishTyping();
	// The first pause already settled the loss of the picks. The second score finds none left to
	// lose, so there is one warning and not two.
	wizard.setScore({ value: "8" }, first, "away");
	wizard.finishTyping();
	expect(isPicked()).toBe(false);
	expect(wizard.predictedQualifications).toBe(8);
	expect(warnings()).toBe(1);
});

test("a link with nothing but scores leaves it to the tables who goes on", async () => {
	const details = { predictionType: "noqualifications" };
	const tournament = serve(cup({ details }));
	const maker = await loaded(await open(tournament));
	maker.completeGroupstage();
	const { p, ...rest } = Token.decode(maker.token);
	maker.remove();
	// Empties two lists of the forecast and keeps the rest, so that the link has scores but no
	// chosen teams. The eight teams below must then come from the tables.
	const token = Token.encode({ ...rest, p: { ...Object(p), t: [], q: [] } });
	const wizard = await loaded(await open(tournament, { token }));
	expect(wizard.predictedQualifications).toBe(8);
	wizard.completePlayOff();
	expect(wizard.canSubmit).toBe(true);
});

test("a cup that has begun says so, also to who is forecasting it", async () => {
	const begun = await loaded(await open(serve(cup({ status: "in_progress" }))));
	await frames();
	const find = (wizard: PredictionGames, selector: string) =>
		wizard.shadowRoot?.querySelector(selector);
	expect(find(begun, "[role=alert] kv-button")).toBeTruthy();
	expect(find(begun, ".steps")).toBeNull();

	const tournament = serve(cup());
	// Far enough ahead to load and fill in the cup while it is still open, and near enough to wait
	// for on the real clock.
	const start = new Date(Date.now() + 1500).toISOString();
	Object.assign(tournament.matchCollection ?? {}, { startTime: start });
	const wizard = await loaded(await open(tournament));
	fillIn(wizard);
	expect(wizard.canSubmit).toBe(true);
	await expect
		.poll(() => find(wizard, "[role=alert]"), { timeout: 5000 })
		.toBeTruthy();
	expect(wizard.canSubmit).toBe(false);
});

test("about a cup's match only the questions count", async () => {
	const details = { predictionType: "question" };
	const tournament = serve(cup({ details }, { questions: [3, 4] }));
	const wizard = await loaded(await open(tournament));
	wizard.completeQuestions();
	expect(wizard.canSubmit).toBe(true);
	// Within this test the name answers means those of the forecast and hides the table of the
	// server's answers.
	const { answers, predictions } = wizard.predictionsData;
	expect([answers.length, predictions]).toEqual([2, undefined]);
});

test("nobody enters a game without anything to forecast, or of another kind", async () => {
	const alert = (wizard: PredictionGames) =>
		wizard.shadowRoot?.querySelector("[role=alert]")?.textContent;
	const league = serve(cup({}, { groups: 0, playOff: {} }));
	const wizard = await loaded(await open(league));
	await expect.poll(() => alert(wizard)).toContain("nothing_to_forecast");
	await wizard.submit();
	// Not awaited through loaded: load throws for a tournament of another type, so no answer would
	// ever come.
	const fantasy = await open(serve(cup({ type: "fantasy" })));
	await expect.poll(() => alert(fantasy)).toContain("no_such_game");
	await fantasy.submit();
	expect(question()).toBeNull();
	expect(sent()).toBeUndefined();
});

test("a cup whose groups settle no play-off shows its steps, and nobody enters it", async () => {
	const tournament = serve(cup({ gameType: "basket_five_a_side" }));
	const wizard = await loaded(await open(tournament));
	fillIn(wizard);
	await wizard.submit();
	expect([wizard.canSubmit, sent()]).toEqual([false, undefined]);
	const find = (selector: string) => [
		...(wizard.shadowRoot?.querySelectorAll(selector) ?? []),
	];
	await expect
		.poll(() => find(".notice")[0]?.textContent)
		.toBe("prediction_games.cannot_complete");
	wizard.nextStep();
	await frames();
	expect(find(".qualification tbody tr")).toHaveLength(8);
	wizard.nextStep();
	await frames();
	// Four quarter-finals have 8 places and so 4 winners; halving gives 2 for the semi-finals and
	// 1 for the final. The match for third place is fixed at 1. With no teams each counter starts
	// at 0.
	expect(find(".stage.empty .counter").map((one) => one.textContent)).toEqual([
		"0 / 4",
		"0 / 2",
		"0 / 1",
		"0 / 1",
	]);
});

const question = () => document.querySelector<Prompt>("kv-modal kv-prompt");

async function answer(how: (asked: Prompt) => void): Promise<string> {
	const asked = await vi.waitUntil(question);
	await frames();
	// The text is read before the prompt is answered, as it leaves the page afterwards.
	const text = asked.shadowRoot?.textContent ?? "";
	how(asked);
	// Waits until the prompt is gone, or the next call would find the same one again.
	await vi.waitUntil(() => !asked.isConnected);
	return text;
}

test("a guest signs in first, and an entry is paid once", async () => {
	const tournament = serve(cup());
	const { team } = await savedEntry(tournament);
	const wizard = await loaded(await open(tournament));
	fillIn(wizard);
	const { token } = config;
	// Without a token the submit must end in an event for the page around it, before any question
	// about money.
	delete config.token;
	const guest = vi.fn();
	wizard.addEventListener("attempt:submit", guest);
	await wizard.submit();
	expect(guest.mock.calls[0]?.[0]).toMatchObject({ component: wizard });
	expect(question()).toBeNull();

	Object.assign(config, { token });
	wizard.preventSubmit = false;
	const writes = () =>
		server.requests.filter(({ method }) => method === "POST");
	// Not awaited yet, since submit goes on only when the prompt is answered. The text shows the
	// buy-in of 5, the rake of 0.5 and their total of 5.5.
	const declined = wizard.submit();
	expect(await answer((asked) => asked.cancel())).toContain("₹5, ₹0.5, ₹5.5?");
	await declined;
	expect(writes()).toHaveLength(0);

	// The answer is lost, and the forecast changed before the next press.
	const lost = wizard.submit();
	await answer((asked) => asked.submit());
	await lost;
	pick(wizard, "F");
	// Until here the path predictions had no answer, so the first POST failed with a 500. Now
	// creating and changing an entry both succeed.
	answers.predictions = () => ({ fantasyTeam: { id: team.id } });
	answers[`predictions/${team.id}`] = answers.predictions;
	const saved = vi.fn();
	wizard.addEventListener("saved:prediction", saved);
	const { predictionsData } = wizard;
	// Two presses at once, and a double confirmation of the prompt, must lead to one further POST.
	const submitted = [wizard.submit(), wizard.submit()];
	await answer((asked) => {
		asked.submit();
		asked.submit();
	});
	// Whether this forecast takes the place of the one that may be entered.
	await answer((asked) => asked.submit());
	await Promise.all(submitted);
	const [first, second] = writes().map(({ body }) => body as { uuid: string });
	expect(writes()).toHaveLength(2);
	// The repeated POST carries the uuid of the lost one, by which both can be known as the same
	// entry. The forecast changed in between, so a PATCH with the new one follows.
	expect(second?.uuid).toBe(first?.uuid);
	expect(second).not.toHaveProperty("id");
	expect(sent()).toMatchObject({
		method: "PATCH",
		body: { ...predictionsData, id: team.id },
	});
	expect(saved).toHaveBeenCalledOnce();
});
