/*
 * Mounts a group-stage panel against a faked server and socket, and checks when it asks again for
 * a forecast whose group places are missing. Each test opens a panel, sends match states through
 * the socket and moves a faked clock, then counts requests and known places. The server builds its
 * replies from `last` and `cupResults` at the moment of the request, so a test changes them first.
 */
import "../../lib/model/testing";
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { match } from "../../lib/testing/match";
import { socket } from "../../lib/testing/socket";
import type { RealMatch } from "../../models/real-match";
import type { DashboardGroupStage } from "../../molecules/dashboard-group-stage/dashboard-group-stage";
import "../../molecules/dashboard-group-stage/dashboard-group-stage";
import { config } from "../config";

// Vitest hoists this above the imports, so modules that import the client get the fake one.
vi.mock("socket.io-client", () => import("../../lib/testing/socket"));

let ids = 9000;
/** The last match of the only group. */
let last: RealMatch;
/** The places that the service has counted. */
let cupResults: object[];

/**
 * Places count as missing only with a presence rule, a group match and a table prediction whose
 * team has no result, hence all three here.
 */
const forecast = (entry: number) => ({
	fantasyTeam: { id: entry },
	predictions: [
		{ id: entry * 10, type: "outcome", realMatchId: last.id, score: [1, 0] },
		{ id: entry * 10 + 1, type: "table", realTeamId: winner(), rank: 1 },
	],
	predictionRules: [{ id: 1, round: 1, presence: 5 }],
	cupResults,
});

const winner = () => last.homeTeam?.id;
const count = () => {
	cupResults = [{ id: ids++, realTeamId: winner(), rank: 1 }];
};

const asked = () =>
	server.requests.filter(({ url }) => url.includes("predictions")).length;

const hear = (status: string) =>
	socket.receive("matches:live", { realMatches: [{ id: last.id, status }] });

/** Opens a forecast, and tells how many places it knows. */
async function open() {
	const panel = await place<DashboardGroupStage>(
		`<kv-dashboard-group-stage team="${ids++}"></kv-dashboard-group-stage>`,
	);
	await expect.poll(() => panel.forecast.answer).toBeTruthy();
	server.requests = [];
	// Faked only after the first answer is there; other clocks, such as animation frames, stay
	// real.
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	return {
		panel,
		places: () => panel.forecast.answer?.cupResults?.length,
	};
}

beforeAll(() => vi.dynamicImportSettled());

beforeEach(() => {
	config.spreadSeconds = 10;
	onTestFinished(() => {
		config.spreadSeconds = 0;
	});
	last = match("football", {
		teams: ["Norvik", "Brava"],
		status: "live",
		score: [1, 0],
		details: { groupStage: "A" },
	});
	cupResults = [];
	server.requests = [];
	server.reply = ({ url }) => {
		const [, entry] = /fantasy_teams\/(\d+)\/predictions/.exec(url) ?? [];
		return entry ? forecast(Number(entry)) : {};
	};
});

test("the final places are asked for once, when the last match of the groups is confirmed", async () => {
	const { places } = await open();
	for (const status of ["live", "ended"]) hear(status);
	await vi.advanceTimersByTimeAsync(60_000);
	expect(asked()).toBe(0);

	count();
	hear("confirmed");
	// The question waits within the spread of ten seconds, and the second message finds it pending
	// and adds none.
	expect(asked()).toBe(0);
	hear("confirmed");
	await vi.advanceTimersByTimeAsync(10_000);
	expect([asked(), places()]).toEqual([1, 1]);
	hear("confirmed");
	await vi.advanceTimersByTimeAsync(3_600_000);
	expect(asked()).toBe(1);
});

test("a service that hasn't counted yet, or fails, is asked again, less and less often", async () => {
	const { panel, places } = await open();
	hear("confirmed");
	await vi.advanceTimersByTimeAsync(3_600_000);
	// Pauses double from 15 s: seven of them end after 1905 s, the eighth only after 3825 s, so
	// about eight requests fit into the hour.
	expect(asked()).toBeGreaterThan(4);
	expect(asked()).toBeLessThan(10);

	const { reply } = server;
	server.reply = () => Response.json({}, { status: 500 });
	await vi.advanceTimersByTimeAsync(3 * 3_600_000);
	expect(panel.forecast.failure).toBeUndefined();
	count();
	server.reply = reply;
	// The pauses kept doubling through the failures, so the next question may be over an hour
	// away.
	await vi.advanceTimersByTimeAsync(24 * 3_600_000);
	expect(places()).toBe(1);
});

test("another entry begins anew, and nobody asks for one that has left the page", async () => {
	const { panel, places } = await open();
	hear("confirmed");
	await vi.advanceTimersByTimeAsync(3_600_000);
	Object.assign(panel, { team: ids++ });
	await frames(4);
	count();
	server.requests = [];
	// A new entry resets the pause to 15 s, plus up to ten of spread; the former one had grown to
	// 1920 s.
	await vi.advanceTimersByTimeAsync(25_000);
	expect([asked(), places()]).toEqual([1, 1]);

	cupResults = [];
	Object.assign(panel, { team: ids++ });
	await frames(4);
	// Removed while its timer runs, which detaching must clear.
	panel.remove();
	server.requests = [];
	await vi.advanceTimersByTimeAsync(3_600_000);
	expect(asked()).toBe(0);
});
