import { factory, Template } from "../../../kvw/source/lib/component";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { KeepingPage } from "../tournament-new/keeping-page";
import { keepingLayout } from "../tournament-new/template";

/** Where testers and operators make a cup to forecast. */
@Page("/create-predictions")
@Template((page: PredictionsNewPage) =>
	keepingLayout(page, "create-predictions"),
)
@Translation("create-predictions")
export class PredictionsNewPage extends KeepingPage {
	readonly kind = "predictions";
	/** Whoever dismisses the invitation goes on with the form. */
	protected override readonly leadsOn = false;
}

export default factory(PredictionsNewPage);
