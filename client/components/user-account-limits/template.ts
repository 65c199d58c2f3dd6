/*
 * Turns the state of a limit card into a tree of nodes and keeps no state of its own. The default
 * function decides between banner and folding card, and the body between a failure notice, the
 * form and the summary. The form reads what is being entered from `card.limit`, the summary what
 * the server has accepted from `card.user`. Each control of the form hands its value to
 * `card.enter`, which merges it into the limit and renders again, so a choice shows through the
 * next drawing.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/form-control/form-control";
import type { FormControl } from "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/toggle/toggle";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import { payable } from "../../../kvw/source/models/rounding";
import { loadFailure } from "../../../kvw/source/services/loading/load-failure";
import { foldingCard } from "../../../kvw/source/services/page/folding-card";
import { typedMoney } from "../../../kvw/source/services/texts/money";
import { format } from "../../../kvw/source/services/texts/number";
import css from "./style.css?inline";
import {
	durationRange,
	rules,
	type UserAccountLimits,
} from "./user-account-limits.component";

/**
 * Serves both as the field's maximum and in the message about the range, so that the two agree.
 */
const MAX = 10_000;

/**
 * Content may be `false`, as the form passes it while the amount needs no message.
 */
const row = (icon: string, heading: string, ...content: Child[]) =>
	$("div", { class: "row" }, [
		$("kv-icon", { name: icon }),
		$("h3", {}, [heading]),
		...content,
	]);

interface Choice {
	label: string;
	isChosen: boolean;
	choose: () => void;
}

/**
 * The toggles are drawn from `isChosen` alone, so `choose` has to change the state behind it and
 * cause a drawing. `disabled` locks the whole group.
 */
const choices = (label: string, all: readonly Choice[], disabled = false) =>
	$(
		"div",
		{ class: "choices", role: "radiogroup", "aria-label": label },
		all.map((choice) =>
			$(
				"kv-toggle",
				{
					type: "radio",
					rectangle: true,
					checked: choice.isChosen,
					disabled,
					"(toggle)": choice.choose,
				},
				[choice.label],
			),
		),
	);

/**
 * The field refers to the element `range` only while `hasAmount` is false, which is when the form
 * draws that element below it.
 */
function amount(card: UserAccountLimits): VNode {
	const { hasAmount, id, kvwConfig, limit, t } = card;
	return $("kv-form-control", {
		type: "number",
		"aria-label": t("limit_amount"),
		placeholder: t("limit_amount"),
		icon: kvwConfig.currency,
		min: 0,
		max: MAX,
		step: 10,
		disabled: Boolean(id),
		error: !hasAmount,
		"aria-describedby": hasAmount ? undefined : "range",
		"[value]": limit.selfProtectionLimit ?? undefined,
		"(valueChanged)": ({ currentTarget, value }) => {
			const field = currentTarget as FormControl;
			// `Number("")` is 0, and 0 is a valid limit. An emptied field is therefore told by its
			// text and entered as undefined, which makes `hasAmount` false and blocks saving.
			const isEmpty = field.input?.value === "";
			const typed = isEmpty ? undefined : payable(Number(value));
			// At once: a third decimal changes nothing that a drawing would see.
			if (!isEmpty && typed !== value) field.value = typed;
			// The rounded amount is entered, so what is saved is what the field shows.
			card.enter({ selfProtectionLimit: typed });
		},
	});
}

/**
 * With an `id`, type and amount are locked while the period stays open. That matches `#set` in the
 * component, which then takes everything but the period from a record that has a limit.
 */
const form = (card: UserAccountLimits): Child[] => {
	const { hasAmount, id, limit, t } = card;
	return [
		row(
			"ui--limit_type",
			t("limit_type"),
			choices(
				t("limit_type"),
				rules.map((rule) => ({
					label: t(`${rule}_rule`),
					isChosen: limit.selfProtectionType === rule,
					choose: () => card.enter({ selfProtectionType: rule }),
				})),
				Boolean(id),
			),
		),
		row(
			"ui--limit_amount",
			t("limit_amount"),
			amount(card),
			!hasAmount &&
				$("p", { id: "range", class: "message", role: "alert" }, [
					t("limit_range", { min: 0, max: format(MAX) }),
				]),
		),
		row(
			"ui--period",
			t("limit_duration_days"),
			choices(
				t("limit_duration_days"),
				durationRange.map((value) => ({
					label: t("period", { value }),
					isChosen: limit.selfProtectionDuration === value,
					// After an exclusion the form starts without a period: neither 7 nor 30 is
					// marked, and `canSave` stays false until one of them is chosen.
					choose: () => card.enter({ selfProtectionDuration: value }),
				})),
			),
		),
	];
};

/** The limit that holds; before it has loaded, the room that it takes. */
const summary = ({ t, user }: UserAccountLimits): Child[] => {
	// The content is worked out even before there is a user, hence the fallbacks of the callers,
	// such as `bets` for the type.
	const figure = (content: Child) =>
		$("span", { class: "figure" }, [
			user
				? content
				: $("span", { class: "skeleton", "aria-hidden": "true" }, ["7 days"]),
		]);
	// Once a user has loaded, this is drawn only for a limit that runs, since `isEditing` is true
	// in all other cases.
	return [
		row(
			"ui--limit_type",
			t("limit_type"),
			figure(t(`${user?.selfProtectionType ?? "bets"}_rule`)),
		),
		row(
			"ui--limit_amount",
			t("limit_amount"),
			figure(typedMoney(user?.selfProtectionLimit)),
		),
		row(
			"ui--period",
			t("limit_duration_days"),
			figure(t("period", { value: user?.selfProtectionDuration })),
		),
	];
};

/**
 * A limit that has ended still has its start. Its period is no longer told then, but the hints
 * about changing it stay for everybody except administrators.
 */
function information(card: UserAccountLimits): VNode {
	const { dates, isAdmin, isLimitActive, selfProtectionEnd, t, user } = card;
	const start = user?.selfProtectionStart;
	return $("div", { class: "information" }, [
		$("kv-icon", { name: "ui--warning_icon" }),
		$("div", {}, [
			$("h3", {}, [t("general_description")]),
			$("p", {}, [t("rules_types")]),
			$(
				"ul",
				{},
				rules.map((rule) => $("li", {}, [t(`${rule}_description`)])),
			),
			isLimitActive &&
				$("p", { class: "period" }, [
					t("limit_info", {
						start: dates(start).format("LT L"),
						end: selfProtectionEnd.format("LT L"),
					}),
				]),
			start &&
				!isAdmin && [
					$("p", {}, [t("limit_change")]),
					$("p", {}, [t("support")]),
				],
		]),
	]);
}

/**
 * Excluding doesn't depend on `canSave`, because it sends 0 days whatever period is chosen.
 * Removing needs only a recorded start, so an administrator can also remove a limit that has run
 * out. One button at most is loading, as the card does one task at a time.
 */
const actions = (card: UserAccountLimits): Child[] => {
	const { canSave, isAdmin, t, task, user } = card;
	return [
		$(
			"kv-button",
			{
				key: "save",
				accent: true,
				disabled: !canSave,
				loading: task === "save",
				"(click)": () => card.save(),
			},
			[t("save_changes")],
		),
		$(
			"kv-button",
			{
				key: "exclude",
				primary: true,
				loading: task === "exclude",
				"(click)": () => card.excludeIndefinitely(),
			},
			[t("exclude_indefinitely")],
		),
		isAdmin &&
			user?.selfProtectionStart &&
			$(
				"kv-button",
				{
					key: "remove",
					danger: true,
					bordered: true,
					loading: task === "remove",
					"(click)": () => card.removeAccountLimit(),
				},
				[t("remove_limit")],
			),
	];
};

/**
 * Waits for the user, whose limit the form starts from. After the press `actions` takes this
 * place, with the save button first.
 */
const edit = (card: UserAccountLimits) =>
	$(
		"kv-button",
		{
			key: "edit",
			primary: true,
			disabled: !card.user,
			"(click)": () => card.editAccountLimits(),
		},
		[card.t("edit")],
	);

/**
 * Until the user has loaded, the summary is drawn and marked as busy. The tabindex of -1 lets a
 * script focus `.limit` without making it a stop for the Tab key; `#drawLimit` names it to
 * `drawStep` for those who work by keyboard.
 */
const body = (card: UserAccountLimits): Child[] =>
	card.hasFailed
		? [loadFailure(card, () => card.load())]
		: [
				$(
					"div",
					{ class: "limit", tabindex: -1, "aria-busy": String(!card.user) },
					card.isEditing ? form(card) : summary(card),
				),
				information(card),
				$("div", { class: "actions" }, [
					card.isEditing ? actions(card) : edit(card),
				]),
			];

/**
 * An excluded player gets the banner alone. An administrator gets the card as well, to give the
 * exclusion an end or remove it. While loading nobody counts as excluded, so the card comes first.
 */
export default (card: UserAccountLimits) => {
	const { isAdmin, isExcludedIndefinitely, opened, t } = card;
	return [
		$("style", {}, [css]),
		isExcludedIndefinitely &&
			$("p", { class: "banner" }, [
				$("kv-icon", { name: "ui--lock" }),
				t("excluded_indefinitely"),
			]),
		(!isExcludedIndefinitely || isAdmin) &&
			foldingCard(
				t("account_limits"),
				{ isOpen: opened, toggle: () => card.toggle() },
				() => body(card),
			),
	];
};
