import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/pickem-games/pickem-games";
import Page from "../../page";
import urlRouter from "../../services/url-router";
import css from "../page.css?inline";

/** Where a pick'em ticket is entered. */
@Page("/pickem/:tournament/")
@Template((page: PickemPage) => [
	$("style", {}, [css]),
	$("kv-pickem-games", {
		tournament: page.tournament,
		"(pickem:participated)": () =>
			urlRouter.replace("/tournaments/football/pickem/all"),
	}),
])
@Attribute("tournament", Tournament)
export class PickemPage extends ComponentElement {
	declare tournament: Tournament | undefined;
}

export default factory(PickemPage);
