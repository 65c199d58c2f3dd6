import { Latest } from "../../lib/latest";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { Candidate } from "../../models/fantasy-player-collection";
import type { SavedTeam } from "../../models/saved-team";
import type { Tournament } from "../../models/tournament";
import { isUnanswered } from "../../services/network/request";
import { modal } from "../../services/overlays/modal";
import { notify, notifyFailure } from "../../services/overlays/notify";
import { loadPickable } from "../../services/teams/pickable-players";
import savedTeams from "../saved-teams/saved-teams";
import type { TeamCreation } from "./team-creation";

/** The dialog stays for a moment, so that people see their choice taken. */
const PAUSE = 100;

/** The players of a saved team, and all who play in the tournament. */
async function loadPlayers(
	{ realTeamMemberships: listed }: TeamCreation,
	team: SavedTeam,
	tournament: Tournament,
) {
	const [{ fantasyPlayers = [] }, offered] = await Promise.all([
		team.load({ tournament_id: tournament.id }),
		listed ??
			loadPickable(tournament).then(
				({ realTeamMemberships = [] }) => realTeamMemberships,
			),
	]);
	const members = new Map<number, Candidate>(
		offered.map((member) => [member.realPlayerId, member]),
	);
	return fantasyPlayers.flatMap((player) => {
		const member = members.get(player.realPlayerId);
		return member ? [{ player, member }] : [];
	});
}

/** Places them as they stood, as far as this tournament has the places and the captaincies. */
function replaceLineUp(
	{ fantasyPlayerCollection: lineUp }: TeamCreation,
	players: readonly { player: FantasyPlayer; member: Candidate }[],
): void {
	if (!lineUp) return;
	lineUp.reset();
	// Where the bench is smaller, those who sat there must not take the places on the field.
	const isReserve = ({ player }: { player: FantasyPlayer }) =>
		Number(player.benchPosition !== "field");
	for (const { player, member } of players.toSorted(
		(one, other) => isReserve(one) - isReserve(other),
	)) {
		const pick = lineUp.add(member, player.benchPosition);
		if (!pick) continue;
		if (player.captaincy === "captain") lineUp.captain = pick;
		if (player.captaincy === "vice_captain") lineUp.viceCaptain = pick;
	}
}

/** Lets people put a team that they have saved in the place of the line-up. */
export function pickSavedTeam(builder: TeamCreation): void {
	const { fantasyPlayerCollection: lineUp, t, tournament } = builder;
	if (!tournament || !lineUp) return;
	const picker = savedTeams({ tournament });
	const dialog = modal(picker, {
		label: t("@saved_teams.selected_players"),
		medium: true,
	});
	const latest = new Latest();
	const show = (picked?: SavedTeam) => {
		picker.picked = picked;
		picker.render();
	};

	const take = async (team: SavedTeam) => {
		show(team);
		try {
			const load = loadPlayers(builder, team, tournament);
			const players = await latest.take("players", load);
			if (!players || builder.fantasyPlayerCollection !== lineUp) return;
			if (!players.length) throw { message: "saved_teams.no_players" };
			replaceLineUp(builder, players);
			builder.updateToken();
			const count = lineUp.fantasyPlayers.length;
			const total = picker.playerCounts[team.id] ?? 0;
			if (count < total)
				notify(t("players_came", { count, total }), {
					level: "warning",
					timeout: 5000,
				});
			picker.inert = true;
			setTimeout(() => dialog.close(), PAUSE);
		} catch (error) {
			console.error(error);
			notifyFailure(error);
			show();
			// It may have been deleted in another tab.
			if (!isUnanswered(error)) picker.refresh();
		}
	};
	picker.addEventListener("select:saved-team", ({ savedTeam }) =>
		take(savedTeam),
	);
	// Whoever leaves without waiting keeps the line-up.
	dialog.addEventListener("closing:modal", () => latest.take("players"));
}
