/*
 * Draws the two cards of the profile form from the state of `UserProfile` and hands each input
 * back to it. A change goes to `form.change`, and leaving a field to `form.validate`. Whether a
 * field can be edited follows from `allowedFields`: an open one shows its value from `user`, a
 * closed one from `record`. What is wrong shows at the field and also at the head of its card,
 * which may be folded.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/select/select";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import { loadFailure } from "../../../kvw/source/services/loading/load-failure";
import { foldingCard } from "../../../kvw/source/services/page/folding-card";
import screen from "../../../kvw/source/services/page/screen";
import type { Field } from "./person";
import css from "./style.css?inline";
import type { UserProfile } from "./user-profile.component";

interface Looks {
	/**
	 * A key of the texts, not the text itself.
	 */
	label: string;
	/**
	 * Repeats the label as placeholder while the field is open.
	 */
	hint?: boolean;
	/**
	 * For a control whose name differs from its field, as `phone` does for `phoneNumber`.
	 */
	name?: string;
	type?: string;
	autocomplete?: string;
	isOptional?: boolean;
}

/**
 * The id of the message is built from `name`. A control that refers to it by `aria-describedby`
 * has to build the same id.
 */
const labelled = (
	name: string,
	label: string,
	control: VNode,
	{ key = name, message }: { key?: string; message?: string | undefined } = {},
) =>
	$("div", { key, class: name }, [
		$("label", {}, [$("span", { class: "label" }, [label]), control]),
		message &&
			$("p", { id: `${name}-message`, class: "message", role: "alert" }, [
				message,
			]),
	]);

/**
 * Only fields in `explained` get words. One that is in `errors` alone is marked as wrong without a
 * message.
 */
const messageAt = ({ explained, messages, t }: UserProfile, field: Field) =>
	explained.includes(field) ? t(messages[field] ?? "") : undefined;

/** What can't be changed is there to be read. */
const fixed = { "ignore-disabled-styles": true, fixed: true };

/** What can't be changed needs no picker, whose date would be written in the browser's language. */
function fixedText({ dates, record }: UserProfile, field: Field) {
	// An empty date stays an empty text and doesn't go through `dates`.
	const value = record[field] ?? "";
	return value && field === "dateOfBirth" ? dates(value).format("ll") : value;
}

function text(form: UserProfile, field: Field, looks: Looks): VNode {
	const { allowedFields, errors, isSaving, t, user } = form;
	// What isn't taken out here, such as `autocomplete`, goes to the control as it is.
	const { hint, isOptional, label, name = field, type, ...native } = looks;
	const message = messageAt(form, field);
	const hasError = Boolean(message) || errors.includes(field);
	const isOpen = allowedFields.includes(field);
	// Open and closed, a field has different keys, such as `city` and `fixed city`, so that
	// drawing takes them for two elements and doesn't turn one into the other.
	return labelled(
		field,
		`${t(label)}${isOptional ? "" : "*"}`,
		$("kv-form-control", {
			...native,
			name,
			class: { error: hasError, ...(!isOpen && fixed) },
			...(isOpen && { type, placeholder: hint ? t(label) : undefined }),
			disabled: isSaving || !isOpen,
			error: hasError,
			"aria-describedby": message && `${field}-message`,
			"[value]": isOpen ? (user[field] ?? "") : fixedText(form, field),
			"(valueChanged)": ({ value }) => form.change(field, value),
			"(blur)": () => form.validate(field),
		}),
		{ key: isOpen ? field : `fixed ${field}`, message },
	);
}

/**
 * A closed state is drawn as text like other fields. An open one carries its message in the
 * `aria-label` too, for instance the label, a colon and then the message.
 */
function state(form: UserProfile): VNode {
	const { allowedFields, errors, isSaving, states, t, user } = form;
	if (!allowedFields.includes("state"))
		return text(form, "state", { label: "state" });
	const message = messageAt(form, "state");
	return labelled(
		"state",
		`${t("state")}*`,
		$(
			"kv-select",
			{
				class: { error: errors.includes("state") },
				"data-private": "",
				"aria-label": message ? `${t("state")}: ${message}` : t("state"),
				error: errors.includes("state"),
				placeholder: t("state"),
				disabled: isSaving,
				value: user.state ?? "",
				"(valueChanged)": ({ value }) => {
					// The new value has to be in the form before it is validated, or the previous
					// one would be judged.
					form.change("state", value);
					form.validate("state");
				},
				"(blur)": () => form.validate("state"),
			},
			states.map((name) => $("option", { key: name, value: name }, [name])),
		),
		{ message },
	);
}

/**
 * Either card may hold this button, and it saves the whole form: `canSave` and `updateUser` don't
 * belong to one card.
 */
const saving = (form: UserProfile): VNode =>
	$("div", { class: "save" }, [
		$(
			"kv-button",
			{
				accent: true,
				disabled: !form.canSave,
				loading: form.isSaving,
				"(click)": () => form.updateUser(),
			},
			[form.t("save")],
		),
	]);

/**
 * The account's id isn't a `Field`, so it is drawn by hand as a locked control instead of through
 * `text`. The button for the reset mail is locked while `isMailed` holds.
 */
const general = (form: UserProfile): Child[] => [
	$("div", { class: "photo" }, [$("kv-icon", { name: "ui--user_photo" })]),
	$("div", { class: "fields" }, [
		text(form, "firstName", {
			label: "first_name",
			hint: true,
			autocomplete: "given-name",
		}),
		text(form, "lastName", {
			label: "last_name",
			hint: true,
			autocomplete: "family-name",
		}),
		text(form, "email", { label: "email", type: "email" }),
		text(form, "username", { label: "username" }),
		text(form, "dateOfBirth", { label: "date_of_birth", type: "date" }),
		text(form, "pan", { label: "pan", hint: true, autocomplete: "off" }),
		labelled(
			"id",
			`${form.t("account_id")}*`,
			$("kv-form-control", {
				name: "id",
				class: fixed,
				disabled: true,
				"[value]": form.user.id ?? "",
			}),
		),
	]),
	$("div", { class: "reset" }, [
		$("span", {}, [form.t("send_reset")]),
		$(
			"kv-button",
			{
				warning: true,
				disabled: form.isMailed,
				loading: form.isMailing,
				"(click)": () => form.sendResetEmail(),
			},
			[form.t(form.isMailed ? "mail_sent" : "send_mail")],
		),
	]),
	// The other card has the button, but may be folded.
	screen.isDevice && !form.active.address && saving(form),
];

/**
 * The phone number is the one field here without an asterisk, because it may stay empty.
 */
const address = (form: UserProfile): Child[] => [
	$("div", { class: "fields" }, [
		state(form),
		text(form, "city", {
			label: "city",
			hint: true,
			autocomplete: "address-level2",
		}),
		text(form, "address", {
			label: "address",
			hint: true,
			autocomplete: "street-address",
		}),
		text(form, "postCode", {
			label: "postal_code",
			hint: true,
			autocomplete: "postal-code",
		}),
		text(form, "phoneNumber", {
			label: "phone_number",
			hint: true,
			name: "phone",
			type: "tel",
			autocomplete: "tel-national",
			isOptional: true,
		}),
	]),
	saving(form),
];

/**
 * Taken from the keys of `active`, so the compiler refuses a card that has no folding state.
 */
type Card = keyof UserProfile["active"];

/**
 * A field that isn't listed counts as `info`. A new address field has to be added here, or its
 * error would be noted on the wrong card.
 */
const cardOf = (field: string): Card =>
	["state", "city", "address", "postCode", "phoneNumber"].includes(field)
		? "address"
		: "info";

const incomplete = ({ t }: UserProfile) =>
	$("span", { class: "incomplete" }, [
		$("kv-icon", { name: "ui--warning" }),
		t("incomplete"),
	]);

const card = (
	form: UserProfile,
	name: Card,
	title: string,
	body: (form: UserProfile) => Child[],
) => {
	// Either list is enough. With only `city` in `errors`, `cardOf` gives `address`, so that card
	// gets the note and `info` doesn't.
	const wrong = [...form.errors, ...form.explained];
	const hasError = wrong.some((field) => cardOf(field) === name);
	return foldingCard(
		form.t(title),
		{
			isOpen: form.active[name],
			note: hasError && incomplete(form),
			toggle: () => form.toggle(name),
		},
		() => body(form),
	);
};

/**
 * A failure before anything has loaded shows the notice alone. If the record is there and
 * something else failed, the notice stands above the cards with another text. While the first load
 * runs, the cards are drawn already.
 */
export default (form: UserProfile) => [
	$("style", {}, [css]),
	form.hasFailed &&
		$("section", { class: "card" }, [
			loadFailure(
				form,
				() => form.userFetch(),
				form.isLoaded ? "status_failed" : "failed",
			),
		]),
	(form.isLoaded || !form.hasFailed) && [
		card(form, "info", "general_info", general),
		card(form, "address", "address_information", address),
	],
];
