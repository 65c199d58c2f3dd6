import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { type Translate, Translation } from "../../services/texts/translation";
import template from "./template";

const statuses = [
	"player_finished",
	"playing_now",
	"on_bench",
	"not_started",
	"not_played",
	"pending_confirmation",
] as const;

/** Nobody waits on a bench there. */
const withoutBench = ["cycling_vm", "golf", "horses"];

/**
 * What the colours of the points on the field say: where a player stands in the round.
 *
 * @attr {String} sport "football" unless it is set
 */
@Component("kv")
@Template(template)
@Translation("dashboard")
@Attribute("sport", String)
export class PlayerScoreBubble extends ComponentElement {
	declare sport: string | undefined;
	declare t: Translate;

	get statuses(): readonly string[] {
		return withoutBench.includes(this.sport ?? "")
			? statuses.filter((status) => status !== "on_bench")
			: statuses;
	}

	override attached() {
		this.sport ||= "football";
	}
}

export default factory(PlayerScoreBubble);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-score-bubble": PlayerScoreBubble;
	}
}
