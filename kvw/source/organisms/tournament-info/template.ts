/*
 * Draws the panel from the element's fields. Until both the tournament and its seasons are there,
 * it returns the style sheet alone. After that it puts leagues and matches in one column, and
 * times with the two slots in the other.
 */
import type { Dayjs } from "dayjs";
import { $, type VNode } from "../../lib/template";
import { serverNow } from "../../services/network/server-time";
import css from "./style.css?inline";
import type { TournamentInfo } from "./tournament-info";

export default ({ seasons, t, tournament }: TournamentInfo) => {
	const style = $("style", {}, [css]);
	if (!tournament || !seasons) return [style];
	const { endTime, gameweeks = [], isStarted, registrationTime } = tournament;
	// Called anew for each place: before the start, a tournament of two rounds shows it under the
	// leagues and under the times.
	const duration = () => $("kv-tournament-duration", { tournament });
	const time = (label: string, at?: Dayjs): VNode =>
		$("div", {}, [
			$("dt", {}, [t(label)]),
			$("dd", {}, [at?.from(serverNow())]),
		]);
	return [
		style,
		$("div", { class: "column" }, [
			$("div", { class: "leagues" }, [
				seasons.map((season) =>
					$("h3", { key: season, class: "title" }, [season.league?.name]),
				),
				gameweeks.length > 1 && duration(),
			]),
			$("kv-tournament-matches", { tournament }),
		]),
		$("div", { class: "column" }, [
			$("div", { class: "times" }, [
				$("dl", {}, [
					time(isStarted ? "startedAt" : "closesIn", registrationTime),
					time(isStarted ? "endsIn" : "endsAt", endTime),
				]),
				!isStarted && duration(),
			]),
			$("slot", { name: "prizes" }),
			$("slot", { name: "rules" }),
		]),
	];
};
