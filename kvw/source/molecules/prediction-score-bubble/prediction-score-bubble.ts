/*
 * Defines an element that shows a legend of match states, with a translated title and words.
 */
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { type Translate, Translation } from "../../services/texts/translation";
import { legend } from "../player-score-bubble/legend";
import css from "./style.css?inline";

/**
 * The legend follows this order. Each entry is also the key of its text, so a new state needs one
 * among the texts of `prediction_score_bubbles`.
 */
const states = [
	"match_finished",
	"match_playing_now",
	"match_not_started",
	"match_pending",
] as const;

/** What the colours of the matches say on the dashboard of a forecast. */
@Component("kv")
@Template(({ t }: PredictionScoreBubble) => [
	$("style", {}, [css]),
	legend(
		t("detailed_info"),
		states.map((state) => [state, t(state)]),
	),
])
@Translation("prediction_score_bubbles")
export class PredictionScoreBubble extends ComponentElement {
	declare t: Translate;
}

export default factory(PredictionScoreBubble);

declare global {
	interface HTMLElementTagNameMap {
		"kv-prediction-score-bubble": PredictionScoreBubble;
	}
}
