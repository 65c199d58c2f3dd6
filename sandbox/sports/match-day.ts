import { part } from "../frame/part";
import type { World } from "../frame/world";
import { MatchDay } from "./day/match-day";

const days = new WeakMap<World, MatchDay>();

/** The live match day: everything in real sport that depends on the time. */
export function matchDay(world: World): MatchDay {
	const day = days.get(world);
	if (!day) throw new Error("the sports data are not there yet");
	return day;
}

export default part({
	seed(world) {
		days.set(world, new MatchDay(world));
	},
	tick(world, { now, elapsed }) {
		matchDay(world).advance(now, elapsed);
	},
});
