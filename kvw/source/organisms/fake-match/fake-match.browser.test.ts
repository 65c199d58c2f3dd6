/*
 * Checks which matches the feed shows and in what order, with the loading of matches replaced by
 * answers set in each test. One test covers sorting by sport, one a late answer to a round that
 * was left, and one the recovery after a lost connection. They compare the match records held by
 * the cards, not their text.
 */
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import type { SportName } from "../../../../kelvane-rules";
import failure from "../../../../sandbox/texts/en/failure.json";
import type { Answer } from "../../lib/model";
import { frames, place, useTexts } from "../../lib/testing";
import { match, seasonOf } from "../../lib/testing/match";
import { RealMatch } from "../../models/real-match";
import emitter from "../../services/emitter";
import type { FakeMatch } from "./fake-match";
import "./fake-match";

const load = vi.spyOn(RealMatch, "load");

beforeAll(() => useTexts({ failure }));
// Single matches answer with nothing, so a card that loads its own match reaches no server.
beforeEach(() => {
	vi.spyOn(RealMatch.prototype, "load").mockResolvedValue({});
});

const answer = (...realMatches: RealMatch[]) => ({ realMatches }) as Answer;

async function feed(sport: SportName, round = 4) {
	const element = await place<FakeMatch>(
		`<kv-fake-match season="${seasonOf(sport).id}" round="${round}"></kv-fake-match>`,
	);
	await frames();
	return element;
}

const shown = ({ shadowRoot }: FakeMatch) =>
	[...(shadowRoot?.querySelectorAll("kv-match-status") ?? [])].map(
		(card) => card.match,
	);

// Each case has a sport, the parts in the order the server sends them, and the order expected, as
// indices into those parts. In cycling, bout 0 and the part without a bout lead, then 3, 2 and 1,
// and -1 is last. In cc_ski, difficulty 3 leads, then 2 and 1, and the part without one is last.
test.each<[SportName, object[], number[]]>([
	[
		"cycling",
		[
			{ bout: 1, details: { finishLine: "20" } },
			{ bout: 0 },
			{ bout: 3, details: { finishLine: "150" } },
			{ bout: 2, details: { finishLine: "80" } },
			{ bout: -1 },
			{},
		],
		[1, 5, 2, 3, 0, 4],
	],
	[
		"cc_ski",
		[1, 3, undefined, 2].map((difficulty) => ({ details: { difficulty } })),
		[1, 3, 0, 2],
	],
])(
	"a round of %s goes from the finish to the start",
	async (sport, parts, order) => {
		const matches = parts.map((fields) => match(sport, { ...fields }));
		load.mockResolvedValue(answer(...matches));
		const element = await feed(sport);
		expect(shown(element)).toEqual(order.map((index) => matches[index]));
	},
);

test("the round that was chosen last shows, however late another's answer is", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	onTestFinished(() => report.mockRestore());
	const [fourth, fifth, sixth] = [4, 5, 6].map(() => match("cycling"));
	load.mockResolvedValue(answer(fourth as RealMatch));
	const element = await feed("cycling");

	// Holds back the answer to round 5 until the test lets it go, after round 6 has been shown.
	let answerLate = (_answer: Answer) => {};
	load.mockReturnValueOnce(
		new Promise((resolve) => {
			answerLate = resolve;
		}),
	);
	element.round = 5;
	await frames();
	// The matches of round 4 leave as soon as another round is chosen, before its answer is there.
	expect(shown(element)).toEqual([]);
	load.mockResolvedValue(answer(sixth as RealMatch));
	element.round = 6;
	await frames();
	answerLate(answer(fifth as RealMatch));
	await frames();
	expect(shown(element)).toEqual([sixth]);

	// Only the next load fails. The button in the failure message then loads again and gets the
	// standing answer, which is still the sixth match.
	load.mockRejectedValueOnce({ error: "server.failed" });
	element.round = 7;
	await frames();
	expect(shown(element)).toEqual([]);
	element.shadowRoot?.querySelector<HTMLElement>(".failure kv-button")?.click();
	await frames();
	expect(shown(element)).toEqual([sixth]);
});

test("a round that failed is there once the connection is back", async () => {
	const report = vi.spyOn(console, "error").mockImplementation(() => {});
	onTestFinished(() => report.mockRestore());
	// Set before the element is placed, since its first load is the one that has to fail.
	load.mockRejectedValueOnce({ error: "server.failed" });
	const element = await feed("cycling");
	expect(shown(element)).toEqual([]);
	const stage = match("cycling");
	load.mockResolvedValue(answer(stage));
	// Stands for the connection's return: the element has to load again by itself, with no button
	// pressed.
	emitter.emit("socket:reload");
	await frames();
	expect(shown(element)).toEqual([stage]);
});
