import { belongsTo, endpoint, model, Resource } from "../lib/model";
import type { Network } from "./network";

export type Feature = "predictionGames" | "pickemGames";

/** A brand of the platform. */
@model()
@endpoint("white_labels")
@belongsTo("network")
export class WhiteLabel extends Resource {
	declare network: Network | undefined;

	/** As it stands in addresses. */
	declare name: string;
	declare label: string | null | undefined;
	/** The languages offered; the first is the default. */
	declare locales: string[] | undefined;
	declare defaults:
		| {
				private_tournaments?: string;
				autosave_only?: boolean;
				features?: { [F in Feature]?: { enabled?: boolean } };
		  }
		| undefined;

	isFeatureEnabled(feature: Feature): boolean {
		return this.defaults?.features?.[feature]?.enabled === true;
	}

	get savedTeamsOnly(): boolean {
		return this.defaults?.private_tournaments === "saved_teams_only";
	}

	get displayName(): string {
		return this.label ? `${this.label} (${this.name})` : this.name;
	}
}

declare global {
	interface GameRecords {
		WhiteLabel: WhiteLabel;
	}
	interface AnswerValues {
		/** Figures of the landing page. */
		tournamentsCount: number;
		prizePool: number;
	}
}
