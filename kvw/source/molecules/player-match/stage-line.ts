import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { sportRelevancy } from "../../services/sport-relevancy";
import { ordinal } from "../../services/texts/ordinal";
import type { PlayerMatch } from "./player-match";

type Text = string | number | undefined;

const ordinals = (ranks: readonly number[]): string =>
	ranks.map(ordinal).join(", ");

/** Names a figure; the head above the list does too, where there is room for one. */
const heading = ({ t }: PlayerMatch, name: string): Child =>
	$("span", { class: "heading" }, [t(`@player_profile.${name}`)]);

/** One way to earn points in a stage: how the rider came in, and what it brought him. */
const finish = (
	row: PlayerMatch,
	name: string,
	label: Text,
	value: Text,
): Child =>
	$("span", { key: name, class: "finish" }, [
		heading(row, name),
		$("span", { class: "label" }, [label]),
		$("span", {}, [value]),
	]);

function finishes(row: PlayerMatch): Child[] {
	const { record, stageranks, t } = row;
	const worth = (points = 0) => `${points || "-"} ${t("points_short")}`;
	const shirt = record?.shirtEarned;
	return [
		finish(
			row,
			"stage_finish",
			Number(record?.stats.rank) || undefined,
			worth(record?.totalPoints),
		),
		stageranks
			? finish(
					row,
					"sprint_finish",
					ordinals(stageranks.sprintRanks),
					worth(stageranks.sprintPoints),
				)
			: $("span", { class: "finish" }),
		finish(
			row,
			"shirt_won",
			shirt ? t(String(shirt)) : "-",
			worth(record?.shirtPoints),
		),
		finish(row, "teammate_won", undefined, record?.teamVictoryPoints || "-"),
		stageranks
			? finish(
					row,
					"climbs_finish",
					ordinals(stageranks.climbRanks),
					worth(stageranks.climbPoints),
				)
			: $("span", { class: "finish" }),
	];
}

/** A stage of a tour, with all that the rider earned on its way. */
export function stageLine(
	row: PlayerMatch,
	match: RealMatch,
	{ position }: RealTeamMembership,
): Child[] {
	const { record, t } = row;
	const { gameweek, isStarted, name = "", sport, status } = match;
	const { hasStageFinishes } = sportRelevancy(sport);
	return [
		$("div", { class: "name" }, [
			`${t("stage_short", { gameweek })}: `,
			$("span", { class: "label" }, [name]),
		]),
		hasStageFinishes && isStarted && position !== "manager" && finishes(row),
		// Empty until the stage is confirmed: the finishes stay below their heads.
		isStarted &&
			$("span", { class: "points" }, [
				status === "confirmed" && [
					heading(row, "total"),
					$("span", { class: "label" }, [record?.multiplierDisplay]),
					$("span", {}, [`${record?.totalPoints || "-"} ${t("points_short")}`]),
				],
			]),
	];
}
