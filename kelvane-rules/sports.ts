/** Every sport with its id. Ids go in steps of ten and leave room for the sport's game types. */
export const sports = {
	football: 0,
	poker: 10,
	hockey: 20,
	basket: 30,
	dota2: 40,
	golf: 50,
	horses: 60,
	cycling: 70,
	cycling_vm: 80,
	cc_ski: 90,
	curling: 100,
	biathlon: 110,
	ski_jump: 120,
	cricket: 130,
	rugby_union: 140,
} as const;

export type SportName = keyof typeof sports;

export const inverseSports: Readonly<Record<number, SportName>> =
	Object.fromEntries(
		Object.entries(sports).map(([sport, id]) => [id, sport as SportName]),
	);

/** Sports whose events have no opponent. */
export const nonDuelSports: readonly SportName[] = [
	"golf",
	"horses",
	"cycling",
	"cycling_vm",
	"cc_ski",
	"biathlon",
	"ski_jump",
];

/** Sports decided by finishing places. */
export const racingSports: readonly SportName[] = [
	"horses",
	"cycling",
	"cycling_vm",
	"cc_ski",
	"biathlon",
	"ski_jump",
];

export const crossCountrySports: readonly SportName[] = ["cycling", "cc_ski"];
