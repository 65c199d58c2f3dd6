/*
 * Binds the tournament, team and round of the address to attributes, which the template hands to
 * the organism.
 */
import "../../../kvw/source/atoms/loading/loading";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { FantasyTeam } from "../../../kvw/source/models/fantasy-team";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/congrats/congrats";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { stayAsGuest } from "../../services/auth.service";
import template from "./template";

/** Where testers come once their team is entered. */
@Page("/confirm/:tournament/:team/:round")
@Template(template)
@Translation("header")
@Attribute("tournament", Tournament)
@Attribute("team", FantasyTeam)
@Attribute("round", String)
export class CongratsPage extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
	declare team: FantasyTeam | undefined;
	/**
	 * Declared as `String`, so that "3" stays a text here, while the dashboard turns its round
	 * into a number.
	 */
	declare round: string | undefined;

	override attached() {
		// The callback draws the page again. What `stayAsGuest` returns goes to `whileAttached`,
		// so each attachment registers anew.
		this.whileAttached(stayAsGuest(() => this.render()));
	}
}

export default factory(CongratsPage);
