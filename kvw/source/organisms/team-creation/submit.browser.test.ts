/*
 * Drives a team builder in a browser against a played server, and checks what it asks, sends and
 * tells when a line-up, a template or a wildcard is submitted. A test usually builds one, picks
 * players, starts `submit` without awaiting it, answers the dialogs and only then awaits it;
 * awaiting it first would wait for an answer that nobody gives. `answers` holds the server's
 * replies by path, and tests replace them halfway to delay, refuse or lose one. `writes()` then
 * shows what was really sent.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import type { Button } from "../../atoms/button/button";
import type { Modal } from "../../atoms/modal/modal";
import { server } from "../../lib/model/testing";
import { frames } from "../../lib/testing";
import type { Prompt } from "../../molecules/prompt/prompt";
import { config } from "../../services/config";
import emitter from "../../services/emitter";
import { focusedElement } from "../../services/overlays/focus";
import { turn } from "../../services/page/turn";
import type { TeamCreation } from "./team-creation";
import {
	answers,
	build,
	change,
	entryAnswer,
	lineUp,
	list,
	pick,
	serve,
	signIn,
	tournamentAnswer,
	writes,
} from "./testing";

beforeEach(() => {
	serve();
	// Set anew for each test, because many of them replace it.
	answers["/fantasy_teams"] = () => ({
		fantasyTeam: { id: 70, name: "Anna" },
		gameweek: { id: 71, gameweek: 8 },
	});
	// Dialogs hang on the document, not in the builder, so one that a former test has left would
	// be taken for the next question.
	for (const dialog of document.querySelectorAll("kv-modal, kv-notification"))
		dialog.remove();
});

/**
 * Finds the first prompt in the document, or null. With two of them open it can't tell which is
 * the newer one.
 */
const question = () => document.querySelector<Prompt>("kv-modal kv-prompt");

/** Waits for a question, and answers it. */
async function answer(how: (asked: Prompt) => void): Promise<string> {
	// The text is read before the reply, as the prompt goes away with it. Waiting until it is gone
	// keeps the next call from answering the same prompt again.
	const asked = await vi.waitUntil(question);
	await frames();
	const text = asked.shadowRoot?.textContent ?? "";
	how(asked);
	await vi.waitUntil(() => !asked.isConnected);
	return text;
}

const yes = (asked: Prompt) => asked.submit();
const no = (asked: Prompt) => asked.cancel();

/** All that is told of an entry, in the order in which it is told. */
function follow(builder: TeamCreation) {
	// One list for the builder's events and for those of the global emitter, so the order between
	// the two can be checked as well.
	const told: [name: string, data: unknown][] = [];
	for (const name of [
		"attempt:submit",
		"saved:fantasy-team",
		"failed:fantasyTeam",
		"relatedTournaments",
	] as const)
		builder.addEventListener(name, (event) => told.push([name, event]));
	for (const name of [
		"participated:tournament",
		"ga-request:initialized",
	] as const) {
		const listener = (data?: unknown) => told.push([name, data]);
		emitter.on(name, listener);
		// The emitter outlasts the test, so its listeners have to be taken off; those on the
		// builder can stay.
		onTestFinished(() => {
			emitter.off(name, listener);
		});
	}
	return told;
}

/** A builder with a line-up that can be entered. */
async function ready(fields: object = {}, looks = ""): Promise<TeamCreation> {
	// Without captains the five players are enough to make the line-up complete. `fields` comes
	// last and may override that; `looks` is more attributes for the element.
	const builder = await build(
		tournamentAnswer({ captains: 0, ...fields }),
		`context="new" teamtoken="e30=" ${looks}`,
	);
	list(builder);
	pick(builder, 101, 102, 103, 104, 105);
	return builder;
}

test("an entry is asked about, paid once, and told to everybody", async () => {
	const builder = await ready();
	const told = follow(builder);
	// Two presses at once, and two on the consent below, must still end in a single write.
	const submitted = [builder.submit(), builder.submit()];
	const text = await answer((asked) => {
		asked.submit();
		asked.submit();
	});
	// The buy-in of 10 and the fee of 1 make 11, and that sum is also the `eventValue` told
	// further down.
	expect(text).toContain("₹11");
	expect(text).toContain("₹10 and a fee of ₹1");
	await Promise.all(submitted);

	expect(writes()).toHaveLength(1);
	const [{ body, method, url } = {} as never] = writes();
	expect([method, url]).toEqual(["POST", "http://game.test/fantasy_teams"]);
	// The uuid is sent twice, beside the team and within it, and both have to be the same.
	const { fantasyTeam, uuid } = body as Record<string, { uuid: string }>;
	expect(fantasyTeam?.uuid).toBe(uuid);
	expect(body).toMatchObject({
		fantasyTeam: { tournamentId: builder.tournament?.id, funds: 40 },
		fantasyPlayerCollection: {
			fantasyPlayersAttributes: [101, 102, 103, 104, 105].map(
				(realPlayerId) => ({ realPlayerId }),
			),
		},
		round: 8,
	});
	// The tournament is told of twice: first with the stored team, and at the end without any
	// data.
	expect(told.map(([name]) => name)).toEqual([
		"participated:tournament",
		"relatedTournaments",
		"ga-request:initialized",
		"saved:fantasy-team",
		"participated:tournament",
	]);
	expect(told[0]?.[1]).toMatchObject({ fantasyTeam: { id: 70 } });
	expect(told[2]?.[1]).toMatchObject({ eventValue: 11 });
	expect(told[3]?.[1]).toMatchObject({ gameweek: { gameweek: 8 } });
	expect(told[4]?.[1]).toBeUndefined();

	// `isSaved` keeps `cantSubmit` true from here on, so a third press sends nothing.
	expect(builder.cantSubmit).toBe(true);
	await builder.submit();
	expect(writes()).toHaveLength(1);
});

test("the button is at work from the press on, whatever that waits for", async () => {
	const builder = await ready();
	const button = builder.shadowRoot?.querySelector<Button>(".finish_step");
	// Does nothing until the server is asked: the handler below then puts the promise's `resolve`
	// in its place. Calling it earlier would answer nobody, hence the wait for a write before
	// `save`.
	let save = (_answer: object) => {};
	answers["/fantasy_teams"] = () =>
		new Promise((resolve) => {
			save = resolve;
		});
	let know = (_answer: object) => {};
	// Replaced only after `ready`, so it is the look-up made by the press that hangs. The button
	// has to be loading although no question has come up yet.
	answers["/tournaments/@me"] = () =>
		new Promise((resolve) => {
			know = resolve;
		});
	const submitted = builder.submit();
	await frames();
	expect(question()).toBeNull();
	expect(button?.loading).toBe(true);
	know({ tournamentTickets: [] });
	await answer(yes);
	await vi.waitUntil(() => writes().length);
	await frames();
	expect(button?.loading).toBe(true);
	save({ fantasyTeam: { id: 70 } });
	await submitted;
	await frames();
	expect(button?.loading).toBe(false);
});

test.each<[string, object, string]>([
	["a freeroll", { freeroll: true }, ""],
	["a tournament without a buy-in", { buyIn: 0 }, ""],
	["a host that has asked already", {}, "skip-confirm"],
])("%s asks nothing", async (_, fields, looks) => {
	// `answer` isn't called here, so a question that came up after all would keep `submit` waiting
	// until the test times out.
	const builder = await ready(fields, looks);
	await builder.submit();
	expect(question()).toBeNull();
	expect(writes()).toHaveLength(1);
});

test("the creator pays for each copy, and a ticket before money", async () => {
	// Three copies at 10 and 1 make 30 and 3, together 33, on the button as well as in the
	// question.
	const builder = await ready({ userId: 1, copies: 3 });
	const button = builder.shadowRoot?.querySelector(".finish_step");
	await expect.poll(() => button?.textContent).toContain("33");
	let submitted = builder.submit();
	expect(await answer(no)).toContain("₹33");
	await submitted;
	// It has come since the builder was opened.
	answers["/tournaments/@me"] = () => ({
		tournamentTickets: [{ id: 1, buyIn: 10 }],
	});
	// The second press has to look the tickets up again, or it would ask for money as the first
	// one did.
	submitted = builder.submit();
	const text = await answer(yes);
	expect(text).toContain("buy-in of 30 and the fee of 3");
	expect(text).toContain("Use the ticket");
	await submitted;
	expect(writes()).toHaveLength(1);
});

test("a ticket that another tab has used meanwhile is not replaced by money without a word", async () => {
	const ticket = { id: 1, buyIn: 10 };
	answers["/tournaments/@me"] = () => ({ tournamentTickets: [ticket] });
	const builder = await ready();
	const submitted = builder.submit();
	// The reply may change only once the question is there: the first look-up has then found the
	// ticket, and the one after the consent finds none.
	await vi.waitUntil(question);
	answers["/tournaments/@me"] = () => ({ tournamentTickets: [] });
	const first = question();
	first?.submit();
	// `question` might still give the first prompt, so the new one is sought as the one that isn't
	// the first.
	const asked = await vi.waitUntil(() =>
		[...document.querySelectorAll("kv-prompt")].find((one) => one !== first),
	);
	await frames();
	// The button that would agree to pay. Neither a click beside the prompt nor one on this button
	// may close it at this moment.
	const consent = asked.shadowRoot?.querySelector(".responses [accent]");
	// The second half of a double click on the ticket.
	for (const target of [document.body, consent]) {
		const place = { detail: 1, clientX: 300, clientY: 250 };
		// `composed` lets the click leave the prompt's shadow root, as a real one does.
		target?.dispatchEvent(
			new MouseEvent("click", { bubbles: true, composed: true, ...place }),
		);
	}
	expect(asked.shadowRoot?.textContent).toContain("Your ticket has been used");
	expect(asked.shadowRoot?.textContent).toContain("₹11");
	asked.cancel();
	await submitted;
	expect(writes()).toEqual([]);
});

test("whoever leaves while his ticket is looked up hears that nothing was sent", async () => {
	const mine = () => ({ tournamentTickets: [{ id: 1, buyIn: 10 }] });
	answers["/tournaments/@me"] = mine;
	const builder = await ready();
	const submitted = builder.submit();
	await vi.waitUntil(question);
	// The look-up that follows the consent is held back, so the builder can be removed between the
	// yes and the sending.
	let know = (_answer: object) => {};
	answers["/tournaments/@me"] = () =>
		new Promise((resolve) => {
			know = resolve;
		});
	await answer(yes);
	expect(builder.inert).toBe(true);
	builder.remove();
	// The ticket is still there, so the only reason to send nothing is that the builder has gone.
	know(mine());
	await submitted;
	expect(writes()).toEqual([]);
	const toast = document.querySelector("kv-notification");
	expect(toast?.textContent).toContain("not in Friday Fives: You left");
});

test("a ticket that another tab holds for too long leaves nobody waiting, and nothing is sent", async () => {
	answers["/tournaments/@me"] = () => ({
		tournamentTickets: [{ id: 1, buyIn: 10 }],
	});
	const builder = await ready();
	// Takes the turn for the tickets as another tab would, and keeps it until `free` is called.
	const free = await turn("tickets");
	const submitted = builder.submit();
	await vi.waitUntil(question);
	// Only `setTimeout` is faked, so `frames` can go on working while the waiting time is skipped.
	vi.useFakeTimers({ toFake: ["setTimeout"] });
	onTestFinished(() => {
		vi.useRealTimers();
	});
	question()?.submit();
	await frames();
	expect(builder.inert).toBe(true);
	// The real timers come back at once because the rest of the test needs them. The hook above is
	// for a test that fails before it gets here.
	await vi.advanceTimersByTimeAsync(31_000);
	vi.useRealTimers();
	await submitted;
	expect([builder.inert, writes()]).toEqual([false, []]);
	expect(document.querySelector("kv-notification")).not.toBeNull();

	// With the turn given back, the same builder enters at the next press: the wait that ran out
	// must not leave it locked.
	free();
	const again = builder.submit();
	await answer(yes);
	await again;
	expect(writes()).toHaveLength(1);
});

test("nobody pays for the next round who has said yes to the one that has begun meanwhile", async () => {
	const rounds = { 8: 1, 9: 4 };
	const builder = await ready({ lateJoin: 9, rounds });
	// Presses once and gives the replies in order, one for each question. A reply too many would
	// wait for a question that doesn't come.
	const press = async (...replies: ((asked: Prompt) => void)[]) => {
		const submitted = builder.submit();
		const texts = [];
		for (const reply of replies) texts.push(await answer(reply));
		await submitted;
		return texts;
	};
	const inTwoDays = Date.now() + 2 * 24 * 60 * 60 * 1000;
	const begin = (asked: Prompt) => {
		// The clock jumps while the question is open, so the yes is given for round 8 when that
		// one has already begun.
		vi.spyOn(Date, "now").mockReturnValue(inTwoDays);
		asked.submit();
	};
	onTestFinished(() => {
		vi.restoreAllMocks();
	});
	// The first text is skipped; the second question is the one that names the new round, and
	// declining it sends nothing.
	const [, late] = await press(begin, no);
	expect(late).toContain("the next one, round 9");
	expect(writes()).toEqual([]);
	// The clock still stands two days on, and both questions have to be agreed to before anything
	// is sent for round 9.
	await press(yes, yes);
	expect(writes()).toMatchObject([{ body: { round: 9 } }]);
});

test("who has no ticket where one is needed isn't asked for money first", async () => {
	const builder = await ready({ ticketOnly: true });
	const told = follow(builder);
	const message = "tournament.ticket_only";
	// The refusal comes from the server: the entry is sent without a question, and its error is
	// handed on to the host.
	answers["/fantasy_teams"] = () => Response.json({ message }, { status: 422 });
	await builder.submit();
	expect(question()).toBeNull();
	expect(told).toMatchObject([["failed:fantasyTeam", { error: { message } }]]);
});

test("a line-up with gaps sends nothing, and shows them", async () => {
	const builder = await ready();
	// Picking somebody who is in the line-up takes him out, which leaves four of five.
	pick(builder, 101);
	await builder.submit();
	expect(builder.missingInFocus).toBe(true);
	expect(writes()).toEqual([]);
	// The gaps show themselves only for a moment, so the flag has to fall again by itself.
	await vi.waitFor(() => expect(builder.missingInFocus).toBe(false));
});

test("what is declined or refused can be tried again, and without an answer as the same entry", async () => {
	const builder = await ready();
	const told = follow(builder);
	let submitted = builder.submit();
	await answer(no);
	await submitted;
	expect(told).toMatchObject([["failed:fantasyTeam", { error: "cancelled" }]]);
	expect(writes()).toEqual([]);

	const button = builder.shadowRoot?.querySelector<HTMLElement>(".finish_step");
	const saved = answers["/fantasy_teams"];
	const message = "bet.user.cant_afford";
	// The order matters: the lost answer comes first, so the refused attempt is a repetition of it
	// and has to carry its uuid.
	const failures = [
		() => Promise.reject(new TypeError("Failed to fetch")),
		() => Response.json({ message }, { status: 422 }),
	];
	const toasts = [];
	for (const failure of failures) {
		answers["/fantasy_teams"] = failure;
		button?.focus();
		submitted = builder.submit();
		await answer(yes);
		await submitted;
		expect(builder.cantSubmit).toBe(false);
		// Whoever works by keyboard presses again.
		expect(focusedElement()).toBe(button);
		toasts.push(
			await vi.waitUntil(() => document.querySelector("kv-notification")),
		);
	}
	// The older toast has to be gone by the time the second one is there, or two messages that
	// contradict each other would stand side by side.
	const [unanswered, refused] = toasts;
	expect(unanswered?.textContent).toContain("you never pay twice");
	expect(unanswered?.isConnected).toBe(false);
	expect(refused?.textContent).not.toContain("twice");
	expect(told.at(-1)?.[1]).toMatchObject({
		error: { message },
		tournament: builder.tournament,
	});

	answers["/fantasy_teams"] = saved ?? Object;
	pick(builder, 102, 112);
	submitted = builder.submit();
	await answer(yes);
	await submitted;
	const uuids = writes().map(({ body }) => (body as { uuid: string }).uuid);
	// The refusal settles that the entry wasn't made, and `sendEntry` forgets it. So the third
	// uuid isn't compared with the others.
	expect(uuids).toHaveLength(3);
	expect(uuids[1]).toBe(uuids[0]);
	// It would lie over what comes next.
	expect(refused?.isConnected).toBe(false);
});

test("players who can't take the place of those entered first are sent again as a change, never paid again", async () => {
	const builder = await ready();
	const told = follow(builder);
	// Builds the server's answer for a stored entry. The players' own ids are moved by `id`, so
	// 101 becomes 700101 in the first line-up and 800101 in the changed one.
	const entry = (id: number, ...players: number[]) => ({
		fantasyTeam: { id: 70, tournamentId: builder.tournament?.id },
		fantasyPlayers: players.map((realPlayerId) => ({
			id: id + realPlayerId,
			realPlayerId,
			benchPosition: "field",
			captaincy: "non_captain",
		})),
	});
	const first = entry(700_000, 101, 102, 103, 104, 105);
	// What the server has at the moment. Reads give this, so a change that was made without an
	// answer shows up at the next press.
	let stored = first;
	const lose = () => Promise.reject(new TypeError("Failed to fetch"));
	const press = async (...answers: ((asked: Prompt) => void)[]) => {
		const submitted = builder.submit();
		for (const one of answers) await answer(one);
		await submitted;
		return document.querySelector("kv-notification")?.textContent;
	};
	answers["/fantasy_teams"] = lose;
	await press(yes);

	pick(builder, 102, 112);
	// The repeated POST answers with the players of the first one. The builder wants 112 for 102
	// and so has to send a change, which is refused here.
	answers["/fantasy_teams"] = () => first;
	answers["/fantasy_teams/70"] = ({ method }) =>
		method === "GET"
			? stored
			: Response.json({ message: "tournament.closed" }, { status: 422 });
	// Two questions: one for the entry, and one for the change that follows from it.
	expect(await press(yes, yes)).toContain("players that you sent before");
	expect(builder.isSaved).toBe(false);
	expect(builder.cantSubmit).toBe(false);

	// It is made, but nobody hears of it.
	answers["/fantasy_teams/70"] = ({ method }) => {
		if (method === "GET") return stored;
		// Stored first and lost afterwards; the other way round the next press would find nothing
		// changed.
		stored = entry(800_000, 101, 112, 103, 104, 105);
		return lose();
	};
	expect(await press(yes)).toContain("it costs nothing");
	await frames();
	const button = builder.shadowRoot?.querySelector(".finish_step");
	expect(button?.textContent).toBe("Save changes");
	expect(told.map(([name]) => name)).not.toContain("saved:fantasy-team");

	// No question this time: the read shows the wanted players already stored, so success is told
	// and the writes stay at four.
	await press();
	expect(told.map(([name]) => name)).toContain("saved:fantasy-team");
	expect(writes().map(({ method }) => method)).toEqual([
		"POST",
		"POST",
		"PATCH",
		"PATCH",
	]);
	expect(writes().at(-1)?.body).toMatchObject({ transfers: [[102, 112]] });
});

test("who comes back while an entry is on its way pays it once, and once it is told of can enter again", async () => {
	const game = tournamentAnswer({ captains: 0, freeroll: true, name: "Fives" });
	const saved = answers["/fantasy_teams"] ?? Object;
	const uuids = () =>
		writes().map(({ body }) => (body as { uuid: string }).uuid);
	/** Enters players on a page of its own. */
	const enter = async (...players: number[]) => {
		// Counted before the press, so the wait below ends with this builder's own write and not
		// with an earlier one.
		const count = writes().length;
		const builder = await build(game);
		list(builder);
		pick(builder, ...players);
		const submitted = builder.submit();
		await vi.waitUntil(() => writes().length > count);
		return { builder, submitted };
	};
	let arrive = (_answer: object) => {};
	answers["/fantasy_teams"] = () =>
		new Promise((resolve) => {
			arrive = resolve;
		});
	const left = await enter(101, 102, 103, 104, 105);
	// The first builder leaves while its answer is held back. `arrive` still belongs to that
	// request after the reply has been replaced for the next one.
	left.builder.remove();
	answers["/fantasy_teams"] = saved;
	await (await enter(101, 112, 103, 104, 105)).submitted;
	arrive({ fantasyTeam: { id: 70 } });
	await left.submitted;
	const toast = document.querySelector("kv-notification");
	expect(toast?.textContent).toBe("You have entered Fives.");

	await (await enter(101, 102, 103, 104, 105)).submitted;
	// The second entry, with 112 for 102, goes out under the first uuid. The third has the first
	// players again but a new uuid, because by then the user has been told of the entry.
	const [first, again, anew] = uuids();
	expect(again).toBe(first);
	expect(anew).not.toBe(first);
});

test("a line-up on its way can't be changed, and leads nobody on who has left", async () => {
	let arrive = (_answer: object) => {};
	answers["/fantasy_teams"] = () =>
		new Promise((resolve) => {
			arrive = resolve;
		});
	const builder = await ready({ freeroll: true });
	const told = follow(builder);
	const submitted = builder.submit();
	await vi.waitUntil(() => writes().length);
	expect(builder.inert).toBe(true);
	builder.remove();
	arrive({ fantasyTeam: { id: 70 } });
	await submitted;
	expect(builder.inert).toBe(false);
	// Neither `saved:fantasy-team` nor `relatedTournaments` is among them, as those would lead the
	// host on. The news for everybody still goes out.
	expect(told.map(([name]) => name)).toEqual([
		"participated:tournament",
		"ga-request:initialized",
		"participated:tournament",
	]);
});

test("after a log-in the question knows the user, and the line-up stays", async () => {
	// Without a name nobody is signed in, and `prevent-submit` makes the press ask the host for a
	// log-in instead of asking for money.
	signIn();
	const builder = await ready({ userId: 1, copies: 2 }, "prevent-submit");
	const told = follow(builder);
	await builder.submit();
	expect(told).toMatchObject([["attempt:submit", { component: builder }]]);
	expect(question()).toBeNull();

	signIn("tester");
	const round = builder.gameweek;
	builder.preventSubmit = false;
	const submitted = builder.submit();
	// Two copies at 11 make 22, which shows that the creator was recognized after the log-in.
	expect(await answer(yes)).toContain("₹22");
	await submitted;
	// The very same object, so the log-in hasn't started the builder anew and thrown the picks
	// away.
	expect(builder.gameweek).toBe(round);
	expect(told.map(([name]) => name)).not.toContain("relatedTournaments");
});

test("whom the server takes for a guest signs in, and isn't told of a failure", async () => {
	const builder = await ready();
	const told = follow(builder);
	// The answer names no user, which is how the services show that they see a guest.
	answers["/users/@me"] = () => ({ whiteLabel: { id: 1 } });
	await builder.submit();
	expect(told[0]).toMatchObject(["attempt:submit", { component: builder }]);
	const toast = () => document.querySelector("kv-notification")?.textContent;
	expect([question(), toast(), writes()]).toEqual([null, undefined, []]);

	// The host goes on after the log-in. If that hasn't helped, another one won't, until people press again.
	await builder.submit();
	const asked = () => told.filter(([name]) => name === "attempt:submit");
	expect([asked().length, writes()]).toEqual([1, []]);
	expect(toast()).toBeTruthy();
	await builder.submit();
	expect(asked()).toHaveLength(2);
});

test("an invitation is sent whole", async () => {
	// Three parts divided by dots, and the server has to get all of them, not just the middle one.
	const builder = await ready({ freeroll: true }, `token="head.body.end"`);
	await builder.submit();
	expect(writes()[0]?.body).toMatchObject({
		fantasyTeam: { token: "head.body.end" },
	});
});

test("the changes of an entry are confirmed, and sent with their round", async () => {
	const answered = entryAnswer();
	const builder = await change(answered);
	const told = follow(builder);
	list(builder);
	// Read in pairs: 102 goes out and 112 comes in, then 103 goes and 113 comes.
	pick(builder, 102, 112, 103, 113);
	/** What the dialog's two buttons do. */
	const close = async (data?: Error) => {
		const body = await vi.waitUntil(() =>
			document.querySelector("kv-confirm-transfers"),
		);
		// The modal is the parent of the body that was found. Closing it with an error declines,
		// closing it without one agrees.
		(body.parentNode as Modal).close(data);
	};
	let submitted = builder.submit();
	await close(new Error("rejected"));
	await submitted;
	expect(writes()).toEqual([]);
	expect(told).toMatchObject([
		["failed:fantasyTeam", { error: { message: "rejected" } }],
	]);

	// The declined dialog has to be gone first, or the next `close` would find its body again.
	await vi.waitUntil(() => !document.querySelector("kv-modal"));
	submitted = builder.submit();
	await close();
	await submitted;
	expect(writes()).toMatchObject([
		{
			method: "PATCH",
			body: {
				transfers: [
					[102, 112],
					[103, 113],
				],
				internal: {},
				round: 8,
			},
		},
	]);
	// The first event belongs to the declined attempt and is left out.
	expect(told.slice(1).map(([name]) => name)).toEqual([
		"participated:tournament",
		"ga-request:initialized",
		"saved:fantasy-team",
		"participated:tournament",
	]);
});

test("an entry that was changed elsewhere costs nothing, and begins again as it is stored", async () => {
	const answered = entryAnswer();
	const builder = await change(answered);
	const path = `/fantasy_teams/${builder.team?.id}`;
	const reads = () =>
		server.requests.filter(
			({ method, url }) => method === "GET" && url.includes(path),
		).length;
	/** The server has another player in somebody's place. */
	const store = (before: number, now: number) => {
		// The stored line-up gets ids of its own, 500000 higher than those that the builder has
		// loaded, and so arrives as other records. Where `before` doesn't match, spreading `false`
		// adds nothing to the player.
		const id = answered.fantasyTeam.id + 500_000;
		answers[path] = () => ({
			...answered,
			gameweek: { ...answered.gameweek, fantasyPlayerCollectionId: id },
			fantasyPlayerCollection: { ...answered.fantasyPlayerCollection, id },
			fantasyPlayers: answered.fantasyPlayers.map((player) => ({
				...player,
				id: player.id + 500_000,
				fantasyPlayerCollectionId: id,
				...(player.realPlayerId === before && { realPlayerId: now }),
			})),
		});
	};
	list(builder);
	pick(builder, 103, 113);
	// Set after the builder has loaded, so it has to find out by reading again before it asks or
	// sends anything.
	store(102, 112);
	const before = reads();
	await builder.submit();
	expect(reads()).toBe(before + 1);
	expect(writes()).toEqual([]);
	expect(document.querySelector("kv-modal")).toBeNull();
	expect(document.querySelector("kv-notification")?.textContent).toContain(
		"has changed since you opened it",
	);
	// 112 is there and 113 isn't: the stored line-up has won, and the user's own change is dropped
	// rather than mixed with it.
	expect(lineUp(builder)).toMatchObject({ f: [101, 112, 103, 105], c: 104 });
	expect(builder.changeCount).toBe(0);
});

/** Agrees to the changes that the builder asks about. */
async function agree(): Promise<void> {
	// Unlike `answer`, this is for the list of transfers, which is an element of its own and not a
	// prompt.
	const asked = await vi.waitUntil(() =>
		document.querySelector("kv-confirm-transfers"),
	);
	asked.confirm();
	await vi.waitUntil(() => !asked.isConnected);
}

/** What the server answers of an entry once other players have come, for real players' ids. */
function exchanged(
	answered: ReturnType<typeof entryAnswer>,
	exchanges: Record<number, number>,
	gameweek: object = {},
) {
	// `{ 102: 112 }` gives the entry with 112 in the place of 102 and a transfer total of 1. An
	// empty record keeps the players but renews their ids. `gameweek` is spread last, so a test
	// can move the entry to another round.
	const id = answered.fantasyTeam.id + 600_000;
	return {
		...answered,
		gameweek: {
			...answered.gameweek,
			fantasyPlayerCollectionId: id,
			...gameweek,
		},
		fantasyPlayerCollection: { ...answered.fantasyPlayerCollection, id },
		fantasyPlayers: answered.fantasyPlayers.map((player) => ({
			...player,
			id: player.id + 600_000,
			fantasyPlayerCollectionId: id,
			realPlayerId: exchanges[player.realPlayerId] ?? player.realPlayerId,
		})),
		transferTotal: Object.keys(exchanges).length,
	};
}

test("changes that are stored are neither asked about nor sent again when only their answer was lost", async () => {
	// A limit of 2 leaves no room for counting a transfer twice: once the first is known to be
	// stored, 2 - 1 leaves exactly the one that follows.
	const answered = entryAnswer({ maxTransfersTotal: 2 });
	const builder = await change(answered);
	const told = follow(builder);
	// What the server has stored, old player to new. The pairs of each write are added before the
	// answer is lost, so the next read shows them.
	const made: Record<number, number> = {};
	/** The server makes them, but nobody hears of it. */
	answers[`/fantasy_teams/${builder.team?.id}`] = ({ body, method }) => {
		if (method === "GET") return exchanged(answered, made);
		const { transfers } = body as { transfers: [number, number][] };
		Object.assign(made, Object.fromEntries(transfers));
		return Promise.reject(new TypeError("Failed to fetch"));
	};
	list(builder);
	pick(builder, 102, 112);
	let submitted = builder.submit();
	await agree();
	await submitted;
	const toast = document.querySelector("kv-notification");
	expect(toast?.textContent).toContain("no answer whether your changes");

	pick(builder, 103, 113);
	submitted = builder.submit();
	await agree();
	await submitted;
	// The second write holds only the new pair, because the first one was found in the line-up
	// that the server gave back.
	expect(writes().map(({ body }) => body)).toMatchObject([
		{ transfers: [[102, 112]] },
		{ transfers: [[103, 113]] },
	]);

	// Now both pairs are stored. The press reads that, sends nothing more and tells of success
	// without a question.
	await builder.submit();
	expect(writes()).toHaveLength(2);
	expect(told.map(([name]) => name)).toContain("saved:fantasy-team");
	expect(document.querySelector("kv-notification")).toBeNull();
});

test("a change that may be stored can be taken back", async () => {
	const answered = entryAnswer();
	const builder = await change(answered);
	const made: Record<number, number> = {};
	answers[`/fantasy_teams/${builder.team?.id}`] = ({ method }) => {
		if (method === "GET") return exchanged(answered, made);
		made[102] = 112;
		return Promise.reject(new TypeError("Failed to fetch"));
	};
	list(builder);
	// Nothing has been changed yet, and an entry that is being edited can't be submitted without a
	// change.
	expect(builder.cantSubmit).toBe(true);
	pick(builder, 102, 112);
	let submitted = builder.submit();
	await agree();
	await submitted;

	pick(builder, 112, 102);
	// `setCaptain` wants the id of the record in the line-up, not 104 itself, which is the real
	// player's.
	builder.setCaptain(
		builder.fantasyPlayerCollection?.fantasyPlayers.find(
			({ realPlayerId }) => realPlayerId === 104,
		)?.id ?? 0,
	);
	// By its own count there is nothing to save, yet `sent` still makes `hasChanges` true, so the
	// press isn't blocked. The server has 112, and taking the change back is a transfer from 112
	// to 102.
	expect(builder.changeCount).toBe(0);
	submitted = builder.submit();
	await agree();
	await submitted;
	expect(writes().at(-1)?.body).toMatchObject({ transfers: [[112, 102]] });
});

test("changes whose round has begun meanwhile go into the next one, after people have been told", async () => {
	const answered = entryAnswer();
	const builder = await change(answered);
	list(builder);
	pick(builder, 102, 112);
	const next = { id: answered.gameweek.id + 600_000, gameweek: 9 };
	// The same players come back, but under round 9: only the round has moved on, so the user's
	// change is kept.
	answers[`/fantasy_teams/${builder.team?.id}`] = () =>
		exchanged(answered, {}, next);
	const submitted = builder.submit();
	// The new round is told first, and only then are the transfers themselves confirmed.
	expect(await answer(yes)).toContain("the next one, round 9");
	await agree();
	await submitted;
	expect(writes()).toMatchObject([
		{ body: { round: 9, transfers: [[102, 112]] } },
	]);
});

// --- templates, entry codes, wildcards -------------------------------------------------------

test("a line-up is kept as a template under the name that it is given", async () => {
	const builder = await build(tournamentAnswer());
	list(builder);
	let saved = builder.saveTeam();
	// Here the prompt is a mere notice, and `yes` closes it.
	expect(await answer(yes)).toContain("Pick some players first.");
	await saved;

	pick(builder, 101);
	const stored = vi.fn();
	builder.addEventListener("saved:saved-team", stored);
	saved = builder.saveTeam();
	// Two prompts follow each other: one that takes the name, and one that tells of the success.
	await answer((asked) => {
		asked.answer = "Mine";
		asked.submit();
	});
	expect(await answer(yes)).toContain("Your team is saved.");
	await saved;
	expect(writes()).toMatchObject([
		{
			url: "http://game.test/saved_teams",
			body: { savedTeam: { name: "Mine", favourite: true } },
		},
	]);
	// A template belongs to no round, unlike an entry.
	expect(writes()[0]?.body).not.toHaveProperty("round");
	expect(stored).toHaveBeenCalledTimes(1);

	// Whoever gets no answer and saves the same again wants one.
	const save = async (name: string) => {
		// Returns as soon as the name is given. What comes next depends on the server, so the
		// callers wait for `saved` themselves.
		saved = builder.saveTeam();
		await answer((asked) => {
			asked.answer = name;
			asked.submit();
		});
	};
	const reply = answers["/saved_teams"] ?? (() => ({}));
	answers["/saved_teams"] = () => Promise.reject(new TypeError("lost"));
	await save("Lost");
	await saved;
	answers["/saved_teams"] = reply;
	// The first round repeats the lost attempt and gets an answer. The second saves the same name
	// again after that, and so has to be a new template.
	for (const name of ["Lost", "Lost"]) {
		await save(name);
		await answer(yes);
		await saved;
	}
	// The first write is the template called "Mine" and is skipped.
	const [, lost, again, another] = writes().map(
		({ body }) => (body as { uuid: string }).uuid,
	);
	expect(again).toBe(lost);
	expect(another).not.toBe(lost);

	// With this set the host is told that a log-in is needed, and no name is asked for.
	builder.preventSave = true;
	const guest = vi.fn();
	builder.addEventListener("save-team:unauthorized", guest);
	await builder.saveTeam();
	expect(guest).toHaveBeenCalledTimes(1);
});

test("only who knows the operator's code may build", async () => {
	// Keeps the test's own page from being left when the builder leads people away.
	const navigate = vi.spyOn(config, "navigate").mockReturnValue();
	const details = { entry_code: "Saffron" };
	await build(tournamentAnswer({ details, userId: 4 }));
	expect(question()).toBeNull();

	const builder = await build(tournamentAnswer({ details }));
	// The builder is loaded although the code is still asked for; the question lies over it.
	expect(builder.gameweek).toBeDefined();
	const type = (code: string) => (asked: Prompt) => {
		asked.answer = code;
		asked.submit();
	};
	await answer(type("cumin"));
	expect(await answer(yes)).toContain("That isn't the code.");
	// Capitals and spaces around the code don't matter: " saffron " passes for "Saffron".
	await answer(type(" saffron "));
	await frames();
	expect(question()).toBeNull();
	expect(navigate).not.toHaveBeenCalled();

	await build(tournamentAnswer({ details }));
	// Whoever declines to give the code is led away from the builder.
	await answer(no);
	await vi.waitFor(() => expect(navigate).toHaveBeenCalledTimes(1));
});

test("a wildcard comes back when it is refused, but not when only the answer was lost", async () => {
	const answered = entryAnswer();
	const tournamentId = answered.tournament.id;
	// In round 8 only the second one can be played: the round in `fromGameweek` doesn't count, the
	// one in `toGameweek` does.
	const wildcards = [
		[8, 9],
		[7, 8],
	].map(([fromGameweek, toGameweek], index) => ({
		id: tournamentId * 10 + index,
		tournamentId,
		fromGameweek,
		toGameweek,
	}));
	const builder = await change({ ...answered, wildcards } as never);
	const [wildcard, ...others] = builder.availableWildcards;
	expect(wildcard?.toGameweek).toBe(8);
	expect(others).toEqual([]);
	// For the type alone: without a wildcard the expectation above has failed already.
	if (!wildcard) return;

	answers["/wildcard_activations"] = () =>
		Response.json({ message: "wildcard.not_available" }, { status: 422 });
	let played = builder.activateWildcard(wildcard);
	await answer(yes);
	await played;
	// The refusal has to undo the activation completely: the wildcard is on offer again, and the
	// round is back at its one free transfer.
	expect(builder.availableWildcards).toEqual([wildcard]);
	expect(builder.gameweek?.freeTransfers).toBe(1);

	const wildcardActivation = {
		id: wildcard.id,
		wildcardId: wildcard.id,
		gameweekId: builder.gameweek?.id,
		fantasyTeamId: builder.team?.id,
		round: 8,
	};
	// The activation is stored before the answer is lost, so a later read of the entry shows it.
	answers["/wildcard_activations"] = () => {
		// It is played, but nobody hears of it.
		answers[`/fantasy_teams/${builder.team?.id}`] = () => ({
			...answered,
			wildcardActivations: [wildcardActivation],
		});
		return Promise.reject(new TypeError("Failed to fetch"));
	};
	played = builder.activateWildcard(wildcard);
	await answer(yes);
	await played;
	expect(writes().at(-1)?.body).toMatchObject({
		wildcardActivation: {
			gameweekId: builder.gameweek?.id,
			wildcardId: wildcard.id,
		},
	});
	expect(builder.availableWildcards).toEqual([]);
	// The played wildcard makes transfers unlimited, which is kept as Infinity and not as a large
	// number.
	expect(builder.gameweek?.freeTransfers).toBe(Number.POSITIVE_INFINITY);
});
