/*
 * Turns the state of the tournament form into the body that is sent for it. `bodyOf` is the way
 * in: the tournament and its brands go into every body, then a pick'em adds its rows and their
 * matches, while other kinds add the chosen gameweeks and, where there are some, forecast rules
 * and questions. The form itself is only read.
 */
import { pickem } from "../../../../kelvane-rules";
import type { Question } from "../../models/question";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { MatchGroup } from "../../molecules/edit-fixtures/match-groups";
import type { CreateTournament } from "./create-tournament";
import type { PredictionRow } from "./prediction-rows";

export type PlayerRows = readonly (readonly RealPlayerMatchStat[])[];

export type PickemType = keyof typeof pickem.types;

/**
 * Rows count from 1, but the picks inside a row count from 0.
 */
interface PickemCollection {
	rowIndex: number;
	game: string;
	event: string;
	pickemPlayers: object[];
}

/** What is sent beside the tournament itself. */
interface Body {
	tournament: object;
	connections: string[];
	matches: Record<string, (string | number)[]>;
	predictionRules?: readonly PredictionRow[];
	questions?: readonly Question[];
	pickemCollections?: PickemCollection[];
	pickemType?: PickemType;
}

/**
 * The ids come from object keys and so are strings, as in { 2: ["17"] }; those of a pick'em are
 * numbers.
 */
const matchesOf = (gameweeks: readonly MatchGroup[]) =>
	Object.fromEntries(
		gameweeks.map(({ gameweek, matches }) => [gameweek, Object.keys(matches)]),
	);

/** The matches of the players, by their rounds. */
export function pickemMatches(rows: PlayerRows): Record<string, number[]> {
	// Several players can share a match, which is listed once: players in matches 5, 5 and 8 of
	// round 2 give { 2: [5, 8] }.
	const matches: Record<string, number[]> = {};
	for (const { realMatch } of rows.flat()) {
		if (!realMatch) continue;
		const { gameweek, id } = realMatch;
		const round = matches[gameweek] ?? [];
		matches[gameweek] = round;
		if (!round.includes(id)) round.push(id);
	}
	return matches;
}

/** In a match between two, a draw is the third thing to pick: it stands in the middle. */
export function pickemCollections(
	rows: PlayerRows,
	type: PickemType,
): PickemCollection[] {
	const { event, game } = pickem.types[type];
	return rows.map((row, index) => {
		const players: object[] = row.map(({ realMatchId, realPlayerId }) => ({
			realPlayerId,
			realMatchId,
		}));
		// This has to come before the numbering below: players 1 and 2 become 1, draw, 2 with the
		// indexes 0, 1 and 2.
		if (type === "2way") players.splice(1, 0, { draw: true });
		return {
			rowIndex: index + 1,
			game,
			event,
			pickemPlayers: players.map((player, rowIndex) => ({
				...player,
				rowIndex,
			})),
		};
	});
}

/** The tournament without what the form doesn't show any more. */
function tournamentOf(form: CreateTournament): object {
	// The fields are deleted from a copy, so the form still has them if it shows them again.
	const sent = { ...form.tournament?.toJSON() };
	if (form.hasLineUps) return sent;
	delete sent.lateJoin;
	delete sent.lateJoinPoints;
	return { ...sent, wildcardsAttributes: [] };
}

/** The brands that offer it. Where none is chosen it is the maker's own: somebody has to. */
function connectionsOf({ labels, whiteLabel }: CreateTournament): string[] {
	// A brand switched off again stays in `labels` as false: { 1: false, 2: false } counts as none
	// chosen.
	const chosen = Object.keys(labels).filter((id) => labels[id]);
	return chosen.length || !whiteLabel ? chosen : [String(whiteLabel.id)];
}

export function bodyOf(form: CreateTournament): Body {
	const { pickemTab, playerRows, selectedGameweeks, tournament } = form;
	const shared = {
		tournament: tournamentOf(form),
		connections: connectionsOf(form),
	};
	if (form.pickem)
		return {
			...shared,
			matches: pickemMatches(playerRows),
			pickemCollections: pickemCollections(playerRows, pickemTab),
			pickemType: pickemTab,
		};
	const { predictionRows } = form;
	const questions = form.hasQuestions ? tournament?.questions : undefined;
	// Spreading false, 0 or undefined adds nothing, so rules and questions are left out of the
	// body instead of being sent empty.
	return {
		...shared,
		matches: matchesOf(selectedGameweeks),
		...(form.predictions &&
			predictionRows.length > 0 && { predictionRules: predictionRows }),
		...(questions?.length && { questions }),
	};
}
