/*
 * Shows the dream team as a list and on a field, in each state its request can end in. A round is
 * built from a line-up, and the load of its match collection is replaced before an element gets
 * it. What that load returns decides the state: players, an empty list, a promise that stays open,
 * or a failure.
 */
import type { GameType } from "../../kelvane-rules";
import { lineUp } from "../../kvw/source/lib/testing/line-up";
import { DreamTeamPlayer } from "../../kvw/source/models/dream-team-player";
import type { MatchCollection } from "../../kvw/source/models/match-collection";
import dreamTeamField from "../../kvw/source/organisms/dream-team-field/dream-team-field";
import dreamTeamList from "../../kvw/source/organisms/dream-team-list/dream-team-list";
import { column } from "../column";
import type { Control } from "../control";

/** A round whose best players are known without a server. */
function round(gameType: GameType) {
	const { fantasyPlayers = [], tournament } = lineUp(gameType);
	const matchCollection = tournament?.matchCollection as MatchCollection;
	// The place in the line-up sets the figures, so they differ and fall in order: the first three
	// have form 21.5, 20.5 and 19.5 and cost 6.5, 7 and 7.5.
	const dreamTeamPlayers = fantasyPlayers.map(
		({ position, realPlayerId, realTeamId, season }, place) =>
			DreamTeamPlayer.create({
				position,
				realPlayerId,
				realTeamId,
				seasonId: season?.id,
				form: 21.5 - place,
				price: 6.5 + place / 2,
			}),
	);
	matchCollection.load = async () => ({ dreamTeamPlayers });
	return { gameType, matchCollection };
}

/** The same with another answer. */
function answered(load: MatchCollection["load"]) {
	// The round brings its own answer, which is then replaced; this must come before the element
	// is made. The failing promise is created only inside load, so nothing is rejected until
	// somebody asks.
	const best = round("football");
	best.matchCollection.load = load;
	return best;
}

/** As wide as it stands beside the line-up. */
const list = (fields: Parameters<typeof dreamTeamList>[0]) =>
	column(320, dreamTeamList(fields));

export default {
	title: "Dream team",
	examples: {
		"In the builder": () => list(round("football")),
		"On the field": () => dreamTeamField(round("football")),
		"One-day races": () => dreamTeamField(round("cycling_vm")),
		"On its way": () => list(answered(() => new Promise(() => {}))),
		"Nobody has points": () =>
			list(answered(async () => ({ dreamTeamPlayers: [] }))),
		"Could not be loaded": () =>
			list(answered(() => Promise.reject(new Error("503 (Busy)")))),
	},
} satisfies Control;
