// What the panel places, and what a signed-in user's bar places besides.
import "../../../kvw/source/atoms/bubble/bubble";
import "../../../kvw/source/atoms/loader/loader";
import "../../../kvw/source/atoms/tabs/tabs";
import "../../../kvw/source/molecules/balance/balance";
import "../../../kvw/source/molecules/balance-detailed/balance-detailed";
import "../../../kvw/source/molecules/notifications/notifications";
import { md5 } from "@noble/hashes/legacy.js";
import { bytesToHex, utf8ToBytes } from "@noble/hashes/utils.js";
import { moduleFor } from "../../../kvw/source/atoms/module-loader/module-loader";
import { $, type Child } from "../../../kvw/source/lib/template";
import emitter from "../../../kvw/source/services/emitter";
import type { LoginPayload } from "../../../kvw/source/services/network/login-token";
import screen from "../../../kvw/source/services/page/screen";
import { verificationKey } from "../../services/account.service";
import { logout } from "../../services/auth.service";
import { isForTour } from "../../services/follow-tour";
import css from "./account.css?inline";
import type { Header } from "./header.component";

declare module "../../../kvw/source/services/config" {
	interface Configuration {
		/** The service that has people's pictures by the digest of their e-mail. */
		avatarUrl?: string;
	}
}

/**
 * Decides both whether the recorder's module is loaded and whether its element is placed, so the
 * two can't disagree. A missing role counts as none of the listed ones.
 */
const canRecord = (role = "") => ["tester", "admin"].includes(role);

/** Nobody else needs the recorder: its place is empty until it is there. */
export const loadRecorder = async ({ current }: Header): Promise<unknown> =>
	canRecord(current?.role) &&
	import("../../../kvw/source/molecules/record/record");

const avatarOf = (email = ""): string => {
	const digest = bytesToHex(md5(utf8ToBytes(email.toLowerCase())));
	return `/avatar/${digest}?d=mm&s=38`;
};

/**
 * Shared by the avatar and the notification tab. `Boolean` turns both the initial "" and a count
 * of 0 into `false`; without it the 0 itself would be handed on as a child.
 */
const unread = ({ notificationsCount }: Header) =>
	Boolean(notificationsCount) &&
	$("kv-bubble", { key: "unread", danger: true }, [notificationsCount]);

/** The user's money. */
export const balance = ({ user }: Header) =>
	$("kv-balance", { key: "balance", account: user?.mainAccount });

/** The user's picture, which opens the panel. */
export const avatar = (header: Header) => {
	const { accountOpen, current, kvwConfig, t } = header;
	return (
		current &&
		$(
			"button",
			{
				key: "avatar",
				class: "plain avatar",
				type: "button",
				"aria-expanded": String(accountOpen),
				"(click)": () => header.toggleAccount(),
			},
			[
				// Stands in until the picture is there.
				$("kv-icon", { name: "ui--user_photo" }),
				$("img", {
					src: (kvwConfig.avatarUrl ?? "") + avatarOf(current.email),
					alt: t("account_info"),
					width: 38,
					height: 38,
					"(error)": ({ target }) => {
						// A picture that fails to load turns transparent but keeps its 38 by 38
						// box, so the icon stays in view and the button keeps its layout.
						(target as HTMLElement).style.opacity = "0";
					},
				}),
				unread(header),
			],
		)
	);
};

/** The panel beside the page. */
export const panel = (header: Header) => {
	// `current` comes from the login and `user` from the wallet, which may arrive later or not at
	// all. Whatever reads `user` below is therefore guarded on its own.
	const { accountOpen, activeTab, current, kvwConfig, t, user } = header;
	const close = () => header.closePanels();
	// Returns a handler, so nothing is closed or navigated while the panel is being drawn.
	const go = (path: string) => () => {
		close();
		kvwConfig.navigate(path);
	};
	// Without a handler the entry is a plain `div`, so nothing that can't be pressed is announced
	// as a button. It takes finished text; `entry` looks the text up by its key first.
	const line = (text: string, icon: string, click?: () => void) =>
		$(click ? "button" : "div", { class: "plain entry", "(click)": click }, [
			$("kv-icon", { name: icon }),
			text,
		]);
	const entry = (key: string, icon: string, click?: () => void) =>
		line(t(key), icon, click);

	// A function, so that these entries are built only while their tab is the active one.
	const account = (): Child[] => [
		entry("cashier", "ui--cashier", go("/cashier")),
		// What the wallet knows; all else is there without it.
		user &&
			$("kv-balance-detailed", {
				account: user.mainAccount,
				"grid-view": true,
			}),
		user &&
			!kvwConfig.isDepositCashoutDisabled() &&
			$("kv-button", { accent: true, "(click)": () => header.deposit() }, [
				t("deposit"),
			]),
		entry("settings", "ui--settings_new", go("/profile")),
		$("div", { class: "language" }, [
			t("language"),
			$("kv-lang", {
				locale: kvwConfig.lang,
				locales: JSON.stringify(header.locales),
			}),
		]),
		!screen.isDevice &&
			Boolean(kvwConfig.walkthrough) &&
			isForTour(current) &&
			entry("start_walkthrough", "ui--team_managing", async () => {
				// Closing comes before the wait, so the panel reacts to the click at once, however
				// long the module takes to load.
				close();
				// It may not have been needed so far, and has to hear this.
				await moduleFor(() => import("../../services/tour"));
				// Emitted only after the wait: an event sent earlier would be gone before the tour
				// could listen.
				emitter.emit("walkthrough:start");
				kvwConfig.navigate("/tournaments");
			}),
		current?.role === "tester" && entry("buddies", "ui--buddies"),
		screen.isDevice &&
			header.hasConsole &&
			line("Orrin Admin", "ui--user", () => header.orrinAdmin()),
	];

	// The name is at once the value of `activeTab` and the key of the tab's text.
	const tab = (name: Header["activeTab"], ...badge: Child[]) =>
		$(
			"kv-tab",
			{
				active: activeTab === name,
				"(click)": () => {
					// A plain field, so the change shows only through the `render` that follows.
					// Closing the panel doesn't reset it: the panel opens again at the tab last
					// chosen.
					header.activeTab = name;
					header.render();
				},
			},
			[t(name), ...badge],
		);

	// The wallet's status is used twice, as a class for the styling and, through
	// `verificationKey`, to find the text.
	const verification = () =>
		user &&
		$(
			"a",
			{
				class: ["verification", user.status],
				href: "/account/verify",
				"(click)": close,
			},
			[t(`@verification_statuses.${verificationKey(user.status)}`)],
		);

	// Name, id and role are taken from the login, so the head of the panel and "Log out" are there
	// even without a wallet record.
	const content = ({ id, role, username }: LoginPayload): Child[] => [
		$("div", { class: "who" }, [
			$("div", {}, [
				$("p", {}, [$("b", {}, [username]), ` (id: ${id})`]),
				verification(),
			]),
			$(
				"kv-button",
				{
					transparent: true,
					"(click)": () => {
						// Closed first, so that the page has moved back to its place before
						// signing out begins.
						close();
						logout();
					},
				},
				[t("log_out")],
			),
		]),
		$("kv-tabs", { key: "tabs", "bottom-bordered": true }, [
			tab("account_info"),
			tab("notification", unread(header)),
		]),
		activeTab === "account_info" && account(),
		activeTab === "notification" &&
			$("kv-notifications", { key: "notifications" }),
		canRecord(role) && $("kv-record", { key: "record" }),
	];

	// The panel is drawn even while closed, because `toggleAccount` looks for the `aside` and
	// measures its width in order to move the page. `inert` keeps the closed panel out of reach of
	// keyboard and pointer.
	return (
		current && [
			$("style", { key: "account" }, [css]),
			$("aside", { key: "panel", inert: !accountOpen, tabindex: -1 }, [
				$("div", { class: "content" }, [
					// On a slow first visit the entries have no names yet.
					t("log_out") ? content(current) : $("kv-loader"),
				]),
			]),
		]
	);
};
