import "../atoms/button/button";
import "../atoms/icons/icons";
import type { ComponentElement } from "../lib/component/element";
import { $, type VNode } from "../lib/template";
import { type Obstacle, obstacleKey } from "./site";
import type { Translate } from "./translation";

/** Says that something could not be loaded, with the way to try again. `look/patterns.css` dresses it. */
export const loadFailure = (
	{ t }: { t: Translate },
	again: () => unknown,
	key = "failed",
	button = "@failure.again",
): VNode =>
	$("div", { class: "failure", role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		t(key),
		$("kv-button", { bordered: true, "(click)": again }, [t(button)]),
	]);

/** Says why a module can't be had. Where only a new version of the page knows it, that is the way on. */
export const moduleFailure = (
	element: { t: Translate },
	again: () => unknown,
	obstacle: Obstacle,
): VNode => {
	const text = `@${obstacleKey(obstacle)}`;
	return obstacle === "new_version"
		? loadFailure(element, () => location.reload(), text, "@failure.reload")
		: loadFailure(element, again, text);
};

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
