/*
 * Draws the desk where tournaments are closed: choices of sport and season on top, a table of
 * tournaments with a close button in each row, and the closer look below. The exported function
 * reads what it shows from the desk, and input goes back to it: a choice sets desk.sport or
 * desk.season, a button calls showAll or close. The columns are built anew on each call, so they
 * follow desk.financial and the tournament being confirmed.
 */
import "../../atoms/button/button";
import { $, type VNode } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import "../../molecules/sport-selector/sport-selector";
import { show, taskFailure } from "../../services/loading/task";
import {
	type Column,
	closeLook,
	nameOf,
	seasonStrip,
	settlementTable,
} from "../../services/tournaments/settlement-parts";
import type { ConfirmTournaments } from "./confirm-tournaments";
import css from "./style.css?inline";

/**
 * The button of the tournament being confirmed is disabled, found by comparing the objects
 * themselves. Since the buttons all read the same, the aria-label adds the tournament's name.
 */
const closeButton = (desk: ConfirmTournaments, tournament: Tournament): VNode =>
	$(
		"kv-button",
		{
			class: "small",
			accent: true,
			disabled: tournament === desk.confirming,
			"aria-label": `${desk.t("close")}: ${tournament.name}`,
			"(click)": () => desk.close(tournament),
		},
		[desk.t("close")],
	);

function columnsOf(desk: ConfirmTournaments): Column[] {
	// Both are called without the desk in front, so they must not depend on their receiver.
	const { money, t } = desk;
	const amounts: Column[] = [
		{
			name: "buy_in",
			title: t("buy_in"),
			content: ({ buyIn }) => money(Number(buyIn)),
		},
		{
			name: "prize_pool",
			title: t("prize_pool_amount"),
			content: ({ prizePoolAmount }) => money(Number(prizePoolAmount)),
		},
	];
	// Five columns stand for everybody. A financial desk gets buy-in and prize pool as well,
	// between the number of teams and the action, which makes seven.
	return [
		{ name: "id", title: t("id"), content: ({ id }) => id },
		{
			name: "client",
			title: t("client"),
			content: ({ whiteLabel }) => whiteLabel?.name,
		},
		{ name: "name", title: t("name"), content: (one) => nameOf(desk, one) },
		{
			name: "teams",
			title: t("fantasy_teams_count"),
			content: ({ fantasyTeamsCount }) => fantasyTeamsCount,
		},
		...(desk.financial ? amounts : []),
		{
			name: "action",
			title: t("close"),
			content: (one) => closeButton(desk, one),
		},
	];
}

export default (desk: ConfirmTournaments) => {
	const { brands, counts, financial, list, seasons, sport, t } = desk;
	return [
		$("style", {}, [css]),
		$("section", { class: "list" }, [
			$("kv-button", { bordered: true, "(click)": () => desk.showAll() }, [
				t("show_all"),
			]),
			$("kv-sport-selector", {
				sport,
				"[sports]": desk.sportCounts,
				"(sportChanged)": (event) => {
					desk.sport = event.sport;
				},
			}),
			seasonStrip(desk, sport, (season) => {
				desk.season = season;
			}),
			taskFailure([counts, seasons, brands]),
			show(list, () => settlementTable(desk, list.state, columnsOf(desk))),
		]),
		closeLook(desk, !["loading", "late"].includes(list.state), {
			financial,
			sport,
		}),
	];
};
