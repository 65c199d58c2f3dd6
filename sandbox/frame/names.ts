/** "realMatches" → "realMatch"; "odds" stays. */
export const singular = (collection: string): string =>
	/odds$/i.test(collection)
		? collection
		: collection
				.replace(/ies$/, "y")
				.replace(/(?<=ss|x|ch|sh)es$/, "")
				.replace(/(?<!s)s$/, "");

/** "realMatches" → "real_matches" */
export function snake(name: string): string {
	return name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
}

/** The record that a foreign key names: "realTeamId" and "realTeamIds" → "realTeam". */
export const keyTarget = (field: string): string | undefined =>
	/^(.+)Ids?$/.exec(field)?.[1];
