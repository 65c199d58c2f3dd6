import { type Answer, intentionOf } from "../../lib/model";
import { isUnanswered } from "../network/request";

/** What has come of sending a payment. */
export type Outcome<A extends object = Answer> =
	/** What is wanted now is made, once. */
	| { is: "done"; answer: A }
	/**
	 * Nothing was made now: an earlier attempt had gone through, and wanted something else. Whoever sends
	 * again pays again.
	 */
	| { is: "other"; answer: A }
	/** One attempt went through. Which one, the answer doesn't say. */
	| { is: "either"; answer: A }
	/** It may have been carried out. Whoever sends again gets to know, and pays once. */
	| { is: "unanswered"; failure: unknown }
	| { is: "refused"; failure: unknown };

/**
 * Tells whether an answer is about what is wanted now. `isFromElsewhere` says that it may be about a
 * payment of another tab, or of an earlier visit.
 */
export type IsWanted<A> = (answer: A, isFromElsewhere: boolean) => boolean;

/** What moves no money has no intention: it can be sent again as it is. */
const isOpen = (failure: unknown) =>
	intentionOf(failure)?.isOpen ?? isUnanswered(failure);

/**
 * Waits for a payment, and finds out what has become of it. It never rejects.
 *
 *     const outcome = await send(order.save(), ({ order }) => order.stake === stake);
 *
 * `isWanted` is asked when an earlier attempt got no answer, for this one may be about that. It is left
 * out where answers don't tell what was bought.
 */
export async function send<A extends object>(
	payment: Promise<A>,
	isWanted?: IsWanted<A>,
): Promise<Outcome<A>> {
	try {
		const answer = await payment;
		const intention = intentionOf(answer);
		if (!intention?.isRepeated) return { is: "done", answer };
		if (!isWanted)
			return { is: intention.isChanged ? "either" : "done", answer };
		const isDone = isWanted(answer, intention.isFromElsewhere);
		return { is: isDone ? "done" : "other", answer };
	} catch (failure) {
		console.warn(failure);
		return { is: isOpen(failure) ? "unanswered" : "refused", failure };
	}
}
