/*
 * Lets people fill in a pick'em ticket for the tournament in the address and enter it. The game
 * element raises two events: an attempt to submit goes through a log-in and then back to the
 * element that asked, and a finished entry leads to the lobby. The page itself holds no picks;
 * they stay in the game element the whole way.
 */
import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { Tournament } from "../../../kvw/source/models/tournament";
import "../../../kvw/source/organisms/pickem-games/pickem-games";
import type { PickemGames } from "../../../kvw/source/organisms/pickem-games/pickem-games";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { stayAsGuest } from "../../services/auth.service";
import { heading } from "../../services/heading";
import { leadToEntry } from "../../services/lead-to-entry";
import { lobbyAddress } from "../../services/lobby-address";
import { ensureUser } from "../../services/login.service";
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
		"(attempt:submit)": (event) => page.loginAndSubmit(event),
		"(pickem:participated)": () => page.toLobby(),
	}),
])
@Translation("pickem")
@Attribute("tournament", Tournament)
export class PickemPage extends ComponentElement {
	declare t: Translate;
	declare tournament: Tournament | undefined;

	override attached() {
		// What stayAsGuest returns is handed to whileAttached, which ties it to the time this page
		// is in the document.
		this.whileAttached(stayAsGuest(() => this.render()));
		leadToEntry(this, "pickem");
	}

	async loginAndSubmit({ component }: { component: PickemGames }) {
		const hint = this.t("@pickem_games.login_to_participate");
		// A log-in that is not completed ends here: nothing is submitted, and the ticket is left
		// as it was.
		if (await ensureUser(hint)) component.submit();
	}

	toLobby() {
		// Replaces the address, so that Back does not return to a ticket that has already been
		// entered.
		urlRouter.replace(lobbyAddress(this.tournament));
	}
}

export default factory(PickemPage);
