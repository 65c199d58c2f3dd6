import { $, type Child } from "../../lib/template";
import type { Wildcard } from "../../models/wildcard";
import type { Gameweeks } from "./gameweeks";

const icon = () => $("kv-icon", { name: "ui--wildcard" });

/** A wildcard that can still be used after this round: a line from the first round to the last. */
function open(strip: Gameweeks, round: number, wildcard: Wildcard): Child {
	const { fromGameweek, toGameweek } = wildcard;
	const isPast = !(round >= (strip.currentGameweek ?? Number.NaN));
	return $(
		"span",
		{
			class: {
				wildcard: true,
				expired: isPast,
				valid: !isPast && round <= toGameweek,
			},
		},
		[
			round > fromGameweek && $("span", { class: "line" }),
			(round === fromGameweek || round === toGameweek) && icon(),
		],
	);
}

/** What a round shows of the team's wildcards. */
export function wildcards(strip: Gameweeks, round: number, next?: number) {
	const { team, tournament } = strip;
	if (!team) return undefined;
	if (team.wildcardActivations.some((used) => used.round === round))
		return $("span", { class: "wildcard used" }, [icon()]);
	if (!tournament || next === undefined) return undefined;
	return tournament.wildcards
		.filter(
			(wildcard) =>
				wildcard.availableFor(next) &&
				!wildcard.wildcardActivations.some((used) => used.fantasyTeam === team),
		)
		.map((wildcard) => open(strip, round, wildcard));
}
