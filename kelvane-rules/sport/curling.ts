/*
 * Gives curling its points and three team forms: mixed, men and women. There are no ladders, so
 * `rules` is a plain table that is exported as it stands.
 */
import type { Formations } from "../formation";
import type { PointsTable } from "../points";

/**
 * A victory pays by position and rises from lead to skip, 20 to 40, with the same amounts for men
 * and women.
 */
export const rules = {
	percentage60: 40,
	percents_over60: 4,
	points: 5,
	team_victory: {
		male_lead: 20,
		male_second: 25,
		male_vice_skip: 30,
		male_skip: 40,
		female_lead: 20,
		female_second: 25,
		female_vice_skip: 30,
		female_skip: 40,
	},
} as const satisfies PointsTable;

/**
 * Both minimum and maximum of the mixed form, so one change moves both. The eight ones have to add
 * up to `active`.
 */
const mixedTeam = {
	male_lead: 1,
	male_second: 1,
	male_vice_skip: 1,
	male_skip: 1,
	female_lead: 1,
	female_second: 1,
	female_vice_skip: 1,
	female_skip: 1,
};

/**
 * Four positions with two places each make the same eight.
 */
const menTeam = {
	male_lead: 2,
	male_second: 2,
	male_vice_skip: 2,
	male_skip: 2,
};

const womenTeam = {
	female_lead: 2,
	female_second: 2,
	female_vice_skip: 2,
	female_skip: 2,
};

/**
 * The total allows one more per position than may play: 16 against 8 in the mixed form, 12 against
 * 8 in the others.
 */
export const formations = {
	curling: {
		min: mixedTeam,
		max: mixedTeam,
		active: 8,
		max_total: {
			male_lead: 2,
			male_second: 2,
			male_vice_skip: 2,
			male_skip: 2,
			female_lead: 2,
			female_second: 2,
			female_vice_skip: 2,
			female_skip: 2,
		},
		defaults: { max_players_per_team: 2, substitutes: 2, captains: 1 },
		max_substitutions: { substitutes: 2 },
	},
	curling_men: {
		min: menTeam,
		max: menTeam,
		active: 8,
		max_total: {
			male_lead: 3,
			male_second: 3,
			male_vice_skip: 3,
			male_skip: 3,
		},
		defaults: { max_players_per_team: 2, substitutes: 2, captains: 1 },
		max_substitutions: { substitutes: 2 },
	},
	curling_women: {
		min: womenTeam,
		max: womenTeam,
		active: 8,
		max_total: {
			female_lead: 3,
			female_second: 3,
			female_vice_skip: 3,
			female_skip: 3,
		},
		defaults: { max_players_per_team: 2, substitutes: 2, captains: 1 },
		max_substitutions: { substitutes: 2 },
	},
} as const satisfies Formations;
