/*
 * Checks what `kv-select` shows for its value and what it tells when the user picks. The helpers
 * reach into its shadow root, to read the text in view and to play the user on the native select.
 * Options and values change after the element was placed, so the tests wait some frames before
 * they look again.
 */
import { expect, test } from "vitest";
import { expectAccessible, frames, place } from "../../lib/testing";
import type { Select } from "./select";
import "./select";

const shown = (select: Select) =>
	select.shadowRoot?.querySelector(".text")?.textContent;

const picker = (select: Select) =>
	select.shadowRoot?.querySelector("select") as HTMLSelectElement;

function pick(select: Select, text: string) {
	const native = picker(select);
	const options = [...native.options].map((option) => option.text);
	// A script that sets the index fires no event, so the change is dispatched by hand. A text
	// that no option has gives -1, which selects nothing.
	native.selectedIndex = options.indexOf(text);
	native.dispatchEvent(new Event("change", { bubbles: true }));
}

test("shows the text of the option that has its value, whenever that arrives", async () => {
	const select = await place<Select>(
		`<kv-select placeholder="League" value="3"><option value="1">One</option></kv-select>`,
	);
	// No option has this value yet, so the value itself is shown.
	expect(shown(select)).toBe("3");
	select.append(new Option("Three", "3"));
	await frames(3);
	expect(shown(select)).toBe("Three");
	select.value = "1";
	await frames();
	expect(shown(select)).toBe("One");
	select.value = "9";
	await frames();
	expect(shown(select)).toBe("9");
	// Its text comes with the language table.
	select.append(new Option("", "9"));
	await frames(3);
	// An option that matches but has no text shows as empty, and the value no longer stands in for
	// it.
	expect(shown(select)).toBe("");
	select.value = undefined;
	await frames();
	expect(shown(select)).toBe("League");
	await expectAccessible(select);
});

test("tells of a pick once, with what the host set on the option", async () => {
	const select = await place<Select>(
		`<kv-select noblank aria-label="League"><option value="a">A</option><option value="b">B</option></kv-select>`,
	);
	const season = { id: 7 };
	Object.assign(select.options[0] as object, { season });
	const heard: unknown[] = [];
	// Listening on the parent shows that both events bubble out of the element, and would also
	// catch a second `change`.
	for (const name of ["valueChanged", "change"])
		select.parentElement?.addEventListener(name, (event) => {
			const { value, season } = event as Event & Record<string, unknown>;
			heard.push([name, value, season]);
		});
	// Nothing is chosen yet, so that the first option can be.
	expect(picker(select).selectedIndex).toBe(-1);
	pick(select, "A");
	await frames();
	expect(heard).toEqual([
		["valueChanged", "a", season],
		["change", "a", season],
	]);
	expect(shown(select)).toBe("A");
});
