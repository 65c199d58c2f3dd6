/*
 * Checks that a request for the tour turns a stored "stop" back into "start", first through the
 * listener that has to import the tour's module, then with the module loaded.
 */
import { expect, test } from "vitest";
import { config } from "../../kvw/source/services/config";
import emitter from "../../kvw/source/services/emitter";
import { localStore } from "../../kvw/source/services/page/storage";
import "./follow-tour";

test("who has closed the tour gets it again when he asks for it", async () => {
	config.walkthrough = true;
	const progress = () => JSON.parse(localStore.getItem("walkthrough") ?? "{}");
	const stop = () =>
		localStore.setItem("walkthrough", JSON.stringify({ status: "stop" }));
	stop();
	emitter.emit("walkthrough:start");
	// Polled, because the status changes only after the import.
	await expect.poll(() => progress().status).toBe("start");
	// From now on the tour hears it by itself.
	stop();
	emitter.emit("walkthrough:start");
	expect(progress().status).toBe("start");
});
