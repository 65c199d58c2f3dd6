/*
 * Lists the transfers made for a round, each with its date, the player sold, the player bought, a
 * mark for its cost and the tax. The element loads the data; this code only turns it into rows,
 * using the first season for sport and price format. Nothing but the style is drawn until there
 * are a season and at least one transfer.
 */
import { $, type VNode } from "../../lib/template";
import type { GameweekTransfer } from "../../models/gameweek-transfer";
import type { Season } from "../../models/season";
import type { SeasonPrice } from "../../models/season-price";
import css from "./style.css?inline";
import type { Transfers } from "./transfers";

const player = (
	side: "out" | "in",
	way: string,
	{ realPlayer, realTeam }: SeasonPrice,
	price: string,
): VNode => {
	const name = $("span", { class: "texts" }, [
		$("span", { class: "way" }, [way]),
		$("b", { class: "name" }, [realPlayer?.name]),
	]);
	const shirt = $("span", { class: "shirt" }, [
		$("img", { src: realTeam?.shirt, alt: "" }),
		$("span", { class: "price" }, [price]),
	]);
	// The order is mirrored so that both shirts stand next to the icon between the players.
	return $("span", { class: ["player", side] }, [
		...(side === "out" ? [name, shirt] : [shirt, name]),
	]);
};

function transfer(
	{ dates, t, tournament }: Transfers,
	season: Season,
	one: GameweekTransfer,
): VNode | undefined {
	const { boughtPrice, originalPrice, soldPrice, transferType } = one;
	// A transfer that lacks either price has only one side to show, so its row is skipped.
	if (!boughtPrice || !soldPrice) return undefined;
	const { isGolf, isHorses, sport } = season;
	// In taxed sports a player bought at 9 and sold at 10 is shown at 9.5; in the others at the
	// full 10.
	const isTaxed = !isGolf && !isHorses && sport !== "cc_ski";
	const sale = isTaxed
		? soldPrice.taxedPrice(originalPrice?.price)
		: soldPrice.price;
	const price = (key: string, value: number | string) =>
		isHorses
			? t(key, { amount: season.formatPrice(value, true) })
			: t("@fantasy.currency", { amount: season.formatPrice(value) });
	// Any other type of transfer is marked as free.
	const isPenalized = transferType === "penalized";
	const tax = soldPrice.tax(originalPrice);
	const date = dates(one.createdAt).format("lll");
	return $("li", { key: one }, [
		$("p", { class: "date" }, [
			{ "[innerHTML]": t.html("transferred_at", { date }) },
		]),
		$("div", { class: "transfer" }, [
			player("out", t("out"), soldPrice, price("price_sold", sale)),
			$("span", { class: "between" }, [
				$("kv-icon", { name: "uic--transfer" }),
				$("span", { class: ["mark", { bad: isPenalized }] }, [
					isPenalized ? t(`cost.${transferType}`, tournament) : t("free"),
				]),
			]),
			player(
				"in",
				t("in"),
				boughtPrice,
				price("price_bought", boughtPrice.price),
			),
		]),
		$("p", { class: "tax" }, [
			tax > 0 && $("span", {}, [`${tax}M ${t("tax")}`]),
		]),
	]);
}

export default (list: Transfers) => {
	const { gameweekTransfers = [], seasons: [season] = [] } = list;
	return [
		$("style", {}, [css]),
		season &&
			gameweekTransfers.length > 0 &&
			$(
				"ul",
				{},
				gameweekTransfers.map((one) => transfer(list, season, one)),
			),
	];
};
