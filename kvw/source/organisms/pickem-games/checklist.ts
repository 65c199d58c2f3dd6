/*
 * Lists what a pick'em ticket must fulfil, each item with a sign and, while it is unmet, advice.
 * The same items give the next step, which is the advice of the first unmet one, so their order
 * matters. Completeness comes first, then either the rows and cost of a free ticket or the kinds
 * of rows that a system demands.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { boxes } from "./boxes";
import type { PickemGames } from "./pickem-games";
import { sizes, types } from "./picks";

interface Item {
	name: string;
	isMet: boolean;
	text: Child;
	/** What to do about it. */
	why?: string;
}

const completeness = ({ isValidPick, t }: PickemGames): Item => ({
	name: "all",
	isMet: isValidPick.all === true,
	text: t("all_pick"),
	why: t("all"),
});

/** How many rows of each kind the chosen number of combinations takes. */
const kinds = ({ forecast, isValidPick, t }: PickemGames): Item[] =>
	sizes
		.filter((size) => forecast?.[size])
		.map((size) => {
			// True when the number of rows is right, else a number telling by how many it is off.
			// With anything else the item is unmet and has no advice.
			const excess = isValidPick[size];
			const name = types[size];
			const item = {
				name,
				isMet: excess === true,
				text: [$("b", {}, [forecast?.[size]]), boxes(size, size), " ", t(name)],
			};
			if (typeof excess !== "number") return item;
			// An excess of 2 takes the "over" text with 2, and one of -2 the "under" text, also
			// with 2.
			const direction = excess > 0 ? "over" : "under";
			const valid = Math.abs(excess);
			return { ...item, why: t(`${direction}_pick_${name}`, { valid }) };
		});

/**
 * The ticket's cost is only information and never holds up the entry.
 */
const free = (game: PickemGames): Item[] => [
	{
		name: "rows",
		isMet: game.isValidPick.rows === true,
		text: game.t("rows", { rows: game.allRowsPicked.length }),
	},
	{
		name: "ticket",
		isMet: true,
		text: game.money(game.ticketCost, "pickem_games.submit_ticket"),
	},
];

const items = (game: PickemGames): Item[] => [
	completeness(game),
	...(game.system === "free" ? free(game) : kinds(game)),
];

/** What to do next before the ticket can be entered. */
export const nextStep = (game: PickemGames): string | undefined =>
	items(game).find(({ isMet }) => !isMet)?.why;

/** What the ticket has, and what it still needs. */
export const checklist = (game: PickemGames): VNode =>
	$(
		"ul",
		{ class: "checklist" },
		items(game).map(({ isMet, name, text, why }) =>
			$("li", { key: name, class: [name, { danger: !isMet }] }, [
				$("span", { class: "sign" }, [
					isMet ? $("kv-icon", { name: "ui--tick" }) : "!",
				]),
				$("span", {}, [text]),
				!isMet && why && $("span", { class: "why" }, [why]),
			]),
		),
	);
