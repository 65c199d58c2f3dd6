import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { upperFirst } from "../../../kvw/source/lib/util";
import { Account } from "../../../kvw/source/models/tillora/account";
import { User as Payer } from "../../../kvw/source/models/tillora/user";
import {
	isUnanswered,
	StrayAnswer,
} from "../../../kvw/source/services/network/request";
import notify, { A_WHILE } from "../../../kvw/source/services/overlays/notify";
import screen from "../../../kvw/source/services/page/screen";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { personalFields, takenKeys } from "../../../shared/personal-fields";
import rules from "../../../shared/validate/user";
import {
	availability,
	type Person,
	profile,
	reset,
	saveProfile,
} from "../../services/account-requests";
import { current, subscribe } from "../../services/auth.service";
import { confirmed } from "../../services/confirmed";
import { refusalKey, refusalText } from "../../services/refusal";
import getStates from "../../services/states.service";
import {
	adminAllowedFields,
	type Field,
	isSame,
	isUnique,
	pick,
} from "./person";
import template from "./template";

/** The check of an identity doesn't look at the phone number, so it stays the user's own. */
const PHONE_STATUSES = ["incorrect", "corrected", "verified", "unknown"];

/**
 * Somebody's personal data, which he can change until they are checked, and an administrator always.
 *
 * @attr {String} id whose data, by the id of the auth API; the signed-in user's unless given
 * @attr {User} payer the same person in the wallet, set when it has answered
 * @fires user:iscomplete {isComplete} after each load and each attempt to save: whether the server has
 *     all data that are needed
 */
@Component("kv")
@Template(template)
@Translation("user_profile")
@Attribute("id", String)
@Attribute("payer", Payer)
export class UserProfile extends ComponentElement {
	declare t: Translate;
	declare id: string;
	declare payer: Payer | undefined;
	declare fires: { "user:iscomplete": { isComplete: boolean } };

	/** What is typed into the record: another one for each load. */
	user: Person = {};
	/** What checks have found wrong with fields: keys of texts. */
	messages: Partial<Record<Field, string>> = {};
	/** The record or its status could not be loaded. */
	hasFailed = false;
	/** The cards that are open where they fold. */
	readonly active = { info: false, address: false };
	readonly states = getStates();
	isMailing = false;
	/** Where the latest link was sent to. */
	#mailedTo: string | undefined;

	/** The record as the server has it. */
	stored: Person = {};
	/** What was changed and sent without an answer: the server may have it. */
	#unanswered: Person = {};
	/** The record that is being saved, from the press on. */
	#saving?: Person | undefined;

	get userId(): number | string | undefined {
		return this.id || current()?.id;
	}

	/** How far the check of the identity has come. */
	get userStatus(): string | undefined {
		return this.payer?.status;
	}

	get isLoaded(): boolean {
		return this.user.id !== undefined;
	}

	get isSaving(): boolean {
		return this.#saving === this.user;
	}

	get isAdmin(): boolean {
		return current()?.role === "admin";
	}

	get canUpdatePersonalData(): boolean {
		return this.isAdmin || this.userStatus === "unknown";
	}

	get canUpdatePhoneNumber(): boolean {
		return this.isAdmin || PHONE_STATUSES.includes(this.userStatus ?? "");
	}

	/** What may be changed, and is sent. */
	get allowedFields(): readonly Field[] {
		if (!this.isLoaded) return [];
		if (this.isAdmin) return adminAllowedFields;
		if (this.canUpdatePersonalData) return personalFields;
		return this.canUpdatePhoneNumber ? ["phoneNumber"] : [];
	}

	/** The record with its changes. What can't be changed, or no longer, is as the server has it. */
	get record(): Person {
		return { ...this.stored, ...pick(this.user, this.allowedFields) };
	}

	/** What has been changed here. To take back what got no answer is a change, too. */
	get changedFields(): Field[] {
		const { allowedFields, stored, user } = this;
		return allowedFields.filter(
			(field) =>
				field in this.#unanswered ||
				String(user[field] ?? "") !== String(stored[field] ?? ""),
		);
	}

	/** Whether there is anything to save. */
	get isChanged(): boolean {
		return this.changedFields.length > 0;
	}

	/** The fields that are missing or wrong. */
	get errors(): string[] {
		return this.isLoaded ? rules.validateAllEditable(this.record) : [];
	}

	get isComplete(): boolean {
		return this.isLoaded && this.errors.length === 0;
	}

	/** The fields with a message: nobody can mend what is locked. */
	get explained(): Field[] {
		return this.allowedFields.filter((field) => this.messages[field]);
	}

	/** The address has a link. Another mail would end it. */
	get isMailed(): boolean {
		return Boolean(this.stored.email) && this.stored.email === this.#mailedTo;
	}

	get canSave(): boolean {
		const { canUpdatePhoneNumber, explained, isComplete } = this;
		return canUpdatePhoneNumber && !explained.length && isComplete;
	}

	override attached() {
		this.whileAttached(screen.observe(() => this.render()));
		this.whileAttached(subscribe(() => this.#followUser()));
		this.userFetch();
	}

	idChange() {
		if (this.isConnected) this.userFetch();
	}

	/** Somebody else may have signed in. */
	#followUser() {
		if (!isSame(this.userId, this.user.id)) this.userFetch();
	}

	/** Loads the record afresh. What was shown, or typed for somebody else, goes first. */
	async userFetch(): Promise<void> {
		const { userId } = this;
		this.user = {};
		this.stored = {};
		this.#unanswered = {};
		this.payer = undefined;
		this.messages = {};
		this.hasFailed = false;
		this.#mailedTo = undefined;
		this.render();
		if (userId === undefined) return;
		await Promise.all([this.#loadRecord(userId), this.#loadStatus(userId)]);
	}

	async #loadRecord(id: number | string) {
		try {
			const answer = await this.latest("record", profile(id));
			if (!answer) return;
			this.user = answer.user;
			this.stored = { ...this.user };
			this.#tell(this.isComplete);
		} catch (error) {
			this.#fail(error);
		}
		this.render();
	}

	async #loadStatus(id: number | string) {
		const load = Account.load("my", { user_id: id, $reload: true });
		try {
			const answer = await this.latest("status", load);
			if (!answer) return;
			if (!answer.user) throw new StrayAnswer("No user");
			this.payer = answer.user;
		} catch (error) {
			// Administrators need no status.
			if (!this.isAdmin) this.#fail(error);
		}
	}

	#fail(error: unknown) {
		console.warn(error);
		this.hasFailed = true;
		this.render();
	}

	#tell(isComplete: boolean) {
		this.emit("user:iscomplete", { isComplete });
	}

	change(field: Field, value: string | number) {
		Object.assign(this.user, { [field]: value });
		// Whoever mends it sees when it is right.
		if (this.messages[field]) this.#check(field);
		this.render();
	}

	#check(field: Field) {
		const rule = `validate${upperFirst(field) as Capitalize<Field>}` as const;
		const result = rules[rule](this.user);
		this.messages[field] = typeof result === "string" ? `error.${result}` : "";
	}

	/** Checks a field that has been left. Others are explained when they have been left, too. */
	async validate(field: Field): Promise<void> {
		const { user } = this;
		const value = user[field];
		// Nobody needs to be told that he has not typed yet.
		if (!value && (field === "username" || field === "pan")) return;
		this.#check(field);
		this.render();
		// One's own counts as taken, too.
		const own = [this.stored[field], this.#unanswered[field]];
		const isKnown = own.some((it) => isSame(value, it));
		if (this.messages[field] || !isUnique(field) || isKnown) return;
		// The server looks again when the record is saved.
		const isTaken = await this.#isTaken(field, user);
		if (!isTaken || this.user !== user || user[field] !== value) return;
		this.messages[field] = `error.${takenKeys[field]}`;
		this.render();
	}

	/** Whether somebody else has it. His own counts as taken, too, which he may have entered on another page. */
	async #isTaken(field: Field, user: Person): Promise<boolean> {
		const value = user[field];
		const query = { [field]: String(value).trim() } as { email: string };
		try {
			if (!(await availability(query)).exists) return false;
			const present: { user: Person } = await profile(user.id ?? "");
			return !isSame(present.user[field], value);
		} catch {
			return false;
		}
	}

	async updateUser(): Promise<void> {
		const { user } = this;
		if (this.isSaving || !this.canSave || !this.#isNamed()) return;
		this.#saving = user;
		this.render();
		if (await this.#isConfirmed(user)) await this.#save(user);
		if (this.#saving === user) this.#saving = undefined;
		this.render();
	}

	/** Whether changed names are well-formed. What is missing here does not make a record incomplete. */
	#isNamed(): boolean {
		const names = ["email", "username"] as const;
		const { stored, user } = this;
		if (names.every((field) => isSame(user[field], stored[field]))) return true;
		for (const field of names) this.#check(field);
		this.render();
		return names.every((field) => !this.messages[field]);
	}

	/** Meanwhile a check may have found something, or another record may have taken the place. */
	async #isConfirmed(user: Person): Promise<boolean> {
		const { t } = this;
		const isSure = await confirmed(t("confirm_text"), {
			type: "custom",
			className: "user-profile",
			submitBtnName: t("btn_confirm"),
			cancelBtnName: t("@prompt.cancel"),
		});
		return isSure && this.user === user && this.canSave;
	}

	async #save(user: Person): Promise<void> {
		const { id = "" } = user;
		const { allowedFields, changedFields } = this;
		const changes = pick(user, changedFields);
		let saved: Person | undefined;
		try {
			// Somebody else may have changed the other fields since they were loaded.
			const present = await profile(id);
			const all: Person = { ...present.user, ...changes };
			all.phoneNumber = String(all.phoneNumber);
			const fields = pick(all, allowedFields);
			saved = { ...fields, ...(await saveProfile(id, fields)) };
			notify(this.t("success"), { level: "success", timeout: 5000 });
		} catch (error) {
			if (isUnanswered(error) && this.user === user) this.#unanswered = changes;
			this.#complain(error);
		}
		if (this.user !== user) return;
		if (saved) this.#unanswered = {};
		Object.assign(user, saved);
		Object.assign(this.stored, saved);
		this.#tell(Boolean(saved));
	}

	#complain(error: unknown) {
		const text = refusalText(this.t, refusalKey(error, "error."));
		notify(text, { level: "danger", timeout: A_WHILE, about: error });
	}

	/** Sends a mail with a link that sets a new password, to the address that the account has. */
	async sendResetEmail(email = this.stored.email): Promise<void> {
		if (!email || this.isMailing || email === this.#mailedTo) return;
		this.isMailing = true;
		this.render();
		try {
			await reset({ email });
			this.#mailedTo = email;
			notify(this.t("success"), { level: "success", timeout: 5000 });
		} catch (error) {
			this.#complain(error);
		}
		this.isMailing = false;
		this.render();
	}

	/** Leads to the button that saves the changes. */
	showSave() {
		this.active.address = true;
		this.render(() => {
			const button =
				this.shadowRoot?.querySelector<HTMLElement>(".save > kv-button");
			button?.focus({ preventScroll: true });
			button?.scrollIntoView({ block: "center" });
		});
	}

	toggle(card: keyof typeof this.active) {
		this.active[card] = !this.active[card];
		this.render();
	}
}

export default factory(UserProfile);

declare global {
	interface HTMLElementTagNameMap {
		"kv-user-profile": UserProfile;
	}
}
