/*
 * Shows the parts of a line-up: player cards, the sheet of actions for a player, the choice of
 * captains and the notice over a hidden team. `lineUp` supplies the gameweeks. The cards are
 * markup and refer to their records by id, so their line-ups are made at import; the sheet and the
 * selector need the objects themselves and make a line-up whenever their example is built.
 */
import "../../kvw/source/atoms/button/button";
import "../../kvw/source/molecules/captaincy-selector/captaincy-selector";
import type { CaptaincySelector } from "../../kvw/source/molecules/captaincy-selector/captaincy-selector";
import "../../kvw/source/molecules/no-peeking/no-peeking";
import "../../kvw/source/molecules/player/player";
import { lineUp } from "../../kvw/source/lib/testing/line-up";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import type { Gameweek } from "../../kvw/source/models";
import playerActions from "../../kvw/source/services/player-actions";
import type { Control } from "../control";

/**
 * Shared by several examples, which spread it into a new object where they add to it.
 */
const terms = { captains: 2, substitutes: 2, goalkeeperSubstitutes: 1 };

/** The line-up's cards, on the ground that they lie on. */
const cards = (gameweek: Gameweek, context: string, width = 76) => {
	// Without players the list is empty and only the ground is drawn. `tournament` here hides the
	// imported function of that name.
	const { fantasyPlayers = [], id, tournament } = gameweek;
	const all = fantasyPlayers.map(
		(player) =>
			`<kv-player context="${context}" player="${player.id}" gameweek="${id}" tournament="${tournament?.id}" status-fallback="${player.status}"></kv-player>`,
	);
	// The width is set once as a custom property on the ground and inherited by the cards: 76px
	// unless the caller says otherwise, as with 150 and 104.
	return `<div style="display:flex;flex-wrap:wrap;align-items:end;gap:8px;padding:8px;background:var(--pitch);--player-width:${width}px">${all.join("")}</div>`;
};

/**
 * Passes the collection, tournament and captains as properties, since attributes hold only text.
 */
function selector(fields: Record<string, unknown>) {
	const { captain, fantasyPlayerCollection, tournament, viceCaptain } = lineUp(
		"football",
		fields,
	);
	const selector = document.createElement(
		"kv-captaincy-selector",
	) as CaptaincySelector;
	return Object.assign(selector, {
		collection: fantasyPlayerCollection,
		tournament,
		captain,
		vcaptain: viceCaptain,
	});
}

function sheet() {
	// Made once for each button, outside the listener, so repeated clicks act on the same
	// gameweek.
	const gameweek = lineUp("football", terms);
	const button = document.createElement("kv-button");
	button.textContent = "Tap on a player";
	button.addEventListener("click", () => {
		const { fantasyPlayers = [], tournament } = gameweek;
		// The fifth player. A shorter line-up gives undefined here, and the click then does
		// nothing.
		const fantasyPlayer = fantasyPlayers[4];
		if (fantasyPlayer)
			playerActions({ fantasyPlayer, gameweek, tournament, trades: true });
	});
	return button;
}

/**
 * `looks` is put into the tag as a bare attribute, such as `forbidden-private`; when empty it
 * leaves just a space, which HTML ignores.
 */
const hidden = (rounds: number[], looks = "") =>
	`<kv-no-peeking tournament="${tournament({}, { rounds })}" ${looks}></kv-no-peeking>`;

export default {
	title: "Line-up",
	examples: {
		"Players to be picked": cards(lineUp("football", terms), "edit"),
		"Players in a round": cards(
			lineUp("football", { ...terms, hasStarted: true }),
			"show",
		),
		"Wide cards": cards(lineUp("football", { picks: 6 }), "edit", 150),
		Horses: cards(lineUp("horses", { hasStarted: true }), "show", 104),
		"What can be done with a player": sheet,
		"Captain and vice captain": () => selector(terms),
		"A captain": () => selector({ captains: 1, picks: 3 }),
		"Somebody else's team": hidden([2]),
		"The same in a season": hidden([1, 2, 3]),
		"A private tournament": hidden([2], "forbidden-private"),
	},
} satisfies Control;
