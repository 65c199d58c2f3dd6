/*
 * Draws up to two tables, one for tournaments and one for bet slips, with a retry button at the
 * end of each row. Both go through the same table function, and differ in their items and in a
 * record of cell functions that defines the columns. The button hands its item to the element's
 * submit, and the item under way comes back through the submitting field to mark its row.
 */
import "../../atoms/button/button";
import "../../atoms/table/table";
import { $, type Child, type VNode } from "../../lib/template";
import type { BetSlip } from "../../models/bet-slip";
import type { TournamentConnection } from "../../models/tournament-connection";
import { show } from "../../services/loading/task";
import type { FailedCallbacks } from "./failed-callbacks";
import css from "./style.css?inline";

/** The keys of the headings, each with what stands below it. */
type Cells<Item> = Record<string, (item: Item) => Child>;

/**
 * The failure comes from outside and may hold markup, so it is passed as a text child and never as
 * HTML.
 */
const message = ({ failure }: TournamentConnection | BetSlip): VNode =>
	$("span", { class: "message", title: failure ?? "" }, [failure]);

/**
 * The order of the keys is the order of the columns. Each key is also the class of its column and
 * the key of its heading's text, so renaming one touches the styles and the texts too.
 */
const connectionCells = ({
	t,
}: FailedCallbacks): Cells<TournamentConnection> => ({
	client: ({ whiteLabel }) => whiteLabel?.name,
	tournament_id: ({ tournament }) => tournament?.id,
	// Names may be written in either direction; bdi keeps them from upsetting the text around
	// them.
	tournament: ({ tournament }) => $("bdi", {}, [tournament?.name]),
	teams: ({ tournament }) => tournament?.fantasyTeamsCount,
	users: ({ tournament }) => tournament?.entrantsCount,
	callback_message: message,
	tournament_status: ({ tournament }) =>
		tournament && t(`@tournament_statuses.${tournament.status}`),
});

const slipCells = ({ t }: FailedCallbacks): Cells<BetSlip> => ({
	// A slip has its client through its user, while a connection names it directly. Either may be
	// absent, and then the cell stays empty.
	client: ({ user }) => user?.whiteLabel?.name,
	bet_slip_id: ({ id }) => id,
	user: ({ user }) => $("bdi", { "data-private": "" }, [user?.name]),
	callback_message: message,
	bet_slip_status: ({ status }) =>
		status && t(`@transactions.bets.statuses.${status}`, {}, status),
});

function table<Item extends TournamentConnection | BetSlip>(
	list: FailedCallbacks,
	title: "tournaments" | "bet_slips",
	items: readonly Item[],
	cells: Cells<Item>,
): Child {
	// An empty list leaves out its heading as well, so that no title stands over nothing.
	if (!items.length) return undefined;
	const { submitting, t } = list;
	const names = Object.keys(cells);
	return [
		$("h2", { key: title, class: "title" }, [t(title)]),
		$("kv-table", { key: `${title} table`, class: title, role: "table" }, [
			$("header", { role: "row" }, [
				names.map((name) =>
					$("kv-col", { key: name, class: name, role: "columnheader" }, [
						t(name),
					]),
				),
				$("kv-col", { key: "submit", role: "cell" }),
			]),
			items.map((item) => {
				// Found by identity, so a slip with the same id as the connection under way isn't
				// marked. Only this row's button is disabled. The id in the button's label tells
				// it apart from the others for screen readers.
				const isSubmitting = item === submitting;
				return $(
					"kv-row",
					{ key: item.id, role: "row", class: { submitting: isSubmitting } },
					[
						names.map((name) =>
							$(
								"kv-col",
								{ key: name, class: name, role: "cell", header: t(name) },
								[cells[name]?.(item)],
							),
						),
						$("kv-col", { key: "submit", class: "submit", role: "cell" }, [
							$(
								"kv-button",
								{
									class: "small",
									bordered: true,
									warning: true,
									disabled: isSubmitting,
									"aria-label": `${t("submit")}: ${item.id}`,
									"(click)": () => list.submit(item),
								},
								[t("submit")],
							),
						]),
					],
				);
			}),
		]),
	];
}

export default (list: FailedCallbacks) => {
	const { betSlips = [], t, tournamentConnections = [] } = list;
	const heading = (key: string) => $("h2", { class: "title" }, [t(key)]);
	// Lists that haven't loaded count as empty here, but until the first answer the waiting
	// heading is meant to stand in place of this content.
	const isEmpty = !betSlips.length && !tournamentConnections.length;
	return [
		$("style", {}, [css]),
		show(
			list.list,
			() => [
				table(
					list,
					"tournaments",
					tournamentConnections,
					connectionCells(list),
				),
				table(list, "bet_slips", betSlips, slipCells(list)),
				isEmpty && heading("nothing"),
			],
			{ waiting: () => heading("loading") },
		),
	];
};
