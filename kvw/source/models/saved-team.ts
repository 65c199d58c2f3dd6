import {
	type Answer,
	belongsTo,
	endpoint,
	keep,
	kept,
	model,
	Resource,
} from "../lib/model";
import type { FantasyPlayerCollection } from "./fantasy-player-collection";

/** A line-up that is kept as a template. */
@model()
@endpoint("saved_teams")
@belongsTo("fantasyPlayerCollection")
export class SavedTeam extends Resource {
	declare fantasyPlayerCollection: FantasyPlayerCollection | undefined;

	declare name: string;
	declare favourite: boolean;
	declare updatedAt: string | undefined;

	/** Whether its players are unfolded where people choose a team; the server never learns of it. */
	get open(): boolean {
		return kept<boolean>(this, "open") ?? false;
	}
	set open(isOpen: boolean) {
		keep(this, "open", isOpen);
	}

	/** In milliseconds; no number for a template that was never saved. */
	get lastUpdate(): number {
		return Date.parse(this.updatedAt ?? "");
	}

	/** Flips the mark; a refusal flips it back, and so does an answer that never comes. */
	async toggleFavourite(): Promise<Answer> {
		const before = this.favourite;
		this.favourite = !before;
		try {
			return await this.save("favourite");
		} catch (error) {
			this.favourite = before;
			throw error;
		}
	}
}

declare global {
	interface GameRecords {
		SavedTeam: SavedTeam;
	}
	interface AnswerValues {
		/** Numbers of players by saved team. */
		playerCounts: Record<string, number>;
	}
}
