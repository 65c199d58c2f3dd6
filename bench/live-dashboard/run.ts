/**
 * What a live message that changes one score costs those who follow a team, or their forecast of a cup, in
 * ms of the processor's own time. With 50,000 records in the store it may cost twice as much as with 2,000,
 * and twice as much while a tester records the page.
 *
 * Then a match day on a phone that is four times slower than this machine: few frames may take over 50 ms.
 */
import type { Browser } from "playwright-core";
import { useSession } from "../../journeys/support/people";
import type { World } from "../../sandbox/frame/world";
import { playersOf } from "../../sandbox/game/fantasy-players";
import type { Services } from "../../sandbox/start";
import { client } from "../../sandbox/testing";
import { dashboardOf, roundInPlay, seasonOf } from "../playing";
import { onSite } from "../site";
import { median, stopwatch } from "../stage";
import { fillStore, nextChange, startRecording, watchFrames } from "./in-page";

const ROUNDS = 25;
const STORES = [2_000, 50_000];
const DASHBOARD = "zxt-dashboard-page kv-dashboard";
const FORECAST = "zxt-predictions-dashboard-page kv-predictions-dashboard";

/** A match day's messages, and the ms in which they come. */
const MESSAGES = 1000;
const DURATION = 30_000;
const SLOW = 50;

interface Message {
	room: string;
	event: string;
	/** Another score in each round. */
	data: (score: number) => object;
	/** Where it shows. */
	figure: string;
}

/** A page that somebody follows, and what there is to tell it. */
interface Followed {
	address: string;
	/** There once the page shows what it is for. */
	main: string;
	messages: Record<string, Message>;
}

/** What there is to tell of an entry and its players. */
function playing(world: World): Followed {
	const { game } = world;
	const gameweek = roundInPlay(world);
	const { id, tournamentId } = gameweek;
	const lineUp = game.fantasyPlayerCollections.need(
		gameweek.fantasyPlayerCollectionId,
	);
	const [played] = playersOf(lineUp).flatMap((player) =>
		game.realPlayerMatchStats
			.where("realPlayerId", player.realPlayerId)
			.filter(({ status }) => status === "playing")
			.map((stat) => ({ player, stat })),
	);
	if (!played) throw new Error("Nobody plays.");
	const { player, stat } = played;
	const messages: Record<string, Message> = {
		"the team's score": {
			room: `fantasy#${tournamentId}`,
			event: "fantasy:live",
			data: (score) => ({ gameweeks: [{ id, score }] }),
			figure: `${DASHBOARD} kv-score-summary`,
		},
		"a player's score": {
			room: `live-results#${stat.seasonId}`,
			event: "matches:live",
			data: (totalPoints) => ({
				realPlayerMatchStats: [{ id: stat.id, totalPoints }],
			}),
			figure: `${DASHBOARD} kv-field kv-player[player="${player.id}"]`,
		},
	};
	return { address: dashboardOf(gameweek), main: "kv-player", messages };
}

/** A forecast of the cup that is being played, where a group match gets another score. */
function forecast({ game }: World): Followed {
	const foretold = game.predictions.find(({ score, tournamentId }) => {
		const { status } = game.tournaments.need(tournamentId);
		return score !== undefined && status === "in_progress";
	});
	const match = game.realMatches.get(foretold?.realMatchId);
	if (!foretold || !match) throw new Error("No cup is being played.");
	const { fantasyTeamId, id, tournamentId } = foretold;
	const card = `kv-dashboard-match[prediction="${id}"]`;
	return {
		address: `/predictions-dashboard/${tournamentId}/${fantasyTeamId}`,
		main: "kv-dashboard-match",
		messages: {
			"a forecast match": {
				room: `live-results#${match.seasonId}`,
				event: "matches:live",
				data: (goals) => ({
					realMatches: [{ id: match.id, score: [goals, 0] }],
				}),
				figure: `${FORECAST} kv-dashboard-group-stage ${card}`,
			},
		},
	};
}

/** Tells of one player's points, then of one entry's, and so on: every tenth time one's own. */
function* matchDay({ game }: World, own: number) {
	const round = game.gameweeks.need(own);
	const rivals = game.gameweeks
		.where("tournamentId", round.tournamentId)
		.filter(({ gameweek, id }) => gameweek === round.gameweek && id !== own)
		.slice(0, 20);
	const stats = game.realPlayerMatchStats.filter(
		({ status }) => status === "playing",
	);
	for (let turn = 0; ; turn++) {
		const stat = stats[turn % stats.length];
		if (!stat) throw new Error("Nobody plays.");
		yield {
			room: `live-results#${stat.seasonId}`,
			event: "matches:live",
			data: { realPlayerMatchStats: [{ id: stat.id, totalPoints: turn }] },
		};
		const { id, fantasyTeamId } =
			(turn % 5 && rivals[turn % rivals.length]) || round;
		yield {
			room: `fantasy#${round.tournamentId}`,
			event: "fantasy:live",
			data: {
				gameweeks: [{ id, score: turn }],
				fantasyTeams: [{ id: fantasyTeamId, score: turn }],
			},
		};
	}
}

async function followMatchDay(
	browser: Browser,
	url: string,
	services: Services,
) {
	const { world } = services;
	const { control } = client(services);
	const session = await control("POST tokens", { email: "marcus@example.com" });
	const context = await browser.newContext({
		viewport: { width: 390, height: 844 },
	});
	await useSession(context, url, session);
	const page = await context.newPage();
	await page.goto(`${url}/dashboard/${seasonOf(world)}`);
	await page.locator("kv-player").first().waitFor();
	await page.waitForLoadState("networkidle");
	const [team = 0, round] = page.url().split("/").slice(-2).map(Number);
	const own = world.game.gameweeks
		.where("fantasyTeamId", team)
		.find(({ gameweek }) => gameweek === round);
	const devtools = await context.newCDPSession(page);
	await devtools.send("Emulation.setCPUThrottlingRate", { rate: 4 });
	const frames = page.evaluate(watchFrames, DURATION);
	const begin = performance.now();
	let sent = 0;
	for (const { room, event, data } of matchDay(world, own?.id ?? 0)) {
		if (sent === MESSAGES) break;
		const due = begin + (sent++ / MESSAGES) * DURATION;
		const pause = due - performance.now();
		if (pause > 0) await new Promise((resolve) => setTimeout(resolve, pause));
		world.toRoom(room, event, data);
	}
	const times = await frames;
	await context.close();
	return {
		frames: times.length,
		[`over ${SLOW} ms`]: times.filter((time) => time > SLOW).length,
		median: Math.round(median(times)),
		longest: Math.round(Math.max(...times)),
	};
}

await onSite(async ({ browser, url, services }) => {
	console.log(`${MESSAGES} messages in half a minute, on a slow phone:`);
	console.table([await followMatchDay(browser, url, services)]);

	const { control } = client(services);
	const tester = await control("POST tokens", { email: "tara@example.com" });
	const results: Record<string, Record<string, number>> = {};
	for (const followed of [playing, forecast]) {
		const { address, main, messages } = followed(services.world);
		const context = await browser.newContext();
		await useSession(context, url, tester);
		const page = await context.newPage();
		await page.goto(url + address);
		await page.locator(main).first().waitFor();
		await page.waitForLoadState("networkidle");
		const devtools = await page.context().newCDPSession(page);
		await devtools.send("Performance.enable", { timeDomain: "threadTicks" });
		const time = stopwatch(devtools, { isPainting: true });
		let score = 1000;

		/** Tells the page of another score, and gives what it does until that is painted. */
		const hear = ({ data, event, figure, room }: Message) =>
			time(async () => {
				const change = page.evaluate(nextChange, figure);
				// The page has to look before the message is there.
				await page.evaluate("0");
				services.world.toRoom(room, event, data(score++));
				await change;
			});

		const measure = async (state: string) => {
			for (const [name, message] of Object.entries(messages)) {
				const times: number[] = [];
				for (let round = 0; round < ROUNDS; round++)
					times.push(await hear(message));
				results[name] ??= {};
				results[name][state] = Number(median(times).toFixed(1));
			}
		};

		for (const records of STORES) {
			await page.evaluate(fillStore, records);
			await measure(`${records} records`);
		}
		await page.evaluate(startRecording);
		await measure("recorded");
		await context.close();
	}
	console.log("A dashboard in play, after a message that changes:");
	console.table(results);
});
