/*
 * Draws the offer of further tournaments as one list of nodes: heading, failure or loader, table,
 * ticket counts, notice and the two buttons. Everything shown is read from the component that is
 * passed in, and nothing is kept here between two draws. The table makes a row for each
 * tournament, and the row builds its cells from the same price, user and ticket data. Presses go
 * back to the component through its methods, whose changes show at the next draw.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { exact } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";
import { loadFailure } from "../../services/loading/load-failure";
import { notice } from "../../services/payments/pay";
import { sumText } from "../../services/texts/money";
import { entryPrice } from "../../services/tournaments/entry-price";
import { offered } from "./offered";
import type { RelatedTournaments } from "./related-tournaments";
import css from "./style.css?inline";

/**
 * In the header each name serves as the class, as the `data-order` value and as the key of the
 * text, so renaming an entry changes all three.
 */
const COLUMNS = ["name", "fantasyTeamsCount"];
const MONEY_COLUMNS = [
	"name",
	"tournamentMobile",
	"buyIn",
	"prizePoolAmount",
	"fantasyTeamsCount",
	"add",
	"userTeamsCount",
];

/**
 * `name` ends up among the classes and may hold two of them, as "buyIn freeroll" does, while
 * `label` is a text key and is translated into the cell's `header`.
 */
const cell = (
	{ t }: RelatedTournaments,
	name: string,
	label: string,
	content: Child[],
): VNode =>
	$(
		"kv-col",
		{ class: [name, "hide-label"], role: "cell", header: t(label) },
		content,
	);

/** Some differ in nothing but their price. */
function nameOf(
	{ financial, t, user }: RelatedTournaments,
	tournament: Tournament,
): string | undefined {
	const { freeroll, name } = tournament;
	if (!financial) return name;
	// The user is passed along because the price is worked out for a user; `row` asks in the same
	// way, so the spoken name and the price cell agree.
	const { buyIn, rake } = entryPrice(tournament, user);
	// Adding 0.1 and 0.2 as floats gives 0.30000000000000004, so the sum passes through `exact`
	// before it is put into words.
	return `${name}, ${freeroll ? t("free") : sumText(t, exact(buyIn + rake))}`;
}

function choice(offer: RelatedTournaments, tournament: Tournament): VNode {
	const { isBusy, selected, ticketed } = offer;
	// Tickets are looked up by the tournament's id, but `selected` below is searched by identity:
	// it has to hold the very objects that the table lists.
	const isConsumed = ticketed.has(tournament.id);
	return cell(offer, "add", "add", [
		$("kv-toggle", {
			darken: true,
			"prevent-toggle": true,
			"aria-label": nameOf(offer, tournament),
			disabled: isBusy,
			"[checked]": selected.includes(tournament),
			"(toggle)": () => offer.toggle(tournament),
		}),
		offer.ticketFor(tournament) &&
			$("kv-icon", {
				class: ["ticket", { consumed: isConsumed }],
				name: "ui--ticket",
			}),
	]);
}

function row(offer: RelatedTournaments, tournament: Tournament): VNode {
	const { financial, money, t, user } = offer;
	const { fantasyTeamsCount = 0, freeroll, maxFantasyTeams } = tournament;
	const { buyIn, rake } = entryPrice(tournament, user);
	// Without a user there is nothing to count, and 0 leaves the last cell without a figure.
	const own = user ? tournament.userTeams(user).length : 0;
	// `||` makes a limit of 0 read like a missing one: two own teams show as "2/5" with a limit of
	// 5, and as "2/∞" without.
	const most = tournament.maxFantasyTeamsPerUser || "∞";
	return $("kv-row", { key: tournament, role: "row" }, [
		offered(offer, tournament),
		financial &&
			cell(offer, freeroll ? "buyIn freeroll" : "buyIn", "buy_in", [
				freeroll ? t("free") : money(exact(buyIn + rake)),
			]),
		financial &&
			cell(offer, "prizePoolAmount", "prize_pool_amount", [
				money(tournament.prizePool),
			]),
		cell(offer, "fantasyTeamsCount", "fantasy_teams_count", [
			maxFantasyTeams
				? `${fantasyTeamsCount}/${maxFantasyTeams}`
				: fantasyTeamsCount,
		]),
		choice(offer, tournament),
		cell(offer, "userTeamsCount", "count", [own > 0 && `${own}/${most}`]),
	]);
}

function table(offer: RelatedTournaments): VNode {
	const { financial, t, tournamentsGuaranted, tournamentsNotGuaranted } = offer;
	// The same `financial` flag decides in `row` whether the two money cells are drawn, so a money
	// column has to be changed in both places.
	const columns = financial ? MONEY_COLUMNS : COLUMNS;
	return $("kv-table", { class: { financial }, role: "table" }, [
		$(
			"header",
			{ role: "row" },
			columns.map((name) =>
				$("kv-col", { class: name, role: "columnheader", "data-order": name }, [
					t(name),
				]),
			),
		),
		[...tournamentsGuaranted, ...tournamentsNotGuaranted].map((one) =>
			row(offer, one),
		),
	]);
}

function tickets({ t, ticketUsage, tournamentTickets }: RelatedTournaments) {
	// The keys are spread because `keys()` gives an iterator, which has no length; both texts thus
	// get an array.
	return $("p", { class: "tickets" }, [
		t("tickets_available", tournamentTickets),
		" ",
		t("tickets_consumed", [...ticketUsage.keys()]),
	]);
}

function actions(offer: RelatedTournaments): VNode {
	const { isBusy, isSubmitting, selected, t, totalCost, totalRake } = offer;
	// The totals arrive as strings, and `sumText` is given a number.
	const amount = (sum: string) => sumText(t, Number(sum));
	return $("footer", { class: "answers" }, [
		$(
			"kv-button",
			{
				transparent: true,
				bordered: true,
				disabled: isBusy,
				"data-modal-action": isBusy ? undefined : "close",
			},
			[t("related_nothanks")],
		),
		$(
			"kv-button",
			{
				class: "participate",
				accent: true,
				disabled: !selected.length || isBusy || !offer.isAffordable,
				loading: isBusy,
				"(click)": () => offer.participate(),
			},
			[
				isSubmitting
					? t("submitting")
					: t("related_participate", {
							count: selected.length,
							cost: amount(totalCost),
							rake: amount(totalRake),
						}),
			],
		),
	]);
}

export default (offer: RelatedTournaments) => {
	const { hasFailed, t, team, tournaments, tournamentTickets } = offer;
	// The fallback object lets the destructuring pass when there is no team yet; `name` is then
	// undefined, and the heading is left out below.
	const { name } = team?.tournament ?? {};
	// 0 stands both for a list that has not come and for an empty one. The loader therefore asks
	// for `tournaments` itself: an empty list shows neither loader nor table.
	const count = tournaments?.length ?? 0;
	return [
		$("style", {}, [css]),
		team?.tournament &&
			$("div", { class: "heading" }, [
				$(
					"h2",
					{
						class: "title",
						"[innerHTML]": t.html("related_header", { name, count }),
					},
					[],
				),
				$("kv-icon", { class: "info", name: "ui--info" }),
			]),
		hasFailed && loadFailure(offer, () => offer.load(), "load_failed"),
		!tournaments && !hasFailed && $("kv-loader", { class: "wait" }),
		count > 0 && table(offer),
		tournamentTickets.length > 0 && tickets(offer),
		// Beside the button that it speaks of: a toast would lie over that on phones.
		notice(offer),
		actions(offer),
	];
};
