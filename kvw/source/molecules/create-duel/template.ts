/*
 * Draws the card of a duel in the making: a row for each player, then the last fault and the save
 * button. Clicks go to the component's methods, which change the book and render again. A duel has
 * a price field in each row; an exchange has none, as its prices aren't set here.
 */
import { $ } from "../../lib/template";
import type { Book } from "../../models/book";
import type { Odds } from "../../models/odds";
import { faultLine, priceField, tool } from "../../services/bookmaking/fields";
import type { CreateDuel } from "./create-duel";
import css from "./style.css?inline";

function player(duel: CreateDuel, book: Book, odds: Odds) {
	// Without statistics the bubble shows 0. Of the two teams in the match, the player's own gets
	// the class `mine`.
	const { realMatch, realPlayer, realTeam, stats } = odds;
	const name = realPlayer?.fullName;
	// The key ties a row to its odds and not to its position, as `removeOdds` may take one from
	// the middle.
	return $("li", { key: odds.id }, [
		$("kv-bubble", { subtle: true }, [
			String(stats?.stats.projectedPoints ?? 0),
		]),
		$("div", { class: "name" }, [
			$("strong", {}, [name]),
			$("span", { class: "soft" }, [
				realMatch?.teams.map((team, index) => [
					index > 0 && " vs ",
					$("span", { class: { mine: team === realTeam } }, [team.name]),
				]),
				` (${realMatch?.startTime?.format("l")})`,
			]),
		]),
		!book.isExchange && priceField(duel.t("@book.price"), odds, name),
		tool("ui--cross", `${duel.t("@book.remove")}: ${name}`, () =>
			duel.removeOdds(book, odds),
		),
	]);
}

export default (duel: CreateDuel) => {
	const { book, isSaving, t } = duel;
	const isExchange = book?.isExchange;
	// The odds of a book can include a draw, which `saveBook` adds to an exchange. It is no player
	// and gets no row; without players the whole card is gone.
	const players = book?.odds.filter(({ draw }) => !draw) ?? [];
	const title = t(isExchange ? "duelExchange" : "duel");
	return [
		$("style", {}, [css]),
		book &&
			players.length > 0 &&
			$("section", { class: "card", "aria-label": title }, [
				$("header", {}, [
					$("h3", { class: "title" }, [title]),
					$(
						"kv-button",
						{
							class: "small",
							transparent: true,
							bordered: true,
							"(click)": () => duel.duelExchangeToggle(book),
						},
						[t(isExchange ? "create_duel_exchange" : "create_duel_player")],
					),
					tool("ui--cross", `${t("@book.remove")}: ${title}`, () =>
						duel.removeAll(book),
					),
				]),
				$(
					"ol",
					{},
					players.map((odds) => player(duel, book, odds)),
				),
				$("footer", {}, [
					faultLine(duel.fault),
					$(
						"kv-button",
						{
							success: true,
							disabled: isSaving,
							"(click)": () => duel.saveBook(book),
						},
						[t("save")],
					),
				]),
			]),
	];
};
