/*
 * Checks which badges a tournament gets and in what order, then what their tooltips say. Each case
 * makes a record, places the element with the id of that record, and reads the tooltips from the
 * shadow root after rendering. The English texts are loaded first, since some badges are compared
 * by their words.
 */
import { beforeAll, expect, test } from "vitest";
import tooltip from "../../../../sandbox/texts/en/tooltip.json";
import tournament_labels from "../../../../sandbox/texts/en/tournament_labels.json";
import { frames, place, useTexts } from "../../lib/testing";
import { tournament } from "../../lib/testing/tournament";
import { Tournament } from "../../models/tournament";
import { Wildcard } from "../../models/wildcard";
import type { TournamentLabels } from "./tournament-labels";
import "./tournament-labels";

beforeAll(() => useTexts({ tooltip, tournament_labels }));

/** The badges in their order: an icon's name or a text. */
async function badges(fields: object, others = ""): Promise<(string | null)[]> {
	const { id } = tournament(fields);
	const row = await place<TournamentLabels>(
		`<kv-tournament-labels tournament="${id}" tournaments="${others}"></kv-tournament-labels>`,
	);
	// The widths read below need a finished layout: a badge without any width counts as hidden and
	// is left out.
	await frames();
	return [...(row.shadowRoot?.querySelectorAll("kv-tooltip") ?? [])]
		.filter((badge) => badge.clientWidth > 0)
		.map(({ firstElementChild: content, textContent }) =>
			content?.localName === "kv-icon"
				? content.getAttribute("name")
				: textContent,
		);
}

/**
 * A base that earns no badge by itself, as the first row of the table proves.
 */
const plain = { gameType: "football", captains: 2 };

// In the last row the game type is missing, so no badge shows at all, not even the one that
// captains 0 would give.
test.each([
	// fields, badges
	[{}, []],
	[{ budget: 95 }, ["95.0M"]],
	[{ gameType: "hockey" }, ["100.0M"]],
	[{ captains: 1 }, ["uic--captains1"]],
	[{ captains: undefined }, ["uic--captains0"]],
	[{ gameType: "cycling", captains: 0 }, ["100.0M"]],
	[
		{ gameType: "basket_five_a_side", budget: 90 },
		["90.0M", "uic--five_a_side"],
	],
	[{ gameType: "flexi_six" }, ["uic--flexi_six"]],
	[
		{ prizeDistributionType: "doubleOrNothing", passwordProtected: true },
		["ui--security", "ui--doubleOrNothing"],
	],
	[
		{
			prizeDistributionType: "satellite",
			details: { predictionType: "question" },
		},
		["ui--ticket", "Guess the score"],
	],
	[{ gameType: undefined, captains: 0 }, []],
])("%j has the badges %j", async (fields, expected) => {
	// The fields of the row come last and win, even when undefined: that is how one row takes the
	// 2 captains away again.
	expect(await badges({ ...plain, ...fields })).toEqual(expected);
});

test("a badge explains itself, with the name of what can be won", async () => {
	const target = 97_531;
	const { id } = tournament({
		...plain,
		prizeDistributionType: "satellite",
		details: { satellite_tournament: target },
	});
	// Three records that point to the tournament make its count of wildcards 3, the number in the
	// first text below.
	Wildcard.create([1, 2, 3].map(() => ({ tournamentId: id })));
	const row = await place<TournamentLabels>(
		`<kv-tournament-labels tournament="${id}"></kv-tournament-labels>`,
	);
	const explained = () =>
		[...(row.shadowRoot?.querySelectorAll("kv-tooltip") ?? [])].map(
			({ text }) => text,
		);
	expect(explained()).toEqual([
		"3 wildcards: rounds with free transfers",
		"Win a seat in another tournament",
	]);
	// Until now no record had the target's id, hence the text without a name. Nothing on the
	// element itself changes here, so it is rendered by hand.
	Tournament.create({ id: target, name: "High Rollers" });
	row.render();
	await frames();
	expect(explained()[1]).toBe("Win a seat in High Rollers");
});
