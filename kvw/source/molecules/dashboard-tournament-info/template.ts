/*
 * Draws the facts about a tournament as labels with values, followed by its prizes. `facts` works
 * without a tournament too: most labels then stand beside empty values until the record arrives.
 * Its small helpers write dates and amounts and let missing ones through as empty, so the rows
 * need no checks of their own. Some rows depend on whether there are listed prizes, whether the
 * tournament is a dummy and who is looking.
 */
import type { Dayjs } from "dayjs";
import { $, type Child, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { format } from "../../services/texts/number";
import type { DashboardTournamentInfo } from "./dashboard-tournament-info";
import css from "./style.css?inline";

function facts(panel: DashboardTournamentInfo, tournament?: Tournament) {
	const { dates, money, t } = panel;
	// `name` may hold several classes at once: "key buyin" makes the row stand out and lets a
	// theme address it.
	const fact = (label: string, value: Child, name?: string): VNode =>
		$("div", { class: ["fact", name] }, [
			$("dt", {}, [t(label)]),
			$("dd", {}, [value]),
		]);
	const time = (at?: Dayjs | string | null) =>
		at && dates(at.valueOf()).format("lll");
	// Only null and undefined leave the value empty. An amount of 0 is written out, so a free
	// tournament shows a buy-in of zero.
	const amount = (value?: number | null) =>
		(value ?? undefined) !== undefined && money(value);

	const { details, prizes } = tournament ?? {};
	const { confirmed_by: closer, confirmed_id: closerId } = details ?? {};
	// A list of prizes takes the place of the pool, and the rake goes with it. Without a
	// tournament this is true, so both labels show.
	const hasPool = !prizes?.length;
	// What matters most stands out: when it starts, what it costs, what it pays, who is in.
	return [
		fact("tournament_name", tournament?.name, "name"),
		fact("tournament_id", tournament?.id),
		fact(
			"creator",
			tournament && (tournament.user?.displayName || t("official")),
		),
		fact("gameweek", tournament?.currentGameweek),
		fact("starts_at", time(tournament?.registrationTime), "key"),
		fact("ends_at", time(tournament?.endTime)),
		fact("buyin", amount(tournament?.buyIn), "key buyin"),
		fact("buyin", amount(tournament?.cost), "key cost"),
		hasPool &&
			fact("prizepool", amount(tournament?.prizePool), "key prizepool"),
		// Some take it out of the buy-in, and none on top.
		hasPool &&
			fact(
				"rake",
				amount(tournament?.rakeSubtractive || tournament?.rake),
				"rake",
			),
		tournament?.isDummy
			? fact("qualifers", details?.qualifiers ?? 0, "key")
			: fact(
					"entrants",
					tournament && format(tournament.fantasyTeamsCount),
					"key",
				),
		panel.isBackoffice && [
			fact("closed_at", time(tournament?.winnerDeclaredAt)),
			fact("closed_by", closer && `${closer} #${closerId}`),
		],
	];
}

export default (panel: DashboardTournamentInfo) => {
	// Golf gets no prizes element. An undefined tournament passes the check as well, so the
	// element is there before the tournament is.
	const { t, tournament } = panel;
	return [
		$("style", {}, [css]),
		$("h3", { class: "section-title header" }, [t("title")]),
		$("dl", {}, facts(panel, tournament)),
		tournament?.sport !== "golf" &&
			$("kv-prizes", {
				class: { listed: tournament?.hasPrizes },
				tournament,
			}),
	];
};
