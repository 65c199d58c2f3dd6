import "../atoms/button/button";
import "../atoms/icons/icons";
import type { ComponentElement } from "../lib/component/element";
import { $, type VNode } from "../lib/template";
import type { Translate } from "./translation";

/** Says that something could not be loaded, with the way to try again. `look/patterns.css` dresses it. */
export const loadFailure = (
	{ t }: { t: Translate },
	again: () => unknown,
	key = "failed",
): VNode =>
	$("div", { class: "failure", role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		t(key),
		$("kv-button", { bordered: true, "(click)": again }, [t("@failure.again")]),
	]);

/** Loads into an element, whose `hasFailed` tells how the latest load stands. */
export async function loadInto(
	element: ComponentElement & { hasFailed: boolean },
	data: object | readonly object[],
): Promise<void> {
	element.hasFailed = false;
	const outcome = element.update(data).then((answer) => ({ answer }));
	const latest = await element.latest("load into", outcome);
	if (!latest) return;
	element.hasFailed = !latest.answer;
	element.render();
}
