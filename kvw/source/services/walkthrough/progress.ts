import { localStore } from "../page/storage";

/** One of the buttons below a step's message. */
export interface TourButton {
	/** "next", "prev", "end", "close", "target", which presses the element, or an address. */
	href: string;
	/** The label's key, where the kind of button has none of its own. */
	title?: string;
	/** A lighter look. */
	transparent?: boolean;
}

export interface TourStep {
	/** By which the tour finds it, wherever it stands in the list. From 0 on, without gaps. */
	stepNumber: number;
	/** A regular expression: the step belongs to the addresses that hold it. */
	patternURL: string;
	/** Selector of what is spoken of, or "center" for a step about nothing in particular. */
	element: string;
	titleStep: string;
	message: string;
	icon?: string;
	/** Without a list there are a way back and "next". */
	buttons?: readonly TourButton[];
	/** The element is only to be looked at. */
	isCovered?: boolean;
	/** … but a press on it goes on with the tour, and does what it does otherwise. */
	isClickable?: boolean;
}

export type TourStatus = "start" | "in-progress" | "stop" | "finished";

/** How far the visitor is. Who has none has never seen the tour. */
export interface Progress {
	status?: TourStatus;
	/** The step to show next. */
	stepIndex?: number;
}

const KEY = "walkthrough";

/** The stored record, which all tabs share. One that can't be read counts as none. */
export function getFromStore(): Progress | undefined {
	try {
		const record: unknown = JSON.parse(localStore.getItem(KEY) ?? "null");
		return record && typeof record === "object" ? record : undefined;
	} catch {
		return undefined;
	}
}

const store = (fields: Progress): void =>
	localStore.setItem(KEY, JSON.stringify({ ...getFromStore(), ...fields }));

export const setStoreStatus = (status: TourStatus): void => store({ status });
export const setStoreStep = (stepIndex: number): void => store({ stepIndex });

/** Whether the present address holds a pattern. */
export const checkURL = (pattern: string): boolean =>
	new RegExp(pattern).test(location.href);
