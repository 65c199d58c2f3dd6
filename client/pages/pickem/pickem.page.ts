import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/pickem-games/pickem-games";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { heading } from "../../services/heading";
import urlRouter from "../../services/url-router";
import css from "../page.css?inline";

/** Where a pick'em ticket is filled in and entered. */
@Page("/pickem/:tournament/")
@Template((page: PickemPage) => [
	$("style", {}, [css]),
	heading(page, page.t("@pickem_games.type_pickem"), {
		isHidden: true,
		detail: page.tournament?.name,
	}),
	$("kv-pickem-games", {
		tournament: page.tournament,
		"(pickem:participated)": () =>
			urlRouter.replace("/tournaments/football/pickem/all"),
	}),
])
@Translation("pickem")
@Attribute("tournament", Tournament)
export class PickemPage extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;
}

export default factory(PickemPage);
