/*
 * Draws the administrators' list of accounts from the state of the page, which is passed to every
 * helper here. The cells that change something call `page.save`, which marks the account in
 * `page.saving` and draws again, so the controls of that row are disabled until the server has
 * answered. The table and its pages come from the shared user table; this code supplies the
 * columns.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/clipboard/clipboard";
import "../../../kvw/source/atoms/select/select";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import { segment } from "../../../kvw/source/services/network/request";
import "../../components/blacklist/blacklist.component";
import { heading } from "../../services/heading";
import {
	type UserColumn,
	userPages,
	userTable,
} from "../../services/user-table/template";
import type { Account } from "../../services/user-table/user-table";
import css from "./style.css?inline";
import type { UsersPage } from "./users.page";

type Moment = "confirmedAt" | "lockedAt";

const time = ({ dates }: UsersPage, value: string) =>
	dates(value).format("lll");

/** Sets or clears a time of the account. */
const change = (
	page: UsersPage,
	user: Account,
	column: Moment,
	isSet = false,
): VNode => {
	// The label names what a press will do, not the present state: an account with `lockedAt` set
	// gets `unverify_lockedAt`, and the press sends null.
	const label = page.t(`${isSet ? "unverify" : "verify"}_${column}`);
	return $(
		"kv-button",
		{
			class: "small",
			bordered: true,
			warning: true,
			disabled: page.saving.has(user.id),
			"aria-label": `${label}: ${user.username}`,
			"(click)": () => page.save(user, { [column]: isSet ? null : page.now }),
		},
		[label],
	);
};

const resetLink = (page: UsersPage, user: Account): Child => {
	const { resetPasswordSentAt, resetPasswordToken } = user;
	// Without a token there is no link to copy, and the cell stays empty.
	if (!resetPasswordToken) return undefined;
	return $(
		"kv-clipboard",
		{
			title: "click to get link",
			text: `${page.kvwConfig.baseUrl}/reset/${segment(resetPasswordToken)}`,
		},
		[resetPasswordSentAt && time(page, resetPasswordSentAt)],
	);
};

const role = (page: UsersPage, user: Account): VNode =>
	$(
		"kv-select",
		{
			noblank: true,
			value: user.role,
			disabled: page.saving.has(user.id),
			"aria-label": `${page.t("role")}: ${user.username}`,
			"(settled)": async ({ currentTarget, value }) => {
				// Held from before the wait, as a DOM event has no `currentTarget` once its
				// dispatch is over.
				const select = currentTarget;
				// Settling on the role he already has sends no request.
				if (value === user.role) return;
				// After a refusal `saved.role` is still the old role, and the select is set back
				// to it.
				const saved = await page.save(user, { role: value });
				// The record never had a refused one, so no drawing takes it back.
				Object.assign(select ?? {}, { value: saved.role });
			},
		},
		page.roles.map((name) => $("option", { value: name }, [name])),
	);

const columnsOf = (page: UsersPage): UserColumn[] => [
	{ name: "id", width: 0.6, cell: ({ id }) => id, hint: ({ id }) => `${id}` },
	{
		name: "username",
		cell: ({ id, username }) =>
			$("a", { href: page.link("user-transactions", { user: id }) }, [
				$("bdi", {}, [username]),
			]),
	},
	{
		name: "email",
		width: 1.5,
		cell: ({ email }) => email,
		hint: ({ email }) => email,
	},
	{
		name: "confirmedAt",
		width: 1.2,
		// Confirming goes one way here: once there is a time, it takes the place of the button.
		cell: (user) =>
			user.confirmedAt
				? time(page, user.confirmedAt)
				: change(page, user, "confirmedAt"),
	},
	{
		name: "resetPassword",
		width: 1.2,
		cell: (user) => resetLink(page, user),
	},
	{
		name: "lockedAt",
		width: 0.8,
		// Unlike the confirmation this stays a button in both states, so that a lock can be lifted
		// again.
		cell: (user) => change(page, user, "lockedAt", Boolean(user.lockedAt)),
	},
	{ name: "role", cell: (user) => role(page, user) },
	{
		name: "external",
		width: 0.8,
		// The visible text is the same in each row, so the label adds the name for screen readers.
		cell: ({ id, username }) =>
			$(
				"kv-button",
				{
					class: "small",
					primary: true,
					href: page.link("user-profile", { user: id }),
					target: "_blank",
					"aria-label": `Details: ${username}`,
				},
				["Details"],
			),
	},
];

export default (page: UsersPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@header.routes.admin/users"), { isHidden: true }),
	$("div", { class: "actions" }, [
		$(
			"kv-button",
			{
				bordered: true,
				loading: page.isSavingFile,
				"(click)": () => page.saveCsv(),
			},
			[page.t("save_page_csv")],
		),
	]),
	...userTable(page, columnsOf(page)),
	userPages(page),
	$("kv-blacklist"),
];
