import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyPlayer } from "../../models/fantasy-player";
import type {
	Candidate,
	FantasyPlayerCollection,
} from "../../models/fantasy-player-collection";
import type { Gameweek } from "../../models/gameweek";
import { RealPlayer } from "../../models/real-player";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import { config } from "../../services/config";
import type { DraggingEvent } from "../../services/drag-and-drop";
import "../../services/drag-and-drop";
import { hasFocus } from "../../services/overlays/focus";
import { openLayer } from "../../services/overlays/layer";
import { announce } from "../../services/page/announce";
import playerProfileModal from "../../services/player-profile-modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../player/player";
import template from "./template";

const KEEPER_PLACE = "sub_goalkeeper";

/** Long enough to see where somebody has gone. */
const GLANCE = 300;

interface Subject {
	fantasyPlayer: FantasyPlayer;
	tournament?: Tournament | undefined;
	gameweek?: Gameweek | undefined;
	trades?: boolean;
}

/** How the sheet was closed; after a trade the player is gone, and his position is free. */
export interface Closing {
	action: "close" | "trade";
	position?: string | null | undefined;
}

/**
 * All that can be done with a picked player without dragging him, above the page: he is exchanged, made
 * captain or taken out, and in a second view he changes places with somebody, from the field to the bench
 * or back. The `playerActions` service opens it.
 *
 * @attr {FantasyPlayer} player
 * @fires opening:player-actions
 * @fires closing:player-actions {action, position} "trade" with the position that is free now, otherwise
 * "close"
 */
@Component("kv")
@Template(template)
@Translation("player_actions")
@Attribute("player", FantasyPlayer)
export class PlayerActions extends ComponentElement {
	declare t: Translate;
	declare player: FantasyPlayer | undefined;
	declare fires: {
		"opening:player-actions": null;
		"closing:player-actions": Closing;
	};

	tournament?: Tournament | undefined;
	gameweek?: Gameweek | undefined;
	fantasyPlayerCollection?: FantasyPlayerCollection | undefined;
	/** Whether he may be exchanged. */
	trades = false;
	showBench = false;
	isOpen = false;

	#uncover?: (() => void) | undefined;

	open({ fantasyPlayer, gameweek, tournament, trades = false }: Subject) {
		this.player = fantasyPlayer;
		this.fantasyPlayerCollection = fantasyPlayer.fantasyPlayerCollection;
		Object.assign(this, { gameweek, tournament, trades });
		this.emit("opening:player-actions");
		this.isOpen = true;
		this.#uncover = openLayer(this, () => this.close(), {
			focus: () => this.shadowRoot?.querySelector("[role=dialog]"),
		});
		this.#page?.style.setProperty("filter", "blur(2px)");
		this.render();
	}

	get #page(): HTMLElement | null {
		return document.querySelector(config.parentTag);
	}

	close(data: Closing = { action: "close" }) {
		this.isOpen = false;
		this.#page?.style.removeProperty("filter");
		this.emit("closing:player-actions", data);
		this.#uncover?.();
	}

	#closeSoon() {
		const timer = setTimeout(() => this.close(), GLANCE);
		this.whileAttached(() => clearTimeout(timer));
	}

	// --- actions -----------------------------------------------------------------------------

	/** Changes between the two views, or opens the one that is wanted: a second press doesn't lead back. */
	bench(isWanted = !this.showBench) {
		if (isWanted === this.showBench) return;
		this.showBench = isWanted;
		const next = this.showBench ? ".back" : ".action.bench";
		this.render(() =>
			this.shadowRoot
				?.querySelector<HTMLElement>(next)
				?.focus({ preventScroll: true }),
		);
	}

	trade() {
		const { position } = this.player ?? {};
		this.player?.remove();
		this.close({ action: "trade", position });
	}

	removePlayer() {
		this.player?.remove();
		this.close();
	}

	setCaptain() {
		const { fantasyPlayerCollection: lineUp, player } = this;
		if (lineUp) lineUp.captain = player;
		this.close();
	}

	setViceCaptain() {
		const { fantasyPlayerCollection: lineUp, player } = this;
		if (lineUp) lineUp.viceCaptain = player;
		this.close();
	}

	info({ realPlayer, season }: { realPlayer: RealPlayer; season?: Season }) {
		const { id: player, name: playerName } = realPlayer;
		const round = this.gameweek?.seasonRound(realPlayer.membershipIn(season));
		playerProfileModal({ player, playerName, season, round });
		this.close();
	}

	// --- places ------------------------------------------------------------------------------

	get isOnField(): boolean {
		return this.player?.benchPosition === "field";
	}

	/** Goalkeepers change places with each other alone. */
	get #isKeeper(): boolean {
		return this.player?.position === "goalkeeper";
	}

	/** The places on the bench that he may have, but for his own. */
	get benchSlots(): readonly string[] {
		const { fantasyPlayerCollection: lineUp, player } = this;
		return (lineUp?.benchSlots ?? []).filter(
			(slot) =>
				(slot === KEEPER_PLACE) === this.#isKeeper &&
				slot !== player?.benchPosition,
		);
	}

	/** Those on the field with whom a substitute may change places. */
	get fieldPlayers(): readonly FantasyPlayer[] {
		if (this.isOnField) return [];
		return (this.fantasyPlayerCollection?.fieldPlayers ?? [])
			.filter(({ position }) => (position === "goalkeeper") === this.#isKeeper)
			.toSorted(
				(a, b) => RealPlayer.positionIndex(a) - RealPlayer.positionIndex(b),
			);
	}

	/** Whether the field has room for a substitute. */
	get hasFieldPlace(): boolean {
		const { fantasyPlayerCollection: lineUp, isOnField, player } = this;
		return Boolean(!isOnField && player && lineUp?.fieldAvailable(player));
	}

	/** Whether there is any place that he may change to. */
	get canMove(): boolean {
		return (
			this.hasFieldPlace ||
			this.fieldPlayers.length > 0 ||
			this.benchSlots.length > 0
		);
	}

	playerAtSlot(slot: string): FantasyPlayer | undefined {
		return this.fantasyPlayerCollection?.fantasyPlayers.find(
			({ benchPosition }) => benchPosition === slot,
		);
	}

	/** The two change places. Each record stands for a place, so his card shows the other one then. */
	tapOnPlayer(event: Event, other: FantasyPlayer) {
		const { player, t } = this;
		const names = { player: player?.name, other: other.name };
		player?.swap(other);
		announce(t("changed_places", names));
		const card = event.currentTarget as HTMLElement;
		const isFocused = hasFocus(card);
		// Whoever has gone on meanwhile isn't brought back.
		this.render(() => isFocused && !hasFocus(this) && card.focus());
	}

	/** Takes a place that is free. */
	tapOnSlot(slot: string) {
		if (this.player) this.#move(this.player, slot);
	}

	#move(player: Candidate, slot: string) {
		const moved = this.fantasyPlayerCollection?.add(player, slot);
		if (!moved) return;
		if (player === this.player) this.player = moved;
		this.render();
		this.#closeSoon();
	}

	/** The field below the sheet ignores what comes from here. */
	drag({ dragging }: DraggingEvent, player: FantasyPlayer) {
		Object.assign(dragging, {
			fantasyPlayer: player,
			dragPlayer: player,
			isDisabled: true,
		});
	}

	dropOnPlayer(event: DraggingEvent, target: FantasyPlayer) {
		event.stopPropagation();
		(event.dragging.fantasyPlayer as FantasyPlayer | undefined)?.swap(target);
		this.render();
	}

	dropOnSlot(event: DraggingEvent, slot: string) {
		event.stopPropagation();
		const { fantasyPlayer, realTeamMembership } = event.dragging;
		const player = (fantasyPlayer ?? realTeamMembership) as
			| Candidate
			| undefined;
		if (player) this.#move(player, slot);
	}

	dropOutside(event: DraggingEvent) {
		event.preventDefault();
		event.stopPropagation();
	}
}

export default factory(PlayerActions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-actions": PlayerActions;
	}
}
