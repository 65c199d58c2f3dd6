/*
 * Hands the shared account table five columns, each turning one activity into a cell; the team and
 * tournament cells share one link helper.
 */
import { $, type Child } from "../../../kvw/source/lib/template";
import type { PlayerActivity as Activity } from "../../../kvw/source/models/tillora/player-activity";
import { format } from "../../../kvw/source/services/texts/number";
import { accountTable } from "../../services/account-table/template";
import type { PlayerActivity } from "./player-activity.component";

/** Both links of a row open in one window. */
function link(list: PlayerActivity, row: Activity, uid?: number): Child {
	const href = list.teamUrl(row);
	// Without a team page the id stands as plain text, or "-" when the row has no bet or pool to
	// take it from.
	if (!href) return uid ?? "-";
	return $("a", { href, target: `team_${row.bet?.uid}` }, [uid]);
}

export default (list: PlayerActivity) => {
	const { dates, t } = list;
	return accountTable(list, t("activity"), [
		{
			name: "time",
			title: t("time"),
			cell: ({ createdAt }) => dates(createdAt).format("LT L"),
		},
		{
			name: "team",
			title: t("team"),
			cell: (row) => link(list, row, row.bet?.uid),
		},
		{
			name: "tournament",
			title: t("tournament"),
			cell: (row) => link(list, row, row.pool?.uid),
		},
		{ name: "status", title: t("status"), cell: ({ status }) => t(status) },
		{
			name: "balance",
			title: t("balance"),
			// Number() comes first, so the formatter gets a number even if the balance arrives as
			// text.
			cell: ({ balance }) => format(Number(balance)),
		},
	]);
};
