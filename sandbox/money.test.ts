/*
 * Follows the money through whole tournaments: people enter, the clock passes the matches, an
 * administrator confirms or deletes, and the ledger has to add up. `enter` takes part in any kind
 * of game, `moved` sums what one tournament did to the wallets, and `wrongWallets` compares each
 * balance with its ledger. Entries go through the public calls, while the checks read the records
 * directly, as the services run in this process. Each test starts from a reset, and what is due is
 * paid at the confirmation, not when the matches end.
 */
import { afterAll, beforeEach, expect, test } from "vitest";
import { candidates } from "./game/candidates";
import { draft } from "./game/drafts";
import type { Tournament } from "./game/tournaments";
import { start } from "./start";
import { call, client } from "./testing";

const services = await start({ speed: 0 });
afterAll(() => services.stop());
const { control, signIn, balance } = client(services);
const { world } = services;
const { game, wallet } = world;
/**
 * In milliseconds for the clock; `startsIn` takes seconds, hence the division where it is used.
 */
const DAY = 24 * 60 * 60 * 1000;

beforeEach(() => control("POST reset"));

/**
 * Signs in for each call and fails on any error, so it serves for calls that have to succeed.
 */
const send = async (name: string, order: string, body?: object) => {
	const [method, path] = order.split(" ");
	const token = await signIn(name);
	const answer = await call(`${services.game}/${path}`, {
		method,
		token,
		body,
	});
	expect(answer.body.error).toBeUndefined();
	return answer.body;
};

/** Takes part as people do, each with a line-up or a ticket of his own. */
function enter(name: string, { id, type }: Tournament, full = 0) {
	const tournament = game.tournaments.need(id);
	if (type === "prediction")
		return send(name, "POST predictions", { tournamentId: id, answers: [] });
	// The first `full` matches get up to three outcomes and the others one, and every combination
	// is paid for: with 2 that makes 3 * 3 = 9 stakes.
	if (type === "pickem") {
		const rows = game.pickemCollections.where("tournamentId", id);
		const assertions = rows.flatMap(({ assertionGroupId }, index) =>
			game.assertions
				.where("assertionGroupId", assertionGroupId)
				.slice(0, index < full ? 3 : 1)
				.map((outcome) => outcome.id),
		);
		return send(name, "POST pickem_choices", { tournamentId: id, assertions });
	}
	const { gameweeks } = game.matchCollections.need(
		tournament.matchCollectionId,
	);
	const players = candidates(world, tournament, gameweeks[0] ?? 1);
	// Name and tournament go into the seed, so each person draws a line-up of his own.
	const random = world.random(`${name} ${id}`);
	return send(name, "POST fantasy_teams", {
		fantasyTeam: { id: -1, tournamentId: id },
		fantasyPlayerCollection: {
			id: -2,
			fantasyPlayersAttributes: draft(tournament, players, random),
		},
	});
}

/**
 * Belongs to marcus, who is user 3 in the games, and is tied to no tournament.
 */
const giveTicket = (buyIn: number) =>
	game.tournamentTickets.add({
		tournamentId: null,
		buyIn,
		seasonId: null,
		fantasyTeamId: null,
		createdAt: "2025-02-01T10:00:00.000Z",
		updatedAt: "2025-02-01T10:00:00.000Z",
		$userId: 3,
	});

/** What a tournament has moved in all wallets, by the kind of movement. */
function moved({ id }: Tournament): Record<string, number> {
	// A pool of another game could have the same `uid`, so the game is compared as well.
	const pool = wallet.pools
		.where("uid", id)
		.find((one) => one.game === "fantasy");
	// Amounts are added without a sign: a stake of 20 that was given back shows as 20 under
	// "buyin" and 20 under "buyin_refund", not as 0.
	const sums: Record<string, number> = {};
	for (const bet of wallet.bets.where("poolId", pool?.id ?? 0))
		for (const { kind, amount } of wallet.transactions.where("betId", bet.id))
			sums[kind] = (sums[kind] ?? 0) + amount;
	return sums;
}

/** Wallets whose ledger tells of another balance than they have. */
const wrongWallets = () =>
	wallet.users.filter(({ id, mainAccountId }) => {
		// Credits less debits from zero on have to explain the whole balance; the small tolerance
		// is for floating-point sums.
		const sum = wallet.transactions
			.where("$userId", id)
			.reduce(
				(all, { type, amount }) => all + (type === "credit" ? amount : -amount),
				0,
			);
		return Math.abs(sum - wallet.accounts.need(mainAccountId).balance) > 0.001;
	});

const jackpot = { type: "pickem", prizeDistributionType: "jackpot" } as const;

test("what people have paid is what the winners get, less the fee, in games of every kind", async () => {
	const people = ["marcus", "anna", "tara", "felix", "ivar", "sofia"];
	// How much of the pool the entries pay, and what the operator has promised.
	const kinds: [Partial<Tournament>, { share?: number; promised?: number }][] =
		[
			[{ buyIn: 1.11 }, {}],
			[{ buyIn: 3, prizeDistributionType: "winner_takes_all" }, {}],
			[{ buyIn: 2.15, prizeDistributionType: "double_or_nothing" }, {}],
			[{ buyIn: 2, prizeDistributionType: "satellite", satelliteCost: 5 }, {}],
			[
				{
					buyIn: 0,
					guaranteedPrizePoolAmount: 18.65,
					prizeDistributionType: "winner_takes_all",
				},
				{ promised: 18.65 },
			],
			[{ buyIn: 2, guaranteedPrizePoolAmount: 20 }, { promised: 20 }],
			[
				{
					buyIn: 2,
					type: "prediction",
					guaranteedPrizePoolAmount: 10,
					details: { predictionType: "question" },
				},
				{ promised: 10 },
			],
			[
				{
					...jackpot,
					buyIn: 1,
					details: { subtractiveRake: 30, jackpotLimits: { 1: 1 } },
				},
				{ share: 0.7 },
			],
			[
				{
					...jackpot,
					buyIn: 1,
					guaranteedPrizePoolAmount: 10,
					details: {
						subtractiveRake: 30,
						jackpotLimits: { 1: 0.5, 99: 1 },
					},
				},
				{ share: 0.35, promised: 5 },
			],
		];
	// The offers go in the order of `kinds`, and the index links each tournament to its
	// expectation later.
	const tournaments: Tournament[] = await control("POST tournaments", {
		sport: "football",
		offers: kinds.map(([offer]) => offer),
	});
	// Marcus comes first and fills two matches in a pick'em, so he holds 9 of the 14 stakes there;
	// the other five have one each.
	for (const tournament of tournaments)
		for (const [index, name] of people.entries())
			await enter(name, tournament, index ? 0 : 2);
	// Eight days take the clock past the matches, so that the results can be confirmed.
	await control("POST clock", { by: 8 * DAY });

	for (const [index, { id }] of tournaments.entries()) {
		await send("ada", `POST tournaments/${id}/confirm`);
		const tournament = game.tournaments.need(id);
		const { share = 1, promised = 0 } = kinds[index]?.[1] ?? {};
		const { buyin: paid = 0, distribute: won = 0 } = moved(tournament);
		// The larger of the two is due. In the last offer 14 stakes of 1 at a share of 0.35 make
		// 4.9, so the promised 5 counts.
		const due = Math.max(promised, paid * share);
		expect(tournament.status).toBe("closed");
		// Without this a tournament that took and paid nothing would pass the checks below.
		expect(due, `${index}`).toBeGreaterThan(0);
		const winners = game.fantasyTeams
			.where("tournamentId", id)
			.filter(({ payout }) => payout);
		// Fewer ranks than winners means that some share a place: two on the first give 1 < 2 and
		// allow 0.02 to be left over.
		const places = new Set(winners.map(({ rank }) => rank));
		// Equal shares leave less than a cent for each of them, and others nothing.
		const left = places.size < winners.length ? 0.01 * winners.length : 0;
		expect(won, `${index}`).toBeLessThan(due + 0.001);
		expect(won, `${index}`).toBeGreaterThan(due - left - 0.001);
	}
	expect(wrongWallets()).toEqual([]);
});

test("a jackpot that nobody reaches gives the stakes back", async () => {
	const [tournament] = await control("POST tournaments", {
		sport: "football",
		offers: [{ ...jackpot, buyIn: 2, details: { jackpotLimits: { 13: 1 } } }],
	});
	const before = await balance(await signIn("marcus"));
	await enter("marcus", tournament, 2);
	await enter("anna", tournament);
	// Nine combinations at 2 cost 18, with no fee on top; anna's single one brings the pool to 20.
	expect(await balance(await signIn("marcus"))).toBe(before - 18);
	const { prizePoolAmount } = game.tournaments.need(tournament.id);
	expect(prizePoolAmount).toBe(20);
	await control("POST clock", { by: 8 * DAY });
	await send("ada", `POST tournaments/${tournament.id}/confirm`);
	expect(game.tournaments.need(tournament.id).status).toBe("cancelled");
	// No prize was paid, and the refund equals what came in.
	expect(moved(tournament)).toEqual({ buyin: 20, buyin_refund: 20 });
});

test("where a thing is won nobody is paid, and the stakes stay with the house", async () => {
	const [tournament] = await control("POST tournaments", {
		sport: "football",
		offers: [{ ...jackpot, buyIn: 2, prizes: ["A bike"] }],
	});
	await enter("marcus", tournament, 2);
	await control("POST clock", { by: 8 * DAY });
	await send("ada", `POST tournaments/${tournament.id}/confirm`);
	expect(game.tournaments.need(tournament.id).status).toBe("closed");
	// Neither a prize nor a refund appears in the ledger, just the nine stakes of 2.
	expect(moved(tournament)).toEqual({ buyin: 18 });
});

test("a challenge that nobody accepts is called off, and costs nothing", async () => {
	// Two places, one for each user, so an entry without an opponent leaves the game half empty.
	const duel = { maxFantasyTeams: 2, maxFantasyTeamsPerUser: 1, buyIn: 20 };
	const [open, accepted, promised] = await control("POST tournaments", {
		sport: "football",
		offers: [duel, duel, { ...duel, guaranteedPrizePoolAmount: 50 }],
	});
	const before = await balance(await signIn("marcus"));
	await enter("marcus", open);
	// The stake of 20 and a fee of 1.
	expect(await balance(await signIn("marcus"))).toBe(before - 21);
	await enter("marcus", accepted);
	await enter("anna", accepted);
	// Marcus stays alone here too, but with a guaranteed pool the game goes ahead.
	await enter("marcus", promised);
	await control("POST clock", { by: 8 * DAY });
	const statuses = [open, accepted, promised].map(
		({ id }) => game.tournaments.need(id).status,
	);
	expect(statuses).toEqual([
		"cancelled",
		"pending_confirmation",
		"pending_confirmation",
	]);
	// The fee comes back as well as the stake, each under its own kind.
	expect(moved(open)).toEqual({
		buyin: 20,
		rake: 1,
		buyin_refund: 20,
		rake_refund: 1,
	});
	expect(wrongWallets()).toEqual([]);
});

test("a ticket comes back with its entry, or with the tournament", async () => {
	const [first, second] = await control("POST tournaments", {
		sport: "football",
		offers: [{ buyIn: 7 }, { buyIn: 7 }],
	});
	const ticket = giveTicket(7);
	// A copy, because `ticket` is the stored record that the calls below change; each return has
	// to restore all of its fields.
	const unused = { ...ticket };
	const before = await balance(await signIn("marcus"));
	const { fantasyTeam } = await enter("marcus", first);
	expect(ticket.fantasyTeamId).toBe(fantasyTeam.id);
	await send("ada", `DELETE fantasy_teams/${fantasyTeam.id}`);
	expect(ticket).toEqual(unused);
	// Given for this game alone, it still pays another one once that is off.
	ticket.tournamentId = second.id;
	await enter("marcus", second);
	// Deleting the tournament frees the ticket and also unties it, so `tournamentId` is null again
	// as in the copy.
	await send("ada", `DELETE tournaments/${second.id}`);
	expect(ticket).toEqual(unused);
	await enter("marcus", first);
	expect(ticket.fantasyTeamId).not.toBeNull();
	// All three entries were paid with the ticket, so no money has moved.
	expect(await balance(await signIn("marcus"))).toBe(before);
});

test("prizes follow an entry that is taken out, and a guarantee that is raised, until the end", async () => {
	const [{ id, teamIds }] = await control("POST tournaments", {
		sport: "football",
		startsIn: -DAY / 1000,
		offers: [{ buyIn: 5, prizeDistributionType: "winner_takes_all" }],
		teams: ["marcus", "anna", "tara"],
	});
	// Sums the payouts noted on the entries; nothing has been confirmed yet.
	const won = () =>
		game.fantasyTeams
			.where("tournamentId", id)
			.reduce((sum, { payout }) => sum + payout, 0);
	// Three entries of 5 make 15 for the winner. Without marcus's it is 10, and the guarantee of
	// 100 then outweighs what was paid in.
	expect(won()).toBe(15);
	await send("ada", `DELETE fantasy_teams/${teamIds[0]}`);
	expect(won()).toBe(10);
	const tournament = { id, guaranteedPrizePoolAmount: 100 };
	await send("ada", `PATCH tournaments/${id}`, { tournament });
	expect(won()).toBe(100);
});
