/*
 * Checks the strip of the user's tournaments with its server calls and its live connection
 * replaced. `FantasyTeam.load` answers from `fantasy` or `forecasts`, which a test fills before it
 * places the strip, and `rooms` mirrors the rooms joined. News comes in through `emitter` and the
 * fake `socket`; the tests then look at the cards, the fields and further calls of `load`.
 */
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import tournament_selector from "../../../../sandbox/texts/en/tournament_selector.json";
import "../../../../client/navigation";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { socket } from "../../lib/testing/socket";
import { tournament } from "../../lib/testing/tournament";
import { FantasyTeam } from "../../models/fantasy-team";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import { WhiteLabel } from "../../models/white-label";
import emitter from "../../services/emitter";
import webSocket from "../../services/live/web-socket";
import type { TournamentSelector } from "./tournament-selector";
import "./tournament-selector";

// Vitest moves this call above the imports, so the code under test gets the fake socket, the one
// through which the tests send their news.
vi.mock("socket.io-client", () => import("../../lib/testing/socket"));

const me = User.create({ id: 3, role: "user" });
const features = { predictionGames: { enabled: true } };
const whiteLabel = WhiteLabel.create({ defaults: { features } });

vi.spyOn(User, "load").mockResolvedValue({ user: me, whiteLabel } as Answer);
vi.spyOn(Season, "load").mockResolvedValue({});
vi.spyOn(Tournament.prototype, "load").mockResolvedValue({});
const load = vi.spyOn(FantasyTeam, "load");

/**
 * The rooms joined and not yet left, so a comparison finds a missing one as well as one too many.
 */
const rooms = new Set<string>();
vi.spyOn(webSocket, "joinRoom").mockImplementation((name) => {
	rooms.add(name);
});
vi.spyOn(webSocket, "leaveRoom").mockImplementation((name) => {
	rooms.delete(name);
});

beforeAll(() => useTexts({ tournament_selector }));

/** The user's tournaments, as the server lists them. */
let fantasy: Tournament[] = [];
let forecasts: Tournament[] = [];
// The calls of the test before are forgotten, and the answer is set anew because tests replace it.
beforeEach(() => {
	forecasts = [];
	load.mockClear();
	load.mockImplementation((async (
		_: string,
		query: Record<string, unknown>,
	) => {
		// Both lists come from the same call and are told apart by this parameter alone; a query
		// without it gets `fantasy`.
		const isForecast = query.tournamentType === "prediction";
		return {
			sports: { cricket: 2 },
			tournaments: isForecast ? forecasts : fantasy,
		};
	}) as never);
});

async function placeStrip(looks = `sport="cricket"`) {
	const strip = await place<TournamentSelector>(
		`<kv-tournament-selector ${looks}></kv-tournament-selector>`,
	);
	await frames(4);
	const all = (selector: string) => [
		...(strip.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
	];
	return { strip, all };
}

const held = (...all: Tournament[]) =>
	new Set(all.map(({ id }) => `fantasy#${id}`));

test("a click makes a card's tournament the current one, and all cards are live", async () => {
	const [first, second, entered] = [tournament(), tournament(), tournament()];
	const team = FantasyTeam.create({
		id: 70,
		tournamentId: second.id,
		userId: 3,
	});
	fantasy = [first, second];
	const { all, strip } = await placeStrip();
	expect(load).toHaveBeenCalledWith(
		"@me",
		expect.objectContaining({ $reload: true, recent: true, sport: "cricket" }),
	);
	expect(all(".sports")).toEqual([]);
	expect(rooms).toEqual(held(first, second));

	const heard = vi.fn();
	strip.addEventListener("select:tournament", heard);
	// A click that belongs to a swipe must not count as a choice.
	strip.scrolling = true;
	all("kv-game-card")[1]?.click();
	expect(heard).not.toHaveBeenCalled();
	strip.scrolling = false;
	all("kv-game-card")[1]?.click();
	expect(heard.mock.lastCall?.[0]).toMatchObject({
		sport: "cricket",
		tournament: second,
		team,
		round: 12,
	});
	await frames(3);
	expect(all(".selected kv-game-card")).toEqual([all("kv-game-card")[1]]);

	// The server no longer lists `second`, but its card and its room stay beside the new one.
	fantasy = [entered, first];
	emitter.emit("participated:tournament");
	await vi.waitFor(() => expect(all("kv-game-card")).toHaveLength(3));
	expect(rooms).toEqual(held(entered, first, second));
	strip.remove();
	expect(rooms.size).toBe(0);
});

test("the sports are counted again when a tournament ends, and its card stays", async () => {
	fantasy = [tournament(), tournament()];
	const { all, strip } = await placeStrip(
		`sport="cricket" tournament="${fantasy[0]?.id}"`,
	);
	const tell = (status: string) =>
		socket.receive("fantasy:live", {
			tournaments: [{ id: fantasy[0]?.id, status }],
		});
	load.mockClear();
	// The count comes with no tournaments at all, yet both cards must remain: after an end only
	// the sports are taken from the answer.
	load.mockResolvedValue({ sports: { cricket: 1 }, tournaments: [] } as never);
	// A start is no reason to count again; two frames give a wrong request time to show.
	tell("in_progress");
	await frames(2);
	expect(load).not.toHaveBeenCalled();
	tell("cancelled");
	await expect.poll(() => strip.sports).toEqual({ cricket: 1 });
	expect(all("kv-game-card")).toHaveLength(2);

	// Other cards may be on their way meanwhile.
	let bring = (_: object) => {};
	const cards = new Promise<object>((resolve) => {
		bring = resolve;
	});
	// The query with `$reload` is the count and is answered at once; the one for the cards hangs
	// until `bring` is called.
	load.mockImplementation((async (_: string, query: object) =>
		"$reload" in query ? { sports: { cricket: 3 } } : cards) as never);
	emitter.emit("participated:tournament");
	tell("cancelled");
	await expect.poll(() => strip.sports).toEqual({ cricket: 3 });
	// The cards asked for before the count are still used when they come after it, so neither load
	// cancels the other.
	bring({ tournaments: [...fantasy, tournament()] });
	await expect.poll(() => all("kv-game-card")).toHaveLength(3);
});

test("a sport without tournaments gives way to that of the first card", async () => {
	fantasy = [tournament({ gameType: "hockey" }, { sport: "hockey" })];
	const { strip } = await placeStrip(`sport="golf" persistent-tournaments`);
	await vi.waitFor(() => expect(strip.sport).toBe("hockey"));
	expect(strip.tournament).toBe(fantasy[0]);
	// The strip asks for golf first and changes its sport only when the answer brings a hockey
	// card. With `persistent-tournaments` the query's `recent` is false.
	expect(load).toHaveBeenCalledWith(
		"@me",
		expect.objectContaining({ recent: false, sport: "golf" }),
	);
});

test("leads to the other kind of games where the user has some", async () => {
	fantasy = [tournament()];
	forecasts = [tournament({ type: "prediction" })];
	const { all, strip } = await placeStrip(
		`sport="cricket" tournament="${fantasy[0]?.id}"`,
	);
	const texts = () => all(".sports kv-button").map((one) => one.textContent);
	// There is only cricket to choose, so the bar is drawn just because of the button to the other
	// kind of games.
	await vi.waitFor(() => expect(texts()).toEqual(["My forecasts"]));
	strip.tournament = forecasts[0];
	await vi.waitFor(() => expect(texts()).toEqual(["My fantasy games"]));
});
