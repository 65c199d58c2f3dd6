/*
 * Runs the real list element in a browser against a fake server whose `reply` each test can swap.
 * `placeList` puts the element on the page and returns functions that query its shadow root anew,
 * since rows come and go with each drawing. Live news is handed straight to `takeItem`, and `sent`
 * looks through the recorded requests. Requests and answers are set back before each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import type { Notifications } from "./notifications";
import "./notifications";

const custom = (id: number, fields = {}) => ({
	id,
	kind: "custom",
	details: { title: `Title ${id}`, body: "<i>text</i>" },
	createdAt: "2027-01-03T10:00:00Z",
	readAt: null,
	...fields,
});

/**
 * Ids 111 down to 101, newest first: one more than a page of ten, so a second page is needed. With
 * the two pinned ones that makes the total of 13.
 */
const others = Array.from({ length: 11 }, (_, index) => custom(111 - index));
const pinned = [custom(1, { pinned: true }), custom(2, { pinned: true })];

/** Sets how the list's next pages are answered; all else gets nothing. */
const answerPages = (page: (offset: number) => object | Promise<object>) => {
	server.reply = ({ url }) => {
		// The offset is still text here, so "0" counts as true and the first page gets its answer,
		// too.
		const offset = /notifications\?offset=(\d+)/.exec(url)?.[1];
		return offset ? page(Number(offset)) : {};
	};
};

const page = (offset: number) => ({
	pinned,
	notifications: others.slice(offset, offset + 10),
	total: 13,
});

const placeList = async () => {
	const list = await place<Notifications>(
		"<kv-notifications></kv-notifications>",
	);
	const root = list.shadowRoot as ShadowRoot;
	const rows = () => [...root.querySelectorAll("li")];
	const more = () => root.querySelector<HTMLElement>("footer kv-button");
	return { list, root, rows, more };
};

const sent = (part: string) =>
	server.requests.filter(({ url }) => url.includes(part));

beforeEach(() => {
	server.requests.length = 0;
	answerPages(page);
});

test("pages follow each other without gaps, and nothing stands there twice", async () => {
	const { list, rows, more } = await placeList();
	await vi.waitFor(() => expect(rows()).toHaveLength(12));
	expect(rows()[0]?.textContent).toContain("Title 1<i>text</i>");

	list.takeItem({ notification: custom(112) });
	// The same id resolves to a record the list already has, so neither the rows nor the total
	// grow a second time.
	list.takeItem({ notification: custom(112) });
	// The server knows of the new one, too.
	answerPages((offset) => ({ ...page(offset - 2), total: 14 }));
	await frames();
	more()?.click();
	// Ignored, as an appending load is still running; otherwise a second request would go out.
	more()?.click();
	await vi.waitFor(() => expect(rows()).toHaveLength(14));
	// Ten unpinned rows and the live one make the offset 11. The answer is cut from 9, so it holds
	// 102 again and 101; the repeated one is dropped, which leaves 14 rows.
	expect(sent("offset=").map(({ url }) => url.split("=")[1])).toEqual([
		"0",
		"11",
	]);
	await frames();
	expect(more()).toBe(null);
});

test("one that comes while the list loads stays in it", async () => {
	let answer = (_: object) => {};
	answerPages(
		() =>
			new Promise((resolve) => {
				answer = resolve;
			}),
	);
	const { list, rows } = await placeList();
	list.takeItem({ notification: custom(112) });
	// The total of 5 doesn't count the live one, so the list adds it: two pinned, 112, then three
	// others make 6.
	answer({ pinned, notifications: others.slice(0, 3), total: 5 });
	await vi.waitFor(() => expect(rows()).toHaveLength(6));
	expect(rows()[2]?.textContent).toContain("Title 112");
	expect(list.total).toBe(6);
});

test("a press marks an unread one as read, and leads on even if that is refused", async () => {
	const { list, rows } = await placeList();
	await vi.waitFor(() => expect(rows()).toHaveLength(12));
	const clicked = vi.fn();
	list.addEventListener("notification:click", clicked);
	const [first, , third] = rows();

	// A pinned one is never marked as read, so the event fires at once and no request goes out.
	first?.click();
	expect(clicked).toHaveBeenCalledOnce();
	expect(sent("/read")).toEqual([]);

	const press = () => third?.querySelector("button")?.click();
	server.reply = () => Response.json({ error: "failed" }, { status: 500 });
	press();
	await vi.waitFor(() => expect(clicked).toHaveBeenCalledTimes(2));
	expect(third?.className).toBe("unread");

	server.reply = () => ({ readAt: "2027-01-03T11:00:00Z" });
	press();
	// The first press is still waiting for its answer, so this one is swallowed: one more request
	// and one more event.
	press();
	await vi.waitFor(() => expect(clicked).toHaveBeenCalledTimes(3));
	await frames();
	expect(third?.className).toBe("");
	// It has its `readAt` now, so the event comes without a request. The two requests below are
	// the refused one and the one that worked.
	press();
	expect(clicked).toHaveBeenCalledTimes(4);
	expect(sent("/read").map(({ method, body }) => [method, body])).toEqual([
		["PUT", { ids: [111], read: true }],
		["PUT", { ids: [111], read: true }],
	]);
});

test("a list that can't be loaded can be tried again", async () => {
	server.reply = () => Response.json({ error: "failed" }, { status: 500 });
	const { root, rows } = await placeList();
	const again = () => root.querySelector<HTMLElement>(".failure kv-button");
	await vi.waitFor(() => expect(again()).toBeTruthy());
	answerPages(page);
	again()?.click();
	await vi.waitFor(() => expect(rows()).toHaveLength(12));
	expect(again()).toBe(null);
});

test("a damaged one takes no others along", async () => {
	const error = vi.spyOn(console, "error").mockImplementation(() => {});
	const notifications = [
		custom(201),
		custom(202, { createdAt: null, pinned: null }),
		custom(203, { details: "can't be drawn" }),
		custom(204),
	];
	answerPages(() => ({ pinned: null, notifications, total: 4 }));
	const { rows } = await placeList();
	// Of the four, 203 has a text in place of its details and is left out. 202 lacks only its date
	// and stays, with an empty time.
	await vi.waitFor(() => expect(rows()).toHaveLength(3));
	expect(rows()[1]?.querySelector(".texts")?.textContent).toContain("202");
	expect(rows()[1]?.querySelector("time")?.textContent).toBe("");
	error.mockRestore();
});
