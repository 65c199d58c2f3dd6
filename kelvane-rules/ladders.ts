import type { Ladders } from "./points";
import { ladders as biathlon } from "./sport/biathlon";
import { ladders as ccSki } from "./sport/cc-ski";
import { ladders as cycling } from "./sport/cycling";
import { ladders as cyclingVm } from "./sport/cycling-vm";
import { ladders as skiJump } from "./sport/ski-jump";
import type { SportName } from "./sports";

/** The ladders of the racing sports, before any role multiplies their points. */
export const ladders: { readonly [S in SportName]?: Ladders } = {
	cycling,
	cycling_vm: cyclingVm,
	cc_ski: ccSki,
	biathlon,
	ski_jump: skiJump,
};
