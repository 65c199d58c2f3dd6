/*
 * Makes a pick'em game with the layout and base class that it shares with the creation of
 * tournaments. The `saved` handler passes its event to `finish`, which chooses the next address by
 * role.
 */
import { factory, Template } from "../../../kvw/source/lib/component";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { lobbyAddress } from "../../services/lobby-address";
import { CreationPage, type Saved } from "../tournament-new/creation-page";
import { layout } from "../tournament-new/template";

/** Where testers and operators make a pick'em game. */
@Page("/create-pickem")
@Template((page: PickemNewPage) =>
	layout(page, "create-pickem", { saved: (event) => page.finish(event) }),
)
@Translation("create-pickem")
export class PickemNewPage extends CreationPage {
	readonly kind = "pickem";

	/**
	 * A "user" or "tester" goes to the new game itself. Other roles go to the lobby address, as
	 * does a missing user, whose role counts as "".
	 */
	finish({ tournament }: Saved) {
		const { role = "" } = this.user ?? {};
		this.leadOn(
			["user", "tester"].includes(role)
				? this.link("pickem", { tournament })
				: lobbyAddress(tournament),
		);
	}
}

export default factory(PickemNewPage);
