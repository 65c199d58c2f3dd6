/*
 * Shows the panel beside a team, for a tournament still ahead and for one under way. Both get the
 * same two cricket matches, because RealMatch.load is replaced for their ids. The team's own load
 * is replaced as well, before the panel is built, and answers with the tournament's seasons.
 */
import { match } from "../../kvw/source/lib/testing/match";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { RealMatch } from "../../kvw/source/models/real-match";
import type { Tournament } from "../../kvw/source/models/tournament";
import info from "../../kvw/source/organisms/tournament-info/tournament-info";
import type { Control } from "../control";

const leagues = ["Monsoon Premier League", "Coastal Cup of the Western Ghats"];
const ahead = tournament({}, { leagues, rounds: [12, 13, 14], startsIn: 30 });
const underWay = tournament({ isStarted: true }, { startsIn: -3 });

const realMatches = [
	match("cricket", { teams: ["Coromandel Chargers", "Konkan Kings"] }),
	match("cricket", { teams: ["Malwa Mavericks", "Deccan Dynamos"] }),
];

// There is no server to ask for the matches.
const load = RealMatch.load.bind(RealMatch);
// The replacement changes the shared model, so queries for other tournaments are handed on to the
// former method. A query without a tournament_id is looked up as 0.
Object.assign(RealMatch, {
	load: (query: { tournament_id?: number }) =>
		[ahead.id, underWay.id].includes(query.tournament_id ?? 0)
			? Promise.resolve({ realMatches })
			: load(query),
});

/** A panel whose entry is there already. */
const panel = (shown: Tournament) => () => {
	const team = FantasyTeam.create({ tournament: shown });
	team.load = async () => ({ seasons: shown.seasons ?? [] });
	const element = info({ context: "edit", team, tournament: shown });
	element.innerHTML = `<div slot="prizes">₹1,25,000 for the best 40 teams</div>
		<div slot="rules">Eleven players, at most seven of a club</div>`;
	return element;
};

export default {
	title: "Tournament beside the team",
	examples: {
		"Before the start": panel(ahead),
		"Under way": panel(underWay),
	},
} satisfies Control;
