/*
 * Drives the check of doubtful prizes in a browser against a server that is played here. The
 * server reads `waiting`, `decide` and `status` at each request, so a test changes what the
 * service says by assigning them midway; they are set back before every test. `open` returns once
 * rows are there, `press` gives a verdict, and `verdicts` and `toasts` tell what was sent and what
 * was said. The bare import stands first because modules are evaluated in the order of their
 * imports.
 */
import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import confirmTexts from "../../../../sandbox/texts/en/confirm_tournaments.json";
import texts from "../../../../sandbox/texts/en/sanity_check_tournaments.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import type { SanityCheckTournaments } from "./sanity-check-tournaments";
import "./sanity-check-tournaments";

const fields = { status: "pending_confirmation" };
/**
 * Each gets a league of its own, so that the season of the second can narrow the list to it. Both
 * are made once and shared by the tests.
 */
const [first, second] = ["First", "Second"].map((name) =>
	tournament({ ...fields, name }, { leagues: [`${name} League`] }),
) as [ReturnType<typeof tournament>, ReturnType<typeof tournament>];
const season = second.seasons?.[0] as Season;

const all = ({ shadowRoot }: SanityCheckTournaments, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const names = (check: SanityCheckTournaments) =>
	all(check, ".choose").map(({ textContent }) => textContent);

/** Those whose prizes look wrong. */
let waiting: Tournament[];
/**
 * Answers the POST of a verdict; when it throws, the request has no answer.
 */
let decide: () => object;
/** What has become of the others. */
let status: Tournament["status"];

async function open(attributes = "") {
	const check = await place<SanityCheckTournaments>(
		`<kv-sanity-check-tournaments ${attributes}></kv-sanity-check-tournaments>`,
	);
	// At least one tournament has to be waiting, or this runs into its timeout.
	await vi.waitUntil(() => all(check, "kv-row").length);
	await frames(3);
	return check;
}

beforeEach(async () => {
	await page.viewport(1400, 900);
	await useTexts({
		sanity_check_tournaments: texts,
		confirm_tournaments: confirmTexts,
	});
	// Notifications lie in the document and not in the element, so those of an earlier test would
	// still be read by `toasts`.
	for (const toast of document.querySelectorAll("kv-notification"))
		toast.remove();
	waiting = [first, second];
	decide = () => ({});
	status = "closed";
	server.requests = [];
	server.reply = ({ method, url }) => {
		const { pathname, searchParams } = new URL(url);
		if (method === "POST") return decide();
		if (pathname === "/seasons/@me") return { seasons: [{ id: season.id }] };
		// The last part of "/tournaments/sanity" gives NaN, which is falsy, so that path passes
		// the next line and reaches the list.
		const id = Number(pathname.split("/").at(-1));
		if (id && !searchParams.has("limit")) return { tournament: { id, status } };
		if (pathname !== "/tournaments/sanity") return {};
		const found = searchParams.has("season_id") ? [second] : waiting;
		// Ids are enough: the tests find the very objects made above in the list, with their
		// names.
		return { tournaments: found.map(({ id }) => ({ id })) };
	};
});

test("a season narrows the list and leaves alone what is looked at", async () => {
	const check = await open();
	await expectAccessible(check);
	expect(check.tournament).toBe(first);
	const heard = vi.fn();
	check.addEventListener("seasonChanged", (event) => heard(event.season));
	const choose = async () => {
		all(check, "kv-seasons")[0]?.shadowRoot?.querySelector("button")?.click();
		await frames(4);
	};
	await choose();
	expect(names(check)).toEqual(["Second"]);
	expect(check.tournament).toBe(first);
	all(check, ".list > kv-button")[0]?.click();
	await frames(4);
	expect(names(check)).toEqual(["First", "Second"]);
	// Showing all leaves the season marked. Choosing it again is therefore no change of the
	// attribute, and the component has to ask for the list itself.
	expect(check.season).toBe(season);
	await choose();
	expect(names(check)).toEqual(["Second"]);
	// One event for each of the two choices; showing all has fired none.
	expect(heard.mock.calls).toEqual([[season], [season]]);
	expect(names(await open(`season="${season.id}"`))).toEqual(["Second"]);
});

const press = async (
	check: SanityCheckTournaments,
	row: number,
	button: string,
) => {
	const found = all(check, `.${button} kv-button`)[row];
	found?.click();
	// The second click follows without a pause, while the first verdict is still under way, and
	// must not send another.
	found?.click();
	await frames(5);
};
const verdicts = () =>
	server.requests
		.filter(({ method }) => method === "POST")
		.map(({ url }) => url.replace(/.*tournaments/, ""));
/** But for what the dashboard says, which gets no answers here. */
const toasts = () =>
	[...document.querySelectorAll("kv-notification")]
		.map(({ textContent }) => textContent)
		.filter((text) => text !== "failure.unknown");

test("each verdict is sent once", async () => {
	const check = await open();
	await press(check, 1, "ignore");
	await press(check, 0, "action");
	expect(names(check)).toEqual([]);
	// The button in the "action" column sends "confirm", the other one "ignore".
	expect(verdicts()).toEqual([`/${second.id}/ignore`, `/${first.id}/confirm`]);
	expect(toasts()).toEqual([
		"The prizes of Second stay as they are.",
		"First is closed, and its prizes are paid as they now stand.",
	]);
});

test("who comes second sends nothing, and reads what the first has decided", async () => {
	const check = await open();
	// The page still lists both, but the service no longer has the second one waiting. Its status,
	// still pending, is what makes the message say that the prizes stay.
	waiting = [first];
	status = "pending_confirmation";
	await press(check, 1, "action");
	expect(toasts()).toEqual([
		expect.stringContaining("that the prizes of Second stay as they are"),
	]);
	expect(names(check)).toEqual(["First"]);
	expect(verdicts()).toEqual([]);

	// So does he whose own verdict has arrived, but not its answer.
	decide = () => {
		// The state changes before the error is thrown: the verdict has taken effect, and only the
		// answer is lost.
		waiting = [];
		status = "closed";
		throw new TypeError("Failed to fetch");
	};
	await press(check, 0, "ignore");
	expect(toasts()).toEqual([expect.stringContaining("Press the button again")]);
	await press(check, 0, "ignore");
	expect(toasts()).toEqual([
		expect.stringContaining("First was closed before"),
	]);
	expect(names(check)).toEqual([]);
	// Two presses of two clicks each have led to a single POST, because the second press found the
	// tournament gone from the list.
	expect(verdicts()).toEqual([`/${first.id}/ignore`]);
});
