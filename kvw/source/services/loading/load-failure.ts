import "../../atoms/button/button";
import "../../atoms/icons/icons";
import { forgetFailures } from "../../lib/model";
import { $, type Hook, type VNode } from "../../lib/template";
import emitter from "../emitter";
import { askSoon } from "../live/soon";
import { type Obstacle, obstacleKey } from "../page/site";
import type { Translate } from "../texts/translation";

type Again = () => unknown;

/** What can be tried again, by its button, or by the element that does without it. */
const failures = new Map<HTMLElement, Again>();

/** Notes the button once it is there, with what it does by now. */
class Failure implements Hook<HTMLElement> {
	constructor(readonly again: Again) {}

	hook(button: HTMLElement): void {
		failures.set(button, this.again);
	}
}

/** A break seldom leaves a single hole: whoever fills one wants the whole page back. */
function tryAll(first?: Again): void {
	forgetFailures();
	first?.();
	for (const [button, again] of [...failures]) {
		if (!button.isConnected) failures.delete(button);
		else if (again !== first) again();
	}
}

/** What makes a button try something again, with all else that has failed. */
export const retry = (again: Again) => ({
	"*failure": new Failure(again),
	"(click)": () => tryAll(again),
});

/** For what a screen leaves out without a word: it is tried again with all else that has failed. */
export function retryUnseen(element: HTMLElement, again: Again): void {
	failures.set(element, () => {
		failures.delete(element);
		again();
	});
}

const tryAgain = () => tryAll();
emitter.on("socket:return", () => askSoon(tryAgain));

interface Look {
	button?: string;
	isSmall?: boolean;
	/** Whether its button tries it alone, and no other one tries it. */
	isAlone?: boolean;
}

/**
 * Says that something could not be loaded, with the way to try again: of something small in a line. One
 * press tries all that has failed on the page. `look/patterns.css` dresses it. Tasks say it by themselves
 * (`services/loading/task.ts`).
 */
export const loadFailure = (
	{ t }: { t: Translate },
	again: Again,
	key = "failed",
	{ button = "@failure.again", isAlone = false, isSmall = false }: Look = {},
): VNode =>
	$("div", { class: { failure: true, small: isSmall }, role: "alert" }, [
		$("kv-icon", { name: "ui--warning" }),
		t(key),
		$(
			"kv-button",
			{
				bordered: true,
				key: "again",
				...(isAlone ? { "(click)": () => again() } : retry(again)),
			},
			[t(button)],
		),
	]);

/** Says why a module can't be had. Where asking again doesn't help, the way on is to load the page afresh. */
export const moduleFailure = (
	element: { t: Translate },
	again: Again,
	obstacle: Obstacle,
): VNode => {
	const text = `@${obstacleKey(obstacle)}`;
	return obstacle === "new_version" || obstacle === "overdue"
		? loadFailure(element, () => location.reload(), text, {
				button: "@failure.reload",
				isAlone: true,
			})
		: loadFailure(element, again, text, { isAlone: true });
};
