/*
 * Checks how icons get their drawings out of a sprite that a mocked `fetch` answers with. The mock
 * is hoisted, so that it stands before the imports run. Both tests share the page's one sprite:
 * the first uses up the failed answer and loads the file, and the second draws from what is loaded
 * then.
 */
import { afterEach, expect, test, vi } from "vitest";
import { frames, place } from "../../lib/testing";
import "./icons";

/** The first request for the sprite fails. */
const requests = vi.hoisted(() => {
	const sprite = `<svg xmlns="http://www.w3.org/2000/svg">
		<svg id="ui--tick" viewBox="0 0 1 1"><path d="M0 0h1v1z"/></svg>
		<svg id="ui--cross" viewBox="0 0 1 1"><circle r="1"/></svg>
	</svg>`;
	const answer = vi
		.fn(async () => new Response(sprite))
		.mockResolvedValueOnce(new Response("", { status: 503 }));
	globalThis.fetch = answer;
	return answer;
});

const drawn = (icon: Element) => icon.shadowRoot?.querySelector("svg")?.id;

afterEach(() => vi.restoreAllMocks());

test("a failed sprite is asked for again, and then all icons of the page draw", async () => {
	const errors = vi.spyOn(console, "error").mockReturnValue();
	// Twenty icons attach before the answer comes and share one request, hence a single error
	// below.
	const early = await place(
		`<div>${`<kv-icon name="ui--tick"></kv-icon>`.repeat(20)}</div>`,
	);
	await frames();
	expect(errors).toHaveBeenCalledOnce();

	// The failure has cleared the stored load, so this icon requests anew, and its success renders
	// the early ones too.
	await place(`<kv-icon name="ui--cross"></kv-icon>`);
	await vi.waitFor(() =>
		expect([...early.children].map(drawn)).toEqual(Array(20).fill("ui--tick")),
	);
	expect(requests).toHaveBeenCalledTimes(2);
});

test("the drawing follows the name, which is compared as plain text", async () => {
	const warnings = vi.spyOn(console, "warn").mockReturnValue();
	const icon = await place(`<kv-icon name="ui--tick"></kv-icon>`);
	await vi.waitFor(() => expect(drawn(icon)).toBe("ui--tick"));
	icon.setAttribute("name", "ui--cross");
	await frames();
	expect(drawn(icon)).toBe("ui--cross");

	// The quote and the bracket would end an attribute selector early; a search in the text just
	// finds nothing.
	icon.setAttribute("name", `a"] b`);
	await frames();
	expect(drawn(icon)).toBeUndefined();
	expect(warnings).toHaveBeenCalledWith(`The icon a"] b was not found`);
	icon.setAttribute("fallback", "ui--tick");
	await frames();
	expect(drawn(icon)).toBe("ui--tick");
});
