/**
 * Every position with its id. Lists of players by position are sorted by it.
 * A name means the same id in every sport that uses it.
 */
export const positions = {
	goalkeeper: 0,
	defender: 1,
	midfielder: 2,
	forward: 3,

	guard_point: 21,
	guard_shooting: 22,
	forward_small: 23,
	forward_power: 24,
	center: 25,
	core: 26,
	support: 27,

	elite: 60,
	v75: 61,
	age3: 63,
	age4: 64,
	coldblood: 67,
	rider: 68,
	coach: 69,

	manager: 70,
	captain: 71,
	tempo: 72,
	youth: 73,
	climber: 74,
	sprinter: 75,

	outsider: 81,
	chaff: 82,

	men: 90,
	women: 91,

	male_lead: 101,
	male_second: 102,
	male_vice_skip: 103,
	male_skip: 104,
	female_lead: 105,
	female_second: 106,
	female_vice_skip: 107,
	female_skip: 108,

	batman: 131,
	bowler: 132,
	allrounder: 133,

	forward_front: 141,
	forward_second: 142,
	forward_back: 143,
	half_scrum: 146,
	half_fly: 147,
	back_outside: 149,

	player: 1000,
} as const;

export type PositionName = keyof typeof positions;

/** The position names by ascending id. */
export const positionArray: readonly PositionName[] = (
	Object.keys(positions) as PositionName[]
).sort((a, b) => positions[a] - positions[b]);
