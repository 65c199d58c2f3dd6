import "../../lib/model/testing";
import team_creation from "../../../../sandbox/texts/en/team_creation.json";

import { type Sent, server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { Token } from "../../lib/token";
import { FantasyTeam, RealPlayer, Tournament, User } from "../../models";
import { config } from "../../services/config";
import { invalidate } from "../../services/load-team";
import { signedIn } from "../../services/network/login-token";
import type { TeamCreation } from "./team-creation";
import "./team-creation";

/**
 * A game of five-a-side for the tests of the builder: a server that has a tournament, eight players
 * in three clubs, and an entry.
 */

const DAY = 24 * 60 * 60 * 1000;

/** Real player: position, club, price in millions. */
const players = {
	101: ["goalkeeper", 1, 5],
	102: ["defender", 1, 8],
	103: ["midfielder", 2, 9],
	104: ["forward", 2, 11],
	105: ["forward", 1, 6],
	111: ["goalkeeper", 3, 4],
	112: ["defender", 3, 8.5],
	113: ["midfielder", 3, 9],
} as const;

const prices = Object.entries(players).map(([id, [, realTeamId, price]]) => ({
	id: Number(id),
	realPlayerId: Number(id),
	realTeamId,
	seasonId: 3,
	gameweek: 8,
	price,
	active: true,
}));

/** What the pick list loads. */
const listed = () => ({
	realPlayers: prices.map(({ id }) => ({ id, lastName: `Player ${id}` })),
	realTeams: [1, 2, 3].map((id) => ({ id, name: `Club ${id}` })),
	realTeamMemberships: Object.entries(players).map(
		([id, [position, realTeamId]]) => ({
			id: Number(id),
			realPlayerId: Number(id),
			realTeamId,
			seasonId: 3,
			position,
		}),
	),
	seasonPrices: [...prices],
	gameweekPrices: [...prices],
});

let ids = 5000;

interface Setting {
	/** Days from now until each round starts. */
	rounds?: Record<number, number>;
	/** Fields of the tournament. */
	[field: string]: unknown;
}

/** A tournament's answer; each has records of its own. */
export function tournamentAnswer({
	rounds = { 8: 1 },
	...fields
}: Setting = {}) {
	const id = ids++;
	const time = (days: number) =>
		new Date(Date.now() + days * DAY).toISOString();
	const times = (after: number) =>
		Object.fromEntries(
			Object.entries(rounds).map(([round, days]) => [
				round,
				time(days + after),
			]),
		);
	const gameweeks = Object.keys(rounds).map(Number);
	return {
		tournament: {
			id,
			name: "Friday Fives",
			type: "fantasy",
			status: "waiting",
			gameType: "five_a_side",
			matchCollectionId: id,
			budget: 40,
			captains: 1,
			substitutes: 0,
			goalkeeperSubstitutes: 0,
			buyIn: 10,
			rake: 1,
			details: {},
			...fields,
		},
		matchCollection: {
			id,
			gameweeks,
			seasonIds: [3],
			startTime: Object.values(times(0))[0],
			startTimes: times(0),
			endTimes: times(0.5),
		},
		matchInCollections: [{ id, matchCollectionId: id, realMatchId: 8 }],
		realMatches: [
			{
				id: 8,
				gameweek: 8,
				seasonId: 3,
				realTeamIds: [1, 2, 3],
				status: "pending",
			},
		],
		seasons: [{ id: 3, leagueId: 3 }],
		leagues: [{ id: 3, gameType: "football" }],
	};
}

/** An entry with 101 to 105, captain 104, in round 8 of three; 102 was bought at 7. */
export function entryAnswer(fields: Setting = {}) {
	const game = tournamentAnswer({
		rounds: { 7: -2, 8: 1, 9: 4 },
		status: "in_progress",
		maxTransfersPerGameweek: 1,
		transferPenalty: 4,
		...fields,
	});
	const id = ids++;
	const tournamentId = game.tournament.id;
	return {
		...game,
		...listed(),
		fantasyTeam: { id, tournamentId, userId: 1, funds: 1, uuid: "stored" },
		gameweek: {
			id,
			gameweek: 8,
			fantasyTeamId: id,
			tournamentId,
			fantasyPlayerCollectionId: id,
		},
		fantasyPlayerCollection: { id, gameType: "five_a_side", captains: 1 },
		fantasyPlayers: [101, 102, 103, 104, 105].map((realPlayerId) => ({
			id: ids++,
			fantasyPlayerCollectionId: id,
			realPlayerId,
			realTeamId: players[realPlayerId as 101][1],
			position: players[realPlayerId as 101][0],
			benchPosition: "field",
			captaincy: realPlayerId === 104 ? "captain" : "non_captain",
		})),
		initialPrices: prices.map(({ price, realPlayerId }) => ({
			realPlayerId,
			price: realPlayerId === 102 ? 7 : price,
		})),
		initialRound: 7,
		firstRound: 7,
		transferTotal: 0,
		stageTransfers: [],
	};
}

/** What the server answers by a part of the address; the longest that fits counts. */
export const answers: Record<string, (sent: Sent) => object | Promise<object>> =
	{};

const login = { id: 9, username: "anna", role: "user" };

/** Signs Anna in; without a role, whoever is there becomes a guest. */
export function signIn(role?: string): void {
	config.token = role && `.${btoa(JSON.stringify({ ...login, role }))}.`;
}

/** Begins a test: Anna is signed in, and nothing was asked for. */
export function serve(): void {
	signIn("user");
	invalidate();
	for (const owner of [FantasyTeam, RealPlayer, Tournament, User])
		owner.clearHTTPCache();
	for (const name of Object.keys(answers)) delete answers[name];
	Object.assign(answers, {
		"/translations/": () => ({
			team_creation,
			currency: { amount: "₹{amount}" },
		}),
		"/users/@me": () =>
			config.token ? { user: { id: 1, uid: 9, role: signedIn()?.role } } : {},
		"/tournaments/@me": () => ({ tournamentTickets: [] }),
		"/real_players": listed,
	});
	server.requests = [];
	server.reply = async (sent) => {
		const found = Object.keys(answers)
			.filter((part) => sent.url.includes(part))
			.sort((a, b) => a.length - b.length)
			.at(-1);
		const answer = found ? await answers[found]?.(sent) : {};
		return answer instanceof Response ? answer : structuredClone(answer ?? {});
	};
}
serve();

/** The writes that reached the server. */
export const writes = () =>
	server.requests.filter(({ method }) => method !== "GET");

/** The pick list has loaded. */
export function list(builder: TeamCreation): void {
	const detail = RealPlayer.resolve(structuredClone(listed()));
	builder.updateRealTeamMemberships(new CustomEvent("load", { detail }));
}

/** Presses players of the pick list. */
export function pick(builder: TeamCreation, ...ids: number[]): void {
	for (const id of ids) {
		const player = builder.realTeamMemberships?.find(
			({ realPlayerId }) => realPlayerId === id,
		);
		if (!player) throw new Error(`${id} isn't listed`);
		builder.togglePlayer({ realTeamMembership: player });
	}
}

/** The line-up as its token says it. */
export const lineUp = ({ teamtoken }: TeamCreation) => Token.decode(teamtoken);

/** Places a builder and waits until it has started. */
export async function build(
	answer: ReturnType<typeof tournamentAnswer>,
	looks = `context="new" teamtoken="e30="`,
): Promise<TeamCreation> {
	const { id } = answer.tournament;
	answers[`/tournaments/${id}`] ??= () => answer;
	const builder = await place<TeamCreation>(
		`<kv-team-creation tournament="${id}" ${looks}></kv-team-creation>`,
	);
	await expectStart(builder);
	return builder;
}

/** Places a builder that changes an entry. */
export async function change(
	answer: ReturnType<typeof entryAnswer>,
	looks = "",
): Promise<TeamCreation> {
	const { id } = answer.fantasyTeam;
	answers[`/fantasy_teams/${id}`] ??= () => answer;
	const token = Token.encode({ t: String(id) });
	return build(
		answer,
		`context="edit" team="${id}" teamtoken="${token}" ${looks}`,
	);
}

async function expectStart(builder: TeamCreation): Promise<void> {
	const end = Date.now() + 5000;
	while (!builder.gameweek && !builder.failure && Date.now() < end)
		await frames(1);
	await frames(3);
}
