import type { ComponentElement } from "../../lib/component/element";
import { intentionOf } from "../../lib/model";
import { $, type Child } from "../../lib/template";
import { drawAtRest, restKeys, restPointer } from "../overlays/focus";
import { A_WHILE, failureText, notify } from "../overlays/notify";
import { type IsWanted, type Outcome, send } from "./send";

/** An element with a button that pays. */
export interface Till extends ComponentElement {
	/**
	 * What became of the latest attempt, if it made nothing. An element that declares it draws it beside
	 * the button, with `notice`; for others a toast tells it.
	 */
	notice?: string | undefined;
}

/** What people read when an attempt has made nothing, or nobody knows. */
export interface Words<A> {
	/** It got no answer. The next press finds out, and pays once. */
	unanswered: string;
	/** The same for people who have left, and look it up elsewhere. */
	unknown: string;
	/** What was paid before, in place of what is wanted now. Another press pays again. */
	other?: (answer: A) => string;
	/** Only one attempt went through, and where to see which. */
	either?: string;
	/** Why it was refused, unless the reason alone will do. "" leaves it to the element. */
	refused?: (failure: unknown) => string | Promise<string>;
}

interface Options<A extends object> {
	words: Words<A>;
	isWanted?: IsWanted<A>;
	/** Whether people have gone on to something else, when the element stays in the page all the same. */
	hasLeft?: () => boolean;
	/** How many milliseconds a toast stays that tells of a refusal. */
	timeout?: number;
	/**
	 * What an attempt without an answer has come to, once another screen has found out: its payment for the
	 * same purpose took this one's place. Whoever sends again from then on pays again.
	 */
	settled?: (outcome: Outcome<A>) => void;
}

const PLACE = ".notice[role=alert]";

/** The open attempts of each screen. */
const attempts = new WeakMap<Till, Set<string>>();

/** The screens whose attempts have no answer, by its `uuid`, each with what tells it of one. */
const doubts = new Map<string, Map<Till, (outcome: Outcome) => void>>();

/** What a toast says of the latest attempt: the next one takes it away. */
let message: HTMLElement | undefined;

async function wordsFor<A extends object>(
	outcome: Outcome<A>,
	words: Words<A>,
	hasLeft: boolean,
): Promise<string | undefined> {
	switch (outcome.is) {
		case "done":
			return undefined;
		case "other":
			return words.other?.(outcome.answer);
		case "either":
			return words.either;
		case "unanswered":
			return hasLeft ? words.unknown : words.unanswered;
		case "refused":
			return (words.refused ?? failureText)(outcome.failure);
	}
}

/** Tells people what an attempt to pay has led to, wherever they are by now. */
export async function tell<A extends object>(
	till: Till,
	outcome: Outcome<A>,
	{ hasLeft = () => !till.isConnected, timeout = A_WHILE, words }: Options<A>,
): Promise<void> {
	const text = await wordsFor(outcome, words, hasLeft());
	if (!text) return;
	// So far a press has found out. The next one pays, and people should have read that.
	if (outcome.is === "other" || outcome.is === "either") restPointer(till);
	// Any next press takes away what is told here.
	restKeys();
	if ("notice" in till && !hasLeft()) {
		till.notice = text;
		// Wherever it stands, it comes into sight.
		till.render(() =>
			till.shadowRoot?.querySelector<HTMLElement>(PLACE)?.focus(),
		);
		return;
	}
	message = notify(
		text,
		outcome.is === "refused"
			? { level: "danger", timeout }
			: { level: "warning", timeout: A_WHILE },
	);
}

/** What another screen's attempt says about one that had no answer. */
function seenFrom<A extends object>(
	outcome: Outcome<A>,
	isWanted: IsWanted<A> | undefined,
): Outcome<A> {
	if ("failure" in outcome) return outcome;
	const { answer } = outcome;
	if (!isWanted) return { is: "either", answer };
	return { is: isWanted(answer, false) ? "done" : "other", answer };
}

/**
 * Screens that stand side by side share an open payment. Once it is settled, what the others say of it is
 * no longer true: their next press would pay anew.
 */
function share<A extends object>(
	till: Till,
	outcome: Outcome<A>,
	{ isWanted, settled, words }: Options<A>,
): void {
	const { isOpen, uuid } =
		intentionOf("failure" in outcome ? outcome.failure : outcome.answer) ?? {};
	if (!uuid) return;
	const waiting = doubts.get(uuid) ?? new Map();
	if (isOpen) {
		doubts.set(
			uuid,
			waiting.set(till, async (other: Outcome<A>) => {
				const seen = seenFrom(other, isWanted);
				settled?.(seen);
				if (!till.notice) return;
				// Why another order was refused is no news of this one.
				till.notice =
					seen.is === "refused"
						? undefined
						: await wordsFor(seen, words, false);
				till.render();
			}),
		);
		return;
	}
	doubts.delete(uuid);
	for (const [other, tellOf] of waiting) if (other !== till) tellOf(outcome);
}

/**
 * Takes away what the latest attempt has told. `pay` does so itself; whoever asks people something
 * first calls this at the press.
 */
export function retract(till: Till): void {
	message?.remove();
	if ("notice" in till) till.notice = undefined;
}

/**
 * Sends a payment and tells people what has become of it, unless it is done. All that costs somebody
 * money is sent with it:
 *
 *     const outcome = await pay(this, () => slip.save(), { words: { … } });
 *     if (outcome.is === "done") …
 */
export async function pay<A extends object>(
	till: Till,
	save: () => Promise<A>,
	options: Options<A>,
): Promise<Outcome<A>> {
	retract(till);
	// This attempt finds out itself.
	for (const waiting of doubts.values()) waiting.delete(till);
	const own = attempts.get(till) ?? new Set();
	attempts.set(till, own);
	const sending = send(save(), options.isWanted, own);
	// The record counts as on its way by now.
	till.render();
	const outcome = await sending;
	// From now on a press pays anew. Nobody means that who still sees the button of this attempt.
	drawAtRest(till);
	share(till, outcome, options);
	await tell(till, outcome, options);
	return outcome;
}

/** What became of the latest attempt, for the place beside the button. */
export const notice = ({ notice: text }: Till): Child =>
	text && $("p", { class: "notice", role: "alert", tabindex: -1 }, [text]);
