/**
 * Turns class names into table names and foreign keys, and keys back into class names, by their
 * English endings alone.
 */
export const capitalize = (name: string): string =>
	name.charAt(0).toUpperCase() + name.slice(1);

export const decapitalize = (name: string): string =>
	name.charAt(0).toLowerCase() + name.slice(1);

/**
 * Such names stay as they are both ways: `ProxyOdds` gives `proxyOdds`, not `proxyOddses`.
 */
const isPlural = (name: string) => /odds$/i.test(name);

/** `FantasyTeam` gives `fantasyTeams`. */
export function toTableName(className: string): string {
	const name = decapitalize(className);
	if (isPlural(name)) return name;
	if (/[^aeou]y$/.test(name)) return name.replace(/y$/, "ies");
	return /(s|x|ch|sh)$/.test(name) ? `${name}es` : `${name}s`;
}

/** `fantasyTeams` and `fantasyTeam` give `FantasyTeam`. */
export function toClassName(key: string): string {
	// Endings are tried in turn: `realMatches` loses its "es" after "ch", `fantasyTeams` only its
	// "s".
	const name = capitalize(key);
	if (isPlural(name)) return name;
	return name
		.replace(/ies$/, "y")
		.replace(/(?<=ss|x|ch|sh)es$/, "")
		.replace(/(?<!s)s$/, "");
}

/** `FantasyTeam` gives `fantasyTeamId`. */
export const foreignKey = (name: string): string => `${decapitalize(name)}Id`;
