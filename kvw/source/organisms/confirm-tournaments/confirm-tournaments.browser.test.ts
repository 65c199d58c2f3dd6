/*
 * Runs the desk in a browser against a fake server. `beforeEach` sets the usual answers, and the
 * tests steer them through `confirm`, `waiting` and `first`, which `server.reply` reads at the
 * time of a request, so a change counts from the next one on. A test opens the desk, presses its
 * buttons and compares rows, toasts and recorded requests. The tournaments are made once and
 * shared, which is why some tests set a status back to pending at their end.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import texts from "../../../../sandbox/texts/en/confirm_tournaments.json";
import user from "../../../../sandbox/texts/en/user.json";
import { type Sent, server } from "../../lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	quickHand,
	useTexts,
} from "../../lib/testing";
import { cup } from "../../lib/testing/cup";
import { tournament } from "../../lib/testing/tournament";
import { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { WhiteLabel } from "../../models/white-label";
import type { ConfirmTournaments } from "./confirm-tournaments";
import "./confirm-tournaments";

/**
 * Comes only with the answer that holds the counts, and must not turn up among the rows.
 */
const own = tournament({ name: "The administrator's own" });
const [sixes, finals] = ["Sunday Sixes", "Finals"].map((name) =>
	tournament(
		{ name, status: "pending_confirmation", whiteLabelId: 1 },
		{ sport: "football", leagues: ["Harvest Cup"] },
	),
) as [Tournament, Tournament];
/**
 * The third row, and of another kind: pressing it has to bring the predictions dashboard.
 */
const trophy = cup({ name: "Trophy", status: "pending_confirmation" });

/**
 * Answers each POST. A test may put in one that throws, which stands for a lost connection.
 */
let confirm: (sent: Sent) => object;
/** How many wait in football. */
let waiting: number;
/** Those that fit into the list. */
let first: Tournament[];

beforeEach(async () => {
	await page.viewport(1400, 900);
	await useTexts({
		confirm_tournaments: texts,
		user,
		currency: { amount: "{currency}{amount}" },
	});
	// Toasts lie in the document and not in the desk, so those of an earlier test would be read by
	// `toasts` here.
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
	for (const record of [Tournament, WhiteLabel, Season])
		record.clearHTTPCache();
	server.requests = [];
	confirm = () => ({});
	waiting = 3;
	first = [sixes, finals, trophy];
	server.reply = (sent) => {
		const { pathname } = new URL(sent.url);
		if (sent.method === "POST") return confirm(sent);
		if (pathname === "/white_labels")
			return { whiteLabels: [{ id: 1, name: "brisvel" }] };
		if (pathname === "/seasons/@me")
			return { seasons: [{ id: sixes.seasons?.[0]?.id }] };
		if (pathname === "/tournaments/@me")
			return {
				tournaments: [{ id: own.id }],
				tournamentSports: { football: waiting, hockey: 1 },
			};
		// Bare ids will do: the rows still show the names that the records were given above.
		if (pathname === "/tournaments")
			return { tournaments: first.map(({ id }) => ({ id })) };
		return {};
	};
});

const all = ({ shadowRoot }: ConfirmTournaments, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const rows = (desk: ConfirmTournaments) =>
	all(desk, "kv-row").map((row) =>
		[...row.children].map(({ textContent }) => textContent.trim()).join("|"),
	);
/** But for what the dashboard says, which gets no answers here. */
const toasts = () =>
	[...document.querySelectorAll("kv-notification")]
		.map(({ textContent }) => textContent)
		.filter((text) => text !== "failure.unknown");
const lists = () =>
	server.requests
		.map(({ url }) => decodeURIComponent(url))
		.filter((url) => url.includes("/tournaments?"))
		.map((url) => url.replace(/.*\?/, ""));

async function open(attributes = "") {
	const desk = await place<ConfirmTournaments>(
		`<kv-confirm-tournaments ${attributes}></kv-confirm-tournaments>`,
	);
	// Counts and rows come from separate requests, in either order, so both are awaited.
	await vi.waitUntil(() => desk.sportCounts && all(desk, "kv-row").length);
	await frames(3);
	return desk;
}

test("lists what waits in a sport or a season, and asks afresh", async () => {
	const desk = await open('financial="€"');
	expect(rows(desk)[0]).toBe(
		`${sixes.id}|brisvel|Sunday Sixes|20|€10|€0|Close`,
	);
	await expectAccessible(desk);
	const season = sixes.seasons?.[0];
	all(desk, "kv-seasons")[0]?.shadowRoot?.querySelector("button")?.click();
	await frames(4);
	desk.sport = "hockey";
	await frames(4);
	expect(desk.season).toBeUndefined();
	all(desk, ".list > kv-button")[0]?.click();
	await frames(4);
	const query = (sport: string) =>
		`sport=${sport}&statuses[]=pending_confirmation&per_page=50`;
	// The four are the opening, the pressed season, the change to hockey and the button that asks
	// again. The change drops the season and still makes one request, not two.
	expect(lists()).toEqual([
		query("football"),
		`${query("football")}&season_id=${season?.id}`,
		query("hockey"),
		query("hockey"),
	]);
	expect(rows(await open())[0]).toBe(
		`${sixes.id}|brisvel|Sunday Sixes|20|Close`,
	);
	// The fifth is the second desk's: it asks about football again, though that was answered
	// before.
	expect(lists()).toHaveLength(5);
});

test("shows the pressed tournament by the dashboard of its kind", async () => {
	const desk = await open(`tournament="${sixes.id}"`);
	const shown = () => all(desk, ".look > *").map(({ localName }) => localName);
	expect(shown()).toEqual(["kv-dashboard"]);
	const heard = vi.fn();
	desk.addEventListener("confirm-tournament:loaded", heard);
	all(desk, ".choose")[2]?.click();
	await frames(4);
	expect(shown()).toEqual(["kv-predictions-dashboard"]);
	expect(all(desk, ".chosen")).toHaveLength(1);
	// The listener came after the opening, so the one event belongs to the press.
	expect(heard).toHaveBeenCalledOnce();
	expect(heard.mock.lastCall?.[0]).toMatchObject({
		season: trophy.seasons?.[0],
		sport: "football",
		tournament: trophy,
	});
});

test("closes a tournament once, and doesn't guess what became of a lost answer", async () => {
	const desk = await open();
	const press = async (times = 1) => {
		// The button is looked up once, so repeated clicks hit the same one even if the desk is
		// redrawn between them.
		const [button] = all(desk, ".action kv-button");
		button?.focus();
		for (let time = 0; time < times; time++) button?.click();
		// Another one has to wait, too.
		all(desk, ".action kv-button")[1]?.click();
		await frames(5);
	};
	confirm = () => {
		throw new TypeError("Failed to fetch");
	};
	// The first click sets `confirming` at once, so the second click and the one on the other
	// tournament return early: one POST for three clicks.
	await press(2);
	expect(toasts()).toEqual([expect.stringContaining("nothing is paid twice")]);
	expect(rows(desk)).toHaveLength(3);

	confirm = () => {
		waiting = 2;
		return Response.json(
			{ error: "Round 4 is open", message: "" },
			{ status: 422 },
		);
	};
	await press();
	expect(toasts()).toEqual(["Round 4 is open"]);
	// Somebody else may have closed it.
	expect(lists()).toHaveLength(2);
	expect(rows(desk)).toHaveLength(3);
	// A refusal makes the desk ask for the counts again, too, and by then the server says 2.
	await expect.poll(() => desk.sportCounts).toEqual({ football: 2, hockey: 1 });

	confirm = () => {
		throw new TypeError("Failed to fetch");
	};
	await press();
	confirm = () => {
		waiting = 1;
		return {};
	};
	await press();
	expect(toasts()).toEqual([
		"Sunday Sixes is closed, and its prizes are paid.",
	]);
	// `first` still names all three, so the closed one is missing because the desk leaves it out.
	expect(rows(desk)).toHaveLength(2);
	// The focused button went away with its row. The table takes the focus, which would otherwise
	// be lost from the desk.
	expect(desk.shadowRoot?.activeElement?.localName).toBe("kv-table");
	await expect.poll(() => desk.sportCounts).toEqual({ football: 1, hockey: 1 });
	// The answer doesn't tell who has closed it.
	const asked = server.requests.filter(({ method }) => method === "GET");
	// The `\b` keeps a longer id that begins with the same digits from matching.
	expect(asked.map(({ url }) => url)).toContainEqual(
		expect.stringMatching(`/tournaments/${sixes.id}\\b`),
	);

	const sent = server.requests.filter(({ method }) => method === "POST");
	// A single address shows that the other tournament, clicked in every round, was never sent.
	expect(new Set(sent.map(({ url }) => url))).toEqual(
		new Set([`http://game.test/tournaments/${sixes.id}/confirm`]),
	);
	const [first, second, third, fourth] = sent.map(
		({ body }) => (body as { uuid: string }).uuid,
	);
	expect(sent).toHaveLength(4);
	// After a lost answer the next try repeats its uuid, so the server can tell that it is the
	// same payment. The refusal in the second round was a real answer, so the third starts with a
	// new one.
	expect([second, fourth]).toEqual([first, third]);
	expect(third).not.toBe(first);
});

test("who doesn't want to sign in again keeps the list, and reads why nothing is closed", async () => {
	const desk = await open();
	confirm = () =>
		Response.json({ error: "user.not_logged_in" }, { status: 401 });
	all(desk, ".action kv-button")[0]?.click();
	await expect.poll(toasts).toEqual([user.not_logged_in]);
	// One list request and three rows: unlike the 422 above, this refusal doesn't load the list
	// again.
	expect([lists().length, rows(desk).length]).toEqual([1, 3]);
});

test("a jackpot that nobody has won is called off, and says so", async () => {
	const desk = await open();
	confirm = () => ({ tournament: { id: sixes.id, status: "cancelled" } });
	all(desk, ".action kv-button")[0]?.click();
	await vi.waitFor(() =>
		expect(toasts()).toEqual([
			expect.stringMatching(/^Sunday Sixes is called off: .* his money back/),
		]),
	);
	// The answer carried "cancelled" for a record that later tests need as a waiting one.
	sixes.status = "pending_confirmation";
});

test.each([
	["closed", "Sunday Sixes was closed before, and its prizes are paid"],
	["cancelled", "Sunday Sixes was called off before"],
	[undefined, "Sunday Sixes was decided on before"],
])(
	"who comes second reads what has become of the tournament: %s",
	async (status, text) => {
		const desk = await open();
		// The usual answers are kept for all other requests; only the one for this tournament's
		// own address is replaced.
		const { reply } = server;
		server.reply = (sent) => {
			const isAsked = new URL(sent.url).pathname === `/tournaments/${sixes.id}`;
			if (!isAsked) return reply(sent);
			// Without a status in the answer the desk can't know how it ended, and the third text
			// says no more than that.
			return status ? { tournament: { id: sixes.id, status } } : {};
		};
		confirm = () =>
			Response.json({ error: "tournament.closed" }, { status: 422 });
		all(desk, ".action kv-button")[0]?.click();
		await expect.poll(toasts).toEqual([expect.stringContaining(text)]);
		sixes.status = "pending_confirmation";
	},
);

test("says that nothing waits only when no more has come", async () => {
	first = [sixes];
	const desk = await open();
	// Set before the press: closing the only row empties the list, which makes the desk load again
	// and find this one.
	first = [finals];
	all(desk, ".action kv-button")[0]?.click();
	await expect.poll(() => rows(desk).join()).toContain("Finals");
	first = [];
	const { reply } = server;
	let arrive = () => {};
	server.reply = (sent) =>
		new URL(sent.url).pathname === "/tournaments"
			? new Promise((resolve) => {
					// Holds the answer back until `arrive` is called, so that the time between the
					// emptied list and the answer can be looked at.
					arrive = () => resolve(reply(sent));
				})
			: reply(sent);
	const last = all(desk, ".action kv-button")[0];
	last?.focus();
	last?.click();
	// No rows at all, not even the notice, as long as the answer might still bring some.
	await expect.poll(() => rows(desk)).toEqual([]);
	await frames(2);
	expect(desk.shadowRoot?.activeElement).not.toBeNull();
	arrive();
	await expect.poll(() => rows(desk)).toEqual([texts.nothing]);
	sixes.status = finals.status = "pending_confirmation";
});

test("a second press at the same place doesn't close the tournament that has moved up", async () => {
	const desk = await open();
	const hand = quickHand(all(desk, ".action kv-button")[0] as HTMLElement);
	const closed = () =>
		server.requests
			.filter(({ method }) => method === "POST")
			.map(({ url }) => Number(url.split("/").at(-2)));
	hand.press();
	await expect.poll(() => rows(desk)).toHaveLength(2);
	hand.press();
	await frames(5);
	// The second press met the button of "Finals", which had moved up, and sent nothing. After the
	// wait below, the same press counts.
	expect(closed()).toEqual([sixes.id]);
	hand.wait();
	hand.press();
	await expect.poll(closed).toEqual([sixes.id, finals.id]);
});
