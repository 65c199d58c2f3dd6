/*
 * Places the list of matches and the stat tiles of one player side by side and counts the requests
 * they cause. The server answers by the season in the address, so the test can tell a shared
 * answer from a new one. It then changes the type and the season on the same elements and checks
 * what each shows.
 */
import { beforeAll, expect, test } from "vitest";
import player_profile from "../../../../sandbox/texts/en/player_profile.json";
import player_stat_tiles from "../../../../sandbox/texts/en/player_stat_tiles.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { seasonOf } from "../../lib/testing/match";
import type { PlayerStatTiles } from "../player-stat-tiles/player-stat-tiles";
import "../player-stat-tiles/player-stat-tiles";
import type { PlayerGames } from "./player-games";
import "./player-games";

beforeAll(() => useTexts({ player_profile, player_stat_tiles }));

const PLAYER = 98_001;
const season = seasonOf("football").id;

const match = (id: number, gameweek: number, status: string) => ({
	id,
	gameweek,
	status,
	seasonId: season,
	startTime: "2027-01-16T14:30:00",
	details: { name: `match ${id}` },
});

/**
 * Two matches have been played but only the first has stats, so that a row without stats is
 * covered too.
 */
const answer = {
	realPlayer: { id: PLAYER },
	realTeamMembership: {
		id: 98_002,
		realPlayerId: PLAYER,
		seasonId: season,
		position: "forward",
	},
	realMatches: [match(98_011, 1, "confirmed"), match(98_012, 2, "confirmed")],
	realPlayerMatchStats: [
		{ id: 98_021, realPlayerId: PLAYER, realMatchId: 98_011, seasonId: season },
		// The season's sum has no id.
		{
			realPlayerId: PLAYER,
			seasonId: season,
			totalPoints: 7,
			minutesPlayed: 90,
		},
	],
};

test("list and tiles share one request, and each season has its own", async () => {
	// Only the football season has data; any other request gets an empty list of matches.
	server.reply = ({ url }) =>
		url.includes(`season_id=${season}`) ? answer : { realMatches: [] };
	const box = await place(
		`<div>
			<kv-player-games player="${PLAYER}" season="${season}" type="history"></kv-player-games>
			<kv-player-stat-tiles player="${PLAYER}" season="${season}"></kv-player-stat-tiles>
		</div>`,
	);
	const games = box.querySelector("kv-player-games") as PlayerGames;
	const tiles = box.querySelector("kv-player-stat-tiles") as PlayerStatTiles;
	// Counts the requests for players since the start, so a later figure includes the earlier
	// ones.
	const asked = () =>
		server.requests.filter(({ url }) => url.includes("real_players")).length;
	const note = ({ shadowRoot }: Element) =>
		shadowRoot?.querySelector("p")?.textContent;
	await frames(4);

	expect(asked()).toBe(1);
	const rows = [
		...(games.shadowRoot?.querySelectorAll("kv-player-match") ?? []),
	];
	// The later round comes first. Match 98_012 is listed although it has no stats.
	expect(
		rows.map(({ match, matchStats }) => [match?.id, matchStats?.id]),
	).toEqual([
		[98_012, undefined],
		[98_011, 98_021],
	]);
	const total = tiles.shadowRoot?.querySelector(".total");
	expect(total?.textContent).toBe("Points7");
	await expectAccessible(box);

	// Both matches are confirmed, so no fixtures are left and the note appears. The count stays at
	// 1: the other type is drawn from the same answer.
	games.type = "fixtures";
	await frames(4);
	expect(note(games)).toBe(player_profile.no_stats_history);
	expect(asked()).toBe(1);

	// Both elements move to another season, which adds one request, not two. The type goes back to
	// history, whose note differs from that for fixtures.
	const other = seasonOf("hockey");
	games.season = other;
	tiles.season = other;
	games.type = "history";
	await frames(4);
	expect(asked()).toBe(2);
	expect(note(games)).toBe(player_profile.no_stats);
	expect(note(tiles)).toBe(player_stat_tiles.no_stats);
});
