import "../../lib/model/testing";
import { beforeEach, expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import confirmTexts from "../../../../sandbox/texts/en/confirm_tournaments.json";
import texts from "../../../../sandbox/texts/en/sanity_check_tournaments.json";
import { server } from "../../lib/model/testing";
import { expectAccessible, frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import type { Season } from "../../models/season";
import type { SanityCheckTournaments } from "./sanity-check-tournaments";
import "./sanity-check-tournaments";

const fields = { status: "pending_confirmation" };
const [first, second] = ["First", "Second"].map((name) =>
	tournament({ ...fields, name }, { leagues: [`${name} League`] }),
) as [ReturnType<typeof tournament>, ReturnType<typeof tournament>];
const season = second.seasons?.[0] as Season;

const all = ({ shadowRoot }: SanityCheckTournaments, selector: string) => [
	...(shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const names = (check: SanityCheckTournaments) =>
	all(check, ".choose").map(({ textContent }) => textContent);

async function open(attributes = "") {
	const check = await place<SanityCheckTournaments>(
		`<kv-sanity-check-tournaments ${attributes}></kv-sanity-check-tournaments>`,
	);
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
	server.requests = [];
	server.reply = ({ url }) => {
		const { pathname, searchParams } = new URL(url);
		if (pathname === "/seasons/@me") return { seasons: [{ id: season.id }] };
		if (pathname !== "/tournaments/sanity") return {};
		const found = searchParams.has("season_id") ? [second] : [first, second];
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
	expect(check.season).toBe(season);
	await choose();
	expect(names(check)).toEqual(["Second"]);
	expect(heard.mock.calls).toEqual([[season], [season]]);
	expect(names(await open(`season="${season.id}"`))).toEqual(["Second"]);
});

test("each verdict is sent once", async () => {
	const check = await open();
	const press = async (row: number, button: string) => {
		const found = all(check, `.${button} kv-button`)[row];
		found?.click();
		found?.click();
		await frames(5);
	};
	await press(1, "ignore");
	await press(0, "action");
	expect(names(check)).toEqual([]);
	const sent = server.requests.filter(({ method }) => method === "POST");
	expect(sent.map(({ url }) => url.replace(/.*tournaments/, ""))).toEqual([
		`/${second.id}/ignore`,
		`/${first.id}/confirm`,
	]);
	// The dashboard gets no answers here, and says so.
	const toasts = [...document.querySelectorAll("kv-notification")]
		.map(({ textContent }) => textContent)
		.filter((text) => text !== "failure.unknown");
	expect(toasts).toEqual([
		"The prizes of Second stay as they are.",
		"The prizes of First are shared out again and paid.",
	]);
});
