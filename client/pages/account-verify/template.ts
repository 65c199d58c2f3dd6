/*
 * Draws the verification page from the page's own fields and keeps no state itself. Events call
 * the page's methods, which change those fields and render again. The form for personal data
 * stands above a section that stays inert until the form reports them complete; inside it, the
 * loading state and the verification decide between loader, failure and the two columns. Whether
 * files can still be added, deleted and handed in follows from the page's canUpload throughout.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/loader/loader";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import {
	type AccountVerification,
	isRefusal,
} from "../../../kvw/source/models/tillora/account-verification";
import type { Document } from "../../../kvw/source/models/tillora/document";
import { loadFailure } from "../../../kvw/source/services/loading/load-failure";
import { pageAddress } from "../../../kvw/source/services/network/protocol";
import "../../components/user-profile/user-profile.component";
import { verificationKey } from "../../services/account.service";
import { heading } from "../../services/heading";
import type { AccountVerifyPage } from "./account-verify.page";
import css from "./style.css?inline";

type Status = AccountVerification["status"];

const icon = (name: string) => $("kv-icon", { name: `ui--${name}` });

/**
 * Being a full Record, this fails to compile when a status is added without an icon.
 */
const statusIcons: Record<Status, string> = {
	unknown: "stop_hand",
	pending: "refresh",
	in_process: "refresh",
	corrected: "refresh",
	incorrect: "cross",
	suspended: "cross",
	verified: "down_circled",
};

/**
 * Here "incorrect" and "suspended" look alike, though only the former lets the user upload again.
 */
const zoneIcons: Record<Status, string> = {
	unknown: "news",
	pending: "tick",
	in_process: "tick",
	corrected: "tick",
	incorrect: "info",
	suspended: "info",
	verified: "tick",
};

/**
 * The panel has the role "status", so a screen reader announces a decision that arrives while the
 * page is open.
 */
const explanation = ({ rules, t, verificationStatus }: AccountVerifyPage) =>
	$("div", { class: "explanation" }, [
		$("div", { class: ["panel", verificationStatus], role: "status" }, [
			icon(statusIcons[verificationStatus]),
			$("span", {}, [t("status")]),
			$("b", {}, [
				t(`@verification_statuses.${verificationKey(verificationStatus)}`),
			]),
		]),
		$("h2", { class: "title" }, [t("acc_verification")]),
		$("p", {}, [t("to_verify")]),
		$(
			"ol",
			{},
			rules.map((rule) => $("li", {}, [t(rule)])),
		),
		$("p", { class: "soft", "[innerHTML]": t.html("upload-text") }),
	]);

/**
 * The button stands in for the hidden input, which the page finds by its id; the two must keep the
 * same id. A change calls uploadDocuments without files, which makes it read them from the input.
 */
const picker = (page: AccountVerifyPage): Child[] => [
	$("input", {
		id: "document_file",
		type: "file",
		multiple: true,
		hidden: true,
		"(change)": () => page.uploadDocuments(),
	}),
	$(
		"kv-button",
		{
			success: true,
			loading: page.uploads > 0,
			"(click)": () => page.fileInput?.click(),
		},
		[page.t("upload_docs")],
	),
];

const support = ({ t }: AccountVerifyPage) =>
	$("p", { class: "soft" }, [
		`${t("hyperlink_text")} `,
		$("a", { href: `mailto:${t("@footer.support-email")}` }, [t("hyperlink")]),
	]);

/**
 * The frame, the icon and the texts follow the status, the controls follow canUpload. With
 * "pending", for instance, there is a tick, no frame, and the support address in place of the
 * picker. Dropping there sends nothing, as uploadDocuments checks canUpload itself.
 */
function dropZone(page: AccountVerifyPage): VNode {
	const { canUpload, isTarget, t, verification, verificationStatus } = page;
	// Narrower than canUpload, which also holds for "incorrect"; that status shows the reason
	// instead of the addition.
	const isOpen = verificationStatus === "unknown";
	return $(
		"div",
		{
			id: "drop_zone",
			class: {
				framed: isOpen || isRefusal(verificationStatus),
				active: canUpload && isTarget,
			},
			"(dragenter)": () => page.target(true),
			"(dragleave)": ({ currentTarget, relatedTarget }: DragEvent) => {
				// It may have gone to what stands in the zone.
				const zone = currentTarget as Node;
				// When the pointer leaves the window relatedTarget is null, which no node
				// contains, so the mark goes then too.
				if (!zone.contains(relatedTarget as Node | null)) page.target(false);
			},
			"(drop)": ({ dataTransfer }: DragEvent) => {
				// No dragleave follows a drop, so the mark would stay without this.
				page.target(false);
				// The browser empties the dataTransfer after the event. That is why drop reads its
				// items before it first awaits anything.
				if (dataTransfer) page.drop(dataTransfer);
			},
		},
		[
			icon(zoneIcons[verificationStatus]),
			$("p", {}, [t(`documents.${verificationStatus}`)]),
			isOpen && $("p", { class: "soft" }, [t("documents.unknown-addition")]),
			isRefusal(verificationStatus) &&
				$("b", { class: "reason" }, [verification?.reason]),
			...(canUpload ? picker(page) : [support(page)]),
		],
	);
}

/**
 * The key ties a row to its document when others are deleted. An address that isn't one of the
 * web, such as a "javascript:" one, leaves the link without href. The bdi keeps a name written
 * from right to left from reordering the text around it. Where nothing can be changed any more, a
 * tick replaces the delete button.
 */
const row = (page: AccountVerifyPage, document: Document): VNode =>
	$("li", { key: document.id, class: "row" }, [
		icon("account-card-details"),
		$("div", { class: "file" }, [
			$("bdi", { title: document.name }, [document.name]),
			$("span", { class: "soft" }, [
				page.dates(document.updatedAt).format("ll"),
			]),
		]),
		$(
			"a",
			{
				class: "square",
				href: pageAddress(document.url),
				target: "_blank",
				rel: "noopener",
				"aria-label": page.t("documents.open", { name: document.name }),
			},
			[icon("visibility")],
		),
		page.canUpload
			? $(
					"button",
					{
						type: "button",
						class: "plain square",
						"aria-label": page.t("documents.delete", { name: document.name }),
						"(click)": () => page.confirmDestroy(document),
					},
					[icon("cross")],
				)
			: $("span", { class: "square" }, [icon("tick")]),
	]);

/**
 * Only the list itself is marked private, so a recording still holds the heading but no names or
 * addresses.
 */
const list = (page: AccountVerifyPage): VNode =>
	$("div", { class: "documents" }, [
		$("h3", { class: "section-title" }, [page.t("uploaded_documents")]),
		page.documents.length
			? $(
					"ul",
					// Each address opens the document to whoever has it.
					{ class: "card", "data-private": "" },
					page.documents.map((document) => row(page, document)),
				)
			: $("p", { class: "soft" }, [page.t("u_did_not_upload")]),
	]);

/**
 * Disabled while there are no documents, an upload is on its way or a change is being made. The
 * page checks the same getter again when called.
 */
const submit = (page: AccountVerifyPage): VNode =>
	$("div", { class: "submit" }, [
		$(
			"kv-button",
			{
				success: true,
				loading: page.isBusy,
				disabled: page.disabledButton,
				"(click)": () => page.sendVerification(),
			},
			[page.t("apply_my_docs")],
		),
		$("span", { class: "soft" }, [page.t("u_cant_edit")]),
	]);

/**
 * A failed first load shows the failure alone. If a later reload fails, the failure stands above
 * the columns, since the earlier verification is kept.
 */
const content = (page: AccountVerifyPage): Child[] => [
	page.loading.state === "failed" && loadFailure(page, () => page.refresh()),
	!page.verification && page.loading.state !== "failed" && $("kv-loader"),
	page.verification &&
		$("div", { class: "columns" }, [
			explanation(page),
			$("div", { class: "upload" }, [
				dropZone(page),
				list(page),
				page.canUpload && submit(page),
			]),
		]),
];

/**
 * The form stays outside the inert section, or nobody could complete it. The keys tell the notice
 * and the section apart when the notice goes.
 */
export default (page: AccountVerifyPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@header.routes.user-verification"), { isHidden: true }),
	$("kv-user-profile", {
		"(user:iscomplete)": ({ isComplete }) => page.setComplete(isComplete),
	}),
	!page.isComplete &&
		$("h2", { key: "notice", class: "notice" }, [
			"Please fill out the necessary fields above to upload your documents and verify your account.",
		]),
	$(
		"section",
		{ key: "verification", class: "card", inert: !page.isComplete },
		content(page),
	),
];
