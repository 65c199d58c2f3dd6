import { endpoint, model, Resource } from "../lib/model";

/** A text of one key in one language, as its editors see it. */
@model()
@endpoint("translations")
export class Translation extends Resource {
	/** The language code. */
	declare locale: string;
	declare key: string;
	declare value: string;
	declare updatedAt: string | undefined;
	declare username: string | undefined;
}

declare global {
	interface GameRecords {
		Translation: Translation;
	}
	interface AnswerValues {
		/** Default texts by full key. */
		widgets: Record<string, string>;
		locales: string[];
		/** The languages that the user may edit. */
		allowed: string[];
	}
}
