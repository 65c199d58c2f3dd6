/*
 * Draws the page: a heading, then the table of users with the output of `userPages` both above and
 * below it. `columnsOf` closes over the page, so that a username can link to that user's balance
 * and the button of a row can hand its user to `page.addCredit`.
 */
import "../../../kvw/source/atoms/button/button";
import { $ } from "../../../kvw/source/lib/template";
import { heading } from "../../services/heading";
import {
	type UserColumn,
	userPages,
	userTable,
} from "../../services/user-table/template";
import type { ManualNewDeposit } from "./manual-new-deposit.page";
import css from "./style.css?inline";

const columnsOf = (page: ManualNewDeposit): UserColumn[] => [
	{ name: "id", width: 0.6, cell: ({ id }) => id, hint: ({ id }) => `${id}` },
	{
		name: "username",
		// `bdi` isolates the username, so that one written from right to left does not reorder the
		// text around it.
		cell: ({ id, username }) =>
			$("a", { href: page.link("user-balance", { user: id }) }, [
				$("bdi", {}, [username]),
			]),
	},
	...(["firstName", "lastName", "email"] as const).map(
		(name) =>
			({
				name,
				width: name === "email" ? 1.5 : 1,
				cell: (user) => user[name],
				// Unlike the cell, the hint falls back to an empty string where the user has no
				// such value.
				hint: (user) => user[name] ?? "",
			}) satisfies UserColumn,
	),
	{
		name: "actions",
		isPlain: true,
		cell: (user) =>
			$(
				"kv-button",
				{
					class: "small",
					primary: true,
					"aria-label": `Add credit: ${user.username}`,
					"(click)": () => page.addCredit(user),
				},
				["Add credit"],
			),
	},
];

export default (page: ManualNewDeposit) => [
	$("style", {}, [css]),
	heading(page, "New manual credit"),
	userPages(page),
	...userTable(page, columnsOf(page)),
	userPages(page),
];
