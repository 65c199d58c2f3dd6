/*
 * Draws the verification page from the state that the page element holds. Without an identity, or
 * with an unknown one, there is a hint and a way back to the requests; until the documents are
 * there, a loader or a failure. After that the decision being made stands beside what the server
 * has stored, followed by the documents and the personal data. Events call the page's methods or
 * set its reason, and the page renders again.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/dropdown/dropdown";
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/loader/loader";
import "../../../kvw/source/atoms/table/table";
import "../../../kvw/source/atoms/toggle-collection/toggle-collection";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import { upperFirst } from "../../../kvw/source/lib/util";
import {
	type AccountVerification,
	isRefusal,
} from "../../../kvw/source/models/tillora/account-verification";
import { config } from "../../../kvw/source/services/config";
import { loadFailure } from "../../../kvw/source/services/loading/load-failure";
import { pageAddress } from "../../../kvw/source/services/network/protocol";
import { heading } from "../../services/heading";
import type { AccountVerificationPage } from "./account-verification.page";
import css from "./style.css?inline";

type Status = AccountVerification["status"];

/**
 * The look becomes a class of the panel, the icon is a name for the icon element.
 */
interface Sign {
	look: string;
	icon: string;
}

const refused = { look: "incorrect", icon: "ui--cross" };
const waiting = { look: "not-verified", icon: "ui--hand" };

/**
 * A status without an entry is allowed, and the panel is then left out.
 */
const signs: Partial<Record<Status, Sign>> = {
	incorrect: refused,
	suspended: refused,
	pending: waiting,
	corrected: waiting,
	in_process: { look: "in-process", icon: "ui--reload" },
	verified: { look: "verified", icon: "ui--tick" },
};

/**
 * The default steps in when the status is undefined, as it is before the identity has loaded one.
 */
const statusText = ({ t }: AccountVerificationPage, status = "unknown") =>
	t(`@verification_statuses.${status}`);

/**
 * The label shows the current status even if it is not on offer: "in_process" can be shown here
 * but not chosen.
 */
const choice = (page: AccountVerificationPage): VNode =>
	$("div", { class: "line" }, [
		$("span", {}, [`${page.t("status")}:`]),
		$(
			"kv-dropdown",
			{
				id: "status",
				type: "link",
				hint: page.t("status"),
				title: page.t("status"),
				label: statusText(page, page.status),
			},
			page.availableStatuses.map((status) =>
				$(
					"button",
					{
						type: "button",
						"aria-current": status === page.status && "true",
						"(click)": () => page.setStatus(status),
					},
					[statusText(page, status)],
				),
			),
		),
	]);

/**
 * Shows the stored reason until something is typed. From then on the page keeps the typed text
 * until it starts afresh.
 */
const reason = (page: AccountVerificationPage): VNode =>
	$("label", { key: "reason", class: "line" }, [
		$("span", {}, [`${page.t("reason")}:`]),
		$("kv-form-control", {
			name: "reason",
			"[value]": page.reason,
			"(valueChanged)": ({ value }) => {
				page.reason = value;
			},
		}),
	]);

/**
 * The ticks and the status are the administrator's choices, not yet stored. The field for the
 * reason comes and goes with the chosen status, so picking a refusal brings it up before anything
 * is saved.
 */
const decision = (page: AccountVerificationPage): VNode => {
	const siteName = upperFirst(config.whiteLabel ?? "");
	return $("div", {}, [
		heading(page, page.t("title")),
		$("p", { class: "soft" }, [page.t("headline")]),
		$(
			"kv-toggle-collection",
			{},
			page.checklist.map((check) =>
				$(
					"kv-toggle",
					{
						key: check,
						name: check,
						checked: page.checks[check],
						"(toggle)": () => page.toggleCheck(check),
					},
					[page.t(`checks.${check}`, { siteName })],
				),
			),
		),
		choice(page),
		isRefusal(page.status) && reason(page),
	]);
};

/** What the server knows: a decision shows here once it is stored. */
function present(page: AccountVerificationPage): VNode {
	// Reads the identity itself and not the page's status, which would already include an unsaved
	// choice.
	const { dates, t, verification } = page;
	const { status, verifiedAt, verifier } = verification ?? {};
	const sign = status && signs[status];
	// A verified identity has a title and a text among the page's own texts; the other statuses
	// share one title and take their names from the common list.
	const isDone = status === "verified";
	return $("div", {}, [
		sign &&
			$("div", { class: ["panel", sign.look], role: "status" }, [
				$("kv-icon", { name: sign.icon }),
				$("span", {}, [t(isDone ? "statuses.title" : "statuses_title")]),
				$("b", {}, [
					isDone ? t("statuses.verified") : statusText(page, status),
				]),
			]),
		verifier &&
			$("p", { "data-private": "" }, [
				`${t("verified_by")}: `,
				$("bdi", {}, [verifier.name]),
				` (#${verifier.uid})`,
			]),
		verifier &&
			verifiedAt &&
			$("p", {}, [`${t("verified_at")}: ${dates(verifiedAt).format("llll")}`]),
	]);
}

const documents = ({ documents = [], t }: AccountVerificationPage): VNode =>
	// Each address opens the document to whoever has it.
	$("kv-table", { key: "documents", "data-private": "" }, [
		$("header", {}, [$("kv-col", {}, [t("documents.title")])]),
		documents.map(({ id, name, url }) => {
			// An address that is not one of the web, such as one that starts with "javascript:",
			// gives nothing. The button then has no link and is disabled.
			const href = pageAddress(url);
			return $("kv-row", { key: id, class: "document" }, [
				$("kv-col", { class: "name" }, [$("bdi", {}, [name])]),
				$(
					"kv-button",
					{ primary: true, disabled: !href, href, target: "_blank" },
					[
						t("documents.view"),
						$("span", { class: "visually-hidden" }, [`: ${name}`]),
					],
				),
			]);
		}),
		!documents.length &&
			$("kv-row", {}, [$("kv-col", {}, [t("documents.no_rows")])]),
	]);

/**
 * The account can be missing although the documents are there, and then the whole table is left
 * out.
 */
function details({ dates, t, user }: AccountVerificationPage): Child {
	if (!user) return undefined;
	const date = (value: string | null | undefined, format: string) =>
		value ? dates(value).format(format) : "";
	// Drops empty parts first, so no separator is left dangling. The city "Bern" without a post
	// code, in the state "BE", gives "Bern, BE"; without the state it gives "Bern".
	const together = (values: unknown[], separator = " ") =>
		values.filter(Boolean).join(separator);
	// Each key is also the name of its label among the texts and the key of its row, so a renamed
	// key needs a renamed text. The rows appear in this order.
	const rows: Record<string, unknown> = {
		id: user.id,
		email: user.email,
		fullname: together([user.firstName, user.lastName]),
		created_at: date(user.createdAt, "llll"),
		username: user.username,
		date_of_birth: date(user.dateOfBirth, "LL"),
		phoneNumber: user.phoneNumber,
		address: user.address,
		location: together(
			[together([user.postCode, user.city]), user.state],
			", ",
		),
	};
	return $("kv-table", { key: "details", "data-private": "" }, [
		$("header", {}, [$("kv-col", {}, [t("details.title")])]),
		Object.entries(rows).map(([name, value]) =>
			$("kv-row", { key: name, class: "detail" }, [
				$("kv-col", { class: "soft" }, [t(`details.${name}`)]),
				$("kv-col", {}, [$("bdi", {}, [String(value ?? "")])]),
			]),
		),
	]);
}

/**
 * The button is blocked while a save runs or the decision is incomplete, and the page's save
 * checks the same again. The personal data is left out when the host shows it.
 */
const review = (page: AccountVerificationPage): Child[] => [
	$("section", { key: "decision", class: "card" }, [
		$("div", { class: "columns" }, [decision(page), present(page)]),
		$("footer", {}, [
			$(
				"kv-button",
				{
					success: true,
					loading: page.isSaving,
					disabled: !page.isValid || page.isSaving,
					"(click)": () => page.save(),
				},
				[page.t("documents.save")],
			),
		]),
	]),
	documents(page),
	!page.userProfile && details(page),
];

/**
 * The reason is itself the name of the text to show.
 */
const nothing = (
	{ t }: AccountVerificationPage,
	reason: "choose" | "unknown",
): VNode =>
	$("div", { class: "empty" }, [
		$("kv-icon", { name: "ui--account-card-details" }),
		$("p", {}, [t(reason)]),
		$("kv-button", { primary: true, href: "/requests" }, [t("to_requests")]),
	]);

/**
 * The order matters: an unknown identity has no documents, so without the earlier return it would
 * show the loader for good. A failed load appears above the review if documents from an earlier
 * answer are still there, and otherwise takes the loader's place.
 */
function content(page: AccountVerificationPage): Child[] {
	const { documents, isUnknown, review: loading, verification } = page;
	if (!verification) return [nothing(page, "choose")];
	if (isUnknown) return [nothing(page, "unknown")];
	return [
		loading.state === "failed" && loadFailure(page, () => page.load()),
		...(documents
			? review(page)
			: [loading.state !== "failed" && $("kv-loader")]),
	];
}

/**
 * The visible title is part of the decision, which waits for the documents. Until they arrive, a
 * hidden heading names the page.
 */
export default (page: AccountVerificationPage) => [
	$("style", {}, [css]),
	!page.documents && heading(page, page.t("title"), { isHidden: true }),
	...content(page),
];
