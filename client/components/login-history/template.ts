/*
 * Describes the table of a user's sign-ins, whose rows and paging come from the component through
 * `accountTable`.
 */
import { accountTable } from "../../services/account-table/template";
import type { LoginHistory } from "./login-history.component";

export default (history: LoginHistory) => {
	const { dates, t } = history;
	// A null, missing or empty time shows as "-", as for a session without `signOutAt`.
	const time = (at?: string | null) => (at ? dates(at).format("LLLL") : "-");
	return accountTable(history, t("login_history"), [
		{
			name: "ip",
			title: "IP",
			cell: ({ ip }) => ip,
			hint: ({ userAgent }) => userAgent,
		},
		{
			name: "signed-in",
			title: t("sign_in_at"),
			cell: ({ signInAt }) => time(signInAt),
		},
		{
			name: "signed-out",
			title: t("sign_out_at"),
			cell: ({ signOutAt }) => time(signOutAt),
		},
	]);
};
