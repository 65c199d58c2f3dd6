import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Gameweek } from "../../models/gameweek";
import { closeDialog } from "../../services/overlays/modal";
import { type Translate, Translation } from "../../services/texts/translation";
import { state } from "../../services/track-transfers";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../transfer-preview/transfer-preview";
import template from "./template";

/**
 * The body of the dialog that asks whether an entry's changes are meant. The dialog fulfils when they
 * are, and rejects in every other case.
 *
 * @attr {Gameweek} gameweek the round that is changed
 * @attr {Number} transfer-total the transfers made so far in the tournament
 * @attr {Number} transfer-stage those that the present stage still allows
 */
@Component("kv")
@Template(template)
@Translation("confirm_transfers")
@Attribute("gameweek", Gameweek)
@Attribute("transfer-total", Number)
@Attribute("transfer-stage", Number)
export class ConfirmTransfers extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;
	declare transferTotal: number | undefined;
	declare transferStage: number | undefined;

	override attached() {
		// Ahead of the dialog, which Escape closes without an error: that would be a yes.
		this.listen(
			window,
			"keydown",
			(event: KeyboardEvent) => this.onKey(event),
			{
				capture: true,
			},
		);
		const { internal, transfers } = state();
		if (!transfers.length && !internal.length) this.reject();
	}

	onKey(event: KeyboardEvent) {
		// Another dialog may lie above this one.
		if (event.key !== "Escape" || this.closest("[inert]")) return;
		event.preventDefault();
		this.reject();
	}

	confirm() {
		closeDialog(this);
	}

	reject() {
		closeDialog(this, new Error("rejected"));
	}
}

export default factory(ConfirmTransfers);

declare global {
	interface HTMLElementTagNameMap {
		"kv-confirm-transfers": ConfirmTransfers;
	}
}
