/*
 * Tests the dialog content from outside: the label, icons and event of its button for several
 * users and states, the closing of registration while it is open, the switch between prices, and
 * the tabs. All loads are mocked, and show places the element for a record and waits until it has
 * rendered. The signed-in user comes from the mocked User.load, so a test must set that answer
 * before it calls show.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from "vitest";
import tournament_preview from "../../../../sandbox/texts/en/tournament_preview.json";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { RealMatch } from "../../models/real-match";
import { Tournament } from "../../models/tournament";
import { User } from "../../models/user";
import type { TournamentPreview } from "./tournament-preview";
import "./tournament-preview";

const loadUser = vi.spyOn(User, "load");
vi.spyOn(Tournament.prototype, "load").mockResolvedValue({});
vi.spyOn(RealMatch, "load").mockResolvedValue({});

beforeAll(() =>
	useTexts({
		tournament_preview,
		currency: { amount: "{currency}{amount}" },
	}),
);
// A mocked answer outlasts its test, so without this the user of one row would still be signed in
// for the next tests.
beforeEach(() => {
	loadUser.mockResolvedValue({});
});
// Done here rather than at the end of the test, so that a failed expectation can't leave the clock
// faked.
afterEach(() => vi.useRealTimers());

async function show(
	{ id }: Tournament,
	looks = "",
): Promise<TournamentPreview> {
	const preview = await place<TournamentPreview>(
		`<kv-tournament-preview tournament="${id}" ${looks}></kv-tournament-preview>`,
	);
	await frames(3);
	return preview;
}

const all = (preview: Element, selector: string) => [
	...(preview.shadowRoot?.querySelectorAll<HTMLElement>(selector) ?? []),
];
const texts = (preview: Element, selector: string) =>
	all(preview, selector).map((element) => element.textContent);
const icons = (preview: Element) =>
	all(preview, "footer kv-icon").map((icon) => icon.getAttribute("name"));

/** What a press on the button tells the host. */
function press(preview: Element): string[] {
	// Listens for all three events, so that a wrong or second one would show up too. The list is
	// returned right after the click, which works because the events are fired synchronously.
	const heard: string[] = [];
	for (const name of ["participate", "show", "edit"])
		preview.addEventListener(`${name}:tournament`, () => heard.push(name));
	all(preview, "footer kv-button")[0]?.click();
	return heard;
}

/**
 * The price on the button is the sum of both: 4.5 + 0.5 gives €5.00.
 */
const open = { buyIn: 4.5, rake: 0.5 };

test.each([
	// role, fields, hours to the start, label, icons, what a press does
	["user", {}, 30, "Play (€5.00)", [], "participate"],
	["user", { buyIn: 0, rake: 0 }, 30, "Play (€0.00)", [], "participate"],
	["user", {}, -1, "View", ["ui--visibility"], "show"],
	["user", { status: "closed" }, 30, "View", ["ui--visibility"], "show"],
	["user", { suspended: true }, 30, "View", ["ui--visibility"], "show"],
	["user", { passwordProtected: true }, 30, "View", ["ui--visibility"], "show"],
	["user", { maxFantasyTeams: 20 }, 30, "View", ["ui--visibility"], "show"],
	[
		"user",
		{ maxFantasyTeamsPerUser: 2, userTeamsCount: 2 },
		30,
		"View",
		["ui--visibility"],
		"show",
	],
	["admin", {}, 30, "Edit", [], "edit"],
	["admin", { passwordProtected: true }, 30, "Edit", ["ui--security"], "edit"],
	["admin", { status: "closed" }, 30, "View", ["ui--visibility"], "edit"],
])(
	"%s, %j, %s hours before the start: %s",
	async (role, fields, startsIn, label, signs, event) => {
		// The component reads the role from this user to tell administrators from others.
		const user = User.create({ role });
		loadUser.mockResolvedValue({ user } as Answer);
		const preview = await show(
			tournament({ ...open, ...fields }, { startsIn }),
		);
		expect(texts(preview, "footer kv-button")).toEqual([label]);
		expect(icons(preview)).toEqual(signs);
		expect(press(preview)).toEqual([event]);
	},
);

test("the button follows when registration closes", async () => {
	// Starts ten seconds past a full minute. Only dates and timers are faked; animation frames
	// stay real, so rendering can go on.
	vi.useFakeTimers({
		now: new Date("2027-01-01T12:00:10"),
		toFake: [
			"Date",
			"setTimeout",
			"clearTimeout",
			"setInterval",
			"clearInterval",
		],
	});
	// The start is given in hours: 40 / 3600 is 40 seconds from now, at second 50.
	const record = tournament(open, { startsIn: 40 / 3600 });
	const preview = await show(record);
	const label = async (seconds: number) => {
		vi.advanceTimersByTime(seconds * 1000);
		await frames();
		return texts(preview, "footer kv-button");
	};
	// Second 49. The first refresh came after 31 - 10 = 21 seconds, at second 31, and registration
	// was still open.
	expect(await label(39)).toEqual(["Play (€5.00)"]);
	// 30 seconds on, the refresh at second 61 has passed, the first one after the start at second
	// 50.
	expect(await label(30)).toEqual(["View"]);
	// Taking the element off the page must clear its timer. The two minutes below would otherwise
	// hold several refreshes of 30 seconds.
	preview.remove();
	const render = vi.spyOn(preview, "render");
	vi.advanceTimersByTime(120_000);
	expect(render).not.toHaveBeenCalled();
});

test("a group offers what its tournaments cost, and shows the chosen one", async () => {
	const group = [0, 5, 10].map((buyIn) => tournament({ buyIn, rake: 0 }));
	const [first, second] = group as [Tournament, Tournament];
	const preview = await show(first);
	// The group is not set yet, and a lone tournament has no chips.
	expect(all(preview, "kv-chip")).toEqual([]);
	// This is a plain field and not an attribute, so the render has to be asked for.
	preview.tournaments = group;
	preview.render();
	await frames();
	expect(texts(preview, "kv-chip")).toEqual(["Free", "€5.00", "€10.00"]);
	all(preview, "kv-chip")[1]?.click();
	await frames();
	expect(preview.tournament).toBe(second);
	expect(
		all(preview, "kv-chip[checked]").map((chip) => chip.textContent),
	).toEqual(["€5.00"]);
});

// The first row sets no tab and gets the overview. The prizes appear as a distribution because
// this record has no prizes of its own.
test.each([
	// attributes, content of the tab
	["", "kv-dashboard-tournament-info"],
	["tab=fixtures", "kv-gameweeks kv-fixtures"],
	["tab=entries", "kv-participants"],
	["tab=prizes", "kv-prize-distribution"],
	["tab=rules", "kv-rules"],
])("the tab '%s' shows %s", async (looks, content) => {
	const preview = await show(tournament(), looks);
	const shown = all(preview, "section > *").map(({ localName }) => localName);
	expect(shown.join(" ")).toBe(content);
});

test("a game of forecasts has tabs of its own, and the button can be left out", async () => {
	// The tabs follow the attribute on the element, not the type of the record.
	const looks = "predictionTournament hideBottomBtn";
	const preview = await show(tournament({ type: "prediction" }), looks);
	expect(texts(preview, "kv-tab")).toEqual(["Overview", "Rules", "Scoring"]);
	expect(all(preview, "footer")).toEqual([]);
});
