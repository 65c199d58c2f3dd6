/*
 * Joins the formations of the separate sports into one table, looked up by game type rather than
 * by sport. A sport's module can bring several entries, as basketball does with `basket` and
 * `basket_five_a_side`.
 */
import type { Formation } from "./formation";
import type { GameType } from "./game-types";
import { formations as basket } from "./sport/basket";
import { formations as biathlon } from "./sport/biathlon";
import { formations as ccSki } from "./sport/cc-ski";
import { formations as cricket } from "./sport/cricket";
import { formations as curling } from "./sport/curling";
import { formations as cycling } from "./sport/cycling";
import { formations as cyclingVm } from "./sport/cycling-vm";
import { formations as dota2 } from "./sport/dota2";
import { formations as football } from "./sport/football";
import { formations as golf } from "./sport/golf";
import { formations as hockey } from "./sport/hockey";
import { formations as horses } from "./sport/horses";
import { formations as poker } from "./sport/poker";
import { formations as rugbyUnion } from "./sport/rugby-union";
import { formations as skiJump } from "./sport/ski-jump";

/**
 * The `Record` type demands an entry for every game type, so one without a formation does not
 * compile. If two modules had the same key, the later spread would win.
 */
export const formations: Readonly<Record<GameType, Formation>> = {
	...football,
	...poker,
	...hockey,
	...basket,
	...dota2,
	...golf,
	...horses,
	...cycling,
	...cyclingVm,
	...ccSki,
	...curling,
	...biathlon,
	...skiJump,
	...cricket,
	...rugbyUnion,
};
