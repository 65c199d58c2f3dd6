/*
 * Presses a lamp's button between the end of its action and the next drawing, to check that
 * keepPlace holds clicks on what is outdated.
 */
import { expect, test, vi } from "vitest";
import { Component, ComponentElement, Template } from "../../lib/component";
import { $ } from "../../lib/template";
import { frames, place } from "../../lib/testing";
import { keepPlace } from "./focus";

@Component("kv")
@Template((lamp: TestLamp) => [
	$("button", { "(click)": () => lamp.toggle() }, [lamp.isOn ? "Off" : "On"]),
])
class TestLamp extends ComponentElement {
	isOn = false;
	readonly send = vi.fn(async (isOn: boolean) => isOn);

	async toggle() {
		const drawInPlace = keepPlace(this);
		this.isOn = await this.send(!this.isOn);
		drawInPlace();
	}
}

test("a second press on what still shows doesn't take back the first", async () => {
	const lamp = await place<TestLamp>("<kv-test-lamp></kv-test-lamp>");
	const button = lamp.shadowRoot?.querySelector("button");
	await lamp.toggle();
	// The new state is set, but its drawing is still to come.
	expect(button?.textContent).toBe("On");
	button?.click();
	await frames();
	// Without the hold, the click would have sent false as well.
	expect(lamp.send.mock.calls).toEqual([[true]]);
	expect(button?.textContent).toBe("Off");
	// Once drawn, the button works again; toggle calls send before it first waits, so nothing is
	// awaited here.
	button?.click();
	expect(lamp.send).toHaveBeenLastCalledWith(false);
});
