import { type RuleSet, ruleSets } from "../../../kelvane-rules";

/** Sport names by id. */
export { inverseSports as sportsInverted } from "../../../kelvane-rules";

/** Score factor and captain's bonus by sport name; either is 1 where absent. */
export const sportRules: Readonly<Record<string, RuleSet>> = Object.fromEntries(
	ruleSets.map((ruleSet) => [ruleSet.sport, ruleSet]),
);

/** The translation key of a position's name, in its `short` or `long` form. */
export const positionKey = (
	sport?: string | null,
	position?: string | null,
	namespace?: string | null,
): string =>
	[
		"@sport_rules",
		sport ?? "",
		"positions",
		namespace || "short",
		position || "null",
	].join(".");
