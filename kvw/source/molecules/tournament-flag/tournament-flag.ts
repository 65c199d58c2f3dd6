import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Tournament } from "../../models/tournament";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * The picture of a tournament's season, or a cup for a tournament over several of them.
 *
 * Custom properties of the picture: `--tournament_flag-width`, `--tournament_flag-height` (28 px),
 * `--tournament_flag_border`, `--tournament_flag_radius`, `--tournament_flag_padding`; of the frame
 * around it: `--tournament_flags_wrapper-width`, `-height`, `-position`, `-left`, `-top`,
 * `-background`.
 *
 * @attr {Tournament} tournament
 */
@Component("kv")
@Template(template)
@Attribute("tournament", Tournament)
export class TournamentFlag extends ComponentElement {
	declare tournament: Tournament | undefined;
}

export default factory(TournamentFlag);

declare global {
	interface HTMLElementTagNameMap {
		"kv-tournament-flag": TournamentFlag;
	}
}
