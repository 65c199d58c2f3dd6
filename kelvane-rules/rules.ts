import type { PointsTable, RuleEntry } from "./points";
import { rules as basket } from "./sport/basket";
import { rules as biathlon } from "./sport/biathlon";
import { rules as ccSki } from "./sport/cc-ski";
import { rules as cricket } from "./sport/cricket";
import { rules as curling } from "./sport/curling";
import { rules as cycling } from "./sport/cycling";
import { rules as cyclingVm } from "./sport/cycling-vm";
import { rules as dota2 } from "./sport/dota2";
import { rules as football } from "./sport/football";
import { rules as golf } from "./sport/golf";
import { rules as hockey } from "./sport/hockey";
import { rules as horses } from "./sport/horses";
import { rules as rugbyUnion } from "./sport/rugby-union";
import { rules as skiJump } from "./sport/ski-jump";
import type { SportName } from "./sports";

const tables = {
	football,
	hockey,
	basket,
	golf,
	dota2,
	horses,
	cycling,
	cycling_vm: cyclingVm,
	cc_ski: ccSki,
	curling,
	biathlon,
	ski_jump: skiJump,
	cricket,
	rugby_union: rugbyUnion,
};

type Tables = typeof tables;

/** The names of the events that earn points, of one sport or of all. */
export type StatisticKey<S extends keyof Tables = keyof Tables> = {
	[T in S]: keyof Tables[T];
}[S];

/**
 * Points by sport, statistic key and position. A player earns the entry's
 * points for his position (or `all`) once for every `n` counted events.
 * A sport's own keys are known to the compiler; any other text can be looked up.
 */
export const rules: { readonly [S in SportName]?: PointsTable } & {
	readonly [S in keyof Tables]: Readonly<Record<StatisticKey<S>, RuleEntry>>;
} = tables;
