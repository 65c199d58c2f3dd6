import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import type { Tournament } from "../../../kvw/source/models/tournament";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

/**
 * Where administrators settle tournaments. No menu leads here.
 *
 * @attr {String} tab "confirm" when absent, "sanity", "callbacks" or "fixtures"
 * @attr {String} tournament the id of the one that shows beside the list
 */
@Page("/confirm-tournaments/:tab/:tournament", {}, { role: "admin" })
@Template(template)
@Translation("confirm_tournaments")
@Attribute("tab", String)
@Attribute("tournament", String)
export class ConfirmTournamentsPage extends ComponentElement {
	declare t: Translate;
	declare tab: string | undefined;
	declare tournament: string | undefined;

	override attached() {
		this.tab ??= "confirm";
		this.classList.add("full-width");
	}

	/** Keeps what is looked at in the address. */
	show({ id }: Tournament) {
		this.tournament = String(id);
	}
}

export default factory(ConfirmTournamentsPage);
