import {
	Attribute,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { KeepingPage } from "./keeping-page";
import { isKind, type Kind } from "./kinds";
import { keepingLayout } from "./template";

/** Each has a name of its own in the header. */
const routes: Partial<Record<Kind, string>> = {
	h2h: "h2h",
	predictions: "create-predictions",
	"guess-score": "create-guess-score",
};

/** Where people make tournaments: with line-ups, for two, or forecasts. */
@Page("/create-tournament/:context")
@Template((page: TournamentNewPage) =>
	keepingLayout(page, routes[page.kind] ?? "create-tournament", page.sport),
)
@Translation("create-tournament")
@Attribute("context", String)
export class TournamentNewPage extends KeepingPage {
	declare context: string | undefined;

	/** What the form begins with. It has to know from the start: it chooses a season by it. */
	readonly sport = "cricket";

	get kind(): Kind {
		return isKind(this.context) ? this.context : "fantasy";
	}
}

export default factory(TournamentNewPage);
