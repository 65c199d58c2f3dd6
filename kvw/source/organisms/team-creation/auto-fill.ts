import type { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import autocomplete, { type AutoComplete } from "../../services/autocomplete";
import { notify, notifyFailure } from "../../services/overlays/notify";
import { seat } from "../../services/teams/seating";
import type { TeamCreation } from "./team-creation";

const WARNING = { level: "warning", timeout: 5000 };

/** Mostly the team is there before anybody could read that it is on its way. */
const PATIENCE = 300;

/** Gives the captaincies that are left to players on the field. */
export function completeCaptains(lineUp: FantasyPlayerCollection): void {
	const free = lineUp.fieldPlayers.filter(
		({ captaincy }) => captaincy === "non_captain",
	);
	// Those that a tournament lacks can't be given.
	if (!lineUp.captain) lineUp.captain = free.pop();
	if (!lineUp.viceCaptain) lineUp.viceCaptain = free.pop();
}

/** The builder's auto-fill. Its worker keeps the players of a round for the next press. */
export class AutoFill {
	#engine?: AutoComplete | undefined;
	#isBusy = false;
	/** People have waited for so long that they are shown a sign of work. */
	isSlow = false;

	constructor(readonly builder: TeamCreation) {}

	/** Ends the worker, and with it a proposal that is awaited. */
	end(): void {
		this.#engine?.destroy();
		this.#engine = undefined;
		this.#isBusy = false;
		this.isSlow = false;
	}

	/** Whether only captains are missing in a team that was picked by hand. */
	get #lacksCaptains(): boolean {
		const { captaincyFilled, fantasyPlayerCollection: lineUp } = this.builder;
		return (
			!captaincyFilled &&
			Boolean(lineUp?.hasEnoughTotal) &&
			!lineUp?.fantasyPlayers.some(({ $isVolatile }) => $isVolatile)
		);
	}

	/** Fills the places that were not picked by hand. */
	async run(): Promise<void> {
		const { builder } = this;
		const { fantasyPlayerCollection: lineUp, gameweek } = builder;
		if (!gameweek || !lineUp) return;
		if (this.#lacksCaptains) {
			completeCaptains(lineUp);
			builder.updateToken();
			return;
		}
		if (this.#engine?.gameweek !== gameweek) {
			this.end();
			this.#engine = autocomplete(gameweek);
		}
		if (this.#isBusy) return;
		this.#isBusy = true;
		const engine = this.#engine;
		const wait = setTimeout(() => {
			this.isSlow = this.#engine === engine && this.#isBusy;
			builder.render();
		}, PATIENCE);
		// The user may have emptied the line-up or gone to another tournament meanwhile, or the line-up
		// may be on its way to the server.
		const isWanted = () => this.#engine === engine && !builder.inert;
		try {
			const detail = await engine.players;
			if (!isWanted()) return;
			// Without the pick list's answer nobody could be placed, nor the address's team be kept.
			if (!builder.realTeamMemberships)
				builder.updateRealTeamMemberships({ detail });
			builder.retryPlayerList();
			const ids = await engine.autocomplete();
			if (isWanted()) builder.receiveAutocomplete(ids);
		} catch (error) {
			console.error(error);
			if (isWanted()) this.#tell(error as Error);
		} finally {
			clearTimeout(wait);
			if (this.#engine === engine) this.#isBusy = this.isSlow = false;
			builder.render();
		}
	}

	#tell(error: Error) {
		const isFull = error.message?.endsWith("cannot_budget_lower");
		if (isFull) notify(this.builder.t("nobody_fits"), WARNING);
		else notifyFailure(error);
	}

	/** Puts proposed real players in the place of those of an earlier proposal. */
	take(ids: readonly number[]): void {
		const { fantasyPlayerCollection: lineUp, realTeamMemberships = [] } =
			this.builder;
		if (!lineUp) return;
		for (const pick of [...lineUp.fantasyPlayers].reverse())
			if (pick.$isVolatile) pick.remove();
		const members = new Map(
			realTeamMemberships.map((member) => [member.realPlayerId, member]),
		);
		seat(
			lineUp,
			ids.flatMap((id) => members.get(id) ?? []),
		);
		completeCaptains(lineUp);
	}
}
