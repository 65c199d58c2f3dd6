import { afterAll, beforeAll, expect, test, vi } from "vitest";
import type { Params, Resource } from "../kvw/source/lib/model";
import { decapitalize } from "../kvw/source/lib/model/names";
import { config } from "../kvw/source/services/config";
import { type Services, start } from "../sandbox/start";

/**
 * Reads what the screens read from the local services, through the record classes: no answer may
 * fail, no field may be skipped, and every relation must find its record.
 */

type Call = [className: string, action?: string | number, params?: object];

let services: Services;
let models: Record<string, typeof Resource>;
let wallet: Record<string, typeof Resource>;

beforeAll(async () => {
	services = await start({ speed: 0 });
	// Record classes take the addresses when they load.
	Object.assign(config, {
		root: services.game,
		paymentUrl: services.wallet,
		authUrl: services.auth,
		whiteLabel: "kelvane",
	});
	const [game, tillora, ...others] = await Promise.all([
		import("../kvw/source/models"),
		import("../kvw/source/models/tillora"),
		import("../kvw/source/models/notification"),
		import("../kvw/source/models/chat-room"),
		import("../kvw/source/models/chat-message"),
	]);
	models = Object.assign({}, game, ...others);
	wallet = { ...tillora } as unknown as typeof wallet;
}, 60_000);

afterAll(() => services?.stop());

async function signIn(email: string): Promise<void> {
	const answer = await fetch(`${services.control}/tokens`, {
		method: "POST",
		body: JSON.stringify({ email }),
	});
	config.token = ((await answer.json()) as { token: string }).token;
}

type AnyRecord = Record<string, unknown> & { constructor: typeof Resource };

/** The names of a record's relations whose records have never been sent. */
function lostRelations(record: AnyRecord): string[] {
	return Object.keys(record).flatMap((key) => {
		const name = key.replace(/Ids$/, "s").replace(/Id$/, "");
		if (name === key || !record[key] || !(name in record)) return [];
		const related = [record[name]].flat() as (object | undefined)[];
		const isLost = related.some((one) => one && Object.keys(one).length < 2);
		return isLost ? [`${record.constructor.className}.${name}`] : [];
	});
}

/** What is wrong with the answers of these calls. */
async function faultsOf(
	api: "game" | "wallet",
	calls: Call[],
): Promise<string[]> {
	const classes = api === "game" ? models : wallet;
	const faults = new Set<string>();
	const answered: [call: string, record: AnyRecord][] = [];
	const warn = vi
		.spyOn(console, "warn")
		.mockImplementation((text) => faults.add(String(text)));
	for (const [className, action, params] of calls) {
		// The services grow with the screens: what they don't have yet can't be read.
		if (!services.world.resource(api, decapitalize(className))) continue;
		const call = `${className} ${action ?? ""} ${JSON.stringify(params ?? {})}`;
		const owner = classes[className];
		if (!owner) {
			faults.add(`There is no class ${className}.`);
			continue;
		}
		try {
			const answer = await owner.load(action as string, params as Params);
			const records = Object.values(answer).flat() as AnyRecord[];
			for (const record of records)
				if (record && typeof record === "object" && "toJSON" in record)
					answered.push([call, record]);
		} catch (error) {
			faults.add(`${call}: ${(error as Error).message}`);
		}
	}
	// A later answer may bring what an earlier one has only named.
	for (const [call, record] of answered)
		for (const name of lostRelations(record))
			faults.add(`${call}: ${name} names a record that was never sent`);
	warn.mockRestore();
	return [...faults];
}

/** Calls for one record of each kind: a kind is what the given fields say. */
function oneOfEach(
	collection: string,
	fields: string[],
	calls: (record: Record<string, unknown> & { id: number }) => Call[],
): Call[] {
	const rows = services.world.game as unknown as Record<
		string,
		Iterable<Record<string, unknown> & { id: number }>
	>;
	const kinds = new Map<string, Call[]>();
	for (const record of rows[collection] ?? []) {
		const kind = fields.map((field) => record[field]).join();
		if (!kinds.has(kind)) kinds.set(kind, calls(record));
	}
	return [...kinds.values()].flat();
}

const gameCalls = (): Call[] => [
	["User", "@me"],
	["Season", "@me"],
	["Banner", undefined, { tab: "active", component: "kv-tournaments" }],
	["Tournament", "@me"],
	["Tournament", undefined, { sport: "cricket", page: 0, per_page: 30 }],
	["Tournament", undefined, { sport: "football", page: 0, per_page: 30 }],
	["MatchCollection", undefined, { sport: "cricket", tab: "admin_created" }],
	["MatchCollection", undefined, { sport: "football", tab: "admin_created" }],
	["FantasyTeam", "@me", { recent: true }],
	["FantasyTeam", undefined, { duration: "all_time", per_page: 15, page: 0 }],
	["FavouritePlayer"],
	["Notification", "count"],
	["Notification", undefined, { offset: 0 }],
	["SavedTeam", undefined, { favourite: true, page: 0 }],
	["BetSlip", undefined, { page: 0 }],
	["OddsExchange", "bet_list", { page: 0 }],
	...oneOfEach("tournaments", ["type", "gameType", "status"], ({ id }) => [
		["Tournament", id],
		["Tournament", `${id}/related`],
		["Tournament", `${id}/payouts`],
		["Tournament", `${id}/@me`],
		["RealPlayer", undefined, { tournament_id: id }],
		["RealMatch", undefined, { tournament_id: id }],
		["ChatRoom", `dashboard-${id}`],
	]),
	...oneOfEach("seasons", ["id"], ({ id }) => [
		["RealPlayer", undefined, { season_id: id }],
		["RealMatch", undefined, { season_id: id }],
		["RealMatch", undefined, { season_id: id, pending: true }],
		["RealTeam", undefined, { season_id: id }],
		["OddsExchange", undefined, { season_id: id, is_exchange: true }],
	]),
	...oneOfEach("realMatches", ["seasonId", "status"], ({ id }) => [
		["RealMatch", id],
		["Book", undefined, { real_match_id: id }],
	]),
	...oneOfEach("realTeamMemberships", ["seasonId"], (membership) => [
		[
			"RealPlayer",
			membership.realPlayerId as number,
			{ season_id: membership.seasonId },
		],
		["RealPlayer", membership.realPlayerId as number],
	]),
	...oneOfEach("matchCollections", ["gameweeks"], ({ id }) => [
		["MatchCollection", `${id}/dream_team`],
	]),
];

/** The user's own entries: the line-ups of others stay hidden until they play. */
const ownTeams = (userId: number): Call[] => [
	["FantasyTeam", "relevant"],
	...services.world.game.fantasyTeams
		.where("userId", userId)
		.map(({ id }): Call => ["FantasyTeam", id]),
];

const walletCalls: Call[] = [
	["Account", "my"],
	["AccountVerification", "status"],
	["Document"],
	["Provider"],
	["PlayerActivity", undefined, { page: 0, per_page: 10 }],
	["TransactionRequest", "financial", { page: 0, limit: 20 }],
	["Bet", undefined, { page: 0, limit: 20, order: "date", descending: true }],
];

const adminCalls: [Call[], Call[]] = [
	[
		["Translation"],
		["Translation", "strings"],
		["User", undefined, { q: "a", order: "name", limit: 10 }],
		["Tournament", "sanity"],
		["TournamentConnection"],
		["TournamentTicket", "new"],
		["TournamentTicket", undefined, { page: 0, limit: 10 }],
	],
	[
		["AccountVerification", undefined, { type: "all", limit: 100, page: 1 }],
		["Campaign"],
	],
];

test("what a player reads", async () => {
	await signIn("anna@example.com");
	expect(await faultsOf("game", [...gameCalls(), ...ownTeams(5)])).toEqual([]);
	expect(await faultsOf("wallet", walletCalls)).toEqual([]);
}, 120_000);

test("what an administrator reads", async () => {
	await signIn("ada@example.com");
	const [game, money] = adminCalls;
	expect(await faultsOf("game", [...game, ...gameCalls()])).toEqual([]);
	expect(await faultsOf("wallet", [...money, ...walletCalls])).toEqual([]);
}, 120_000);
