/*
 * Draws the orders on one outcome as two ladders side by side, "back" and "lay", with price, met
 * amount and commission in every cell. `ladder` splits the orders by type and looks up one for
 * each level, and `cell` draws it.
 */
import { $ } from "../../lib/template";
import type { Odds } from "../../models/odds";
import type { OddsExchange } from "../../models/odds-exchange";
import { money } from "../../services/texts/money";
import type { Translate } from "../../services/texts/translation";

const LEVELS = [0, 1, 2];

/**
 * A level without an order is drawn with zeros, so each side keeps its three cells; only a real
 * order at level 0 is marked as best.
 */
const cell = (side: string, level: number, order?: OddsExchange) =>
	$(
		"div",
		{ class: ["cell", side, { best: order && level === 0 }], key: level },
		[
			$("span", { class: "price" }, [order?.odds || 0]),
			$("span", { class: "sum" }, [money(order?.matchedAmount || 0)]),
			$("span", { class: "sum" }, [money(order?.commission || 0)]),
		],
	);

/** The first orders for and against an outcome, what others have met of them, and what they bring. */
export const ladder = ({ t }: { t: Translate }, { oddsExchanges }: Odds) =>
	$("div", { class: "orders" }, [
		$("div", { class: "legend soft" }, [
			$("span", {}, [t("amount")]),
			$("span", {}, [t("commission")]),
		]),
		(["back", "lay"] as const).map((side) => {
			// Filtering keeps the order of the list, so the index of an order is its level. Only
			// the drawing is reversed: "back" shows levels 2, 1, 0 and "lay" 0, 1, 2.
			const orders = oddsExchanges.filter(({ type }) => type === side);
			// The first ones meet in the middle.
			const levels = side === "back" ? LEVELS.toReversed() : LEVELS;
			return $(
				"div",
				{ class: "side", key: side, role: "group", "aria-label": t(side) },
				[
					$("span", { class: "head soft", "aria-hidden": "true" }, [t(side)]),
					$(
						"div",
						{ class: "ladder" },
						levels.map((level) => cell(side, level, orders[level])),
					),
				],
			);
		}),
	]);
