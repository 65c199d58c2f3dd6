/*
 * Shows the tab from its address as a heading, and fills in "featured" a moment after a change
 * that finds no tab.
 */
import { Page } from "../../client/page";
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../kvw/source/lib/component";
import { $ } from "../../kvw/source/lib/template";

/** Fills in what its address lacks, as the lobby does. */
@Page("/tournaments/:sport/:tab", { sport: "cricket" })
@Template((page: TournamentsPage) => [$("h1", {}, [page.tab])])
@Attribute("sport", String)
@Attribute("tab", String)
class TournamentsPage extends ComponentElement {
	declare sport: string | undefined;
	declare tab: string | undefined;

	override changed() {
		// Once the tab is set the check fails, so a further call starts no timer.
		if (!this.tab) setTimeout(() => (this.tab = "featured"), 50);
	}
}

export default factory(TournamentsPage);
