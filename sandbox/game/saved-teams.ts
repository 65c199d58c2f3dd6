import { formations } from "../../kelvane-rules";
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { candidates } from "./candidates";
import {
	type FantasyPlayerCollection,
	storeLineUp,
} from "./fantasy-player-collections";
import { playersOf } from "./fantasy-players";
import { type Pick, picksOf, type SentLineUp } from "./line-ups";
import { editableRound, startedRound } from "./match-collections";

/** A line-up that somebody keeps as a template. */
export interface SavedTeam {
	id: number;
	name: string;
	favourite: boolean;
	fantasyPlayerCollectionId: number;
	updatedAt: string;
	$userId: number;
}

declare module "../frame/records" {
	interface GameRecords {
		savedTeams: SavedTeam;
	}
}

const PAGE = 10;

const lineUpOf = ({ game }: World, team: SavedTeam) =>
	game.fantasyPlayerCollections.need(team.fantasyPlayerCollectionId);

/** The saved team in the path, if it is the asking user's own. */
function own(call: Call): SavedTeam {
	const user = call.signedIn();
	const team = call.world.game.savedTeams.need(call.id);
	if (team.$userId !== user.id) refuse("user.not_allowed", {}, 403);
	return team;
}

/** Whether these are players, each once: a template may have gaps, and cost what it likes. */
function areKnown({ game }: World, picks: readonly Pick[]): boolean {
	const ids = new Set(picks.map((pick) => pick.realPlayerId));
	return (
		ids.size === picks.length &&
		picks.every(({ realPlayerId, realTeamId, position }) =>
			game.realTeamMemberships
				.where("realPlayerId", realPlayerId)
				.some(
					(member) =>
						member.realTeamId === realTeamId && member.position === position,
				),
		)
	);
}

interface Sent extends SentLineUp {
	savedTeam?: Partial<SavedTeam>;
	fantasyPlayerCollection?: SentLineUp["fantasyPlayerCollection"] &
		Partial<FantasyPlayerCollection>;
}

function save(call: Call): object {
	const { world } = call;
	const user = call.signedIn();
	const sent = call.body as Sent;
	const { name, favourite } = sent.savedTeam ?? {};
	const { gameType, ...rules } = sent.fantasyPlayerCollection ?? {};
	const picks = picksOf(sent);
	const isTeam =
		gameType !== undefined &&
		gameType in formations &&
		picks.length > 0 &&
		areKnown(world, picks);
	if (!isTeam) return refuse("fantasy_team.invalid_lineup");
	const lineUp = {
		gameType,
		substitutes: Number(rules.substitutes ?? 0),
		goalkeeperSubstitutes: Number(rules.goalkeeperSubstitutes ?? 0),
		maxPlayersPerTeam: Number(rules.maxPlayersPerTeam ?? 0),
		captains: Number(rules.captains ?? 0),
	};
	return {
		savedTeam: world.game.savedTeams.add({
			name: name?.trim() || user.name,
			favourite: favourite === true,
			fantasyPlayerCollectionId: storeLineUp(world, lineUp, picks).id,
			updatedAt: world.clock.time(),
			$userId: user.id,
		}),
	};
}

/** The players of a saved team; for a tournament those who play in it, with the clubs they have there. */
function players(call: Call): object {
	const { world } = call;
	const { tournaments, matchCollections } = world.game;
	const fantasyPlayers = playersOf(lineUpOf(world, own(call)));
	const id = call.number("tournament_id");
	if (id === undefined) return call.named({ fantasyPlayers });
	const tournament = tournaments.need(id);
	const collection = matchCollections.need(tournament.matchCollectionId);
	const round =
		editableRound(world, collection) ?? startedRound(world, collection);
	const there = candidates(world, tournament, round);
	return call.named({
		fantasyPlayers: fantasyPlayers.flatMap((player) => {
			const member = there.get(player.realPlayerId)?.member;
			if (!member) return [];
			const { realTeamId, position } = member;
			return [{ ...player, realTeamId, position }];
		}),
	});
}

export default resource({
	api: "game",
	name: "savedTeams",
	after: ["game/sample-entries"],
	seed({ game, clock }) {
		const [entry] = game.fantasyTeams.where("userId", 3);
		const [first] = game.gameweeks.where("fantasyTeamId", entry?.id ?? 0);
		if (!first) return;
		game.savedTeams.add({
			name: "My eleven",
			favourite: true,
			fantasyPlayerCollectionId: first.fantasyPlayerCollectionId,
			updatedAt: clock.time(),
			$userId: 3,
		});
	},
	calls: {
		GET(call) {
			const { world } = call;
			const teams = world.game.savedTeams
				.where("$userId", call.signedIn().id)
				.filter((team) => team.favourite || !call.flag("favourite"))
				.sort((one, other) => (one.updatedAt < other.updatedAt ? -1 : 1));
			if (call.text("desc") !== "false") teams.reverse();
			const savedTeams = call.page(teams, PAGE);
			const counts = savedTeams.map((team) => [
				team.id,
				lineUpOf(world, team).$picks.length,
			]);
			return call.named({
				savedTeams,
				total: teams.length,
				playerCounts: Object.fromEntries(counts),
			});
		},
		"GET :id": players,
		POST: save,
		"PATCH :id/favourite"(call) {
			const savedTeam = own(call);
			const sent = call.body as Sent;
			savedTeam.favourite = sent.savedTeam?.favourite === true;
			return { savedTeam };
		},
		"DELETE :id"(call) {
			call.world.game.savedTeams.remove(own(call));
		},
	},
});
