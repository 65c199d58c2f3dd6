import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { $ } from "../../../kvw/source/lib/template";
import { RealMatch } from "../../../kvw/source/models/real-match";
import { Season } from "../../../kvw/source/models/season";
import "../../../kvw/source/organisms/create-odds/create-odds";
import type { CreateOdds } from "../../../kvw/source/organisms/create-odds/create-odds";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { heading } from "../../services/heading";
import css from "./style.css?inline";

/** Where administrators write what can be bet on a match, which the address names. */
@Page("/moxley/:season/:round/:match", {}, { role: "admin" })
@Template((page: MoxleyPage) => [
	$("style", {}, [css]),
	heading(page, page.t("title"), { isHidden: true }),
	$("kv-create-odds", {
		season: page.season,
		round: page.round,
		match: page.match,
		"(matchChanged)": ({ currentTarget }) => page.follow(currentTarget),
		"(roundChanged)": ({ currentTarget }) => page.follow(currentTarget),
		"(seasonChanged)": ({ currentTarget }) => page.follow(currentTarget),
	}),
])
@Translation("moxley")
@Attribute("season", Season)
@Attribute("round", Number)
@Attribute("match", RealMatch)
export class MoxleyPage extends ComponentElement {
	declare t: Translate;
	declare season: Season | undefined;
	declare round: number | undefined;
	declare match: RealMatch | undefined;

	/** The parts of the editor fire events of the same names: what it has made of them counts. */
	follow({ match, round, season }: CreateOdds) {
		Object.assign(this, { match, round, season });
	}
}

export default factory(MoxleyPage);
