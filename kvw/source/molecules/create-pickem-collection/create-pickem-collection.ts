import { pickem } from "../../../../kelvane-rules";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import emitter from "../../services/emitter";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import { type PlayerRow, withoutPlayer, withPlayer } from "./rows";
import template from "./template";

/**
 * The rows of a new pick'em game, in a corner of the window. It takes each player of the message
 * `pickem:addPlayer`, loses all with `pickem:clearDuels`, and hands the full rows on with
 * `pickem:saveTournament`.
 *
 * @attr {String} pickem-type "2way" or "3way", which it is when absent
 * @fires playerRowsChanged {playerRows}
 */
@Component("kv")
@Template(template)
@Translation("create_pickem_collection")
@Attribute("pickem-type", String)
export class CreatePickemCollection extends ComponentElement {
	declare t: Translate;
	declare pickemType: string | undefined;
	declare fires: { playerRowsChanged: { playerRows: readonly PlayerRow[] } };

	playerRows: readonly PlayerRow[] = [];

	get playersPerRow(): number {
		const types: Partial<typeof pickem.types> = pickem.types;
		return types[this.pickemType as "2way"]?.defaultPlayers ?? 3;
	}

	/** Whether a game can't have so many rows, full or not. */
	get notEnoughRows(): boolean {
		const { min, max } = pickem.rows;
		const { length } = this.playerRows;
		return length < min || length > max;
	}

	override attached() {
		this.pickemType ||= "3way";
		this.listen(
			emitter,
			"pickem:addPlayer",
			({ player }) => player && this.add(player),
		).listen(emitter, "pickem:clearDuels", () => this.clear());
	}

	override detached() {
		this.playerRows = [];
	}

	/** Whether the player stands in any row, for whichever match. */
	isSelected({ realPlayerId }: RealPlayerMatchStat): boolean {
		return this.playerRows.some((row) =>
			row.some((entry) => entry.realPlayerId === realPlayerId),
		);
	}

	add(player: RealPlayerMatchStat) {
		const { length } = this.playerRows;
		this.#change(withPlayer(this.playerRows, player, this.playersPerRow));
		if (this.playerRows.length === length) return;
		// The newest row stays in sight.
		this.render(() => {
			const list = this.shadowRoot?.querySelector(".rows");
			list?.scrollTo(0, list.scrollHeight);
		});
	}

	removePlayer(row: PlayerRow, player: RealPlayerMatchStat) {
		this.#change(withoutPlayer(this.playerRows, row, player));
	}

	clear() {
		this.#change([]);
	}

	/** Drops the rows that aren't full. What is left makes the game, if that is enough. */
	save() {
		this.#change(
			this.playerRows.filter(({ length }) => length === this.playersPerRow),
		);
		if (this.notEnoughRows) return;
		emitter.emit("pickem:saveTournament", { playerRows: this.playerRows });
	}

	#change(playerRows: readonly PlayerRow[]) {
		this.playerRows = playerRows;
		this.emit("playerRowsChanged", { playerRows });
		this.render();
	}
}

export default factory(CreatePickemCollection);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-pickem-collection": CreatePickemCollection;
	}
}
