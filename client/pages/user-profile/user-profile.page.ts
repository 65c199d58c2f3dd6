/*
 * Serves `/profile` and tells its template, through getters, who is signed in and which parts
 * apply; nothing is stored, so each drawing reads the present values.
 */
import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { isSupported } from "../../../kvw/source/services/push";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { current } from "../../services/auth.service";
import template from "./template";

/** The signed-in user's own account: personal data, limits, push messages, sign-ins and activity. */
@Page("/profile", {}, { needsUser: true })
@Template(template)
@Translation("header")
export class UserProfilePage extends ComponentElement {
	declare t: Translate;
	get current() {
		// Calls the imported function: a bare name doesn't reach the getter of the same name.
		return current();
	}

	get financial(): boolean {
		return Boolean(this.kvwConfig.isMoney);
	}

	get isPushSupported(): boolean {
		return isSupported();
	}
}

export default factory(UserProfilePage);
