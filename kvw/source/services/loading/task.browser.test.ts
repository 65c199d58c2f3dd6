/*
 * Drives `Task` and `SmallTask` through an element that draws both, and reads the outcome from its
 * shadow root. No load ends by itself: each one leaves its resolver in a shared list, and a test
 * settles it by its index, in whatever order the case needs. That makes overtaken, failed and late
 * loads repeatable. Since the index counts the loads of both tasks, the order in which a test
 * starts them matters.
 */
import { beforeEach, expect, test, vi } from "vitest";
import type { Loading } from "../../atoms/loading/loading";
import "../../atoms/loading/loading";
import { Component, ComponentElement, Template } from "../../lib/component";
import { $ } from "../../lib/template";
import { frames, place, useTexts } from "../../lib/testing";
import { config } from "../config";
import { type Translate, Translation } from "../texts/translation";
import { SmallTask, show, Task } from "./task";

/**
 * Optional, so that `{}` can be given as an answer that lacks its list.
 */
interface Names {
	names?: string[];
}

/**
 * Resolving with a promise that rejects makes the load itself reject, so one function serves for
 * success and failure.
 */
interface Request {
	wish: string;
	answer: (answer: Names | Promise<Names>) => void;
}

let requests: Request[] = [];

const ask = (wish = "") =>
	new Promise<Names>((answer) => requests.push({ wish, answer }));

const refuse = () => Promise.reject(new Error("gone"));

@Component("kv")
@Template((list: NameList) => [
	show(
		list.people,
		({ names }) => $("p", {}, [names.length ? names.join() : "nobody"]),
		{ waiting: () => $("i", {}, ["..."]) },
	),
	list.isSmallThere && show(list.count, () => "counted"),
])
@Translation("names")
class NameList extends ComponentElement {
	declare t: Translate;
	/**
	 * Off by default: the second task would add a part of its own to what `text` reads.
	 */
	isSmallThere = false;
	readonly people = new Task(this, ask, "names");
	readonly count = new SmallTask(this, ask);
}

const open = () => place<NameList>("<kv-name-list></kv-name-list>");

/**
 * Waits for frames after settling, because the element draws later than the answer comes.
 */
const answer = async (index: number, names: Names | Promise<Names>) => {
	requests[index]?.answer(names);
	await frames();
};

/**
 * A bar parts the top-level nodes, so a failure above older content reads as `failure|content`.
 */
const text = ({ shadowRoot }: NameList) =>
	[...(shadowRoot?.childNodes ?? [])]
		.map(({ textContent }) => textContent)
		.join("|");

const FAILED = "Something went wrong.Try again";

beforeEach(async () => {
	requests = [];
	vi.spyOn(console, "warn").mockReturnValue();
	await useTexts({
		names: {},
		failure: { unknown: "Something went wrong.", again: "Try again" },
	});
});

test("shows what has come, and an empty list as one", async () => {
	const list = await open();
	// Not awaited here: the run ends only after `answer(0, …)` below.
	const run = list.people.run();
	await frames();
	expect(text(list)).toBe("...");
	await answer(0, { names: ["Ada"] });
	expect(text(list)).toBe("Ada");
	expect(await run).toEqual({ names: ["Ada"] });

	list.people.run();
	await answer(1, { names: [] });
	expect(text(list)).toBe("nobody");
});

test("takes an answer without the list for a failure, and tries the same again", async () => {
	const list = await open();
	const taken: string[][] = [];
	list.people.take(({ names }) => taken.push(names));
	list.people.run("A");
	await answer(0, {});
	expect(text(list)).toBe(FAILED);
	// Trying again clears the failure at once, and as no answer ever came, the waiting text
	// returns.
	list.shadowRoot?.querySelector("kv-button")?.click();
	await frames();
	expect(text(list)).toBe("...");
	await answer(1, { names: ["Ada"] });
	expect(text(list)).toBe("Ada");
	// The second load gets "A" from the wish that the task has kept; the callback of `take` saw
	// only the complete answer.
	expect(requests.map(({ wish }) => wish)).toEqual(["A", "A"]);
	expect(taken).toEqual([["Ada"]]);
});

test("keeps what there was beside the failure of a later load, and that until news come", async () => {
	const list = await open();
	list.people.run();
	await answer(0, { names: ["Ada"] });
	list.people.run();
	await answer(1, refuse());
	expect(text(list)).toBe(`${FAILED}|Ada`);
	list.people.run();
	await frames();
	// A plain `run` leaves the failure standing while it loads; only its end, `again` or `clear`
	// removes it.
	expect(text(list)).toBe(`${FAILED}|Ada`);
	await answer(2, { names: ["Bob"] });
	expect(text(list)).toBe("Bob");
});

test("heeds neither the answer nor the failure of a load that was overtaken", async () => {
	const list = await open();
	const runs = [list.people.run(), list.people.run(), list.people.run()];
	// The last load is settled first, so the two older ones end when "Ada" is already drawn and
	// must not replace it.
	await answer(2, { names: ["Ada"] });
	await answer(0, { names: ["Bob"] });
	await answer(1, refuse());
	expect(text(list)).toBe("Ada");
	expect((await Promise.all(runs)).map((it) => it?.names)).toEqual([
		undefined,
		undefined,
		["Ada"],
	]);
});

test("has nothing of one subject left for the next", async () => {
	const list = await open();
	list.people.run();
	await answer(0, { names: ["Ada"] });
	list.people.run();
	// Drops both the answer shown and the load under way, so the answer that follows finds nobody
	// waiting for it.
	list.people.clear();
	await answer(1, { names: ["Ada"] });
	expect(text(list)).toBe("...");
});

test("shows nobody what another user has loaded", async () => {
	const tokenOf = (id: number) => `e30.${btoa(JSON.stringify({ id }))}.`;
	const list = await open();
	config.token = tokenOf(1);
	list.people.run();
	await answer(0, { names: ["Ada"] });
	config.token = tokenOf(2);
	list.people.run();
	await frames();
	// The old answer goes as soon as the second user's run begins, before request 1 is settled.
	expect(text(list)).toBe("...");
	config.token = "";
});

test("changes nothing when the element has left meanwhile", async () => {
	const list = await open();
	const run = list.people.run();
	list.remove();
	await answer(0, { names: ["Ada"] });
	// The element was on the page when the run began, so its leaving makes the run give nothing
	// and the state go back to "loading".
	expect(await run).toBe(undefined);
	expect(list.people).toMatchObject({ state: "loading", answer: undefined });
});

test("tells when a load is late", async () => {
	const list = await open();
	list.people.run();
	expect(list.people.state).toBe("loading");
	await expect.poll(() => list.people.state).toBe("late");
});

test("lets a loading area wait for it, but not long for something small", async () => {
	const area = await place<Loading>(
		"<kv-loading><kv-name-list></kv-name-list></kv-loading>",
	);
	const list = area.querySelector<NameList>("kv-name-list") as NameList;
	list.isSmallThere = true;
	list.people.run();
	list.count.run();
	expect(area.pending).toHaveLength(2);
	// The small task lets go of the area after a second though request 1 is still open, hence a
	// limit of two seconds here.
	await vi.waitUntil(() => area.pending.length === 1, 2000);
	expect(area.loaded).toBe(false);
	await answer(0, { names: ["Ada"] });
	await expect.poll(() => area.loaded).toBe(true);

	// Index 1 is the count, as `people` ran first. Its failure is still drawn after the area has
	// stopped waiting, as a small line beside the list.
	await answer(1, refuse());
	expect(text(list)).toBe(`Ada|${FAILED}`);
	expect(list.shadowRoot?.querySelector(".failure.small")).not.toBe(null);
});
