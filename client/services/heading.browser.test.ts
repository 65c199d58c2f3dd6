/*
 * Places a small page whose template calls `heading`, then changes the shared `names` and renders
 * again to see what the tab's title and the live region make of it.
 */
import { expect, test } from "vitest";
import {
	Component,
	ComponentElement,
	Template,
} from "../../kvw/source/lib/component";
import { frames, place } from "../../kvw/source/lib/testing";
import { heading } from "./heading";

const names = { name: "Live", detail: "" };

@Component("test")
@Template((page: NamedPage) => [
	heading(page, names.name, { detail: names.detail }),
])
class NamedPage extends ComponentElement {}

const spoken = () =>
	[...document.querySelectorAll("[aria-live] p")].map((it) => it.textContent);

test("a page names the tab and is announced once, whatever more becomes known of it", async () => {
	// Read before the page is placed, since its first render already changes the title.
	const site = document.title;
	const page = await place<NamedPage>("<test-named-page></test-named-page>");
	names.detail = "Rome v Oslo";
	page.render();
	await frames();
	expect(document.title).toBe(`Rome v Oslo – Live – ${site}`);
	await expect.poll(spoken).toEqual(["Live"]);

	Object.assign(names, { name: "Direkte", detail: "" });
	page.render();
	await frames();
	expect(document.title).toBe(`Direkte – ${site}`);
	await expect.poll(spoken).toEqual(["Live", "Direkte"]);

	// One that another page places is a part of that.
	names.name = "Part";
	// Inside a shadow root `getRootNode()` gives that root and not the document, so the name
	// "Part" reaches neither the title nor the announcements.
	const host = page.parentElement?.appendChild(document.createElement("div"));
	host
		?.attachShadow({ mode: "open" })
		.append(document.createElement("test-named-page"));
	page.remove();
	await frames();
	expect(document.title).toBe(`Direkte – ${site}`);
});
