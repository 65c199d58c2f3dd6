import "../../atoms/icons/icons";
import "../../molecules/tournament-flag/tournament-flag";
import "../../molecules/tournament-labels/tournament-labels";
import { $, type VNode } from "../../lib/template";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { Tournament } from "../../models/tournament";

/** What was played: flag, name and badges. */
export const playedTournament = (
	tournament: Tournament,
	number?: string,
): VNode[] => [
	$("kv-tournament-flag", { tournament }),
	$("div", { class: "played" }, [
		$("span", { class: "headline" }, [
			$("bdi", {}, [tournament.name]),
			number && $("small", { class: "soft" }, [` ${number}`]),
		]),
		$("kv-tournament-labels", { tournament }),
	]),
];

/** The entry's place; nothing before the start and in a game that was called off. */
export function rankOf({ rank, tournament }: FantasyTeam): number | undefined {
	const isOpen = ["waiting", "cancelled"].includes(tournament?.status ?? "");
	return isOpen ? undefined : (rank ?? undefined);
}

const PODIUM = 3;

/** The cup of the first three places. */
export const cupOf = (rank: number): VNode | false =>
	rank <= PODIUM &&
	$("kv-icon", { class: "default-col", name: `cups--${rank}` });

/** What an entry has won; nothing counts before the tournament is closed. */
export const wonBy = ({
	payout,
	tournament,
}: FantasyTeam): number | undefined =>
	tournament?.status === "closed" ? payout || 0 : undefined;
