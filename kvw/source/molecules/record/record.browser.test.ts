/*
 * Drives the recorder bar in a real browser through what a user has: its buttons, found by their
 * signs, and its file input. The list of signs tells which state the bar is in: ● ready, ■ alone
 * recording, ■ with ▶ a recording at hand. Each step waits for frames, since the signs change only
 * with the next drawing.
 */
import { expect, onTestFinished, test, vi } from "vitest";
import texts from "../../../../sandbox/texts/en/records.json";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import type { Record } from "./record";
import "./record";

async function open() {
	await useTexts({ records: texts });
	const bar = await place<Record>("<kv-record></kv-record>");
	const signs = () =>
		Array.from(
			bar.shadowRoot?.querySelectorAll("button") ?? [],
			({ textContent }) => textContent,
		);
	const press = async (sign: string) => {
		const buttons = bar.shadowRoot?.querySelectorAll("button") ?? [];
		[...buttons].find(({ textContent }) => textContent === sign)?.click();
		await frames();
	};
	// A file list can't be constructed directly, so a DataTransfer supplies it. Setting files by
	// script fires no change event, hence the dispatch by hand.
	const choose = async (text: string) => {
		const files = new DataTransfer();
		files.items.add(new File([text], "recording.json"));
		const input = bar.shadowRoot?.querySelector("input") as HTMLInputElement;
		input.files = files.files;
		input.dispatchEvent(new Event("change", { bubbles: true }));
		await frames(4);
	};
	return { bar, choose, press, signs };
}

test("a recording is made, played in a window that closes with it, and followed by the next", async () => {
	const { bar, press, signs } = await open();
	expect(signs()).toEqual(["●"]);
	await expectAccessible(bar);
	await press("●");
	expect(signs()).toEqual(["■"]);
	await press("■");
	expect(signs()).toEqual(["■", "▶"]);
	await expectAccessible(bar);

	const opened = vi.spyOn(window, "open");
	bar.type = "popup";
	await press("▶");
	const player = opened.mock.results[0]?.value as Window;
	onTestFinished(() => player.close());
	await press("■");
	await vi.waitFor(() => expect(player.closed).toBe(true));
	await press("●");
	expect(signs()).toEqual(["■"]);
});

test("a file with a recording can be played while another one is made; other files change nothing", async () => {
	const { bar, choose, press, signs } = await open();
	await press("●");
	await press("■");
	// Taken before ■ is pressed, because closing the player drops the recording.
	const text = JSON.stringify(bar.recording);
	await press("■");
	await press("●");
	for (const other of ["no JSON", "{}", "null"]) {
		await choose(other);
		expect(signs()).toEqual(["■"]);
	}
	await choose(text);
	expect(signs()).toEqual(["■", "▶"]);
	// This ■ closes the loaded recording; the one under way shows its own ■ again, and the next
	// press ends it.
	await press("■");
	expect(signs()).toEqual(["■"]);
	await press("■");
	expect(bar.recording?.changes.length).toBeGreaterThan(1);
});
