/*
 * Starts the local services once and loads from them, through the record classes, what the screens
 * would load, signed in as one user after another. Lists of calls, partly built from the ids in
 * the sandbox's world, go to `faultsOf`, which returns messages; an empty list is the pass. The
 * tests share the services, the token in `config`, the loaded records and the log of requests.
 * They therefore need their order: the last two look at what the earlier ones have read, and the
 * score test moves the clock.
 */
import { afterAll, beforeAll, expect, test, vi } from "vitest";
import { names as icons } from "../icons/sprite";
import type { Params, Resource } from "../kvw/source/lib/model";
import type { FantasyTeam } from "../kvw/source/models/fantasy-team";
import type { RealMatchEvent } from "../kvw/source/models/real-match-event";
import { config } from "../kvw/source/services/config";
import scoring from "../kvw/source/services/prediction-rules";
import { snake } from "../sandbox/frame/names";
import type { AnyResource } from "../sandbox/frame/part";
import { ROOTS } from "../sandbox/frame/server";
import { type Services, start } from "../sandbox/start";

/**
 * Reads what the screens read from the local services, through the record classes: no answer may
 * fail, no field may be skipped, and every relation must find its record.
 */

type Forecast = Parameters<typeof scoring.groupstage>[0] &
	Parameters<typeof scoring.bonus_questions>[0] & { fantasyTeam: FantasyTeam };

/**
 * An object in second place holds the parameters of a call without an action, such as `["BetSlip",
 * { page: 0 }]`.
 */
type Call = [
	className: string,
	action?: string | number | object,
	params?: object,
];

/**
 * Set in `beforeAll`, so call lists that need ids from the services are functions, while constant
 * lists such as `walletCalls` can be built at load time.
 */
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
	// These imports have to come after the addresses are in `config`; static ones would run before
	// `beforeAll`.
	const [game, tillora, rare] = await Promise.all([
		import("../kvw/source/models"),
		import("../kvw/source/models/tillora"),
		import("../kvw/source/models/rare"),
	]);
	models = { ...game, ...rare } as unknown as typeof models;
	wallet = { ...tillora } as unknown as typeof wallet;
});

afterAll(() => services?.stop());

async function signIn(email: string): Promise<void> {
	const answer = await fetch(`${services.control}/tokens`, {
		method: "POST",
		body: JSON.stringify({ email }),
	});
	// The token is shared by the whole module and holds until the next sign-in, also across tests.
	config.token = ((await answer.json()) as { token: string }).token;
}

type AnyRecord = Record<string, unknown> & { constructor: typeof Resource };

/** The paths of all reads of the game and the wallet API, such as "/game/tournaments/:id". */
const offered = (): string[] =>
	[...services.world.parts].flatMap((part) => {
		const {
			api,
			calls = {},
			path = snake((part as AnyResource).name ?? ""),
		} = part;
		if (api !== "game" && api !== "wallet") return [];
		// A key is a method and an optional path, as in "GET :id"; a bare "GET" leaves `rest`
		// undefined, and the filter drops it, so no slash trails.
		return Object.keys(calls)
			.map((call) => call.split(" "))
			.filter(([method]) => method === "GET")
			.map(([, rest]) => [ROOTS[api], path, rest].filter(Boolean).join("/"));
	});

/** The names of a record's relations whose records have never been sent. */
function lostRelations(record: AnyRecord): string[] {
	return Object.keys(record).flatMap((key) => {
		// `realPlayerIds` becomes `realPlayers`, `tournamentId` becomes `tournament`. Keys without
		// such an ending, empty ids and ids without a field for the record are passed over.
		const name = key.replace(/Ids$/, "s").replace(/Id$/, "");
		if (name === key || !record[key] || !(name in record)) return [];
		// An order's "odds" are its price, beside "oddsId".
		const isLost = [record[name]]
			.flat()
			.some((one) => one instanceof Object && Object.keys(one).length < 2);
		// Fewer than two fields means that only a stub, such as one with just an id, stands in the
		// record's place.
		return isLost ? [`${record.constructor.className}.${name}`] : [];
	});
}

/** The values that a record works out, and fails to. */
function derivedFaults(record: AnyRecord): string[] {
	const faults: string[] = [];
	let prototype = Object.getPrototypeOf(record) as object;
	// Climbs from the record's class to the last ancestor that has `toJSON`, itself included;
	// `Object.prototype` has none, so its members aren't touched.
	while ("toJSON" in prototype) {
		const members = Object.getOwnPropertyDescriptors(prototype);
		for (const [name, { get }] of Object.entries(members)) {
			try {
				// Getters run with the record as `this`. A plain method has no `get` and yields
				// undefined, which passes; NaN is thrown to end up in the same kind of message as
				// a real error.
				const value: unknown = get?.call(record);
				if (Number.isNaN(value)) throw new Error("not a number");
			} catch (error) {
				const { className } = record.constructor;
				faults.push(`${className}.${name}: ${(error as Error).message}`);
			}
		}
		prototype = Object.getPrototypeOf(prototype) as object;
	}
	return faults;
}

/** What is wrong with the answers of these calls. */
async function faultsOf(
	api: "game" | "wallet",
	calls: Call[],
): Promise<string[]> {
	const classes = api === "game" ? models : wallet;
	const faults = new Set<string>();
	const answered: [call: string, record: AnyRecord][] = [];
	const paths = offered();
	// Anything warned of while loading becomes a fault, even if `load` itself succeeds.
	const warn = vi
		.spyOn(console, "warn")
		.mockImplementation((text) => faults.add(String(text)));
	for (const [className, action, params] of calls) {
		const call = [className, action, params]
			.map((part) => (typeof part === "object" ? JSON.stringify(part) : part))
			.join(" ");
		const owner = classes[className];
		if (!owner) {
			faults.add(`There is no class ${className}.`);
			continue;
		}
		// The services grow with the screens: what they don't have yet can't be read.
		const start = [ROOTS[api], owner.path].join("/");
		// The slashes at both ends make whole segments match: `/game/book` isn't found in
		// `/game/books/:id`. Only the resource is compared, so an unknown action of a known one is
		// still called and can fail.
		if (!paths.some((path) => `${path}/`.startsWith(`${start}/`))) continue;
		try {
			const answer = await owner.load(action as string, params as Params);
			// An answer may hold lists and single records side by side; `flat` makes one list of
			// them, and what isn't a record is left out below.
			const records = Object.values(answer).flat() as AnyRecord[];
			for (const record of records)
				if (record && typeof record === "object" && "toJSON" in record)
					answered.push([call, record]);
		} catch (error) {
			// One failure doesn't stop the run, so a test reports the faults of its whole list.
			faults.add(`${call}: ${(error as Error).message}`);
		}
	}
	// A later answer may bring what an earlier one has only named.
	for (const [call, record] of answered)
		for (const name of lostRelations(record))
			faults.add(`${call}: ${name} names a record that was never sent`);
	// Links to pages that are not loaded here.
	warn.mockImplementation(() => {});
	// The set keeps a record that several calls returned from being worked through more than once.
	for (const record of new Set(answered.map(([, record]) => record)))
		for (const fault of derivedFaults(record)) faults.add(fault);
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
		// The joined values are the key: `seasonId` 4 and `status` "pending" would give
		// "4,pending". The first record with a key supplies the calls, later ones are skipped.
		const kind = fields.map((field) => record[field]).join();
		if (!kinds.has(kind)) kinds.set(kind, calls(record));
	}
	return [...kinds.values()].flat();
}

/** An entry of each prediction tournament. */
const forecasts = (): number[] => {
	const { tournaments, fantasyTeams } = services.world.game;
	// Only the first entry of each is taken; a tournament without entries adds nothing, as
	// `flatMap` drops the empty list.
	return tournaments
		.filter(({ type }) => type === "prediction")
		.flatMap(({ id }) => fantasyTeams.where("tournamentId", id)[0]?.id ?? []);
};

const gameCalls = (): Call[] => [
	["User", "@me"],
	["Season", "@me"],
	["WhiteLabel", "stats"],
	["Banner", { tab: "active", component: "kv-tournaments" }],
	["Tournament", "@me"],
	["Tournament", { sport: "cricket", page: 0, per_page: 30 }],
	["Tournament", { sport: "football", page: 0, per_page: 30 }],
	["MatchCollection", { sport: "cricket", tab: "admin_created" }],
	["MatchCollection", { sport: "football", tab: "admin_created" }],
	["FantasyTeam", "@me", { recent: true }],
	["FantasyTeam", { duration: "all_time", per_page: 15, page: 0 }],
	["FantasyTeam", "stats", { duration: "all_time" }],
	["FavouritePlayer"],
	["Notification", "count"],
	["Notification", { offset: 0 }],
	["SavedTeam", { favourite: true, page: 0 }],
	["BetSlip", { page: 0 }],
	["OddsExchange", "bet_list", { page: 0 }],
	...oneOfEach("oddsExchanges", ["status"], ({ id }): Call[] => [
		["OddsExchange", id],
	]),
	...oneOfEach("tournaments", ["type", "gameType", "status"], ({ id }) => [
		["Tournament", id],
		["Tournament", `${id}/related`],
		["Tournament", `${id}/payouts`],
		["Tournament", `${id}/predictions`],
		["Tournament", `${id}/@me`],
		["RealPlayer", { tournament_id: id }],
		["RealMatch", { tournament_id: id }],
		["RealMatch", { tournament_id: id, prediction_stats: true }],
		["ChatRoom", `dashboard-${id}`],
		["FantasyTeam", "new", { tournament_id: id }],
	]),
	...forecasts().map((id): Call => ["FantasyTeam", `${id}/predictions`]),
	...oneOfEach("seasons", ["id"], ({ id }) => [
		["RealPlayer", { season_id: id }],
		["RealMatch", { season_id: id }],
		["RealMatch", { season_id: id, pending: true }],
		["RealTeam", { season_id: id }],
		["OddsExchange", { season_id: id, is_exchange: true }],
	]),
	...oneOfEach("realMatches", ["seasonId", "status"], ({ id }) => [
		["RealMatch", id],
		["Book", { real_match_id: id }],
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

/** The user's own line-ups: those of others stay hidden until they play. */
const ownTeams = (userId: number): Call[] => {
	const { fantasyTeams, gameweeks, tournaments, savedTeams } =
		services.world.game;
	const edit = { round: "editable", context: "edit" };
	// Entries in prediction tournaments drop out here; `gameCalls` reads some of those through
	// `forecasts`.
	const own = fantasyTeams
		.where("userId", userId)
		.map(({ id, tournamentId }) => ({
			id,
			tournament: tournaments.need(tournamentId),
		}))
		.filter(({ tournament }) => tournament.type === "fantasy");
	return [
		["FantasyTeam", "relevant"],
		...savedTeams
			.where("$userId", userId)
			.map(({ id }): Call => ["SavedTeam", id]),
		...own
			.filter(({ tournament }) => tournament.lateJoin)
			.map(({ id }): Call => ["FantasyTeam", id, edit]),
		...own.flatMap(({ id, tournament }): Call[] => [
			["FantasyTeam", id],
			["FantasyTeam", `${id}/edit`],
			...gameweeks.where("fantasyTeamId", id).flatMap((one): Call[] => [
				["Gameweek", one.id],
				["RealMatchEvent", { gameweek_id: one.id }],
				[
					"Book",
					{
						match_collection_id: tournament.matchCollectionId,
						fantasy_player_collection_id: one.fantasyPlayerCollectionId,
					},
				],
			]),
		]),
	];
};

const walletCalls: Call[] = [
	["Account", "my"],
	["AccountVerification", "status"],
	["Document"],
	["Provider"],
	["BonusCode", "auto_populatable"],
	["Campaign", "code", { code: "spring" }],
	["PlayerActivity", { page: 0, per_page: 10 }],
	["TransactionRequest", "financial", { page: 0, limit: 20 }],
	["Bet", { page: 0, limit: 20, order: "date", descending: true }],
];

const adminCalls = (): Call[] => [
	["ProxyOdds", "hollix"],
	["Translation"],
	["Translation", "strings"],
	["User", { q: "a", order: "name", limit: 10 }],
	["Tournament", "sanity"],
	["TournamentConnection"],
	["BetSlip", "user-cop/1003"],
	["TournamentTicket", "new"],
	["TournamentTicket", { page: 0, limit: 10 }],
	["WhiteLabel"],
	...oneOfEach("tournaments", ["type"], ({ id }) => [
		["Tournament", `${id}/token`],
	]),
	...oneOfEach("realMatches", ["status"], ({ id }) => [
		["RealMatch", `${id}/collections`],
	]),
];

const adminWalletCalls: Call[] = [
	["AccountVerification", { type: "all", limit: 100, page: 1 }],
	["AccountVerification", "admin_verifications_count", { type: "recent" }],
	["AccountVerification", 17],
	["Campaign"],
	["TransactionRequest", "admin_transactions_count", { limit: 100 }],
	["TransactionRequest", 1003],
];

test("what a player reads", async () => {
	await signIn("anna@example.com");
	// 5 has to be the id of the user just signed in, because line-ups of others are hidden.
	expect(await faultsOf("game", [...gameCalls(), ...ownTeams(5)])).toEqual([]);
	expect(await faultsOf("wallet", walletCalls)).toEqual([]);
}, 120_000);

test("what somebody reads who has bet and made transfers", async () => {
	await signIn("marcus@example.com");
	const slips = services.world.game.betSlips
		.where("userId", 3)
		.map(({ id }): Call => ["BetSlip", id]);
	const calls: Call[] = [["User", "@me"], ...slips, ...ownTeams(3)];
	expect(await faultsOf("game", calls)).toEqual([]);
}, 120_000);

test("what an administrator reads", async () => {
	await signIn("ada@example.com");
	expect(await faultsOf("game", [...adminCalls(), ...gameCalls()])).toEqual([]);
	const money = [...adminWalletCalls, ...walletCalls];
	expect(await faultsOf("wallet", money)).toEqual([]);
}, 120_000);

test("what a super administrator reads", async () => {
	await signIn("vera@example.com");
	const spring = { scope: "campaign", code: "spring" };
	// `User` is looked up among the wallet's classes here, unlike in the other lists.
	const calls: Call[] = [["User", "for_tickets", spring]];
	expect(await faultsOf("wallet", calls)).toEqual([]);
});

test("an entry's score is what the screens work out for its forecast", async () => {
	const counted = async () => {
		let sum = 0;
		for (const id of forecasts()) {
			// The second count reads the same paths again, so the answers of the first must not be
			// reused.
			const answer = (await models.FantasyTeam?.load(`${id}/predictions`, {
				$reload: true,
			})) as unknown as Forecast;
			const { score, extra } = answer.fantasyTeam;
			// The functions in `scoring` have to stand in the order group, playoff, question. If
			// their lines add up to 6, 4 and 0, `extra` must hold the same three, with a missing
			// one taken as 0, and `score` must be 10.
			const points = Object.values(scoring).map((count) =>
				count(answer).reduce((all, line) => all + line.totalTeamPoints, 0),
			);
			const { group = 0, playoff = 0, question = 0 } = extra ?? {};
			expect([group, playoff, question], `entry ${id}`).toEqual(points);
			expect(points.reduce((all, one) => all + one)).toBe(score);
			sum += score ?? 0;
		}
		return sum;
	};
	const now = await counted();
	expect(now).toBeGreaterThan(0);
	// One cup ends, and the next one begins.
	const by = 15 * 24 * 60 * 60 * 1000;
	// `by` is in milliseconds: 15 days make 1,296,000,000. After the jump the sum must have grown,
	// so at least one score has to go up.
	await fetch(`${services.control}/clock`, {
		method: "POST",
		body: JSON.stringify({ by }),
	});
	await signIn("ada@example.com");
	expect(await counted()).toBeGreaterThan(now);
}, 120_000);

test("all that happens in these matches has its icon", () => {
	// `all` holds the events that the tests above have loaded, so this one can't run on its own.
	// The minimum of 100 icons catches a run with too few of them.
	const events = models.RealMatchEvent?.all as unknown as RealMatchEvent[];
	const wanted = new Set(events.map(({ icon }) => icon));
	expect(wanted.size).toBeGreaterThan(100);
	expect([...wanted].filter((icon) => !icons.has(icon))).toEqual([]);
});

test("every read that the services offer is among these", async () => {
	// The services log the requests they get, so the tests above must have run; otherwise their
	// reads would be listed as missing.
	const answer = await fetch(`${services.control}/requests`);
	const requests = (await answer.json()) as { path: string }[];
	const unread = offered().filter((path) => {
		const pattern = path.replace(/:id/g, "\\d+").replace(/:\w+/g, "[^/]+");
		const isThis = new RegExp(`^${pattern}$`);
		return !requests.some((request) => isThis.test(request.path));
	});
	expect(unread, "add a call of each to those above").toEqual([]);
});
