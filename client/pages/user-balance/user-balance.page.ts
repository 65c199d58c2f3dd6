import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import template from "./template";

/**
 * Somebody's money, for administrators: what there is, and all that has moved it.
 *
 * @attr {String} id of the user in the auth API
 * @attr {String} tab "financial" or "gaming"
 */
@Page("/admin/user-balance/:id/:tab", { tab: "financial" }, { role: "admin" })
@Template(template)
@Translation("user")
@Attribute("id", String)
@Attribute("tab", String)
export class UserBalancePage extends ComponentElement {
	declare t: Translate;
	declare id: string;
	declare tab: string | undefined;

	/** Also called at each arrival. */
	override changed() {
		this.tab ??= "financial";
	}
}

export default factory(UserBalancePage);
