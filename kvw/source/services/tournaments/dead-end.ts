import "../../atoms/button/button";
import "../../atoms/icons/icons";
import type { ComponentElement } from "../../lib/component/element";
import { $, type VNode } from "../../lib/template";
import { failureKey } from "../network/failure";
import { isMissing } from "../network/request";
import type { Translate } from "../texts/translation";

const UNKNOWN = ["tournament.not_found", "fantasy_team.not_found"];

/** Whether an address names no game or entry, or none of the kind that its page is for. */
export const isUnknownGame = (failure: unknown): boolean =>
	isMissing(failure) || UNKNOWN.includes(failureKey(failure));

/** Says why there is nothing to enter here, with a way on: to other games, if no better one is given. */
export const deadEnd = (
	element: ComponentElement & { t: Translate },
	text: string,
	[name, address]: readonly [name: string, address: string] = [
		"@navigation.tournaments",
		element.link("tournaments"),
	],
): VNode =>
	$("div", { class: "failure", role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		$("p", {}, [element.t(text)]),
		$("kv-button", { primary: true, href: address }, [element.t(name)]),
	]);
