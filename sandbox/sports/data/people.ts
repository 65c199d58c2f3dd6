/*
 * Fills each league with teams and players, and describes them twice under the same ids: as
 * records to be stored and as clubs with squads for the matches. Team and player ids run on from
 * league to league, so the order of the leagues decides them. Each league draws from a `Random` of
 * its own, but all share one `Names`, so a change to one league can alter names in those after it.
 */
import type { PositionName } from "../../../kelvane-rules";
import { Random } from "../../frame/random";
import { heats, racingId } from "../play/horses";
import type { Athlete } from "../play/script";
import type { Club } from "../play/selection";
import type { RealPlayer } from "../real-players";
import type { RealTeam } from "../real-teams";
import type { LeaguePlan } from "./catalogue";
import { Names, type Origin } from "./names";

/** A league's teams with their players, as records and as the matches see them. */
export interface Teams {
	teams: RealTeam[];
	players: RealPlayer[];
	clubs: Club[];
}

/** The football clubs come first, and their ids are well known. */
const FIRST_TEAM = 21;
const FIRST_PLAYER = 58;

export function populate(
	leagues: readonly LeaguePlan[],
): Map<LeaguePlan, Teams> {
	const names = new Names();
	const filled = new Map<LeaguePlan, Teams>();
	let teamId = FIRST_TEAM;
	let playerId = FIRST_PLAYER;
	for (const league of leagues) {
		const random = new Random(`people ${league.id}`);
		const all: Teams = { teams: [], players: [], clubs: [] };
		for (const [index, { name, colours, origin }] of league.teams.entries()) {
			const id = teamId++;
			const strength = random.normal(0, 0.15);
			const squad: Athlete[] = [];
			for (const [position, size] of Object.entries(league.squad(index))) {
				// With five places the ranks are 0.8, 0.4, 0, -0.4 and -0.8; a place of its own
				// has 0. The rank shifts a random skill, so a later place can still turn out
				// better.
				for (let place = 0; place < size; place++) {
					// The first of a position are its best.
					const rank = size > 1 ? 0.8 - (1.6 * place) / (size - 1) : 0;
					const athlete: Athlete = {
						id: playerId++,
						teamId: id,
						position: position as PositionName,
						skill: random.normal(strength * 2, 0.7) + rank,
						shirt: squad.length + 1,
					};
					// The shirt number was taken from the length of the squad before this, so the
					// numbers run from 1 across all positions.
					squad.push(athlete);
					all.players.push(person(league, athlete, origin, names, random));
				}
			}
			all.clubs.push({ id, strength, squad });
			// Everin City gets the uid `everin-city`; a team with the id 21 has the shirt 2101 and
			// the emblem 2102.
			all.teams.push({
				id,
				uid: name.toLowerCase().replace(/[^\p{L}\d]+/gu, "-"),
				name,
				abbr: short(name),
				shirtId: id * 100 + 1,
				emblemId: id * 100 + 2,
				$colours: colours,
			});
		}
		filled.set(league, all);
	}
	return filled;
}

/**
 * In these positions the athlete gets a horse's name; others in the same sport are named as
 * people.
 */
const horses = new Set<PositionName>(heats);

function person(
	{ sport }: LeaguePlan,
	athlete: Athlete,
	origin: Origin,
	names: Names,
	random: Random,
): RealPlayer {
	const { id, position } = athlete;
	const dravoId = sport === "horses" ? racingId(athlete) : undefined;
	if (horses.has(position)) return { id, ...names.horse(random), dravoId };
	const woman = position === "women" || position.startsWith("female");
	const name = names.person(random, origin, woman ? "women" : "men");
	// The nickname is drawn after the person's name from the same `random`, so swapping the two
	// would change both.
	if (sport === "dota2") return { id, ...name, customName: names.nick(random) };
	return { id, ...name, ...(dravoId && { dravoId }) };
}

/** "NOR" for Northfield, "EVC" for Everin City. */
function short(name: string): string {
	// Words after the second are left out.
	const [first = "", second = ""] = name.split(" ");
	return (first.slice(0, second ? 2 : 3) + second.slice(0, 1)).toUpperCase();
}
