/*
 * Keeps line-ups that users store as templates, and serves them by page, by player or for use in a
 * tournament. A saved team holds no players itself: it points to a fantasy player collection, and
 * reads reach the picks through that id. Saving checks the picks first, then stores the
 * collection, then the record that refers to it. Calls that name a saved team in the path go
 * through one ownership check before they read, change or remove it.
 */
import { formations } from "../../kelvane-rules";
import type { Call } from "../frame/call";
import { DAY } from "../frame/clock";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";
import { candidates } from "./candidates";
import { drafts } from "./drafts";
import {
	type FantasyPlayerCollection,
	storeLineUp,
} from "./fantasy-player-collections";
import { playersOf } from "./fantasy-players";
import { sportOf } from "./game-types";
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

/**
 * Declaration merging gives `world.game.savedTeams` its type.
 */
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
	// A repeated player shrinks the set: eleven picks with one player twice give ten ids and fail.
	// Club and position must match within a single membership, not across two of them.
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

/**
 * The body is merely cast to this type, so each level is optional and has to be checked or given a
 * default when read.
 */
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
	// The length check is needed because `every` holds for an empty list, which would let a
	// template without players through.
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
	// A blank or missing name falls back to the user's name. The line-up is stored while the
	// record is being built, so the id it refers to exists by then.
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
			// A player who is no candidate in the tournament is dropped, so the answer may be
			// shorter than the template. For the others, the tournament's club and position
			// replace the saved ones.
			const member = there.get(player.realPlayerId)?.member;
			if (!member) return [];
			const { realTeamId, position } = member;
			return [{ ...player, realTeamId, position }];
		}),
	});
}

/** More than a page of football teams. */
const ANNAS = [
	"Early birds",
	"Cheap and cheerful",
	"Derby day",
	"Back four",
	"Two up front",
	"Rainy Sunday",
	"No big names",
	"All out attack",
	"The usual eleven",
	"Budget heroes",
	"Home games only",
];

function saveAnnas(world: World): void {
	const { game, clock } = world;
	const next = game.tournaments.find(
		({ gameType, status, type, matchCollectionId }) =>
			gameType === "football" &&
			status === "waiting" &&
			type === "fantasy" &&
			game.matchCollections.need(matchCollectionId).fullRound === true,
	);
	if (!next) return;
	const { gameweeks } = game.matchCollections.need(next.matchCollectionId);
	const players = candidates(world, next, gameweeks[0] ?? 1);
	const teams = drafts(next, players, world.random("Anna's saved teams"));
	// Each name takes the next draft, and seeding stops early if the drafts run out. Offsets run
	// from -25.3 days for the first name to -2.3 for the eleventh, so later names are newer.
	// Indexes 1, 5 and 9 become favourites.
	for (const [index, name] of ANNAS.entries()) {
		const picks = teams.next().value;
		if (!picks) return;
		game.savedTeams.add({
			name,
			favourite: index % 4 === 1,
			fantasyPlayerCollectionId: storeLineUp(world, next, picks).id,
			updatedAt: clock.time((index - ANNAS.length) * 2.3 * DAY),
			$userId: 5,
		});
	}
}

export default resource({
	api: "game",
	name: "savedTeams",
	after: ["game/sample-entries"],
	seed(world) {
		const { game, clock } = world;
		const [entry] = game.fantasyTeams.where("userId", 3);
		const [first] = game.gameweeks.where("fantasyTeamId", entry?.id ?? 0);
		// This template shares the collection of the entry's own round instead of storing a new
		// one.
		if (first) {
			game.savedTeams.add({
				name: "My eleven",
				favourite: true,
				fantasyPlayerCollectionId: first.fantasyPlayerCollectionId,
				updatedAt: clock.time(),
				$userId: 3,
			});
		}
		saveAnnas(world);
	},
	calls: {
		GET(call) {
			const { world } = call;
			const { savedTeams: all, tournaments } = world.game;
			// When no tournament is found, the sport filter lets every team through.
			const entered = tournaments.get(call.number("tournament_id"));
			// Nobody of another sport could be put into the line-up.
			const isOfSport = (team: SavedTeam) =>
				!entered ||
				sportOf(lineUpOf(world, team).gameType) === sportOf(entered.gameType);
			// Sorted oldest first, then reversed unless `desc` is "false", so newest first is the
			// default.
			const teams = all
				.where("$userId", call.signedIn().id)
				.filter((team) => team.favourite || !call.flag("favourite"))
				.filter(isOfSport)
				.sort((one, other) => (one.updatedAt < other.updatedAt ? -1 : 1));
			if (call.text("desc") !== "false") teams.reverse();
			// Paging comes after filtering and sorting. The total counts all matching teams, while
			// player counts cover just those on the page.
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
			// Anything but a literal true clears the mark. The update time stays as it was, so the
			// team keeps its place in the list.
			savedTeam.favourite = sent.savedTeam?.favourite === true;
			return { savedTeam };
		},
		"DELETE :id"(call) {
			call.world.game.savedTeams.remove(own(call));
		},
	},
});
