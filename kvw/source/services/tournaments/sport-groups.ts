import { config } from "../config";

declare module "../config" {
	interface Configuration {
		/** Groups of sports that some screens show as one: lists of sports by the group's name. */
		groupedSports?: Record<string, string[]>;
	}
}

export const sportGroups = (): Record<string, string[]> =>
	config.groupedSports ?? {};

/** The sports that a choice stands for: a group's, or the one sport. */
export const sportsOf = (sport?: string): (string | undefined)[] =>
	sportGroups()[sport ?? ""] ?? [sport];

/** The choice that a sport belongs to: its group, or itself. */
export const choiceOf = (sport: string): string =>
	Object.entries(sportGroups()).find(([, members]) =>
		members.includes(sport),
	)?.[0] ?? sport;

/** The sum of the group's counts; what is no number counts as none. */
export const groupCount = (
	group: string,
	countOf: (sport: string) => unknown,
): number =>
	(sportGroups()[group] ?? []).reduce(
		(sum, sport) => sum + (Number(countOf(sport)) || 0),
		0,
	);
