/*
 * Registers an element with no logic of its own: its template renders the books and the bet slip
 * and gives both the result of sharedSlip for this same element, so neither child is wired to the
 * other directly.
 */
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { BetSlip } from "../../models/betting";
import { sharedSlip } from "../../services/shared-slip";
import "../../molecules/books/books";
import "../bet-slip/bet-slip";
import css from "./style.css?inline";

/**
 * Prices beside the slip that they fill.
 *
 * @attr {BetSlip} slip
 * @fires slipChanged {slip} from either side
 */
@Component("kv")
@Template((element: PlayerBetting) => [
	$("style", {}, [css]),
	$("kv-books", sharedSlip(element)),
	$("kv-bet-slip", sharedSlip(element)),
])
@Attribute("slip", BetSlip)
export class PlayerBetting extends ComponentElement {
	declare slip: BetSlip | undefined;
}

export default factory(PlayerBetting);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-betting": PlayerBetting;
	}
}
