/*
 * Plays whole user journeys against one running sandbox: entering and editing forecasts, filling
 * in a pick'em ticket, and listening to live scores. Requests go through the HTTP API and the
 * socket as a client's would, while sample tournaments and some expected results are taken
 * straight from `services.world`. The tests share that server, so they depend on the reset before
 * each one. Time moves on when a test posts to the control clock, which is how matches get played
 * and tournaments close.
 */
import { io } from "socket.io-client";
import { afterAll, beforeEach, expect, test } from "vitest";
import type { Assertion } from "./game/assertions";
import type { Choice } from "./game/choices";
import type { FantasyTeam } from "./game/fantasy-teams";
import type { PickemCollection } from "./game/pickem-collections";
import type { Prediction } from "./game/predictions";
import type { Tournament } from "./game/tournaments";
import type { RealMatch } from "./sports/real-matches";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn, balance } = client(services);
const DAY = 24 * 60 * 60 * 1000;

// Entries, payments and clock jumps would otherwise carry over into the next test, and fixed sums
// such as the balance of 500 would no longer hold.
beforeEach(() => control("POST reset"));

const read = async (token: string, path: string) =>
	(await call(`${services.game}/${path}`, { token })).body;

/**
 * Gives back the whole answer, not just the body as `read` does, because the tests check refusals
 * by their status and error.
 */
const send = (token: string, path: string, body: object, method = "POST") =>
	call(`${services.game}/${path}`, { method, token, body });

/** The first open tournament of this kind. */
function open(
	wanted: Partial<Tournament>,
	predictionType?: Tournament["details"]["predictionType"],
): Tournament {
	// `predictionType` sits in `details`, out of reach of the flat comparison with `wanted`. Left
	// out, it matches only tournaments that have none.
	const found = services.world.game.tournaments.find(
		(one) =>
			one.status === "waiting" &&
			one.details.predictionType === predictionType &&
			Object.entries(wanted).every(
				([name, value]) => one[name as keyof Tournament] === value,
			),
	);
	if (!found) throw new Error("The sample data have no such tournament");
	return found;
}

test("a forecast is paid once, comes back with its winners, and is replaced by an edit", async () => {
	const { id } = open({ type: "prediction", buyIn: 5 }, "full");
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const { questions, choices, realMatches } = await read(
		marcus,
		`tournaments/${id}`,
	);
	const matches: RealMatch[] = realMatches;
	// Matches whose first team is not set yet are passed over, since the forecast below needs a
	// real home and away team.
	const [first, second] = matches.filter(({ realTeamIds }) => realTeamIds[0]);
	const final = matches.find(({ details }) => details.playOffStage === "F");
	const [home, away] = first?.realTeamIds ?? [];
	const forecast = {
		tournamentId: id,
		answers: questions.map(({ id: questionId }: { id: number }) => ({
			questionId,
			choiceId: choices.find((one: Choice) => one.questionId === questionId).id,
		})),
		predictions: [
			{ type: "outcome", realMatchId: first?.id, scores: [0, 1] },
			{ type: "outcome", realMatchId: second?.id, scores: [2, 2] },
			{ type: "table", realTeamId: away, rank: 1 },
			{ type: "qualification", realTeamId: away, round: final?.gameweek },
			{ type: "outcome", realMatchId: final?.id, realTeamId: away },
		],
	};

	// Both tries carry the same uuid. The first call fails on purpose and the second returns the
	// entry, yet the balance may drop only once: by 5.5 for a buy-in of 5.
	const enter = () => send(marcus, "predictions", { ...forecast, uuid: "a" });
	await control("POST next", { path: "/game/predictions", lose: true });
	await expect(enter()).rejects.toThrow();
	const { fantasyTeam } = (await enter()).body;
	expect(fantasyTeam).toMatchObject({ tournamentId: id, uuid: "a" });
	expect(await balance(marcus)).toBe(before - 5.5);

	const saved = () =>
		read(marcus, `fantasy_teams/${fantasyTeam.id}/predictions`);
	const { predictions, answers } = await saved();
	// For a match forecast by score, the winner is derived: 0:1 names the away team, 2:2 gives
	// null. The other three keep the team they were sent with and have no score.
	expect(
		predictions.map((one: Prediction) => [one.realTeamId, one.score]),
	).toEqual([
		[away, [0, 1]],
		[null, [2, 2]],
		[away, undefined],
		[away, undefined],
		[away, undefined],
	]);
	expect(answers).toHaveLength(questions.length);

	const path = `predictions/${fantasyTeam.id}`;
	const changed = { type: "outcome", realMatchId: first?.id, scores: [3, 1] };
	// The path takes the fantasy team's id. What is sent replaces the whole forecast: five
	// predictions shrink to one, the omitted answers become an empty list, and nothing more is
	// charged.
	const edit = (token: string) =>
		send(token, path, { tournamentId: id, predictions: [changed] }, "PATCH");
	expect((await edit(marcus)).status).toBe(200);
	const now = await saved();
	expect(now.predictions).toMatchObject([{ realTeamId: home, score: [3, 1] }]);
	expect(now.answers).toEqual([]);
	expect(await balance(marcus)).toBe(before - 5.5);

	// Others see it from the start on, when nobody can change it any more.
	const anna = await signIn("anna");
	const seen = async () =>
		(await read(anna, `fantasy_teams/${fantasyTeam.id}/predictions`))
			.predictions.length;
	expect((await edit(anna)).status).toBe(403);
	expect(await seen()).toBe(0);
	// Twelve days and half an hour, as `DAY / 48` is 30 minutes.
	await control("POST clock", { by: 12 * DAY + DAY / 48 });
	expect(await seen()).toBe(1);
	const late = await signIn("marcus");
	// Set directly in the world: even with this value, both an edit and a new entry have to be
	// refused.
	services.world.game.tournaments.need(id).lateJoin = 7;
	expect((await edit(late)).body.error).toBe("tournament.closed");
	expect((await send(late, "predictions", forecast)).body.error).toBe(
		"tournament.closed",
	);
});

test("what belongs to another tournament, or is said twice, is no forecast", async () => {
	const { id: tournamentId } = open({ type: "prediction", buyIn: 5 }, "full");
	const marcus = await signIn("marcus");
	const other = services.world.game.questions.find(
		(one) => one.tournamentId !== tournamentId,
	);
	// The choice does belong to its question, so the tournament is the only thing that does not
	// fit.
	const [choice] = services.world.game.choices.where(
		"questionId",
		other?.id ?? 0,
	);
	const { realMatches } = await read(marcus, `tournaments/${tournamentId}`);
	const [{ id: realMatchId }] = realMatches;
	const score = { type: "outcome", realMatchId, scores: [1, 0] };
	for (const body of [
		{ answers: [{ questionId: other?.id, choiceId: choice?.id }] },
		{ predictions: [{ ...score, realMatchId: 501 }] },
		{ predictions: [{ ...score, scores: [-3, 0.5] }] },
		{ predictions: [score, { ...score, scores: [2, 0] }] },
		{ predictions: [{ type: "table", realTeamId: 21, rank: 1 }] },
	]) {
		const answer = await send(marcus, "predictions", { tournamentId, ...body });
		expect(answer.body.error).toBe("prediction.invalid");
	}
	// None of the five refused forecasts may have cost anything.
	expect(await balance(marcus)).toBe(500);
});

test("nobody pays for guessing a score", async () => {
	const { id, buyIn } = open({ type: "prediction" }, "question");
	// With a buy-in of zero, the unchanged balance below would prove nothing.
	expect(buyIn).toBeGreaterThan(0);
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const body = { tournamentId: id, answers: [] };
	expect((await send(marcus, "predictions", body)).status).toBe(200);
	expect(await balance(marcus)).toBe(before);
});

test("a ticket costs its combinations, and scores its right rows when their matches are over", async () => {
	const { id } = open({ type: "pickem", gameType: "football" });
	const marcus = await signIn("marcus");
	const before = await balance(marcus);
	const { pickemCollections, assertions, pickemAssertionSelected } = await read(
		marcus,
		`tournaments/${id}`,
	);
	const rows: PickemCollection[] = pickemCollections;
	// One list of assertion ids per row, in the order of the rows; the picks below rely on that
	// order.
	const outcomes: number[][] = rows.map(({ assertionGroupId }) =>
		assertions
			.filter((one: Assertion) => one.assertionGroupId === assertionGroupId)
			.map((one: Assertion) => one.id),
	);
	const shares = Object.keys(pickemAssertionSelected.assertions);
	expect([rows.length, outcomes[0]?.length, shares.length]).toEqual([12, 3, 8]);

	const enter = (picks: number[]) =>
		send(marcus, "pickem_choices", { tournamentId: id, assertions: picks });
	// Two picks in each of the first three rows and one in the other nine make 15 picks and 2 × 2
	// × 2 = 8 combinations. The ticket costs 16, so 2 for each combination.
	const picks = outcomes.flatMap((ids, row) => ids.slice(0, row < 3 ? 2 : 1));
	// Without the first two picks, the first row is left empty.
	expect((await enter(picks.slice(2))).body.error).toBe("pickem.incomplete");
	expect((await enter([...picks, 1])).body.error).toBe("pickem.invalid");
	expect(picks).toHaveLength(15);
	expect((await enter(picks)).status).toBe(200);
	expect(await balance(marcus)).toBe(before - 16);

	await control("POST clock", { by: 8 * DAY });
	const { game } = services.world;
	const team = game.fantasyTeams
		.where("userId", 3)
		.find((one) => one.tournamentId === id);
	// A row counts once when one of its picks has won, so a doubled row cannot bring two points.
	const right = outcomes.filter((ids) =>
		ids.some(
			(one) =>
				picks.includes(one) && game.assertions.get(one)?.status === "won",
		),
	);
	// Without this, a ticket that was never scored could pass with 0 equal to 0.
	expect(right.length).toBeGreaterThan(0);
	expect(team?.score).toBe(right.length);
});

test("those who look at a cup hear what its matches bring", async () => {
	const { game } = services.world;
	const cup = game.tournaments.find(
		(one) => one.status === "in_progress" && one.type === "prediction",
	);
	const socket = io(services.url, { transports: ["websocket"] });
	await new Promise<void>((done) => socket.once("connect", done));
	const told = new Map<number, FantasyTeam>();
	// Listening starts before the room is joined, so no early message is missed. A later message
	// about the same team replaces the earlier one.
	socket.on("fantasy:live", ({ fantasyTeams }) => {
		for (const team of fantasyTeams) told.set(team.id, team);
	});
	socket.emit("join", { room: `fantasy#${cup?.id}` });
	const ranking = () =>
		read("-", `tournaments/${cup?.id}/predictions?limit=20`);
	const before: FantasyTeam[] = (await ranking()).fantasyTeams;
	await control("POST clock", { by: 8 * DAY });
	// Messages arrive independently of the answer to the clock request, hence the polling.
	await expect.poll(() => told.size).toBeGreaterThan(0);
	const after: FantasyTeam[] = (await ranking()).fantasyTeams;
	// The ranking is limited to 20 teams and need not match those that were pushed, so only teams
	// found in both are compared.
	const known = after.filter(({ id }) => told.has(id));
	expect(known.length).toBeGreaterThan(0);
	for (const { id, score, extra } of known)
		expect(told.get(id)).toMatchObject({ score, extra });
	expect(after.map(({ score }) => score)).not.toEqual(
		before.map(({ score }) => score),
	);
	socket.close();
});
