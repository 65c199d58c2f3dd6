/*
 * Binds the address of the exchange to its template and texts. State and behaviour come from
 * `ExchangePage`; the class adds only the decorators, among them the one that declares `season` as
 * a `Season`.
 */
import {
	Attribute,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Season } from "../../../kvw/source/models/season";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { ExchangePage } from "./exchange-page";
import template from "./template";

/** What people bet on against one another, league by league. */
@Page("/moxley-exchange/:season")
@Template(template)
@Translation("moxley_exchange")
@Attribute("season", Season)
export class MoxleyExchangePage extends ExchangePage {}

export default factory(MoxleyExchangePage);
