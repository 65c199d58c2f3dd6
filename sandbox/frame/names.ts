import pluralize from "pluralize";

pluralize.addUncountableRule("odds");

const singulars = new Map<string, string>();

/** "realMatches" → "realMatch" */
export function singular(collection: string): string {
	let name = singulars.get(collection);
	if (name === undefined) {
		name = pluralize.singular(collection);
		singulars.set(collection, name);
	}
	return name;
}

/** "realMatches" → "real_matches" */
export function snake(name: string): string {
	return name.replace(/[A-Z]/g, (letter) => `_${letter.toLowerCase()}`);
}

/** "realTeamId" and "realTeamIds" → "realTeams"; undefined for a field that is no key. */
export function keyTarget(field: string): string | undefined {
	const name = /^(.+)Ids?$/.exec(field)?.[1];
	return name && pluralize.plural(name);
}
