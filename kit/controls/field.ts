/*
 * Shows the field for many sports and in the states it can be in. A factory takes a sport, a wish
 * for the line-up and a context, and returns a function that builds records and element when the
 * example is called. The dream team and the states without a line-up call that function themselves
 * and then set further properties on its result, so each example has an element of its own.
 */
import type { GameType } from "../../kelvane-rules";
import "../../kvw/source/molecules/field/field";
import { lineUp } from "../../kvw/source/lib/testing/line-up";
import { DreamTeamPlayer } from "../../kvw/source/models/dream-team-player";
import type { Field } from "../../kvw/source/molecules/field/field";
import type { Control } from "../control";

type Wish = Parameters<typeof lineUp>[1];

/** As wide as it stands beside the pick list. */
const field =
	(gameType: GameType, wish: Wish = {}, context = "edit") =>
	() => {
		// The three records handed over below come from this one line-up and belong together; a
		// mixture of two would not match.
		const gameweek = lineUp(gameType, wish);
		const { fantasyPlayerCollection, tournament } = gameweek;
		const field = document.createElement("kv-field") as Field;
		field.style.maxWidth = "620px";
		field.setAttribute("context", context);
		// There is no server to ask for the entry.
		field.load = () => {};
		return Object.assign(field, {
			tournament,
			gameweek,
			fantasyPlayerCollection,
		});
	};

/**
 * The examples spread this and add to it: with picks: 6 the line-up is partly filled, with picks:
 * 0 it is empty.
 */
const football = { captains: 2, substitutes: 2, goalkeeperSubstitutes: 1 };

/**
 * The name is the title of the example. A sport without a wish leaves it undefined, and the
 * factory's default of an empty wish steps in.
 */
const others: Record<string, [GameType, Wish?]> = {
	"Five-a-side": ["five_a_side"],
	"Flexible five": ["flexi_five", { picks: 3 }],
	"Ice hockey": ["hockey", { substitutes: 1 }],
	"Ice hockey, eight": ["hockey_eight_a_side"],
	Basketball: ["basket", { captains: 2 }],
	"Basketball, five": ["basket_five_a_side"],
	Rugby: ["rugby_union"],
	Cricket: ["cricket", { captains: 2 }],
	Golf: ["golf"],
	"Harness racing": ["horses"],
	Cycling: ["cycling"],
	"One-day races": ["cycling_vm", { maxPlayersPerTeam: 5 }],
	"Cross-country skiing": ["cc_ski"],
	Biathlon: ["biathlon_men", { substitutes: 2 }],
	"Ski jumping": ["ski_jump"],
	Curling: ["curling"],
	"Curling, men": ["curling_men"],
	"Dota 2": ["dota2"],
	Poker: ["poker"],
};

/** The best of a round: with their points there, and what they cost. */
const dreamTeam = () => {
	// The second pair of brackets builds the element now, because its players are needed for the
	// entries.
	const show = field("football", { captains: 0 }, "composed")();
	const { fantasyPlayers = [] } = show.fantasyPlayerCollection ?? {};
	// Each entry repeats the ids of a player on the field, by which the two can be matched. Points
	// fall by one a place from 21, and prices rise by a half from 6.5.
	const entries = fantasyPlayers.map(({ realPlayerId, realTeamId }, place) =>
		DreamTeamPlayer.create({
			realPlayerId,
			realTeamId,
			form: 21 - place,
			price: 6.5 + place / 2,
		}),
	);
	return Object.assign(show, { dreamTeam: entries });
};

/** What stands there when there is no line-up to be seen. */
const without = (fields: object) => () =>
	Object.assign(field("football", { picks: 0 }, "show")(), fields);

/**
 * The sports are spread last, so one named like a state above would replace that example.
 */
export default {
	title: "Field",
	examples: {
		"At the start": field("football", { ...football, picks: 0 }),
		"Being built": field("football", { ...football, picks: 6 }),
		Complete: field("football", football),
		"While they play": field(
			"football",
			{ ...football, hasStarted: true },
			"show",
		),
		"Dream team": dreamTeam,
		"On its way": without({ $isLoading: true }),
		Hidden: without({ isForbidden: true }),
		Private: without({ isForbidden: true, forbiddenPrivate: true }),
		"Could not be loaded": without({ failure: {} }),
		...Object.fromEntries(
			Object.entries(others).map(([name, [gameType, wish]]) => [
				name,
				field(gameType, wish),
			]),
		),
	},
} satisfies Control;
