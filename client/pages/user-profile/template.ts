/*
 * Lays out the signed-in user's account: the profile first, then a column with limits, push
 * settings, sign-ins and activity. Limits appear only where money is played for, and push settings
 * only where they are supported.
 */
import "../../../kvw/source/molecules/notification-settings/notification-settings";
import { $ } from "../../../kvw/source/lib/template";
import "../../components/login-history/login-history.component";
import "../../components/player-activity/player-activity.component";
import "../../components/user-account-limits/user-account-limits.component";
import "../../components/user-profile/user-profile.component";
import { heading } from "../../services/heading";
import css from "./style.css?inline";
import type { UserProfilePage } from "./user-profile.page";

/**
 * The login history gets the current user's id, or undefined while there is no current user.
 */
export default (page: UserProfilePage) => [
	$("style", {}, [css]),
	heading(page, page.t("routes.my-profile"), { isHidden: true }),
	$("kv-user-profile"),
	$("div", { class: "column" }, [
		page.financial && $("kv-user-account-limits", { "data-private": "" }),
		page.isPushSupported && $("kv-notification-settings"),
		$("kv-login-history", { id: page.current?.id, "data-private": "" }),
		$("kv-player-activity", { "data-private": "" }),
	]),
];
