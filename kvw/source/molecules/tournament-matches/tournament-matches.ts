import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import "../fixtures/fixtures";
import "../gameweeks/gameweeks";
import template from "./template";

/**
 * The real matches of a tournament, one round at a time.
 *
 * @attr {Tournament} tournament
 * @attr {Number} round the round shown; when absent, the one that the tournament is in
 */
@Component("kv")
@Template(template)
@Attribute("tournament", Tournament)
@Attribute("round", Number)
export class TournamentMatches extends ComponentElement {
	declare tournament: Tournament | undefined;
	declare round: number | undefined;
}

export default factory(TournamentMatches);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-matches": TournamentMatches;
	}
}
