/*
 * Checks the preview against the real transfer tracker: marks and sums, tournaments with a limit
 * on transfers, and places that change hands. Each test first gives the tracker a line-up with
 * initTracking and then a changed one with trackTransfers; the difference is what the preview
 * shows. The tracker is shared by the whole module, so each test has to set its own starting
 * point.
 */
import { beforeAll, expect, test } from "vitest";
import sport_rules from "../../../../sandbox/texts/en/sport_rules.json";
import transfer_preview from "../../../../sandbox/texts/en/transfer_preview.json";
import { server } from "../../lib/model/testing";
import { frames, place } from "../../lib/testing";
import { entry, pick } from "../../lib/testing/entry";
import type { Gameweek } from "../../models/gameweek";
import { translate } from "../../services/texts/translation";
import { initTracking, trackTransfers } from "../../services/track-transfers";
import "./transfer-preview";

server.reply = () => ({ sport_rules, transfer_preview });
beforeAll(() => translate("transfer_preview"));

/** Sells so many players, bought at 9 and worth 10 now, for others who cost 6. */
function trade(gameweek: Gameweek, count: number): void {
	// Each call makes new players, so the two line-ups have nobody in common and every pick counts
	// as a transfer.
	const picks = (player: object) =>
		Array.from({ length: count }, () => pick(gameweek, player));
	initTracking(picks({ paid: 9, price: 10 }));
	trackTransfers(picks({ price: 6 }));
}

/** Places a preview, and reads the texts of what it shows. */
async function preview(attributes: string) {
	const element = await place(
		`<kv-transfer-preview ${attributes}></kv-transfer-preview>`,
	);
	// Queries anew at each call, so the same reader also sees what is drawn later.
	return (selector: string) =>
		[...(element.shadowRoot?.querySelectorAll(selector) ?? [])].map(
			({ textContent }) => textContent,
		);
}

// In the first row one of three transfers is free and two cost 4 each, hence −8. In the last one
// nothing is free but the penalty is 0, so the marks say "0" and not "Free".
test.each([
	[`free="1" penalty="4"`, 3, ["Free", "−4", "−4"], "−8 points"],
	[`free="Infinity" penalty="4"`, 2, ["Free", "Free"], "0 points"],
	[`free="0" penalty="0"`, 2, ["0", "0"], "0 points"],
])("with %s, %i transfers cost %j", async (terms, count, marks, cost) => {
	const gameweek = entry();
	trade(gameweek, count);
	const texts = await preview(`gameweek="${gameweek.id}" ${terms}`);
	expect(texts(".mark")).toEqual(marks);
	// The number and the cost are neighbouring spans, so their texts join without a space.
	expect(texts(".summary")).toEqual([`${count} transfers${cost}`]);
	expect(texts(".result.bad")).toEqual(cost === "0 points" ? [] : [cost]);
	expect(texts(".below").slice(0, 2)).toEqual(["9.5M − 0.5 tax", "6.0M"]);
});

// The limit is 5 and 2 are made, which leaves 3; with stages, transfer-stage gives the 4 instead.
// Before the start and in the entry's first round the transfer doesn't count as used.
test.each<[string, object, object, string, string]>([
	["in the middle", {}, {}, "9.5M", "1/3"],
	["before the start", { status: "waiting" }, {}, "9.5M", "0/3"],
	["in the entry's first round", {}, { initialRound: 2 }, "9.5M", "0/3"],
	["with stages", { details: { stages: { 3: 4 } } }, {}, "9.5M", "1/4"],
	["of horses", { sport: "horses" }, {}, "10.0M", "1/3"],
])(
	"where transfers are limited in all, none costs points: %s",
	async (_when, terms, round, price, left) => {
		const gameweek = entry({ maxTransfersTotal: 5, ...terms });
		Object.assign(gameweek, round);
		trade(gameweek, 1);
		const texts = await preview(
			`gameweek="${gameweek.id}" free="0" transfer-total="2" transfer-stage="4"`,
		);
		// Free although free="0", because the limit overrides the count of free transfers.
		expect(texts(".mark")).toEqual(["Free"]);
		expect(texts(".below")).toEqual([price, "6.0M"]);
		expect(texts(".summary")[0]).toContain(left);
	},
);

test("bench places and captaincies follow the line-up", async () => {
	const gameweek = entry();
	const captain = pick(gameweek, { name: "Marín", captaincy: "captain" });
	const reserve = pick(gameweek, { name: "Koné", benchPosition: "sub1" });
	initTracking([captain, reserve]);
	trackTransfers([captain, reserve]);
	const texts = await preview(`gameweek="${gameweek.id}"`);
	// The same line-up twice makes no difference, so the section is there but empty.
	expect(texts("section")).toEqual([""]);

	// The two players swap both roles, which gives two pairs: one for the bench place, one for the
	// captaincy. The start isn't tracked again, so it stays the line-up to compare with.
	captain.captaincy = "non_captain";
	captain.benchPosition = "sub1";
	reserve.captaincy = "captain";
	reserve.benchPosition = "field";
	trackTransfers([captain, reserve]);
	await frames();
	expect(texts("li")).toEqual([
		"José KonéDEFBench 1José MarínDEF",
		"José MarínDEFCaptainJosé KonéDEF",
	]);
	expect(texts(".summary")).toEqual([]);
	// Whoever offers the changes to other entries has no round.
	expect((await preview(""))("li")[0]).toBe("José KonéBench 1José Marín");
});
