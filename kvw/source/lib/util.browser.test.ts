import { beforeEach, expect, test, vi } from "vitest";
import { emit, find, host, off, on, query } from "./util";

beforeEach(() => {
	document.body.innerHTML =
		"<ul><li><b>1</b></li><li><b>2</b></li></ul><form><input></form>";
});

test("listeners on several names and targets, and off again", () => {
	const items = query(document, "li");
	const heard = vi.fn();
	on(items, "open close", heard);
	for (const item of items) emit(item, "open", { value: 5 });
	expect(heard).toHaveBeenCalledTimes(2);
	expect(heard.mock.calls[0]?.[0]).toMatchObject({
		value: 5,
		cancelable: true,
	});
	off(items, "open close", heard);
	emit(items, "close");
	expect(heard).toHaveBeenCalledTimes(2);
});

test("a delegated listener hears its elements alone, on each target it was added to", () => {
	const [first, second] = query(document, "li") as [HTMLElement, HTMLElement];
	const heard = vi.fn();
	on([first, second], "click", "b", heard);
	find(first, "b")?.click();
	first.click();
	expect(heard).toHaveBeenCalledTimes(1);
	off(first, "click", "b", heard);
	find(first, "b")?.click();
	find(second, "b")?.click();
	expect(heard).toHaveBeenCalledTimes(2);
});

test("a form is a target, not a list of its fields", () => {
	const form = find(document, "form") as HTMLElement;
	const heard = vi.fn();
	on(form, "save", heard);
	emit(form, "save");
	expect(heard).toHaveBeenCalledOnce();
});

test("host is the nearest component above, or the owner of the shadow tree", () => {
	const owner = document.body.appendChild(document.createElement("div"));
	const root = owner.attachShadow({ mode: "open" });
	root.innerHTML = "<section><i></i></section>";
	const [section, leaf] = query(root, "section, i") as [
		HTMLElement,
		HTMLElement,
	];
	expect(host(leaf)).toBe(owner);
	Object.assign(section, { render() {} });
	expect(host(leaf)).toBe(section);
	expect(host(section)).toBe(owner);
});
