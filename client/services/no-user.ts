import "../../kvw/source/atoms/button/button";
import { $, type VNode } from "../../kvw/source/lib/template";
import type { Translate } from "../../kvw/source/services/texts/translation";

/** Whether an address can mean somebody: the services take anything else for the administrator himself. */
export const isUserId = (id: unknown): boolean => Number(id) > 0;

/** Stands where an address names nobody, and leads to the list of all. `look/patterns.css` dresses it. */
export const noUser = ({ t }: { t: Translate }): VNode =>
	$("div", { class: "empty" }, [
		t("@users.not_found"),
		$("kv-button", { bordered: true, href: "/admin/users" }, [
			t("@header.routes.admin/users"),
		]),
	]);
