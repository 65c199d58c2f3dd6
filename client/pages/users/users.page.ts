import { factory, Template } from "../../../kvw/source/lib/component";
import { serverNow } from "../../../kvw/source/services/network/server-time";
import { keepPlace } from "../../../kvw/source/services/overlays/focus";
import { notifyRefusal } from "../../../kvw/source/services/overlays/notify-refusal";
import { saveFile } from "../../../kvw/source/services/page/save-file";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { changeAccount } from "../../services/change-account";
import { type Account, UserTable } from "../../services/user-table/user-table";
import { usersAsCsv } from "../../services/users-csv";
import template from "./template";

const TOAST = 5000;

/** All accounts, for administrators: who has them, and what they may do. */
@Page("/admin/users", {}, { role: "admin" })
@Template(template)
@Translation("users")
export class UsersPage extends UserTable {
	readonly perPage = 50;
	readonly roles = [
		"user",
		"tester",
		"support",
		"translator",
		"affiliate",
		"manager",
		"admin",
	] as const;

	/** Those whose change the server has not answered yet. */
	readonly saving = new Set<Account["id"]>();
	isSavingFile = false;

	/** Sends one changed field, and gives the account as it is then: it has what the server has taken. */
	async save(account: Account, change: Partial<Account>): Promise<Account> {
		const { id } = account;
		if (this.saving.has(id)) return account;
		const drawInPlace = keepPlace(this);
		this.saving.add(id);
		this.render();
		const changed = await changeAccount(id, change, TOAST);
		// What is on its way may have been read before.
		if (this.listing.state !== "loaded") this.search();
		this.saving.delete(id);
		drawInPlace();
		// The list may have been loaded again meanwhile.
		const user = this.users?.find((one) => one.id === id) ?? account;
		return Object.assign(user, changed);
	}

	get now(): string {
		return new Date(serverNow()).toISOString();
	}

	/** Saves the users of the page as a file. */
	async saveCsv(): Promise<void> {
		if (this.isSavingFile) return;
		this.isSavingFile = true;
		this.render();
		try {
			saveFile("users.csv", await usersAsCsv(this.parameters));
		} catch (error) {
			notifyRefusal(error, TOAST);
		}
		this.isSavingFile = false;
		this.render();
	}
}

export default factory(UsersPage);
