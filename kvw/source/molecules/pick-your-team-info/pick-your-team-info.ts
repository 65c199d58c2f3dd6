import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import { type Translate, Translation } from "../../services/texts/translation";
import css from "./style.css?inline";

/** How to pick a team of horses: a text of the operator's, who may lay it out. */
@Component("kv")
@Template<PickYourTeamInfo>(({ t }) => [
	$("style", {}, [css]),
	$("div", {}, [{ "[innerHTML]": t.html("content") }]),
])
@Translation("pick_your_team_info")
export class PickYourTeamInfo extends ComponentElement {
	declare t: Translate;
}

export default factory(PickYourTeamInfo);

declare global {
	interface HTMLElementTagNameMap {
		"kv-pick-your-team-info": PickYourTeamInfo;
	}
}
