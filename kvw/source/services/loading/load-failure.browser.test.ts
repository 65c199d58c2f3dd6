/*
 * Tries how failed loads on one page are repeated together, by a press or by a returned
 * connection. Three copies of one element share the page, so their buttons meet in the map that
 * `load-failure.ts` keeps. Each copy counts its own loads and goes on failing until the static
 * switch is set.
 */
import { expect, test, vi } from "vitest";
import { Component, ComponentElement, Template } from "../../lib/component";
import { frames, place } from "../../lib/testing";
import { config } from "../config";
import emitter from "../emitter";
import { loadFailure, moduleFailure } from "./load-failure";

const t = Object.assign((key: string) => key, { html: (key: string) => key });

/** Fails to load something until there is a connection. */
@Component("kv")
@Template((part: FailingPart) => [
	part.hasFailed && loadFailure({ t }, () => part.load()),
	moduleFailure({ t }, part.loadModule, "missing"),
])
class FailingPart extends ComponentElement {
	static isOnline = false;
	hasFailed = true;
	readonly loadModule = vi.fn();
	readonly load = vi.fn(() => {
		this.hasFailed = !FailingPart.isOnline;
		this.render();
	});
}

async function three() {
	FailingPart.isOnline = false;
	const page = await place<HTMLElement>(
		`<div>${"<kv-failing-part></kv-failing-part>".repeat(3)}</div>`,
	);
	await frames();
	const parts = [...page.children] as FailingPart[];
	const calls = () => parts.map(({ load }) => load.mock.calls.length);
	return { parts, calls };
}

test("one press tries all that has failed, as often as it fails, but no module and nothing that has left the page", async () => {
	const { parts, calls } = await three();
	const press = async () => {
		parts[1]?.shadowRoot?.querySelector("kv-button")?.click();
		await frames();
	};
	await press();
	// The pressed part is tried first and skipped in the round through the others, so it counts 1,
	// not 2.
	expect(calls()).toEqual([1, 1, 1]);
	FailingPart.isOnline = true;
	// Its button is no longer connected, so the next press drops it from the map: its count stays
	// 1.
	parts[2]?.remove();
	await press();
	expect(calls()).toEqual([2, 2, 1]);
	expect(parts.map(({ hasFailed }) => hasFailed)).toEqual([false, false, true]);
	for (const { loadModule } of parts) expect(loadModule).not.toHaveBeenCalled();
});

test("a connection that is back brings what is missing", async () => {
	// The expectation after `emit` doesn't wait, so nothing may be spread over time.
	config.spreadSeconds = 0;
	const { calls } = await three();
	emitter.emit("socket:return");
	expect(calls()).toEqual([1, 1, 1]);
});
