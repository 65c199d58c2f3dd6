/*
 * Draws one outcome of a book from the state of its component, which the default export receives
 * as `line`: picture and name, the ladder of both sides, an error and, once a side is selected,
 * the order form. It keeps no state of its own. A press calls a method of the component, which
 * changes the selection and renders again. Typing is the exception: the fields write straight into
 * `selected`, from which the component derives the amounts and whether the order can be sent.
 */
import { $, type Child } from "../../lib/template";
import type { OddsExchange } from "../../models/odds-exchange";
import { isSecond } from "../../services/page/double-click";
import { duelKey } from "../moxley-exchanges/groups";
import type { CreateOddsExchange } from "./create-odds-exchange";
import { type Column, opposite, type Side } from "./order";
import css from "./style.css?inline";

/** Whom or what the order is about: over and under name their line. */
function nameOf({ book, odd, t }: CreateOddsExchange): string {
	if (!odd) return "";
	const { draw, over, realPlayer, realTeam, displayValue } = odd;
	switch (book?.game) {
		case "pivot":
		case "range":
			return t(`@moxley_exch_details.${over ? "over" : "under"}`, {
				value: displayValue,
				event: t(`@moxley_exch_details.${book.event}`),
			});
		case "match":
		case "duel":
			if (draw) return t(duelKey(book) === "3_way_duels" ? "big-draw" : "draw");
	}
	// A match or duel outcome that is no draw leaves the switch and gets its name here. In books
	// of other games a draw does so too.
	return (book?.game === "match" ? realTeam?.name : realPlayer?.fullName) ?? "";
}

/** The round and the start of the match. */
const moment = ({ match, t }: CreateOddsExchange, format: string) =>
	match &&
	`(${t("@moxley_exch_details.gw", { gw: match.gameweek })} - ${match.startTime?.format(format) ?? ""})`;

const picture = (line: CreateOddsExchange): Child => {
	const { book, odd, t } = line;
	const { draw, realTeam } = odd ?? {};
	const isMatch = book?.game === "match";
	if (draw && (isMatch || book?.game === "duel"))
		return $("kv-icon", { class: "picture", name: "ui--cross" });
	if (isMatch)
		return $("img", { class: "picture", src: realTeam?.icon, alt: "" });
	const shirt = $("img", { class: "picture", src: realTeam?.shirt, alt: "" });
	// Without a player there is nothing to open, so the shirt stays a plain picture.
	if (!odd?.realPlayer) return shirt;
	return $(
		"button",
		{
			type: "button",
			class: "plain player",
			"aria-label": `${odd.realPlayer.fullName}: ${t("info")}`,
			"(click)": () => line.showFantasyPlayer(),
		},
		[shirt, $("span", { class: "info" }, [t("info")])],
	);
};

function about(line: CreateOddsExchange): Child {
	const { book, match, odd } = line;
	const isLine = book?.game === "pivot" || book?.game === "range";
	// A draw has no team to tell about. In pivot and range books the flag doesn't count, just as
	// `nameOf` ignores it there.
	if (odd?.draw && !isLine) return undefined;
	const facts =
		book?.game === "match"
			? [match?.season?.name, `• ${moment(line, "DD/MM.YYYY") ?? ""}`]
			: [odd?.realTeam?.name, moment(line, "DD/MM HH:mm")];
	return $("span", { class: "soft about" }, [facts.filter(Boolean).join(" ")]);
}

const description = (line: CreateOddsExchange): Child =>
	$("div", { class: "outcome" }, [
		picture(line),
		$(
			"button",
			{
				type: "button",
				class: "plain name",
				"(click)": () => line.detailsBet(),
			},
			[$("b", {}, [nameOf(line)]), about(line)],
		),
	]);

function cell(
	line: CreateOddsExchange,
	side: Side,
	level: number,
	order?: OddsExchange,
): Child {
	const { selected, t } = line;
	// An order is recognised by its id, so the mark follows it when the ladder shifts. An empty
	// place has only its level: a press on empty level 2 stores priority 2 and `counterBetId` -1,
	// and the mark goes once an order moves in there.
	const isThere = order
		? order.id === selected.counterBetId
		: level === selected.priority && selected.counterBetId === -1;
	// Empty places of both sides share level and -1, so the side has to decide.
	const isChosen = selected.type === side && isThere;
	// `reset` finds this button again by the classes `cell` and side and by `data-level`, to bring
	// people back to it. The second click of a double click is dropped because `selectExchange`
	// would close the form that the first one opened.
	return $(
		"button",
		{
			key: level,
			type: "button",
			"data-level": level,
			class: [
				"plain cell",
				side,
				{ best: order && level === 0, chosen: isChosen },
			],
			"aria-pressed": String(isChosen),
			"aria-label": order ? undefined : t(side),
			disabled: line.isClosed,
			"(click)": (event) =>
				isSecond(event) || line.selectExchange(event, side, level),
		},
		order && [
			$("span", { class: "price" }, [order.odds]),
			Boolean(order.openStake) &&
				$("span", { class: "sum" }, [line.money(order.openStake)]),
		],
	);
}

/** The best prices of both sides meet in the middle. */
function ladder(line: CreateOddsExchange): Child {
	const { existingBets, exchangeOrders, t } = line;
	const column = (side: Side) => {
		// Back runs towards the middle: lay orders at 1.8, 2.1 and 2.0 get levels 2, 0 and 1 and
		// are drawn as 1.8, 2.0, 2.1. A level without an order still gets a cell, for a new order.
		const levels =
			side === "back" ? exchangeOrders.toReversed() : exchangeOrders;
		return $(
			"div",
			{
				class: "side",
				role: "group",
				"aria-label": `${nameOf(line)}: ${t(side)}`,
			},
			[
				$(
					"kv-tooltip",
					{ class: "head", text: t(`@tooltip.moxley_labels.${side}_info`) },
					[$("span", { class: "soft" }, [t(`${side}-header`)])],
				),
				$(
					"div",
					{ class: "ladder" },
					levels.map((level) =>
						cell(line, side, level, existingBets[opposite(side)][level]),
					),
				),
			],
		);
	};
	// `sides` is sorted, so back comes first; the reversal above relies on that.
	return $("div", { class: "sides" }, line.exchangeTypes.map(column));
}

const field = (line: CreateOddsExchange, column: Column): Child => {
	// The column named after the side holds the odds.
	const name = column === "stake" ? "stake" : "odds";
	return $("kv-form-control", {
		type: "number",
		step: name === "odds" ? 0.01 : undefined,
		min: name === "odds" ? 0 : undefined,
		inputmode: "decimal",
		"aria-label": line.t(column),
		"[value]": line.selected[name],
		"(valueChanged)": ({ value }) => {
			// An empty or unreadable field counts as 0, which `isComplete` refuses. On leaving the
			// field `setValue` turns 2.5 into "2.50" and renders.
			line.selected[name] = Number(value) || 0;
		},
		"(change)": ({ target }) =>
			line.setValue((target as HTMLInputElement).value, name),
	});
};

const form = (line: CreateOddsExchange, side: Side): Child => {
	const { t } = line;
	// Odds of 1 are still invalid, 1.01 with a stake above 0 is enough.
	const need = line.isClosed
		? "@exchange_book.closed"
		: !line.isComplete && "invalid";
	const content = (column: Column): Child => {
		// These are getters of the same name: odds 2.5 and stake 10 give a payout of 25.00, and
		// 15.00 as profit or liability.
		if (column === "profit" || column === "payout" || column === "liability")
			return $("output", { class: "figure" }, [line[column].toFixed(2)]);
		return field(line, column);
	};
	// `selectExchange` looks for the class `order` and moves the focus here after a press by
	// keyboard; a section can't take it without the tabindex.
	return $(
		"section",
		{
			// Another place has fields of its own.
			key: `${side} ${line.selected.counterBetId}`,
			class: ["order", side],
			tabindex: -1,
			"aria-label": `${t(side)}: ${nameOf(line)}`,
		},
		[
			line
				.columns(side)
				.map((column) =>
					$("div", { key: column, class: "column" }, [
						$(
							"kv-tooltip",
							{ text: t(`@tooltip.moxley_labels.${column}_rules`) },
							[$("span", { class: "section-title" }, [t(column)])],
						),
						content(column),
					]),
				),
			line.isInDoubt &&
				$("p", { class: "doubt", role: "alert" }, [t("unanswered")]),
			need && $("p", { id: "need", class: "need" }, [t(need)]),
			$("div", { class: "buttons" }, [
				$("kv-button", { bordered: true, "(click)": () => line.cancelBet() }, [
					t("cancel"),
				]),
				$(
					"kv-button",
					{
						accent: true,
						disabled: !line.canBet,
						loading: line.isSending,
						"aria-describedby": need ? "need" : undefined,
						"(click)": () => line.submit(),
					},
					[t("create")],
				),
			]),
		],
	);
};

export default (line: CreateOddsExchange) => {
	const { error, odd, selected, short, t } = line;
	return [
		$("style", {}, [css]),
		odd &&
			$("div", { class: "line" }, [
				description(line),
				ladder(line),
				short &&
					$(
						"button",
						{
							type: "button",
							class: "plain square more",
							"aria-label": nameOf(line),
							"(click)": () => line.detailsBet(),
						},
						[$("kv-icon", { name: "ui--arrow_right" })],
					),
			]),
		error && $("p", { class: "error", role: "alert" }, [t(error)]),
		selected.type && form(line, selected.type),
	];
};
