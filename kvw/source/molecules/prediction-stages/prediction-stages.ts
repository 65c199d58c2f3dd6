import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import screen from "../../services/page/screen";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

export interface Stage {
	/** The key of its name, which also tells it from the others. */
	title: string;
	/** Set for the one that somebody is at. */
	active?: boolean;
	completed?: boolean;
}

/**
 * The stages of a forecast as steps on a line. It only tells of a press: the host gives it new stages.
 *
 * @attr {Array} stages in their order
 * @attr {Boolean} dashboardView highlights the present stage alone, not the way to it
 * @fires stageChanged {currentStage, nextStage} a stage was pressed, also the present one
 */
@Component("kv")
@Template(template)
@Translation("prediction_stages")
@Attribute("stages", Array)
@Attribute("dashboardView", Boolean)
export class PredictionStages extends ComponentElement {
	declare t: Translate;
	declare stages: readonly Stage[] | undefined;
	declare dashboardView: boolean;
	declare fires: {
		stageChanged: { currentStage: Stage | undefined; nextStage: Stage };
	};

	override attached() {
		// Phones have shorter names.
		this.whileAttached(screen.observe(() => this.render()));
	}
}

export default factory(PredictionStages);

declare global {
	interface HTMLElementTagNameMap {
		"kv-prediction-stages": PredictionStages;
	}
}
