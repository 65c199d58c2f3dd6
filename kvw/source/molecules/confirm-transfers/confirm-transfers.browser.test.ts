/*
 * Checks how the promise of the confirmation dialog settles for each way out of it. `ask` tracks a
 * change of captain, since the component rejects at once when there is none, and `outcome` turns
 * the result into a word to compare.
 */
import "../../lib/model/testing";
import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { e } from "../../lib/e";
import { frames, place } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import { modal } from "../../services/overlays/modal";
import {
	initTracking,
	resetTracking,
	trackTransfers,
} from "../../services/track-transfers";
import type { ConfirmTransfers } from "./confirm-transfers";
import "./confirm-transfers";

/** Opens the dialog for an entry with a new captain. */
async function ask() {
	const gameweek = entry();
	const [before, now] = [pick(gameweek), pick(gameweek)];
	before.captaincy = "captain";
	initTracking([before, now]);
	// The captaincy moves only after `initTracking` has seen the old state, so `trackTransfers`
	// finds a difference.
	before.captaincy = "non_captain";
	now.captaincy = "captain";
	trackTransfers([before, now]);
	const body = e("kv-confirm-transfers", { gameweek }) as ConfirmTransfers;
	const dialog = modal(body);
	await frames();
	const press = (selector: string) =>
		body.shadowRoot?.querySelector<HTMLElement>(selector)?.click();
	// The dialog is itself thenable. Returned bare from an async function it would be awaited, and
	// `ask` would not resolve until it closed; the object around it prevents that.
	return { dialog, press };
}

const outcome = (dialog: PromiseLike<unknown>) =>
	dialog.then(
		() => "confirmed",
		({ message }: Error) => message,
	);

// "kv-button" matches the first button in the shadow root, which is the one that rejects.
test.each([
	["its button", "confirmed", "kv-button.positive"],
	["the other button", "rejected", "kv-button"],
	["its cross", "closed", ".cross"],
])("by %s the dialog is %s", async (_way, expected, selector) => {
	const { dialog, press } = await ask();
	press(selector);
	expect(await outcome(dialog)).toBe(expected);
});

test("Escape is no yes", async () => {
	const { dialog } = await ask();
	await userEvent.keyboard("{Escape}");
	expect(await outcome(dialog)).toBe("rejected");
});

test("without a change there is nothing to ask", async () => {
	const { dialog, press } = await ask();
	press("kv-button");
	await outcome(dialog);
	// With the tracked change gone, `attached` rejects the next dialog without a click.
	resetTracking();
	expect(await outcome(modal(e("kv-confirm-transfers")))).toBe("rejected");
});

test("outside a dialog its buttons do nothing", async () => {
	const body = await place<ConfirmTransfers>(
		"<kv-confirm-transfers></kv-confirm-transfers>",
	);
	body.confirm();
	body.reject();
	expect(body.isConnected).toBe(true);
});
