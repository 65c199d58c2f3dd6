import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/edit-tournament/edit-tournament";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { heading } from "../../services/heading";
import urlRouter from "../../services/url-router";
import css from "./style.css?inline";

/** Where those who run a tournament change it. Who may is known to the service alone: users make some, too. */
@Page("/edit-tournament/:tournament", {}, { needsUser: true })
@Template((page: EditTournamentPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@dashboard.edit_tournament"), {
		detail: page.tournament?.name,
	}),
	$("kv-edit-tournament", {
		tournament: page.tournament,
		financial: page.kvwConfig.currency,
		// Back must not lead to what is no longer there.
		"(edit-tournament:destroy)": () => urlRouter.replace("/tournaments"),
	}),
])
@Translation("edit_tournament")
@Attribute("tournament", Tournament)
export class EditTournamentPage extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
}

export default factory(EditTournamentPage);
