import type { PositionName } from "../../../../kelvane-rules";
import emitter from "../../services/emitter";
import { type PlayerFilter, STARRED } from "../player-table/filter";
import type { BuilderState } from "./state";

/**
 * Which players the pick list offers: those of a position, or on the tab of the favourites these, and
 * with a name in the filter all whom it fits.
 */
export class PickList {
	/** The name searched last, which tells whether a search begins or ends. */
	#name = "";

	constructor(readonly builder: BuilderState) {}

	/** Takes what the filter bar announces, which it does thrice when it appears. */
	setFilter(filter: PlayerFilter): void {
		const { builder } = this;
		const name = filter.name ?? "";
		if (name && name !== this.#name) builder.showPosition = STARRED;
		else if (!name && this.#name && builder.showPosition === STARRED)
			builder.showPosition = builder.positions[0] ?? "goalkeeper";
		this.#name = name;
		this.#show(filter);
	}

	setPosition(position: string | undefined): void {
		this.builder.showPosition = position;
		emitter.emit("scrollToTop", position);
		this.#show(this.builder.filters);
	}

	showStarred(): void {
		this.builder.showPosition = STARRED;
		this.#show(this.builder.filters);
	}

	#show(filter: PlayerFilter): void {
		const { builder } = this;
		const dreamTeam = builder.showPosition === STARRED && !filter.name;
		builder.filter = JSON.stringify({ ...filter, dreamTeam });
		builder.playerTablePage = 0;
		builder.render();
	}

	/** After a pick: the next tab whose position has room, once nobody of the present one can come in. */
	get next(): string | undefined {
		const {
			fantasyPlayerCollection: lineUp,
			positions,
			showPosition,
		} = this.builder;
		const index = positions.indexOf(showPosition as PositionName);
		if (index < 0 || !lineUp?.isClosedTo(showPosition)) return undefined;
		return positions
			.slice(index + 1)
			.find((position) => !lineUp.isClosedTo(position));
	}
}
