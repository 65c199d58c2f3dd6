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
 * Tells whether an answer is about what is wanted now, or nothing if it doesn't say. `isFromElsewhere`
 * says that it may be about a payment that another screen has sent: in another tab, on an earlier visit, or
 * one that was closed.
 */
export type IsWanted<A> = (
	answer: A,
	isFromElsewhere: boolean,
) => boolean | undefined;

/** What moves no money has no intention: it can be sent again as it is. */
const isOpen = (failure: unknown) =>
	intentionOf(failure)?.isOpen ?? isUnanswered(failure);

/**
 * Waits for a payment, and finds out what has become of it. It never rejects.
 *
 *     const outcome = await send(order.save(), ({ order }) => order.stake === stake);
 *
 * `isWanted` is asked when another attempt got no answer, or came from another tab meanwhile, for this
 * one may be about that. It is left out where answers don't tell what was bought. `own` holds the open
 * attempts of the same screen, by their `uuid`.
 */
export async function send<A extends object>(
	payment: Promise<A>,
	isWanted?: IsWanted<A>,
	own = new Set<string>(),
): Promise<Outcome<A>> {
	try {
		const answer = await payment;
		const intention = intentionOf(answer);
		const { isJoined = false, isRepeated, uuid = "" } = intention ?? {};
		if (!intention || !(isRepeated || isJoined)) return { is: "done", answer };
		const isFromElsewhere = !!isRepeated && (isJoined || !own.has(uuid));
		const isDone = isWanted?.(answer, isFromElsewhere);
		if (isDone === undefined)
			return { is: intention.isChanged ? "either" : "done", answer };
		return { is: isDone ? "done" : "other", answer };
	} catch (failure) {
		console.warn(failure);
		const intention = intentionOf(failure);
		// What this attempt repeats may have been begun elsewhere.
		if (intention && !intention.isRepeated) own.add(intention.uuid);
		return { is: isOpen(failure) ? "unanswered" : "refused", failure };
	}
}
