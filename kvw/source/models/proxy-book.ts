import { Base, model } from "../lib/model";
import type { ProxyOdds } from "./proxy-odds";

/** A book of a partner's feed. */
@model()
export class ProxyBook extends Base {
	declare uid: string;
	declare game: string;
	declare event: string;
	/** Its prices in order, as they came. */
	declare proxyOdds: Pick<
		ProxyOdds,
		"uid" | "teamName" | "value" | "over" | "draw" | "odds" | "row"
	>[];
}

declare global {
	interface GameRecords {
		ProxyBook: ProxyBook;
	}
}
