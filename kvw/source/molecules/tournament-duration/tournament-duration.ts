import { Attribute, Component, factory, Template } from "../../lib/component";
import { Looks } from "../../look/looks";
import { Tournament } from "../../models/tournament";
import modal from "../../services/overlays/modal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/tooltip/tooltip";
import tournamentMatches from "../tournament-matches/tournament-matches";
import template from "./template";

/**
 * How long a tournament is: "S" for a single round or "M" for several, which rounds, and the number
 * of matches, which opens their list.
 *
 * The attribute `transparent` takes the background away.
 *
 * @attr {Tournament} tournament
 */
@Component("kv")
@Template(template)
@Translation("tournament-duration")
@Attribute("tournament", Tournament)
export class TournamentDuration extends Looks(["transparent"]) {
	declare tournament: Tournament | undefined;
	declare t: Translate;

	/** The badge may stand in a row that opens something else. */
	showMatches(event: MouseEvent) {
		event.stopPropagation();
		modal(tournamentMatches({ tournament: this.tournament }), {
			class: "small",
			header: this.t("fixtures"),
		});
	}
}

export default factory(TournamentDuration);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-duration": TournamentDuration;
	}
}
