/*
 * Draws the question, then the user's data with the two answers once they are there, or the reason
 * why they couldn't be loaded. The data form a definition list in which one term may have several
 * lines.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import { $ } from "../../../kvw/source/lib/template";
import type { ConfirmProfile, Details } from "./confirm-profile.component";
import css from "./style.css?inline";

/**
 * Leaves out empty, null and undefined parts, so no separator is left dangling: country "NO", no
 * postcode and city "Oslo" give "NO-Oslo".
 */
const join = (separator: string, ...parts: (string | null | undefined)[]) =>
	parts.filter(Boolean).join(separator);

function details({ dates, t }: ConfirmProfile, user: Details) {
	const { address, country, city, dateOfBirth, postCode } = user;
	const { phoneCountryCode, phoneNumber } = user;
	// The keys double as text keys, and each value is a list of lines. The phone line hangs on the
	// number: code 47 with 123 gives "+47 123", while a code without a number gives an empty line.
	const rows = {
		name: [join(" ", user.firstName, user.lastName)],
		date_of_birth: [dateOfBirth && dates(dateOfBirth).format("ll")],
		address: [address, join("-", country, join(" ", postCode, city))],
		phone_number: [phoneNumber && `+${phoneCountryCode ?? ""} ${phoneNumber}`],
	};
	// An empty line becomes a dash instead of vanishing: with no street address but the city Oslo,
	// the term has the lines "–" and "Oslo".
	return Object.entries(rows).map(([name, lines]) => [
		$("dt", {}, [t(name)]),
		...lines.map((line) => $("dd", {}, [line || "–"])),
	]);
}

/**
 * Neither button is disabled while an answer is under way; one shows a loader, and edit() and
 * done() ignore further clicks themselves.
 */
function answers(card: ConfirmProfile) {
	const { loadingEdit, loadingUpdate, t } = card;
	return $("div", { class: "actions" }, [
		$("kv-button", { bordered: true, "(click)": () => card.edit() }, [
			loadingEdit ? $("kv-loader") : t("edit_information"),
		]),
		$("kv-button", { primary: true, "(click)": () => card.done() }, [
			loadingUpdate ? $("kv-loader") : t("this_is_correct"),
		]),
	]);
}

export default (card: ConfirmProfile) => {
	const { failure, t, user } = card;
	return [
		$("style", {}, [css]),
		$("h2", { class: "title" }, [t("confirm_profile")]),
		$("p", {}, [t("information_still_correct")]),
		user && [
			$("div", { class: "data" }, [
				$("kv-icon", { name: "ui--personal_solid_circle" }),
				$("dl", {}, details(card, user)),
			]),
			answers(card),
		],
		failure &&
			$("div", { class: "failure", role: "alert" }, [
				$("kv-icon", { name: "ui--warning" }),
				failure,
				$("kv-button", { bordered: true, "data-modal-action": "close" }, [
					t("@prompt.ok"),
				]),
			]),
	];
};
