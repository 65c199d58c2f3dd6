/*
 * Draws the card of the entered tournament: its name and seasons, four figures, and a button that
 * leads to the entry on the dashboard. It reads the screen's tournament, team and round and
 * changes nothing.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Congrats } from "./congrats";

const figure = (name: string, label: string, value: Child): VNode =>
	$("div", { class: ["figure", name] }, [
		$("div", { class: "label" }, [label]),
		value,
	]);

/** What has been entered, and the way to follow it. */
export function tournamentCard(screen: Congrats): Child {
	const { round, t, team, tournament } = screen;
	// The address alone may give objects that aren't loaded yet, so the card waits for the
	// gameweeks and for the team's own tournament.
	if (!tournament?.gameweeks || !team?.tournament) return undefined;
	const {
		cost,
		maxFantasyTeams,
		name,
		prizePoolAmount,
		seasons = [],
	} = tournament;
	const teams = tournament.fantasyTeamsCount ?? 0;
	// Joining late takes a tournament that has begun and still has places, and is neither closed
	// nor suspended.
	const isLate =
		tournament.status === "in_progress" && screen.canParticipate(tournament);
	// join turns the team into its string form. For tournament 7, a team that reads 12 and round
	// 3, the address is /dashboard/7/12/3, and without a round it ends in a slash.
	const parts = [team.tournamentId, team, round ?? ""];
	return $("kv-table", { class: "card tournament" }, [
		$("kv-row", {}, [
			$("kv-col", { class: "about" }, [
				seasons[0] && $("img", { src: seasons[0].icon, alt: "" }),
				$("div", {}, [
					$("h2", { class: "title" }, [name]),
					$("div", { class: "soft" }, [
						seasons.map((season) => season.name).join(", "),
					]),
					$("kv-tournament-labels", { tournament }),
				]),
			]),
			$("kv-col", { class: "figures" }, [
				figure(
					"duration",
					t("duration"),
					$("kv-tournament-duration", { transparent: true, tournament }),
				),
				figure("buy-in", t("buy_in"), screen.money(cost)),
				figure("prize", t("prize_short"), screen.money(prizePoolAmount)),
				figure(
					"teams",
					t("teams"),
					maxFantasyTeams ? `${teams}/${maxFantasyTeams}` : teams,
				),
			]),
			$("kv-col", { class: "participation" }, [
				$(
					"kv-button",
					{ bordered: true, href: `/dashboard/${parts.join("/")}` },
					[
						$("span", { class: "view" }, [t("participation_options.view")]),
						$("kv-icon", { name: "ui--arrow_right" }),
					],
				),
				isLate && $("div", { class: "late" }, [t("late_join")]),
			]),
		]),
	]);
}
