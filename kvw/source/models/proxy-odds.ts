import { endpoint, model, Resource } from "../lib/model";

/** A price of a partner's feed. */
@model()
@endpoint("proxy_odds")
export class ProxyOdds extends Resource {
	declare uid: string;
	/** As the partner writes it. */
	declare teamName: string;
	declare value: number | null | undefined;
	declare over: boolean | null | undefined;
	declare draw: boolean | null | undefined;
	/** The decimal price. */
	declare odds: number;
	declare row: number;
}

declare global {
	interface GameRecords {
		ProxyOdds: ProxyOdds;
	}
}
