/*
 * Tests the strip in two ways: what it shows when records change, and what it says aloud when
 * scores arrive over the socket. Both the socket and announce are replaced, so a test can play the
 * server with socket.receive and read the spoken texts from said.
 */
import { beforeAll, expect, onTestFinished, test, vi } from "vitest";
import score_summary from "../../../../sandbox/texts/en/score_summary.json";
import { frames, place, useTexts } from "../../lib/testing";
import { entry } from "../../lib/testing/entry";
import { socket } from "../../lib/testing/socket";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import type { ScoreSummary } from "./score-summary";
import "./score-summary";

/** What is said to people who hear the page. */
const said = vi.hoisted((): string[] => []);
vi.mock("socket.io-client", () => import("../../lib/testing/socket"));
vi.mock("../../services/page/announce", () => ({
	announce: (text: string) => said.push(text),
}));

beforeAll(() => useTexts({ score_summary }));

test("the strip tells points and ranks, and in which direction they move", async () => {
	const { fantasyTeam, id, tournament } = entry({ fantasyTeamsCount: 230 });
	const strip = await place<ScoreSummary>(
		`<kv-score-summary tournament="${tournament?.id}"></kv-score-summary>`,
	);
	const root = strip.shadowRoot as ShadowRoot;
	expect(root.querySelector("slot")).toBeNull();

	// The round has no rank yet, so its brackets are missing, while the total reads 17 of the 230
	// teams.
	Gameweek.create({ id, score: 42, roundRank: null });
	FantasyTeam.create({ id: fantasyTeam?.id, score: 40, rank: 17 });
	strip.gameweek = Gameweek.instance(String(id));
	await frames();
	const texts = () =>
		["gwPoints", "totalPoints"].map((name) =>
			root.querySelector(`.${name}`)?.textContent.trim(),
		);
	expect(texts()).toEqual(["This round: 42", "Total: 40 (17/230)"]);

	Gameweek.create({ id, roundRank: 7 });
	await frames();
	expect(texts()[0]).toBe("This round: 42 (7/230)");
	// The colour follows the number itself: the rank goes from 7 down to 3 and flashes red, the
	// total from 40 up to 46 and flashes green.
	Gameweek.create({ id, roundRank: 3 });
	FantasyTeam.create({ id: fantasyTeam?.id, score: 46 });
	await frames();
	const flashes = [...root.querySelectorAll<HTMLElement>(".live > div")];
	const [green, red] = ["rgb(113, 189, 79)", "rgb(231, 76, 60)"];
	expect(
		flashes.map(({ style, textContent }) => [textContent, style.color]),
	).toEqual([
		["3", red],
		["46", green],
	]);
});

test("a score of one's own is spoken, and then not before half a minute has gone", async () => {
	const [own, other] = [entry(), entry()];
	const show = ({ id }: Gameweek, looks = "") =>
		place(
			`<kv-score-summary gameweek="${id}" tournament="${own.tournamentId}" ${looks}></kv-score-summary>`,
		);
	await show(other);
	const strip = await show(own, "own");
	await frames();
	vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
	onTestFinished(() => void vi.useRealTimers());
	const hear = (score: number, { id } = own) =>
		socket.receive("fantasy:live", { gameweeks: [{ id, score }] });

	hear(7, other);
	expect(said).toEqual([]);
	// The first score is spoken at once and starts the silence. The other 99 fall into it, and
	// when it ends only the latest, 100, is told.
	for (let score = 1; score <= 100; score++) hear(score);
	expect(said).toEqual(["This round: 1"]);
	vi.advanceTimersByTime(30_000);
	expect(said.splice(0)).toEqual(["This round: 1", "This round: 100"]);
	// The silence after 100 runs out with the score unchanged, so nothing is said and no new one
	// starts.
	vi.advanceTimersByTime(90_000);
	expect(said).toEqual([]);

	hear(101);
	hear(102);
	// 102 was waiting for the silence to end; removing the strip clears that timer, so it is never
	// spoken.
	strip.remove();
	vi.advanceTimersByTime(30_000);
	expect(said).toEqual(["This round: 101"]);
});
