import { isTooLate } from "../network/request";
import { A_WHILE, notify, notifyFailure } from "../overlays/notify";
import { translate } from "../texts/translation";
import type { Fault } from "./checks";

export const tellFault = async (fault: Fault): Promise<HTMLElement> =>
	notify(await translate(`book.${fault}`), {
		level: "danger",
		timeout: A_WHILE,
	});

/** Says why the server has deleted nothing: it refuses what somebody has bet on. */
export const tellUndeleted = (error: unknown): Promise<HTMLElement> =>
	isTooLate(error)
		? tellFault("customer_already_placed")
		: notifyFailure(error);
