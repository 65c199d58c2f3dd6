/*
 * Draws the whole editor from its present state: the seasons, the matches of the round, and for
 * the chosen match one card for its own books and one for its players. Nothing is kept here.
 * Buttons and events call methods of the editor, which changes its state and is drawn again. Match
 * books and a player's books share `editable()`, which decides between Edit and the pair of Save
 * and Cancel. The duel is drawn beside the columns, so it stays while another match is chosen.
 */
import { $, type Child } from "../../lib/template";
import type { Book } from "../../models/book";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import type { RealTeam } from "../../models/real-team";
import { faultLine } from "../../services/bookmaking/fields";
import { isAboutPlayer, rowsOf } from "../../services/bookmaking/lines";
import { isChanged } from "../../services/bookmaking/typed";
import { show, taskFailure } from "../../services/loading/task";
import { matches } from "../edit-pickem/matches";
import type { CreateOdds } from "./create-odds";
import { betsMarkets, sortedLineups } from "./players";
import css from "./style.css?inline";

/** How sure it is that somebody plays, the surest first. */
const statuses = ["confirmed", "bench", "expected", "possible"];

/** Only what is in sight is saved: the other tab may be half typed. */
const shownBeside = (button: Element): readonly Book[] =>
	button.closest(".editable")?.querySelector("kv-edited-books")?.shown ?? [];

/** Some books, and what is done to all of them together. */
function editable(
	editor: CreateOdds,
	books: readonly Book[],
	save: (shown: readonly Book[]) => unknown,
	more?: Child,
	last?: Child,
): Child {
	const { fault, isSaving, match, round, season, t } = editor;
	// A saved book in which something is typed keeps its fields open even when the editor's own
	// flag is off. Type 2.5 into a match price and open a player: `expandLineup()` clears the
	// flag, but the match card stays as it was.
	const editMode =
		editor.editMode || books.some((book) => book.id > 0 && isChanged(book));
	// Books that aren't saved have ids below 0 and need no press of Edit, so Save and Cancel show
	// for them at once. `editMode` itself is about saved books and is passed on without this.
	const isEditing = editMode || books.some(({ id }) => id < 0);
	return $("div", { class: "editable" }, [
		$("kv-edited-books", {
			match,
			season,
			round,
			group: books.some(isAboutPlayer) ? "pivot" : "match",
			editMode,
			// What is half typed doesn't go live.
			inert: isSaving,
			"[books]": books,
		}),
		$("div", { class: "actions" }, [
			isEditing
				? [
						$(
							"kv-button",
							{
								key: "save",
								class: "save",
								success: true,
								disabled: isSaving,
								"(click)": ({ currentTarget }) =>
									save(shownBeside(currentTarget as Element)),
							},
							[t("save")],
						),
						$(
							"kv-button",
							{
								key: "cancel",
								transparent: true,
								bordered: true,
								disabled: isSaving,
								"(click)": () => editor.cancelBook(books),
							},
							[t("cancel")],
						),
					]
				: [
						more,
						$(
							"kv-button",
							{
								key: "edit",
								class: "edit",
								secondary: true,
								"(click)": () => editor.editBookModeToggle(),
							},
							[$("kv-icon", { name: "ui--edit" }), t("edit")],
						),
					],
			last,
		]),
		fault?.books.some((book) => books.includes(book)) && faultLine(fault.text),
	]);
}

/**
 * One row of a line-up. Its name button puts the player into the duel, its count opens his books.
 * The editor remembers a single open entry, so opening one closes another. Where he has no books,
 * the editor's blank one stands in; it is kept between drawings, so what is typed in it outlasts a
 * redraw.
 */
function player(editor: CreateOdds, entry: RealPlayerMatchStat): Child {
	const { lineup, t } = editor;
	const { realPlayer, season, stats } = entry;
	const member = realPlayer?.membershipIn(season);
	const books = editor.booksFor(entry);
	const isOpen = entry === lineup;
	const isSelected = editor.inDuel(entry);
	return $("li", { key: entry.id, class: { entry: true, open: isOpen } }, [
		$("div", { class: { lineup: true, selected: isSelected } }, [
			member?.position &&
				$("span", { class: "pos" }, [t(member.positionKey() ?? "")]),
			$(
				"button",
				{
					class: "plain player",
					type: "button",
					"aria-pressed": String(isSelected),
					"(click)": () => editor.addToDuel(entry),
				},
				[realPlayer?.fullName],
			),
			$("kv-bubble", { subtle: true }, [String(stats.projectedPoints ?? 0)]),
			$(
				"button",
				{
					class: "plain books-count",
					type: "button",
					"aria-expanded": String(isOpen),
					"(click)": () => editor.expandLineup(entry),
				},
				[
					$("span", { class: "visually-hidden" }, [
						`${t("odds_count")}: ${realPlayer?.fullName} `,
					]),
					`${books.flatMap(rowsOf).length} ${betsMarkets(books)}`,
					$("kv-icon", { name: isOpen ? "ui--collapse" : "ui--expand" }),
				],
			),
		]),
		isOpen &&
			editable(
				editor,
				books.length ? books : [editor.getPivotBook(entry)],
				(shown) => editor.saveBooks(shown),
				$(
					"kv-button",
					{
						key: "add",
						secondary: true,
						"(click)": () => editor.addBlankPivot(entry),
					},
					[$("kv-icon", { name: "ui--add-plus" }), t("add_book")],
				),
			),
	]);
}

/**
 * Teams are compared as objects, so an entry has to refer to the same record as `match.teams`. A
 * team without players of this status still gets its heading, with an empty list.
 */
function side(
	editor: CreateOdds,
	match: RealMatch,
	team: RealTeam,
	entries: readonly RealPlayerMatchStat[],
): Child {
	const players = entries.filter(({ realTeam }) => realTeam === team);
	return $(
		"section",
		{ class: "side visible", key: team.id, "aria-label": team.name },
		[
			$("h4", { class: "team" }, [team.name]),
			$(
				"ul",
				{},
				sortedLineups(players, match).map((entry) => player(editor, entry)),
			),
		],
	);
}

const lineups = (
	editor: CreateOdds,
	match: RealMatch,
	entries: readonly RealPlayerMatchStat[],
) =>
	statuses.map((status) => {
		// An entry whose `lineup` is none of the four statuses isn't drawn anywhere. A status that
		// nobody has still shows its title.
		const listed = entries.filter(({ lineup }) => lineup === status);
		return $("section", { class: "group", key: status }, [
			$("h3", { class: ["section-title", "status", status] }, [
				editor.t(status),
			]),
			$(
				"div",
				{ class: "lineups" },
				match.teams.map((team) => side(editor, match, team, listed)),
			),
		]);
	});

/**
 * Handed to `editable()` as its last part, so it stands beside Edit as well as beside Save and
 * Cancel.
 */
const advanced = (editor: CreateOdds) =>
	$(
		"kv-button",
		{
			key: "advanced",
			class: "advanced",
			transparent: true,
			bordered: true,
			"(click)": () => editor.createAdvanced(),
		},
		[editor.t("advanced")],
	);

/**
 * Waits for the load, but takes just the line-ups from its answer. The books are asked of the
 * editor, which adds those made since then and leaves out those without odds. A match without
 * teams gets no card of its own. Its card saves the changed books among those shown, while a
 * player's card passes on all that are shown.
 */
function books(editor: CreateOdds, match: RealMatch): Child {
	return show(
		editor.markets,
		({ realPlayerMatchStats }) => [
			match.teams.length > 0 &&
				$("section", { class: "card match" }, [
					editable(
						editor,
						editor.getMatchBooks(match),
						(shown) => editor.saveMatchBook(shown),
						undefined,
						advanced(editor),
					),
				]),
			$("div", { class: "card players" }, [
				lineups(editor, match, realPlayerMatchStats),
			]),
		],
		{ waiting: () => $("kv-loader") },
	);
}

export default (editor: CreateOdds) => {
	// `duel` is undefined as soon as its book has no odds, which takes the panel away. With no
	// match chosen the main column is empty. A changed book leads to a new load only if it is
	// saved, that is, if its id is above 0.
	const { duel, match } = editor;
	return [
		$("style", {}, [css]),
		$("div", { class: "columns" }, [
			taskFailure(editor.leagues),
			$("kv-seasons-pane", {
				simple: true,
				"[seasons]": editor.leagues.answer?.seasons,
				sport: "football",
				season: editor.season,
				tabletFixed: editor.isBlank,
				"(change:season)": ({ season }) => editor.setSeason(season),
			}),
			matches(editor),
			$(
				"div",
				{
					class: "main",
					"data-start": "",
					"(show:real-player)": ({ realPlayer, season }) =>
						editor.showProfile(realPlayer, season),
					"(bookChanged)": ({ book }) => book.id > 0 && editor.load(),
				},
				[match && books(editor, match)],
			),
		]),
		duel &&
			$("kv-create-duel", {
				book: duel,
				match,
				"(bookChanged)": () => editor.closeLineup(),
				"(created:book)": () => editor.load(),
			}),
	];
};
