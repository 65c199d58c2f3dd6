/*
 * Drives the page element with a mocked service, so that requests can be counted and answered by
 * hand. The tests cover when it asks, which of the two calls it uses, and what shows after an
 * empty answer or an error object.
 */
import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { frames, place } from "../../../kvw/source/lib/testing";
import wp from "../../services/wp.service";
import type { CmsPage } from "./cms-page.component";
import "./cms-page.component";

vi.mock("../../services/wp.service", () => ({
	default: { page: vi.fn(), pages: vi.fn() },
}));

const item = {
	title: { rendered: "Terms &#038; more" },
	content: { rendered: "<p>Be fair.</p>" },
};
beforeEach(() => {
	vi.resetAllMocks();
	vi.mocked(wp.pages).mockResolvedValue([item]);
});

const shown = ({ shadowRoot }: Element) =>
	shadowRoot?.querySelector("article")?.textContent;

test("asks once, also when it comes back in another language", async () => {
	const element = await place<CmsPage>(
		'<kv-cms-page slug="terms" id="7" locale="en"></kv-cms-page>',
	);
	await frames();
	expect(shown(element)).toBe("Terms & moreBe fair.");
	const box = element.parentElement as Element;
	element.remove();
	// Both this change and the attaching below ask for a refresh; they are bundled into one
	// request, which makes two calls in all with the one from the first attach.
	element.locale = "no";
	box.append(element);
	await frames(4);
	expect(wp.pages).toHaveBeenCalledTimes(2);
	// The element has a slug and an id; the slug wins, so nothing is asked for by number.
	expect(wp.page).not.toHaveBeenCalled();

	// A page that isn't there changes nothing.
	vi.mocked(wp.pages).mockResolvedValue([]);
	// An empty answer brings no item, so the element keeps the one from before.
	element.slug = "gone";
	await frames(4);
	expect(shown(element)).toBe("Terms & moreBe fair.");
});

test("the site's error object is a failed load, and no name is no request", async () => {
	const warn = vi.spyOn(console, "warn").mockImplementation(() => {});
	onTestFinished(() => warn.mockRestore());
	const element = await place<CmsPage>("<kv-cms-page></kv-cms-page>");
	await frames();
	expect(element.shadowRoot?.childElementCount).toBe(0);
	// The promise resolves, but the object lacks the title that the element requires, and so the
	// load fails.
	vi.mocked(wp.page).mockResolvedValue({ code: "rest_post_invalid_id" });
	element.id = "9";
	await frames(4);
	expect(element.shadowRoot?.querySelector(".failure")).toBeTruthy();
	expect(wp.pages).not.toHaveBeenCalled();

	// Only an answer says that there is nothing, and then nobody waits for it.
	vi.mocked(wp.pages).mockResolvedValue([]);
	// The id is still 9, yet the slug wins. No item was ever kept here, so the empty answer shows
	// the not-found article.
	element.slug = "gone";
	await frames(4);
	expect(shown(element)).toBe("Not FoundBroken link!!");
});
