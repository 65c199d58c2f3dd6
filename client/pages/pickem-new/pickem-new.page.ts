import { factory, Template } from "../../../kvw/source/lib/component";
import emitter from "../../../kvw/source/services/emitter";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { lobbyAddress } from "../../services/lobby-address";
import urlRouter from "../../services/url-router";
import { CreationPage, type Saved } from "../tournament-new/creation-page";
import { layout } from "../tournament-new/template";

/** Where testers and operators make a pick'em game. */
@Page("/create-pickem")
@Template((page: PickemNewPage) => layout(page, "create-pickem"))
@Translation("create-pickem")
export class PickemNewPage extends CreationPage {
	readonly kind = "pickem";

	override attached() {
		super.attached();
		this.listen(emitter, "saved:tournament", (saved) => this.leadOn(saved));
	}

	leadOn({ tournament }: Saved) {
		const { role = "" } = this.user ?? {};
		urlRouter.replace(
			["user", "tester"].includes(role)
				? this.link("pickem", { tournament })
				: lobbyAddress(tournament),
		);
	}
}

export default factory(PickemNewPage);
