/*
 * Draws the back office's view of one user: a side menu, and a section that changes with
 * `page.tab`. A press in the menu writes an entry's key to the page, and `content` chooses the
 * part by that key. So the keys in `menu` and the cases in `content` have to agree. The section
 * needs both the account and the wallet's user, and shows a notice, a failure or a loader as long
 * as one is lacking.
 */
import "../../../kvw/source/atoms/accordion/accordion";
import "../../../kvw/source/atoms/button/button";
import "../../../kvw/source/atoms/icons/icons";
import "../../../kvw/source/atoms/loader/loader";
import "../../../kvw/source/atoms/table/table";
import "../../../kvw/source/atoms/tabs/tabs";
import { $, type Child, type VNode } from "../../../kvw/source/lib/template";
import type { User } from "../../../kvw/source/models/tillora/user";
import "../../../kvw/source/molecules/balance-detailed/balance-detailed";
import "../../../kvw/source/molecules/user-cop/user-cop";
import "../../../kvw/source/organisms/my-games/my-games";
import { taskFailure } from "../../../kvw/source/services/loading/task";
import "../../components/login-history/login-history.component";
import "../../components/user-account-limits/user-account-limits.component";
import "../../components/user-profile/user-profile.component";
import { heading } from "../../services/heading";
import { movements } from "../../services/movements";
import { noUser } from "../../services/no-user";
import "../account-verification/account-verification.page";
import css from "./style.css?inline";
import type { AccountDetails, UserPage } from "./user.page";

/** The back office is in English alone, but for what other screens say, too. */
const menu = {
	"Personal Info": {
		profile: "Edit Information",
		details: "Details",
		role: "Role",
	},
	Security: {
		"account-limits": "Account Limits",
		"login-history": "Login History",
	},
	Other: {
		verification: "Account Verification",
		balance: "Balance",
		games: "Games",
		cop: "COP",
	},
};

const sideMenu = (page: UserPage): VNode =>
	$(
		"nav",
		{ class: "card" },
		Object.entries(menu).map(([group, entries]) =>
			$("kv-accordion", { key: group, open: true }, [
				$("div", { slot: "header", class: "row" }, [
					$("span", { class: "name" }, [group]),
					$("kv-icon", { name: "ui--expand" }),
				]),
				Object.entries(entries).map(([tab, label]) =>
					$(
						"button",
						{
							key: tab,
							type: "button",
							class: "plain entry",
							"(click)": () => {
								// The key is stored, not the label, so labels can be reworded
								// without touching `content`.
								page.tab = tab;
							},
						},
						[label],
					),
				),
			]),
		),
	);

/**
 * Drops empty values before joining, so no separator is left dangling: a missing postcode and
 * "Vienna" give "Vienna", without a space in front.
 */
const together = (values: unknown[], separator = " ") =>
	values.filter(Boolean).join(separator);

function details(page: UserPage, user: AccountDetails, payer: User): Child {
	const { dates, kvwConfig, t } = page;
	const time = (value?: string | null) =>
		value ? dates(value).format("llll") : "-";
	// Joined in two steps for the two separators: "1010", "Vienna" and "Austria" become "1010
	// Vienna, Austria". Without postcode and city this is empty, and the location is the country
	// alone.
	const place = together([user.postCode, user.city]);
	// The labels are the object's keys and later the rows' keys, too. Two texts that came out the
	// same would therefore leave one row, with the later value.
	const rows = {
		[t("details.fullname")]: together([user.firstName, user.lastName]),
		[t("details.username")]: user.username,
		Campaign: user.campaignId || "-",
		Balance: `${payer.mainAccount?.balance} ${kvwConfig.currency}`,
		[t("details.date_of_birth")]:
			user.dateOfBirth && dates(user.dateOfBirth).format("LL"),
		[t("details.address")]: user.address,
		[t("details.location")]: together([place, user.countryName], ", "),
		[t("details.created_at")]: time(user.createdAt),
		"Last Seen At": time(user.lastSeen),
		"Current Login At": time(user.currentSignInAt),
		"Current IP": user.currentSignInIp || "-",
		"Last Login At": time(user.lastSignInAt),
		"Last Login IP": user.lastSignInIp || "-",
	};
	return [
		$("h2", { class: "title" }, ["Details"]),
		$(
			"kv-table",
			{ class: "pairs", role: "table", "data-private": "" },
			Object.entries(rows).map(([label, value]) =>
				$("kv-row", { key: label, role: "row" }, [
					$("kv-col", { class: "soft", role: "rowheader" }, [label]),
					$("kv-col", { role: "cell" }, [$("bdi", {}, [value])]),
				]),
			),
		),
	];
}

/**
 * Offers every role but the one the user has. One flag disables all the buttons while a role is
 * being granted. As they all read "Grant", the label for screen readers adds the role.
 */
const roles = (page: UserPage, user: AccountDetails): Child => [
	$("p", {}, ["Current user role is:"]),
	$("p", { class: "title" }, [user.role]),
	$("p", {}, ["Available roles:"]),
	$(
		"kv-table",
		{ class: "pairs", role: "table" },
		page.roles
			.filter((role) => role !== user.role)
			.map((role) =>
				$("kv-row", { key: role, role: "row" }, [
					$("kv-col", { role: "cell" }, [role]),
					$("kv-col", { class: "action", role: "cell" }, [
						$(
							"kv-button",
							{
								class: "small",
								primary: true,
								disabled: page.isGranting,
								"aria-label": `Grant: ${role}`,
								"(click)": () => page.grant(role),
							},
							["Grant"],
						),
					]),
				]),
			),
	),
];

/**
 * The movements have a choice of their own in `page.movements`, because `page.tab` already holds
 * the entry of the side menu.
 */
const balance = (page: UserPage, { id }: AccountDetails): Child => [
	$("h2", { class: "title" }, ["User balance"]),
	$("div", { class: "card money", "data-private": "" }, [
		$("kv-balance-detailed", { "user-id": id, "cashier-view": true }),
	]),
	movements(page, { id, shown: page.movements, show: (it) => page.show(it) }),
];

/**
 * Called only once both users are there. Most parts take the account's id, but the verification
 * takes that of the wallet's user: the two must not be swapped.
 */
function content(page: UserPage, user: AccountDetails, payer: User): Child {
	const { id } = user;
	switch (page.tab) {
		case "profile":
			return $("kv-user-profile", { id });
		case "details":
			return details(page, user, payer);
		case "role":
			return roles(page, user);
		case "login-history":
			return $("kv-login-history", { id, "data-private": "" });
		case "account-limits":
			return $("kv-user-account-limits", { id, "data-private": "" });
		case "verification":
			return $("zxt-account-verification-page", { verification: payer.id });
		case "balance":
			return balance(page, user);
		case "games":
			return $("kv-my-games", {
				id,
				financial: page.kvwConfig.currency,
				"data-private": "",
			});
		case "cop":
			return $("kv-user-cop", { id, "data-private": "" });
		default:
			// A tab that isn't in the menu leaves the section empty, with the menu still there to
			// choose from.
			return undefined;
	}
}

export default (page: UserPage) => {
	const { payer, user } = page;
	// Looks at both tasks, since either can keep the content from showing. An unknown user is
	// checked before it below, so he gets his own notice instead of a general failure. With
	// neither, the loader stands for an answer still awaited.
	const failure = taskFailure([page.account, page.wallet]);
	return [
		$("style", {}, [css]),
		heading(page, "User", { person: user?.username }),
		$("div", { class: "columns" }, [
			sideMenu(page),
			// A new one for each user: nothing of the one before is left in it.
			$("section", { key: page.id, class: "content", "data-start": "" }, [
				user && payer
					? content(page, user, payer)
					: page.isUnknown
						? noUser(page)
						: (failure ?? $("kv-loader")),
			]),
		]),
	];
};
