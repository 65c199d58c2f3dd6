/*
 * Shows pick'em rows in several states and a strip with the sizes of a ticket. One game is made
 * when the module loads and its first two rows are reused, while each example builds a fresh
 * element when it is called.
 */
import { pickemGame } from "../../kvw/source/lib/testing/pickem";
import type { Assertion } from "../../kvw/source/models/assertion";
import pickemRow from "../../kvw/source/molecules/pickem-players-collection/pickem-players-collection";
import pickemSystem from "../../kvw/source/molecules/pickem-system/pickem-system";
import type { Control } from "../control";

/**
 * Either name is undefined if the game has fewer rows, hence the optional chaining below.
 */
const [threePlayers, withDraw] = pickemGame().rows;

/** How often others have picked each outcome. */
const shares = (outcomes: readonly Assertion[] = []) =>
	JSON.stringify({
		...Object.fromEntries(outcomes.map(({ id }, place) => [id, place + 1])),
		total: 6,
	});

/**
 * For three outcomes the shares come out as 1, 2 and 3, which add up to the fixed total of 6.
 */
export default {
	title: "Pick'em",
	examples: {
		"Three players": () =>
			pickemRow({
				collection: threePlayers,
				selected: threePlayers?.assertions.slice(0, 1),
				selectedAssertions: shares(threePlayers?.assertions),
			}),
		"Two players and a draw": () => pickemRow({ collection: withDraw }),
		"Points of a row": () => pickemRow({ collection: withDraw, show: true }),
		"Sizes of a ticket": () => {
			const strip = pickemSystem({ points: 24, limitPoint: 27 });
			strip.style.width = "140px";
			return strip;
		},
	},
} satisfies Control;
