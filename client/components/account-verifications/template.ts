/*
 * Draws the list as a table: the sortable head, a row for each identity, a row of filter fields
 * and the pagination below. All of it is read from the component, and nothing is kept here. Events
 * go back to the component's methods or its page, which search and render again. Head, rows and
 * filter fields share the column names, so a column must be known to each of them.
 */
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/form-control/form-control";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/pagination/pagination";
import "../../../kvw/source/atoms/table/table";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import type { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import { columnHead } from "../../../kvw/source/services/histories/sorting";
import { loadFailure } from "../../../kvw/source/services/loading/load-failure";
import type {
	AccountVerifications,
	Column,
	Filtered,
} from "./account-verifications.component";
import css from "./style.css?inline";

/**
 * The action column has nothing to sort by, so it gets a plain cell, while the others call the
 * component's sort.
 */
const head = (list: AccountVerifications): VNode => {
	const { dir, sort } = list.filter;
	const sorted = { order: sort, descending: dir === "desc" };
	return $(
		"header",
		{ role: "row" },
		list.fields.map(([column, label]) =>
			column === "action"
				? $("kv-col", { key: column, class: column, role: "columnheader" }, [
						label,
					])
				: columnHead(sorted, column, label, () => list.sort(column)),
		),
	);
};

/**
 * The status decides the label and whether a question comes first. "corrected" gives Start and
 * passes true, so the status is changed after a confirmation; "in_process" gives Continue and
 * "suspended" gives Show, and both just open the review. While one start is under way, the buttons
 * of all rows are disabled.
 */
function action(
	list: AccountVerifications,
	verification: AccountVerification,
): VNode {
	const { name, status } = verification;
	const isWaiting = status === "pending" || status === "corrected";
	const look = status === "in_process" ? "Continue" : "Show";
	const label = isWaiting ? "Start" : look;
	return $(
		"kv-button",
		{
			class: "small",
			primary: isWaiting,
			bordered: !isWaiting,
			disabled: list.isStarting,
			"aria-label": `${label}: ${name}`,
			"(click)": () => list.startVerification(verification, isWaiting),
		},
		[label],
	);
}

const cells: Record<
	Column,
	(list: AccountVerifications, one: AccountVerification) => Child
> = {
	// The ID shown is the user's, not that of the verification, which serves as the row's key.
	id: (_, { uid }) => uid,
	// The bdi element keeps a name written from right to left from reordering the text around it.
	name: (_, { name }) => $("bdi", {}, [name]),
	status: ({ t }, { status }) => t(`@verification_statuses.${status}`),
	// Without a verifier the cell stays empty.
	verifier: (_, { verifier }) =>
		verifier &&
		$("span", {}, [$("bdi", {}, [verifier.name]), ` (#${verifier.uid})`]),
	updated_at: ({ dates }, { updatedAt }) =>
		updatedAt && dates(updatedAt).format("llll"),
	action,
};

const row = (list: AccountVerifications, one: AccountVerification): VNode =>
	$(
		"kv-row",
		{ key: one.id, role: "row", "data-private": "" },
		list.fields.map(([column, header]) =>
			$("kv-col", { key: column, class: column, role: "cell", header }, [
				cells[column](list, one),
			]),
		),
	);

/**
 * The order here is that of the filter cells, so it has to follow the component's fields for each
 * input to stand under its title.
 */
const placeholders: Record<Filtered, string> = {
	id: "ID",
	name: "Name",
	status: "Statuses",
	verifier: "Verifier",
	updated_at: "Updated At",
};

/**
 * Each keystroke is only noted through narrow. The search waits for the change event, and
 * searchAnew drops it if the query is the same as the last one sent.
 */
const filter = (list: AccountVerifications): VNode =>
	$("kv-row", { key: "filter", class: "filter", role: "row" }, [
		...Object.entries(placeholders).map(([name, placeholder]) => {
			const column = name as Filtered;
			return $("kv-col", { key: column, role: "cell" }, [
				$("kv-form-control", {
					name,
					placeholder,
					"aria-label": placeholder,
					type: column === "updated_at" ? "date" : "text",
					list: column === "status" ? "statuses" : undefined,
					"[value]": list.filter[column] ?? "",
					"(valueChanged)": ({ value }) => list.narrow(column, value),
					// When the field is left, or with Enter.
					"(change)": () => list.searchAnew(),
				}),
			]);
		}),
		$(
			"datalist",
			{ id: "statuses" },
			list.statuses.map((status) => $("option", { value: status })),
		),
	]);

/**
 * Before the first answer users is undefined, so neither rows nor "No requests" appear; that text
 * needs an empty array. A later search that fails leaves the earlier rows in place, next to the
 * failure notice.
 */
export default (list: AccountVerifications) => {
	const { page = 0, perPage, state, total, users } = list;
	return [
		$("style", {}, [css]),
		state === "failed" && loadFailure(list, () => list.search()),
		$(
			"kv-table",
			{
				class: { late: state === "late" },
				role: "table",
				"aria-busy": String(state === "loading" || state === "late"),
			},
			[
				head(list),
				users?.map((one) => row(list, one)),
				users?.length === 0 &&
					$("kv-row", { key: "nothing", role: "row" }, [
						$("kv-col", { role: "cell" }, ["No requests"]),
					]),
				filter(list),
			],
		),
		$("kv-pagination", {
			current: page,
			size: perPage,
			total,
			"(currentChanged)": ({ current }) => {
				// Setting the page is enough, since the component searches when the attribute
				// changes.
				list.page = current;
			},
		}),
		$("p", { class: "soft" }, [`total records: ${total}`]),
	];
};
