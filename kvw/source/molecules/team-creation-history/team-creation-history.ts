import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { FantasyPlayer } from "../../models/fantasy-player";
import {
	type Candidate,
	FantasyPlayerCollection,
} from "../../models/fantasy-player-collection";
import { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";
import { penaltyOf } from "../../services/teams/transfer-costs";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	state,
	subscribe,
	type TrackedPlayer,
	type TransferState,
} from "../../services/track-transfers";
import "../../atoms/icons/icons";
import "../../atoms/scroll/scroll";
import template from "./template";

/** What can be undone: a purchase, a sale, or that a captaincy or a bench place changed hands. */
export type ChangeKind = "transfer" | "incomplete" | "captaincy" | "sub";

const candidate = ({ player, position, team }: TrackedPlayer): Candidate => ({
	realPlayerId: player?.id ?? 0,
	realTeamId: team?.id,
	position,
});

/**
 * The changes of an entry that have not been saved yet, each of which can be undone. It follows the
 * transfer tracker.
 *
 * Custom properties: `--team-creation-history-min-height` and `--team-creation-history-max-height` of
 * the list.
 *
 * @attr {Number} free how many transfers cost nothing; may be infinite
 * @attr {Number} penalty the points that each of the others costs
 * @attr {Gameweek} gameweek the round that is changed
 * @attr {FantasyPlayerCollection} collection the line-up in the making
 * @fires changed:fantasy-players a change was undone
 */
@Component("kv")
@Template(template)
@Translation("team_creation_history")
@Attribute("free", Number)
@Attribute("penalty", Number)
@Attribute("gameweek", Gameweek)
@Attribute("collection", FantasyPlayerCollection)
export class TeamCreationHistory extends ComponentElement {
	declare t: Translate;
	declare free: number | undefined;
	declare penalty: number | undefined;
	declare gameweek: Gameweek | undefined;
	declare collection: FantasyPlayerCollection | undefined;
	declare fires: { "changed:fantasy-players": null };

	/** The changes that the host has saved meanwhile: the tracker may have moved on. */
	saved?: TransferState | undefined;

	override attached() {
		this.whileAttached(subscribe(() => this.render()));
	}

	get changes(): TransferState {
		return this.saved ?? state();
	}

	get tournament(): Tournament | undefined {
		return this.gameweek?.tournament;
	}

	/** The points that the transfers cost: none where they are limited in all. */
	get total(): number {
		if ((this.tournament?.maxTransfersTotal ?? null) !== null) return 0;
		return penaltyOf(this.changes.transfers.length, this.free, this.penalty);
	}

	/** The player in the line-up, if he is still there. */
	pickOf({ player }: TrackedPlayer): FantasyPlayer | undefined {
		return player && this.collection?.contains({ realPlayerId: player.id });
	}

	/** Takes back one change: a player who was sold, or another change by its place in its list. */
	undo(target: TrackedPlayer, kind: "incomplete"): void;
	undo(target: number, kind: Exclude<ChangeKind, "incomplete">): void;
	undo(target: TrackedPlayer | number, kind: ChangeKind): void {
		if (typeof target === "object") this.#bringBack(target);
		else if (kind === "transfer") {
			// Who was sold for him is then listed as such, and can be brought back, too.
			const [, bought] = this.changes.transfers[target] ?? [];
			if (bought) this.pickOf(bought)?.remove();
		} else if (!this.#handBack(target, kind)) return;
		this.render();
		this.emit("changed:fantasy-players");
	}

	/** Whether there is still room for somebody who was sold. */
	canReturn(sold: TrackedPlayer): boolean {
		return this.collection?.playerCanBeAdded(candidate(sold)) === true;
	}

	#bringBack(sold: TrackedPlayer) {
		const { collection } = this;
		const pick = collection?.add(candidate(sold));
		if (!collection || !pick) return;
		const { c } = sold;
		// He is captain again, unless somebody else has become it.
		if (c === "captain" && !collection.captain) collection.captain = pick;
		if (c === "vice_captain" && !collection.viceCaptain)
			collection.viceCaptain = pick;
	}

	/** Gives a captaincy or a bench place back to who held it, if both are still there. */
	#handBack(index: number, kind: ChangeKind): boolean {
		const [before, now] = (this.changes.internal[index] ?? []).map((player) =>
			this.pickOf(player),
		);
		if (!before || !now) return false;
		if (kind === "sub") before.swap(now);
		else [before.captaincy, now.captaincy] = [now.captaincy, before.captaincy];
		return true;
	}
}

export default factory(TeamCreationHistory);

declare global {
	interface HTMLElementTagNameMap {
		"kv-team-creation-history": TeamCreationHistory;
	}
}
