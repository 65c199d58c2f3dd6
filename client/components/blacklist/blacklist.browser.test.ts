/*
 * Runs the blacklist element in a browser against a stubbed server whose list is an array that the
 * test fills and reads too. The one test goes from the first load through a refused blank address
 * to an accepted one, then compares the order of the requests.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import texts from "../../../sandbox/texts/en/blacklist.json";
import type { Blacklist } from "./blacklist.component";
import "./blacklist.component";

test("adds an address once, and shows no refused one", async () => {
	onTestFinished(() => document.querySelector("kv-notification")?.remove());
	await useTexts({ blacklist: texts, users: { email: "E-mail" } });
	const blacklist = [{ email: "a@b.in" }];
	server.requests = [];
	server.reply = ({ body, method }) => {
		// Each answer gets an array of its own, so the push below can't change one that was given
		// before.
		if (method === "GET") return { blacklist: [...blacklist] };
		const { email } = body as { email?: string };
		if (!email) return Response.json({ error: "email.blank" }, { status: 422 });
		blacklist.push({ email });
		return {};
	};
	const list = await place<Blacklist>("<kv-blacklist></kv-blacklist>");
	const root = list.shadowRoot as ShadowRoot;
	const rows = () =>
		[...root.querySelectorAll("kv-row")].map((row) => row.textContent);
	const press = async () => {
		const add = root.querySelector("kv-button");
		add?.click();
		// add() sets isAdding before its first await, so this second click finds it set and sends
		// nothing.
		add?.click();
		await vi.waitUntil(() => !list.isAdding);
		await frames(4);
	};
	await expect.poll(rows).toEqual(["a@b.in"]);
	await press();
	expect(document.querySelector("kv-notification")?.textContent).toBe(
		"email.blank",
	);
	expect(rows()).toEqual(["a@b.in"]);
	await userEvent.type(root.querySelector("input") as Element, "c@d.in{Enter}");
	// isAdding alone could still be false because Enter hasn't started anything yet, so the longer
	// array is awaited too.
	await vi.waitUntil(() => blacklist.length > 1 && !list.isAdding);
	await frames(4);
	expect(rows()).toEqual(["a@b.in", "c@d.in"]);
	// Two clicks on the blank field make one POST, and its refusal no GET; the accepted address
	// makes a POST and then the GET that loads the list again.
	expect(server.requests.map(({ method }) => method)).toEqual([
		"GET",
		"POST",
		"POST",
		"GET",
	]);
	await expectAccessible(list);
});
