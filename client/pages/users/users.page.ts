import { factory, Template } from "../../../kvw/source/lib/component";
import { serverNow } from "../../../kvw/source/services/network/server-time";
import { notifyRefusal } from "../../../kvw/source/services/overlays/notify-refusal";
import { saveFile } from "../../../kvw/source/services/page/save-file";
import { Translation } from "../../../kvw/source/services/texts/translation";
import Page from "../../page";
import { saveProfile } from "../../services/account-requests";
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

	/** Sends one changed field, and tells whether the server has taken it. The record has it only then. */
	async save({ id }: Account, change: Partial<Account>): Promise<boolean> {
		if (this.saving.has(id)) return false;
		this.saving.add(id);
		this.render();
		try {
			const changed = await saveProfile(id, change);
			// The list may have been loaded again meanwhile.
			const user = this.users?.find((one) => one.id === id);
			Object.assign(user ?? {}, change, changed);
			// What is on its way may have been read before.
			if (this.listing.state !== "loaded") this.search();
			return true;
		} catch (error) {
			notifyRefusal(error, TOAST);
			return false;
		} finally {
			this.saving.delete(id);
			this.render();
		}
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
