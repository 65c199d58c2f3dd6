import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { sum } from "../../lib/util";
import { Prediction } from "../../models/prediction";
import type { RealMatch } from "../../models/real-match";
import "../../services/live/live-updates";
import { groupstage } from "../../services/prediction-rules";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import template from "./template";

/**
 * The score that somebody foretells for a match, beside the real one, with what it earns. It follows the
 * match, but joins no room: what holds the list does.
 *
 * @attr {Prediction} prediction
 */
@Component("kv")
@Template(template)
@Translation("dashboard_match")
@Attribute("prediction", Prediction)
export class DashboardMatch extends ComponentElement {
	declare t: Translate;
	declare prediction: Prediction | undefined;

	override get shownRecords() {
		return [...super.shownRecords, this.match];
	}

	get match(): RealMatch | undefined {
		return this.prediction?.realMatch;
	}

	/** Whether there is something to measure a forecast by. */
	private get hasScore(): boolean {
		return Boolean(this.match?.isStarted && this.match.score);
	}

	/** Whether the goals of a side are right, 0 being the home team's; nothing before the match. */
	guessedScore({ score }: Prediction, side: number): boolean | undefined {
		if (!this.hasScore) return undefined;
		return score?.[side] === this.match?.score?.[side];
	}

	/** Whether the winner is right, or the draw; nothing before the match. */
	guessedWinner({ pointsByWinner }: Prediction): boolean | undefined {
		return this.hasScore ? pointsByWinner > 0 : undefined;
	}

	/** "H" for the home team, "X" for a draw, "A" for the away team. */
	getOutcome({ score }: Prediction): string | undefined {
		const [home, away] = score ?? [];
		if (home === undefined || away === undefined) return undefined;
		if (home === away) return "X";
		return home > away ? "H" : "A";
	}

	/** What the forecast earns as the match stands. */
	points(prediction: Prediction): number {
		const { matchCollection, predictionRules } = prediction.tournament ?? {};
		const lines = groupstage({
			matchCollection,
			predictionRules,
			predictions: [prediction],
		});
		return sum(lines, "totalTeamPoints");
	}
}

export default factory(DashboardMatch);

declare global {
	interface HTMLElementTagNameMap {
		"kv-dashboard-match": DashboardMatch;
	}
}
