import { $, type VNode } from "../../lib/template";

/** A button of the row above a dashboard's content. */
export const action = (
	name: string,
	icon: string,
	text: string,
	press: () => void,
): VNode =>
	$(
		"button",
		{ class: ["plain", "action", name], type: "button", "(click)": press },
		[$("kv-icon", { name: icon }), text],
	);
