import pluralize from "pluralize";

pluralize.addUncountableRule(/odds$/i);

export const capitalize = (name: string): string =>
	name.charAt(0).toUpperCase() + name.slice(1);

export const decapitalize = (name: string): string =>
	name.charAt(0).toLowerCase() + name.slice(1);

const tableNames = new Map<string, string>();
const classNames = new Map<string, string>();

// The inflection tries some hundred patterns; every answer asks for the same few names.
function kept(
	names: Map<string, string>,
	name: string,
	make: (name: string) => string,
) {
	let made = names.get(name);
	if (made === undefined) {
		made = make(name);
		names.set(name, made);
	}
	return made;
}

/** `FantasyTeam` gives `fantasyTeams`. */
export const toTableName = (className: string): string =>
	kept(tableNames, className, (name) => pluralize.plural(decapitalize(name)));

/** `fantasyTeams` and `fantasyTeam` give `FantasyTeam`. */
export const toClassName = (key: string): string =>
	kept(classNames, key, (name) => capitalize(pluralize.singular(name)));

/** `FantasyTeam` gives `fantasyTeamId`. */
export const foreignKey = (name: string): string => `${decapitalize(name)}Id`;
