/*
 * Draws the ledger of a wallet's entries, as table columns and as the fields of a card. Both come
 * from the same list: the default export takes the hidden columns out for the table, while
 * fieldsOf adds the player and colours to the full list for the card. moneyTable receives both
 * with a summary for each entry and, for administrators, the filters of the visible columns. A
 * pressed pool is passed on as an event for the host to answer.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { Bet } from "../../models/tillora/bet";
import type { Transaction } from "../../models/tillora/transaction";
import {
	type Field,
	moneyTable,
	ticket,
} from "../../services/histories/money-table";
import { ledgerFilters } from "./filters";
import css from "./style.css?inline";
import type { TransactionsGaming } from "./transactions-gaming";

type Entry = Transaction;

/** What money came in with, or went out to, belongs to no game. */
const gameOf = ({ bet }: Entry): string | undefined => bet?.pool?.game;

const gameText = ({ t }: TransactionsGaming, entry: Entry): string => {
	const game = gameOf(entry);
	return game ? t(`games.${game}`, {}, game) : "";
};

/** Most kinds are called the same in every game. */
function kindText({ t }: TransactionsGaming, entry: Entry): string {
	// Looked up first, as the text to fall back on: "buyin" is "Entry" here and "Stake" in a game
	// that has its own word. Without a game, as for a deposit, this text stands.
	const usual = t(`kinds.fantasy.${entry.kind}`);
	const game = gameOf(entry);
	return game ? t(`kinds.${game}.${entry.kind}`, {}, usual) : usual;
}

const dateText = ({ createdAt }: Entry) => createdAt?.format("lll");

function pool(ledger: TransactionsGaming, { bet }: Entry): Child {
	if (!bet?.pool) return undefined;
	const show = () => ledger.emit("show:pool", { bet });
	return $(
		"button",
		{ type: "button", class: "plain hyperlink", "(click)": show },
		[bet.pool.uid],
	);
}

/**
 * The link needs an administrator whose host hasn't set the role "user"; everybody else gets the
 * bare name, and an entry without a bet gets nothing. The bdi element keeps a name in another
 * writing direction from reordering the text around it.
 */
function player(ledger: TransactionsGaming, user: Bet["user"]): Child {
	const name = user && $("bdi", {}, [user.name]);
	if (!user || !ledger.isAdmin || ledger.viewerRole === "user") return name;
	const href = ledger.link("user-balance", { user: user.uid });
	return $("a", { class: "hyperlink", href, target: "_blank" }, [name]);
}

/** An amount stands in the column that doesn't bear the name of its type: what is credited has come in. */
const amountIn = (
	ledger: TransactionsGaming,
	column: Entry["type"],
	{ amount, bet, type }: Entry,
): Child => {
	// Goes before the comparison of types, so a bet with a ticket shows the ticket here whatever
	// the entry's type.
	if (column === "credit" && bet?.ticket) return ticket(ledger.t("ticket"));
	// A debit of 7.5 is blank below "debit" and shows its amount below "credit".
	return type === column ? " " : ledger.money(amount);
};

const statusText = ({ t }: TransactionsGaming, { bet }: Entry): string =>
	bet ? t(`bets.statuses.${bet.status}`) : "";

const columnsOf = (ledger: TransactionsGaming): Field<Entry>[] => {
	// Id, date, pool and bet sort for everybody, the columns that take this value for
	// administrators alone.
	const sorts = ledger.isAdmin;
	return [
		{ name: "id", sorts: true, width: 0.7, content: ({ id }) => id },
		{ name: "date", sorts: true, width: 1.5, content: dateText },
		{ name: "game", sorts, content: (entry) => gameText(ledger, entry) },
		{
			name: "pool",
			sorts: true,
			width: 0.9,
			content: (entry) => pool(ledger, entry),
		},
		{
			name: "bet",
			sorts: true,
			width: 1.1,
			content: ({ bet }) => bet?.uid,
		},
		{
			name: "type",
			title: "kind",
			sorts,
			width: 1.3,
			content: (entry) => kindText(ledger, entry),
		},
		{
			name: "debit",
			sorts,
			width: 0.9,
			content: (entry) => amountIn(ledger, "debit", entry),
		},
		{
			name: "credit",
			sorts,
			width: 0.9,
			content: (entry) => amountIn(ledger, "credit", entry),
		},
		{
			name: "status",
			sorts,
			classOf: ({ bet }) => bet?.status,
			content: (entry) => statusText(ledger, entry),
		},
	];
};

/** On a card, what has come in or gone out has the colour of its type. */
function fieldsOf(
	ledger: TransactionsGaming,
	columns: readonly Field<Entry>[],
): Field<Entry>[] {
	// Makes copies, because the table's columns are the same objects and would otherwise get the
	// class too.
	const [id, ...others] = columns.map((column) =>
		["debit", "credit"].includes(column.name)
			? { ...column, classOf: ({ type }: Entry) => type }
			: column,
	);
	const user = {
		name: "user",
		content: ({ bet }: Entry) => player(ledger, bet?.user),
	};
	// The player comes second, right after the first column, which is the id as long as columnsOf
	// begins with it.
	return [...(id ? [id] : []), user, ...others];
}

/**
 * The second line says "tournament" for fantasy instead of the game's name, and stays empty for an
 * entry without a game.
 */
const summary = (ledger: TransactionsGaming, entry: Entry): VNode[] => [
	$("span", { class: "line" }, [
		$("b", { class: entry.type }, [ledger.money(entry.amount)]),
		` / ${kindText(ledger, entry)} / ${dateText(entry)}`,
	]),
	$("span", { class: "soft" }, [
		gameOf(entry) === "fantasy"
			? ledger.t("tournament")
			: gameText(ledger, entry),
	]),
];

export default (ledger: TransactionsGaming) => {
	// Hiding "id" takes it out of the table, but a card still shows it.
	const all = columnsOf(ledger);
	const columns = all.filter(({ name }) => !ledger.hidecolumns?.includes(name));
	return [
		$("style", {}, [css]),
		moneyTable(ledger, {
			columns,
			fields: fieldsOf(ledger, all),
			summary: (entry) => summary(ledger, entry),
			filters: ledger.isAdmin && ledgerFilters(ledger, columns),
		}),
	];
};
