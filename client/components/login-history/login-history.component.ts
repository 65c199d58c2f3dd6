import {
	Attribute,
	Component,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { complete } from "../../../kvw/source/services/network/request";
import { Translation } from "../../../kvw/source/services/texts/translation";
import { type SignIn, signIns } from "../../services/account-requests";
import { AccountTable } from "../../services/account-table/account-table";
import template from "./template";

/**
 * When and from where somebody has signed in.
 *
 * @attr {String} id of the user in the auth API
 */
@Component("kv")
@Template(template)
@Translation("user_profile")
@Attribute("id", String)
export class LoginHistory extends AccountTable<SignIn> {
	declare id: string;

	/** What was there is somebody else's. */
	idChange() {
		this.rows = undefined;
		this.total = 0;
		this.page = 0;
		if (this.isConnected) this.reload();
	}

	protected async ask(page: number) {
		const answer = await signIns(this.id, page);
		const { total, userSessions: rows } = complete(answer, "userSessions");
		return { rows, total };
	}
}

export default factory(LoginHistory);

declare global {
	interface HTMLElementTagNameMap {
		"kv-login-history": LoginHistory;
	}
}
