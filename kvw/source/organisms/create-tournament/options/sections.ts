/*
 * Draws the form's fields for access, brands, display, copies, late entry and wildcards. The
 * functions keep no state: they read the form and its draft and return template nodes. Most typed
 * values go straight into the draft, while choices mostly pass through a method of the form that
 * also renders it. Some fields leave themselves out by giving false, depending on who fills in the
 * form.
 */
import { $, type Child } from "../../../lib/template";
import type { Network } from "../../../models/network";
import type { WhiteLabel } from "../../../models/white-label";
import { taskFailure } from "../../../services/loading/task";
import type { CreateTournament } from "../create-tournament";
import type { Draft, WildcardRow } from "../draft";
import { field } from "../field";
import { limits } from "../figures";
import { numberField } from "../number-field";

type Change = (event: { checked: boolean }) => void;

/** A check box with its name beside it. */
const checkBox = (
	text: string,
	checked: boolean | null | undefined,
	change: Change,
	name?: string,
): Child =>
	$(
		"kv-toggle",
		{ key: text, name, checked: Boolean(checked), "(toggle)": change },
		[text],
	);

/** A line of its own for a check box. */
const tick = (
	text: string,
	name: string,
	checked: boolean | null | undefined,
	change: Change,
): Child =>
	field(
		text,
		$("kv-toggle", {
			name,
			"aria-label": text,
			checked: Boolean(checked),
			"(toggle)": change,
		}),
		{ isGroup: true },
	);

/** Writes a flag into the tournament. */
const flip =
	(
		form: CreateTournament,
		tournament: Draft,
		name:
			| "autospawn"
			| "chatEnabled"
			| "lateJoinPoints"
			| "openHand"
			| "ticketOnly",
	): Change =>
	({ checked }) => {
		tournament[name] = checked;
		// The box takes its state from the draft, so the form is drawn again after the flag has
		// been written.
		form.render();
	};

export const name = ({ t }: CreateTournament, tournament: Draft): Child =>
	field(
		t("name"),
		$("kv-form-control", {
			type: "text",
			name: "name",
			"[value]": tournament.name ?? "",
			"(valueChanged)": ({ value }) => {
				tournament.name = String(value);
			},
		}),
		{ hint: t("hint_title") },
	);

/** Whoever has the invitation may join a private tournament. */
export const access = (form: CreateTournament, tournament: Draft): Child =>
	field(
		form.t("accessibility"),
		$(
			"kv-chip-collection",
			{ "no-logic": true, "aria-label": form.t("accessibility") },
			form.accesses.map((option) =>
				$(
					"kv-chip",
					{
						key: option,
						type: "radio",
						name: "accessibility",
						value: option,
						checked: (option === "private") === Boolean(tournament.isPrivate),
						"(toggle)": () => form.setAccessibility(option),
					},
					[form.t(option)],
				),
			),
		),
		{ isGroup: true },
	);

/**
 * Only an admin under this one brand sees the field. The brand is matched by its exact name, so
 * another spelling of it would hide the field.
 */
export const entryCode = (
	{ isAdmin, t, whiteLabel }: CreateTournament,
	tournament: Draft,
): Child =>
	isAdmin &&
	whiteLabel?.name === "kelvane" &&
	field(
		t("entry_code"),
		$("kv-form-control", {
			type: "text",
			name: "entry_code",
			"[value]": tournament.entryCode,
			"(valueChanged)": ({ value }) => {
				tournament.entryCode = String(value);
			},
		}),
	);

/**
 * Any type but "full" shows as not ticked. Toggling writes "full" or "noqualifications", so a type
 * such as "question" wouldn't outlast it.
 */
export const qualifications = (
	form: CreateTournament,
	tournament: Draft,
): Child =>
	tick(
		form.t("qualifications-display"),
		"qualifications-display",
		tournament.predictionType === "full",
		(event) => form.toggleQualification(event),
	);

/** The brands that offer the tournament: whole networks, and those without one. */
export function connections(form: CreateTournament): Child {
	const { brands, labels, networks, t } = form;
	// A network's box has no state of its own: it is ticked when all its brands are. With one of
	// two brands on it is clear, and ticking it turns both on. A network without brands shows as
	// ticked.
	const network = (one: Network) =>
		checkBox(one.name, form.isNetworkToggled(one), (event) =>
			form.toggleNetwork(event, one),
		);
	// Just the brands without a network get a box of their own. The box uses its text as its key,
	// so names within a list have to differ.
	const brand = (one: WhiteLabel) =>
		checkBox(one.displayName, labels[one.id], (event) =>
			form.toggleWhiteLabel(event, one),
		);
	return field(
		t("whitelabels"),
		$("div", { class: "options" }, [
			taskFailure(brands),
			networks.map(network),
			form.networked().map(brand),
		]),
		{ hint: t("hint_whitelabels"), isGroup: true },
	);
}

/**
 * Each pair holds the flag in the draft and the text that also names the control. As constants the
 * flags keep their literal types, which flip asks for.
 */
const displayOptions = [
	["chatEnabled", "chat_enabled"],
	["ticketOnly", "ticket_only"],
	["openHand", "open_hand"],
] as const;

/**
 * A head to head can't be pinned here. An emptied calendar changes nothing, since updatePinned
 * ignores a missing value.
 */
export const display = (form: CreateTournament, tournament: Draft): Child => [
	!form.headToHead &&
		field(
			form.t("pinned"),
			$("kv-calendar", {
				name: "pinned_at",
				"[value]": form.pinnedDay,
				"(dateChanged)": (event) => form.updatePinned(event),
			}),
			{ isGroup: true },
		),
	field(
		form.t("options"),
		$("div", { class: "options" }, [
			displayOptions.map(([name, text]) =>
				checkBox(
					form.t(text),
					tournament[name],
					flip(form, tournament, name),
					text,
				),
			),
		]),
		{ isGroup: true },
	),
];

/**
 * Listens to the raw input event because setCampaignCode reads the text from its target. What
 * follows the last slash is kept: "a/b/spring" becomes "spring", and text without a slash stays
 * whole.
 */
export const campaign = (form: CreateTournament, tournament: Draft): Child =>
	field(
		form.t("campaign_code"),
		$("kv-form-control", {
			type: "text",
			name: "campaign_code",
			placeholder: "eg. orrin",
			"[value]": tournament.campaignCode ?? "",
			"(input)": (event) => form.setCampaignCode(event),
		}),
	);

/**
 * Choosing a type also sets how many teams may join: 36 for "draftAndGo", otherwise 2.
 */
export const duelTypes = (form: CreateTournament): Child =>
	$("kv-tabs", { class: "duel-types" }, [
		form.userCreatedTypes.map((type) =>
			$(
				"kv-tab",
				{
					key: type,
					rounded: true,
					active: type === form.userCreatedType,
					"(click)": () => form.setUserCreatedType(type),
				},
				[form.t(type)],
			),
		),
	]);

/**
 * A draft without a number shows 1, but nothing is written until the field changes. Only an admin
 * can switch autospawn here; a head to head draft starts with it on.
 */
export const copies = (form: CreateTournament, tournament: Draft): Child => [
	numberField(form.t, form.t(form.isAdmin ? "copies" : "count"), {
		...limits.copies,
		name: "count",
		value: tournament.copies ?? 1,
		take: (value) => {
			tournament.copies = value;
		},
	}),
	form.isAdmin &&
		tick(
			form.t("autospawn"),
			"autospawn",
			tournament.autospawn,
			flip(form, tournament, "autospawn"),
		),
];

/**
 * The highest value depends on the chosen rounds, so it is set here and not in the shared limits:
 * with rounds 3 to 5 it is 5. If round 5 goes later, fitRounds lowers a stored 5 to 4.
 */
export const lateJoin = (form: CreateTournament, tournament: Draft): Child => [
	numberField(form.t, form.t("late_join"), {
		...limits.lateJoin,
		name: "lateJoin",
		hint: form.t("hint_settings_lateJoin"),
		max: Number(form.selectedGameweeks.at(-1)?.gameweek),
		value: tournament.lateJoin ?? 0,
		take: (value) => {
			tournament.lateJoin = value;
		},
	}),
	tick(
		form.t("late_join_points"),
		"lateJoinPoints",
		tournament.lateJoinPoints,
		flip(form, tournament, "lateJoinPoints"),
	),
];

/**
 * The row must be the very object in the draft: the selects change it in place, and removeWildcard
 * finds it by identity. A copy would be neither saved nor removed. Rows have no id, so their place
 * serves as key.
 */
function wildcard(form: CreateTournament, row: WildcardRow, key: number) {
	const { selectedGameweeks, t } = form;
	const end = (name: keyof WildcardRow, text: string) =>
		$("label", {}, [
			t(text),
			$(
				"kv-select",
				{
					placeholder: t("gameweek"),
					"aria-label": t(text),
					noblank: true,
					"[value]": String(row[name]),
					"(valueChanged)": ({ value }) => {
						// The select may leave text where a number stood. WildcardRow allows both,
						// and wildcardsWithin compares the two as numbers.
						row[name] = value;
						form.render();
					},
				},
				selectedGameweeks.map(({ gameweek }) =>
					$("option", { key: gameweek, value: gameweek }, [String(gameweek)]),
				),
			),
		]);
	// The explicit button type keeps a press from submitting a form around it, and the label names
	// a button that shows only an icon.
	return $("li", { key }, [
		$(
			"button",
			{
				class: "plain square",
				type: "button",
				"aria-label": t("wildcard.remove"),
				"(click)": () => form.removeWildcard(row),
			},
			[$("kv-icon", { name: "ui--cross" })],
		),
		end("fromGameweek", "wildcard.from"),
		end("toGameweek", "wildcard.to"),
	]);
}

/** Between which rounds people may change their whole team. */
export function wildcards(form: CreateTournament, tournament: Draft): Child {
	const { wildcardsAttributes: rows = [] } = tournament;
	// Three rounds have two gaps, so they take two wildcards at most; one round or none takes no
	// wildcard. wildcardsWithin cuts the list to the same number, so both have to change together.
	const canAdd = rows.length < form.selectedGameweeks.length - 1;
	return field(
		form.t("wildcard.title"),
		$("div", {}, [
			rows.length > 0 &&
				$(
					"ul",
					{ class: "wildcards" },
					rows.map((row, place) => wildcard(form, row, place)),
				),
			canAdd &&
				$(
					"kv-button",
					{
						key: "add",
						transparent: true,
						bordered: true,
						"(click)": () => form.addWildcard(),
					},
					[$("kv-icon", { name: "ui--add-plus" }), form.t("wildcard.add")],
				),
		]),
		{ isGroup: true },
	);
}
