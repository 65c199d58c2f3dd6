import type { PositionName } from "../../../../kelvane-rules";
import { ComponentElement } from "../../lib/component";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { FantasyPlayerCollection } from "../../models/fantasy-player-collection";
import type { FantasyTeam } from "../../models/fantasy-team";
import type { Gameweek } from "../../models/gameweek";
import type { GameweekSubstitution } from "../../models/gameweek-substitution";
import type { Tournament } from "../../models/tournament";
import { ordinal } from "../../services/texts/ordinal";
import type { Translate } from "../../services/texts/translation";

export const KEEPER_PLACE = "sub_goalkeeper";
const FREESTYLE = "freestyle_";

/** What the field shows: its attributes, who stands where, and which places are empty. */
export abstract class Places extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare tournament: Tournament | undefined;
	declare gameweek: Gameweek | undefined;
	declare fantasyPlayerCollection: FantasyPlayerCollection | undefined;
	declare round: number | undefined;
	declare stage: string | undefined;
	declare token: string | undefined;
	declare dragPlayer: FantasyPlayer | undefined;
	declare statusFallback: string | undefined;

	/** The automatic substitutions that the entry came with. */
	gameweekSubstitutions: readonly GameweekSubstitution[] = [];

	get context(): string {
		return this.getAttribute("context") ?? "show";
	}

	/** Whether the line-up can only be looked at. */
	get isFixed(): boolean {
		return this.context === "show";
	}

	// --- field -------------------------------------------------------------------------------

	/** Whether riders stand anywhere, since they have no positions. */
	get isFreestyle(): boolean {
		return this.tournament?.sport === "cycling_vm";
	}

	/** The areas of the field: one for each position, or one for each rider. */
	get positions(): readonly string[] {
		const { tournament } = this;
		if (!this.isFreestyle) return tournament?.positions ?? [];
		const count = tournament?.maxPlayersPerTeam ?? 0;
		return Array.from({ length: count }, (_, place) => FREESTYLE + place);
	}

	/** The bench players who have come in by themselves. */
	get #substitutions(): readonly GameweekSubstitution[] {
		if (!this.isFixed) return [];
		// Those of a running round come with the live news.
		const { gameweek, gameweekSubstitutions } = this;
		return [
			...new Set([
				...gameweekSubstitutions,
				...(gameweek?.gameweekSubstitutions ?? []),
			]),
		];
	}

	/** Those who stand in an area now. */
	playersFor(position: string): readonly FantasyPlayer[] {
		const { fantasyPlayers = [] } = this.fantasyPlayerCollection ?? {};
		if (this.isFreestyle) {
			const player = fantasyPlayers[Number(position.slice(FREESTYLE.length))];
			return player ? [player] : [];
		}
		const changes = this.#substitutions;
		return fantasyPlayers.filter(
			(player) =>
				player.position === position &&
				!changes.some(({ outPlayer }) => outPlayer === player) &&
				(player.benchPosition === "field" ||
					changes.some(({ inPlayer }) => inPlayer === player)),
		);
	}

	/** How many places of a position have to be filled yet. */
	requiredSlots(position: string): number {
		const lineUp = this.fantasyPlayerCollection;
		const least = lineUp?.minPlayers[position] ?? 0;
		const there = lineUp?.playersInFormation(position).length ?? 0;
		return Math.max(0, least - there);
	}

	/** How many more there may be. */
	freeSlots(position: string): number {
		const lineUp = this.fantasyPlayerCollection;
		if (!lineUp || lineUp.hasEnoughTotal) return 0;
		const least = lineUp.minPlayers[position] ?? 0;
		const most = lineUp.maxPlayers[position] ?? 0;
		const there = lineUp.playersInPosition(position).length;
		return Math.max(0, most - Math.max(least, there));
	}

	// --- bench -------------------------------------------------------------------------------

	get hasBench(): boolean {
		const { goalkeeperSubstitutes, substitutes } = this.tournament ?? {};
		return Boolean(substitutes || goalkeeperSubstitutes);
	}

	get benchSlots(): readonly string[] {
		return this.fantasyPlayerCollection?.benchSlots ?? [];
	}

	playerAtSlot(slot: string): FantasyPlayer | undefined {
		const player = this.fantasyPlayerCollection?.fantasyPlayers.find(
			({ benchPosition }) => benchPosition === slot,
		);
		const change = this.#substitutions.find(
			({ inPlayer }) => inPlayer === player,
		);
		return change?.outPlayer ?? player;
	}

	benchOrdinal(slot: string): string {
		return ordinal(Number(slot.slice(-1)));
	}

	/** The position whose players are offered for a bench place. */
	switchSubPos(slot: string): PositionName | undefined {
		if (slot === KEEPER_PLACE) return "goalkeeper";
		const { positions = [], sport } = this.tournament ?? {};
		const usual = sport === "basket" ? "forward_small" : "defender";
		return positions.includes(usual)
			? usual
			: positions.find((position) => position !== "goalkeeper");
	}
}
