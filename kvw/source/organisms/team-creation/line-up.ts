import type { Answer } from "../../lib/model";
import { noteChange } from "../../lib/model/changes";
import type { FantasyPlayer } from "../../models/fantasy-player";
import crossTab from "../../services/cross-tab";
import { announce } from "../../services/page/announce";
import {
	initTracking,
	resetTracking,
	trackTransfers,
} from "../../services/track-transfers";
import {
	type Draft,
	discard,
	type OriginalPlayer,
	placesOf,
	restore,
} from "./draft";
import { BuilderState } from "./state";
import { teamToken } from "./token";

/**
 * Which line-up of an entry is stored: the one that it is to have, the one with which its changes
 * began, one that was sent in between without an answer, or somebody else's.
 */
export type Stored = "wanted" | "original" | "sent" | "foreign";

/**
 * The line-up in the making, and the team token that follows each of its changes. The host keeps the
 * token in the address; one that comes from there builds the line-up of a new entry again.
 */
export abstract class LineUpBuilder extends BuilderState {
	declare fires: {
		teamtokenChanged: null;
		teamtokenChange: null;
	};

	#draft?: Draft | undefined;
	/** The line-up that `teamtoken` stands for, as the builder writes it. */
	#encoded = "";
	/** The `teamtoken` that the builder has written; nothing after one of the host's. */
	#written?: string | undefined;
	/** The transfer tracker has a line-up to compare with. */
	#isTracked = false;
	/** What was said last of the players and the budget. */
	#said = "";
	/** The new entry that is made with other players, as long as those of the builder are to replace them. */
	entered?: Answer | undefined;

	/** Begins with a new line-up, or with that of an entry. */
	protected take(draft: Draft): void {
		const { gameweek, lineUp, originalPlayers, team, tournament } = draft;
		this.#draft = draft;
		this.sent = undefined;
		this.savedTransfers = undefined;
		this.entered = undefined;
		this.tournament = tournament;
		this.team = team;
		this.round = tournament.editableGameweek;
		this.gameweek = gameweek;
		this.fantasyPlayerCollection = lineUp;
		initTracking(lineUp.fantasyPlayers);
		this.#isTracked = Boolean(originalPlayers);
		this.#written = undefined;
		this.#encoded = originalPlayers ? "" : this.#encode();
		if (originalPlayers) this.updateToken({ isGiven: true });
		else this.buildTeamFromToken();
	}

	/** Leaves nothing of the line-up behind, neither here nor among the records. */
	protected leave(): void {
		resetTracking();
		if (this.#draft) discard(this.#draft);
		this.#draft = undefined;
		this.gameweek = undefined;
		this.fantasyPlayerCollection = undefined;
	}

	protected whichIsStored({ fantasyPlayers }: Answer): Stored {
		const stored = placesOf(fantasyPlayers);
		const here = this.fantasyPlayerCollection?.fantasyPlayers;
		if (stored === placesOf(here)) return "wanted";
		if (stored === placesOf(this.#draft?.originalPlayers)) return "original";
		return stored === this.sent ? "sent" : "foreign";
	}

	/** Makes an entry's changes again, which had begun with an older state of it. */
	protected resume(players: readonly OriginalPlayer[]): void {
		if (this.#draft) restore({ ...this.#draft, originalPlayers: players });
		this.updateToken();
	}

	// --- token -------------------------------------------------------------------------------

	#encode(): string {
		const { context, fantasyPlayerCollection: lineUp, team, token } = this;
		const entry = context === "edit" ? team?.id : undefined;
		return lineUp ? teamToken(lineUp, { team: entry, invitation: token }) : "";
	}

	/** A new entry has nothing to compare with before its first players. */
	#track() {
		const { fantasyPlayers = [] } = this.fantasyPlayerCollection ?? {};
		if (!this.#isTracked && fantasyPlayers.length) {
			initTracking(fantasyPlayers);
			this.#isTracked = true;
		}
		trackTransfers(fantasyPlayers);
	}

	/**
	 * Ends every change of the line-up: counts the transfers, and tells the host the new token. One that
	 * is given came with the entry, and is nothing that the user has changed.
	 */
	updateToken({ isGiven = false } = {}) {
		if (!this.fantasyPlayerCollection) return;
		this.#track();
		const token = this.#encode();
		if (token !== this.#encoded) {
			this.#encoded = token;
			this.#written = token;
			this.teamtoken = token;
			this.emit("teamtokenChanged");
			if (!isGiven) this.#tell();
			if (this.context === "edit")
				crossTab("edit-team", { token, team: this.team?.id });
		}
		this.renderWidgets();
	}

	/** The figures that a change has moved stand far from where it was made. */
	#tell() {
		const { currentPlayers, maxPlayers, remainingBudget, t } = this;
		const players = { current: currentPlayers, max: maxPlayers };
		const remaining = this.displayBudget(remainingBudget);
		const text = `${t("required_players", players)}, ${t("remaining_budget", { remaining })}`;
		if (text !== this.#said) announce(text);
		this.#said = text;
	}

	/**
	 * Builds the line-up of a new entry from the host's token: the address was opened, or somebody went
	 * back. That of a stored entry never changes so.
	 */
	buildTeamFromToken() {
		const { context, fantasyPlayerCollection: lineUp, teamtoken } = this;
		const { realTeamMemberships: players } = this;
		if (!lineUp || !players || !teamtoken) return;
		if (context === "edit" || teamtoken === this.#written) return;
		lineUp.buildFromToken(teamtoken, players);
		this.#written = undefined;
		this.#encoded = this.#encode();
		this.#track();
		this.emit("teamtokenChange");
		this.renderWidgets();
	}

	/** Has everything drawn that shows the line-up, which learns nothing of its players by itself. */
	renderWidgets() {
		const { fantasyPlayerCollection: lineUp } = this;
		if (lineUp) noteChange(lineUp);
		this.render();
	}

	// --- changes -----------------------------------------------------------------------------

	setCaptain(id: number | string) {
		const { fantasyPlayerCollection: lineUp } = this;
		if (lineUp) lineUp.captain = this.#pick(id);
		this.updateToken();
	}

	/** Without an id, nobody is vice captain. */
	setViceCaptain(id?: number | string) {
		const { fantasyPlayerCollection: lineUp } = this;
		if (lineUp) lineUp.viceCaptain = this.#pick(id);
		this.updateToken();
	}

	#pick(id?: number | string): FantasyPlayer | undefined {
		return this.fantasyPlayerCollection?.fantasyPlayers.find(
			(player) => player.id === Number(id),
		);
	}

	reset() {
		this.fantasyPlayerCollection?.reset();
		resetTracking();
		this.updateToken();
	}

	/** Gives an entry back the line-up with which it came. */
	revert() {
		if (this.#draft) restore(this.#draft);
		resetTracking();
		this.updateToken();
	}
}
