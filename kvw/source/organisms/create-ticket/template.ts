/*
 * Draws the ticket form from the state of its element: a card for the ticket, a card for its
 * players, what became of the latest attempt, and the save button. Nothing is kept here. Handlers
 * pass what was typed or pressed to methods of the element, which change its state and render
 * again. Suggestions are datalists whose values are ids or uids, so the element looks up what was
 * typed among the things it has loaded.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { taskFailure } from "../../services/loading/task";
import { notice } from "../../services/payments/pay";
import dates from "../../services/texts/dates";
import { allLeagues } from "../../services/tournaments/all-leagues";
import type { CreateTicket, Recipient, Scope } from "./create-ticket";
import css from "./style.css?inline";

/**
 * The order of the keys is the order of the radio buttons. A new scope needs an entry here and in
 * `choices`, which the two Record types enforce.
 */
const scopes: Record<Scope, string> = {
	selected: "Choose users",
	deposits: "With deposits",
	campaign: "With campaign",
};

const typedIn = ({ target }: Event) => (target as HTMLInputElement).value;

/** A line of the form below its heading, or beside it. */
const field = (title: string, heading: Child, content: Child): VNode =>
	$("div", { key: title, class: "field" }, [
		$("h3", { class: "label" }, [heading]),
		content,
	]);

/**
 * Choosing an option puts its value into the input, not its text, so handlers get an id or uid to
 * look up. The id given here has to equal the `list` of the control beside it, or nothing is
 * suggested.
 */
const options = (
	id: string,
	items: readonly (readonly [value: unknown, text: Child])[],
): VNode =>
	$(
		"datalist",
		{ id },
		items.map(([value, text]) =>
			$("option", { key: value, value: String(value) }, [text]),
		),
	);

const balanceOf = (tool: CreateTicket, { uid }: Recipient) =>
	tool.link("user-transactions", { user: uid });

/**
 * Without a chosen season the strip stands on the entry for all leagues. Choosing a season narrows
 * the tournaments suggested below; one whose id isn't above 0 takes the limit away again.
 */
const season = (tool: CreateTicket): VNode => {
	const { t, tournamentTicket } = tool;
	return $("div", { key: "season", class: "season" }, [
		$("h3", { class: "label" }, [
			`${t("season")}: ${tournamentTicket.season?.name ?? "Any league"}`,
		]),
		$("kv-seasons", {
			season: tournamentTicket.season ?? allLeagues,
			prependEmpty: true,
			disableShortcuts: true,
			"(change:season)": (event) => tool.chooseSeason(event.season),
		}),
	]);
};

/**
 * The suggestions follow the chosen season. What is typed has to be the id of a loaded tournament:
 * other text finds none and leaves the ticket as it was. A match sets the buy-in along with the
 * tournament.
 */
const tournament = (tool: CreateTicket): VNode => {
	const { t, tournamentTicket } = tool;
	const chosen = tournamentTicket.tournament;
	return field(
		"tournament",
		`${t("tournament")}: ${chosen ? tool.labelOf(chosen) : ""}`,
		$("div", {}, [
			$("kv-form-control", {
				type: "search",
				list: "tournaments",
				placeholder: "type tournament name",
				"aria-label": t("tournament"),
				"(change)": (event) => tool.chooseTournament(typedIn(event)),
			}),
			options(
				"tournaments",
				tool.offered.map((one) => [one.id, tool.labelOf(one)]),
			),
		]),
	);
};

const affiliate = (tool: CreateTicket): Child => {
	const { lists, t, tournamentTicket, uids } = tool;
	// The affiliates are loaded for every administrator, so the role has to be checked here and
	// not just whether the list is empty.
	if (!tool.isSuperAdmin || !lists.affiliates.length) return undefined;
	const chosen = tournamentTicket.affiliate;
	// The field takes a uid, but the ticket keeps the id that `uids` has for it. Unknown text or
	// an emptied field finds no id, which takes the affiliate off the ticket.
	return field(
		"affiliate",
		[
			`${t("affiliate")}: `,
			chosen && [
				$("bdi", {}, [chosen.name]),
				" - ",
				$("a", { href: balanceOf(tool, chosen), target: "_blank" }, [
					chosen.uid,
				]),
			],
		],
		$("div", {}, [
			$("kv-form-control", {
				type: "text",
				list: "affiliates",
				placeholder: "type username",
				"aria-label": t("affiliate"),
				"(change)": (event) =>
					tool.change({ affiliateId: uids[typedIn(event).trim()] }),
			}),
			options(
				"affiliates",
				lists.affiliates.map(({ name, uid }) => [uid, name]),
			),
		]),
	);
};

const labelled = (label: string, control: VNode): VNode =>
	$("label", { key: label }, [label, control]);

const day = (tool: CreateTicket, name: "from" | "to", label: string): VNode =>
	labelled(
		label,
		$("kv-form-control", {
			type: "date",
			placeholder: label,
			"[value]": tool.filters[name]?.toISOString(),
			"(valueChanged)": ({ value }) => {
				// Both ends of the range count as whole days: 2026-11-30 becomes its first moment
				// as `from`, but 23:59:59.999 as `to`, so deposits made during the last day are
				// included.
				const time = dates(value);
				const end = name === "from" ? time.startOf("day") : time.endOf("day");
				// An emptied field clears its end of the range instead of keeping the earlier
				// date.
				tool.narrow({ [name]: value ? end.toDate() : undefined });
			},
		}),
	);

/**
 * Changing an amount or a day merely updates the filters; nobody is loaded until the button below
 * them is pressed.
 */
const amount = (tool: CreateTicket, name: "min" | "max", label: string) =>
	labelled(
		label,
		$("kv-form-control", {
			type: "number",
			placeholder: label,
			"[value]": tool.filters[name],
			"(valueChanged)": ({ value }) => tool.narrow({ [name]: value }),
		}),
	);

/** The ways to choose the players. */
const choices: Record<Scope, (tool: CreateTicket) => VNode> = {
	// The control reports twice: while somebody types, the text starts a search after a pause;
	// once the entry is finished, it is taken as a uid and that player is added. Adding him
	// empties the search text for the next one.
	selected: (tool) =>
		$("div", { key: "selected", class: "filters", "data-private": "" }, [
			$("kv-form-control", {
				type: "search",
				list: "users",
				placeholder: "type username",
				"aria-label": tool.t("users"),
				"[value]": tool.filters.q,
				"(valueChanged)": ({ value }) => tool.searchUsers(String(value)),
				"(change)": (event) => tool.addUser(typedIn(event)),
			}),
			options(
				"users",
				tool.lists.users.map(({ name, uid }) => [uid, name]),
			),
		]),
	// Typing just stores the code. The finished entry loads the players, and a code of nothing but
	// spaces loads nobody.
	campaign: (tool) =>
		$("div", { key: "campaign", class: "filters" }, [
			$("kv-form-control", {
				type: "search",
				placeholder: "camapign code",
				"aria-label": "camapign code",
				"[value]": tool.filters.code,
				"(valueChanged)": ({ value }) => tool.narrow({ code: String(value) }),
				"(change)": () => tool.loadCampaign(),
			}),
		]),
	// Each press asks the server anew with the filters as they stand, and the players found join
	// the list after a confirmation.
	deposits: (tool) =>
		$("div", { key: "deposits", class: "filters" }, [
			day(tool, "from", "From Date"),
			day(tool, "to", "To Date"),
			amount(tool, "min", "Min Amount"),
			amount(tool, "max", "Max Amount"),
			$(
				"kv-button",
				{ primary: true, "(click)": () => tool.loadDepositors() },
				["Load users"],
			),
		]),
};

/**
 * An empty list gives false, so not even the header is drawn. Rows are keyed by uid, which works
 * because the element keeps one recipient per uid, both when adding a single player and when
 * merging loaded ones.
 */
const recipients = (tool: CreateTicket): Child =>
	tool.users.length > 0 &&
	$("kv-table", { key: "table", role: "table" }, [
		$("header", { role: "row" }, [
			["ID", "User", "Action"].map((title) =>
				$("kv-col", { key: title, role: "columnheader" }, [title]),
			),
		]),
		tool.users.map((user) =>
			$("kv-row", { key: user.uid, role: "row", "data-private": "" }, [
				$("kv-col", { role: "cell" }, [
					$("a", { href: balanceOf(tool, user), target: `user_${user.uid}` }, [
						user.uid,
					]),
				]),
				$("kv-col", { role: "cell" }, [$("bdi", {}, [user.name])]),
				$("kv-col", { role: "cell" }, [
					$(
						"kv-button",
						{
							class: "small",
							bordered: true,
							danger: true,
							"aria-label": `Remove ${user.name}`,
							"(click)": () => tool.removeUser(user),
						},
						["Remove"],
					),
				]),
			]),
		),
	]);

/**
 * The buy-in is locked while a tournament is chosen, because it is then that tournament's own.
 * Without the radio buttons the scope stays "selected", its initial value, so other administrators
 * choose players one by one. The save button is disabled during a submit, and `save` itself also
 * returns early then.
 */
export default (tool: CreateTicket) => {
	const { filters, t, tournamentTicket } = tool;
	const { affiliates, offer, seasons, suggestions, viewer } = tool;
	return [
		$("style", {}, [css]),
		taskFailure([offer, viewer, seasons, affiliates, suggestions]),
		$("div", { class: "card part" }, [
			season(tool),
			tournament(tool),
			field(
				"buy_in",
				t("buy_in"),
				$("kv-form-control", {
					type: "number",
					min: 0,
					"aria-label": t("buy_in"),
					disabled: Boolean(tournamentTicket.tournamentId),
					"[value]": tournamentTicket.buyIn,
					"(valueChanged)": ({ value }) => tool.change({ buyIn: value }),
				}),
			),
			field(
				"comment",
				t("comment"),
				$("kv-form-control", {
					type: "text",
					"aria-label": t("comment"),
					"[value]": tournamentTicket.comment ?? "",
					"(valueChanged)": ({ value }) => tool.change({ comment: value }),
				}),
			),
			affiliate(tool),
		]),
		$("div", { class: "card part" }, [
			$("h3", { class: "label" }, [`${t("users")} (${tool.users.length})`]),
			tool.isSuperAdmin &&
				$(
					"div",
					{ class: "radios", role: "radiogroup", "aria-label": t("users") },
					Object.entries(scopes).map(([scope, label]) =>
						$(
							"kv-toggle",
							{
								key: scope,
								type: "radio",
								"radio-text": true,
								checked: scope === filters.scope,
								"(toggle)": () => tool.narrow({ scope: scope as Scope }),
							},
							[label],
						),
					),
				),
			choices[filters.scope](tool),
			recipients(tool),
		]),
		notice(tool),
		$(
			"kv-button",
			{
				class: "save",
				accent: true,
				disabled: !tool.isValid || tournamentTicket.$isSubmitting,
				"(click)": () => tool.save(),
			},
			[t("save")],
		),
	];
};
