import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import type { User } from "./user";

type Figure = number | string;

/** An affiliate's campaign, which brings visitors. */
@model()
@endpoint("campaigns", { root: config.paymentUrl })
@belongsTo("user")
export class Campaign extends Resource<WalletRecords> {
	/** The affiliate. */
	declare user: User | undefined;

	declare name: string;
	declare code: string;
	/** Thresholds with their shares in per cent, the lowest first. */
	declare ladder: [threshold: Figure, share: Figure][];
	declare minimumCommission: Figure;

	/** The affiliate's share of a total, in per cent. */
	commission(total: number): number {
		const step =
			this.ladder.findLast(([threshold]) => Number(threshold) < total) ??
			this.ladder[0];
		return Math.max(Number(this.minimumCommission), Number(step?.[1] ?? 0));
	}

	get landingUrl(): string {
		return `${config.baseUrl}/l/${this.code}`;
	}
}

declare global {
	interface WalletRecords {
		Campaign: Campaign;
	}
}
