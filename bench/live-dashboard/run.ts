/**
 * What a live message that changes one score costs those who follow a team, in ms of the processor's own
 * time. With 50,000 records in the store it may cost twice as much as with 2,000.
 */
import type { World } from "../../sandbox/frame/world";
import { playersOf } from "../../sandbox/game/fantasy-players";
import { onSite } from "../site";
import { median, stopwatch } from "../stage";
import { fillStore, nextChange } from "./in-page";

const ROUNDS = 25;
const STORES = [2_000, 50_000];
const DASHBOARD = "zxt-dashboard-page kv-dashboard";

interface Message {
	room: string;
	event: string;
	/** Another score in each round. */
	data: (score: number) => object;
	/** Where it shows. */
	figure: string;
}

/** An entry of football's season in the round that is being played, and what there is to tell of it. */
function playing({ game }: World) {
	const tournament = game.tournaments.find(
		({ gameType, name }) =>
			gameType === "football" && name === "Season Classic",
	);
	const gameweek = game.gameweeks
		.where("tournamentId", tournament?.id ?? 0)
		.find(({ activePlayersCount }) => activePlayersCount > 0);
	if (!gameweek) throw new Error("Nobody plays.");
	const { fantasyTeamId, id, tournamentId } = gameweek;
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
	return {
		address: `/dashboard/${tournamentId}/${fantasyTeamId}/${gameweek.gameweek}`,
		messages,
	};
}

await onSite(async ({ browser, url, services }) => {
	const { address, messages } = playing(services.world);
	const page = await browser.newPage();
	await page.goto(url + address);
	await page.locator("kv-player").first().waitFor();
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

	const results: Record<string, Record<string, number>> = {};
	for (const records of STORES) {
		await page.evaluate(fillStore, records);
		for (const [name, message] of Object.entries(messages)) {
			const times: number[] = [];
			for (let round = 0; round < ROUNDS; round++)
				times.push(await hear(message));
			results[name] ??= {};
			results[name][`${records} records`] = Number(median(times).toFixed(1));
		}
	}
	console.log("A dashboard in play, after a message that changes:");
	console.table(results);
});
