import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Gameweek } from "../../models/gameweek";
import type { Tournament } from "../../models/tournament";
import {
	countedTransfers,
	penaltyOf,
} from "../../services/teams/transfer-costs";
import { type Translate, Translation } from "../../services/texts/translation";
import {
	state,
	subscribe,
	type TransferState,
} from "../../services/track-transfers";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * What an entry's changes would do once they are saved: who goes, who comes, and what it costs. It
 * follows the transfer tracker. Without a round it shows only the places that change hands.
 *
 * Custom property: `--transfer-preview-summary-bottom` keeps the sum in sight, so far above the lower
 * edge of what scrolls.
 *
 * @attr {Number} free how many of the transfers cost nothing; may be infinite
 * @attr {Number} penalty the points that each of the others costs
 * @attr {Gameweek} gameweek the round that is changed
 * @attr {Number} transfer-total the transfers made so far in the tournament
 * @attr {Number} transfer-stage those that the present stage still allows
 */
@Component("kv")
@Template(template)
@Translation("transfer_preview")
@Attribute("free", Number)
@Attribute("penalty", Number)
@Attribute("gameweek", Gameweek)
@Attribute("transfer-total", Number)
@Attribute("transfer-stage", Number)
export class TransferPreview extends ComponentElement {
	declare t: Translate;
	declare free: number | undefined;
	declare penalty: number | undefined;
	declare gameweek: Gameweek | undefined;
	declare transferTotal: number | undefined;
	declare transferStage: number | undefined;

	override attached() {
		this.whileAttached(subscribe(() => this.render()));
	}

	get changes(): TransferState {
		return state();
	}

	get tournament(): Tournament | undefined {
		return this.gameweek?.tournament;
	}

	/** Whether the tournament allows only so many transfers in all; then none of them costs points. */
	get hasMaxTransfers(): boolean {
		return (this.tournament?.maxTransfersTotal ?? null) !== null;
	}

	/** The points that the transfers cost. */
	get total(): number {
		return penaltyOf(this.changes.transfers.length, this.free, this.penalty);
	}

	get usedTransfers(): number {
		return countedTransfers(this.gameweek);
	}

	get remainingTransfers(): number {
		const { tournament, transferStage = 0, transferTotal = 0 } = this;
		if (!tournament) return 0;
		if (tournament.stages) return transferStage;
		return (tournament.maxTransfersTotal ?? 0) - transferTotal;
	}
}

export default factory(TransferPreview);

declare global {
	interface HTMLElementTagNameMap {
		"kv-transfer-preview": TransferPreview;
	}
}
