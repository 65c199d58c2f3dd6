/*
 * Presses Enter in the field of a minimal wizard and checks, through a mock as its `pay`, whether
 * `goOn` clicks the footer button once the wizard has rendered.
 */
import { expect, test, vi } from "vitest";
import { Component, ComponentElement, Template } from "../../lib/component";
import { $ } from "../../lib/template";
import { frames, place } from "../../lib/testing";
import { goOn } from "./steps";

@Component("kv")
@Template((wizard: TestWizard) => [
	$("input", { "(keydown)": (event) => goOn(wizard, event) }),
	$("footer", {}, [$("button", { "(click)": wizard.pay })]),
])
class TestWizard extends ComponentElement {
	readonly pay = vi.fn();
}

test("Enter pays what was in the fields, not what is typed before the next frame", async () => {
	const { pay, shadowRoot } = await place<TestWizard>(
		"<kv-test-wizard></kv-test-wizard>",
	);
	const input = shadowRoot?.querySelector("input");
	// Only a composed event leaves the shadow root; otherwise `goOn`, which listens on the wizard
	// itself, would not hear the typing.
	const options = { bubbles: true, composed: true };
	const enter = () =>
		input?.dispatchEvent(
			new KeyboardEvent("keydown", { ...options, key: "Enter" }),
		);
	enter();
	input?.dispatchEvent(new InputEvent("input", options));
	await frames();
	expect(pay).not.toHaveBeenCalled();
	enter();
	await frames();
	expect(pay).toHaveBeenCalledOnce();
});
