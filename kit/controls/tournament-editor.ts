/*
 * Shows the editor of a tournament with its settings and three entries. The example makes the
 * tournament, then a user and a team for each name, and replaces the tournament's load before the
 * editor is built.
 */
import type { Answer } from "../../kvw/source/lib/model";
import { tournament } from "../../kvw/source/lib/testing/tournament";
import { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import { User } from "../../kvw/source/models/user";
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
		// User and team share this number. Tournament 7 would give 70, 71 and 72, so ids of
		// different tournaments stay apart as long as there are at most ten names.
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

export default {
	title: "Running tournaments",
	examples: {
		"Settings and entries": settings,
	},
} satisfies Control;
