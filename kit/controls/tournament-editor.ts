import type { Answer } from "../../kvw/source/lib/model";
import { match, seasonOf } from "../../kvw/source/lib/testing/match";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import {
	type CollectionCount,
	RealMatch,
} from "../../kvw/source/models/real-match";
import { Season } from "../../kvw/source/models/season";
import { User } from "../../kvw/source/models/user";
import fixtures from "../../kvw/source/molecules/manipulate-fixtures/manipulate-fixtures";
import editor from "../../kvw/source/organisms/edit-tournament/edit-tournament";
import type { Control } from "../control";

const names = ["Isabella Fontaine-Okonkwo", "José Marín", "Ada"];

const settings = () => {
	const edited = tournament({
		name: "The Northern Lights Invitational for Old Friends",
		guaranteedPrizePool: true,
		guaranteedPrizePoolAmount: 12_500,
		prizes: ["A signed shirt", "A scarf"],
		fantasyTeamsCount: names.length,
	});
	const fantasyTeams = names.map((name, index) => {
		const id = edited.id * 10 + index;
		const user = User.create({ id, name, role: "admin" });
		const fields = { id, name: `${name}'s eleven`, userId: user.id };
		return FantasyTeam.create({ ...fields, tournamentId: edited.id });
	});
	// The kit has no server.
	edited.load = async (): Promise<Partial<Answer>> => ({
		tournament: edited,
		fantasyTeams,
		total: 240,
		user: fantasyTeams[2]?.user,
	});
	return editor({ tournament: edited, financial: "₹" });
};

const duel = match("football", {
	teams: ["Borussia Nordkirchen", "Atlético Miravalle"],
	gameweek: 12,
});
const season = Object.assign(seasonOf("football"), {
	firstRound: 1,
	finalRound: 38,
	lastRound: 11,
	nextRound: 12,
	nextMatchId: duel.id,
});

const moved = (collectionCounts: CollectionCount[]) => () => {
	const answer = async (): Promise<Partial<Answer>> => ({ collectionCounts });
	duel.load = answer;
	duel.post = answer;
	Object.assign(Season, {
		load: async (): Promise<Partial<Answer>> => ({
			seasons: [season],
			sportCounts: { football: 274, cricket: 40 },
		}),
	});
	Object.assign(RealMatch, {
		load: async (): Promise<Partial<Answer>> => ({
			realMatches: [duel],
			season,
			currentGameweek: 12,
		}),
	});
	return fixtures({ sport: "football", season, round: 12, match: duel });
};

export default {
	title: "Running tournaments",
	examples: {
		"Settings and entries": settings,
		"A match that was moved": moved([
			{ round: 10, multi: 4, single: 12, standalone: 1 },
			{ round: 12, multi: 2, single: 0, standalone: 0 },
		]),
	},
} satisfies Control;
