import "../../atoms/button/button";
import "../../atoms/icons/icons";
import { $, type VNode } from "../../lib/template";
import { type Obstacle, obstacleKey } from "../page/site";
import type { Translate } from "../texts/translation";

/**
 * Says that something could not be loaded, with the way to try again: of something small in a line.
 * `look/patterns.css` dresses it. Tasks say it by themselves (`services/loading/task.ts`).
 */
export const loadFailure = (
	{ t }: { t: Translate },
	again: () => unknown,
	key = "failed",
	{ button = "@failure.again", isSmall = false } = {},
): VNode =>
	$("div", { class: { failure: true, small: isSmall }, role: "alert" }, [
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
		? loadFailure(element, () => location.reload(), text, {
				button: "@failure.reload",
			})
		: loadFailure(element, again, text);
};
