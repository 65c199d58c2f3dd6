import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Account } from "../../../kvw/source/models/tillora/account";
import type { User } from "../../../kvw/source/models/tillora/user";
import "../../../kvw/source/models/tillora/user";
import {
	failureKey,
	isUnsent,
} from "../../../kvw/source/services/network/failure";
import { isUnanswered } from "../../../kvw/source/services/network/request";
import { serverNow } from "../../../kvw/source/services/network/server-time";
import { drawStep } from "../../../kvw/source/services/overlays/draw-step";
import {
	isByKeyboard,
	keepPlace,
} from "../../../kvw/source/services/overlays/focus";
import notify, { A_WHILE } from "../../../kvw/source/services/overlays/notify";
import screen from "../../../kvw/source/services/page/screen";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { current, subscribe } from "../../services/auth.service";
import { confirmed } from "../../services/confirmed";
import template from "./template";

export const rules = ["bets", "loss"] as const;
/** In days. */
export const durationRange = [7, 30] as const;

/** A limit as it is being entered. Nothing stands for what is still missing. */
type Limit = Partial<
	Pick<
		User,
		"selfProtectionType" | "selfProtectionLimit" | "selfProtectionDuration"
	>
>;

const DEFAULTS: Limit = {
	selfProtectionType: "bets",
	selfProtectionLimit: 20,
	selfProtectionDuration: 7,
};

/** A limit as text, to hold it against another one. */
const textOf = ({
	selfProtectionDuration,
	selfProtectionLimit,
	selfProtectionType,
}: Limit): string =>
	JSON.stringify([
		selfProtectionType,
		selfProtectionLimit,
		selfProtectionDuration,
	]);

/** What there is to decide about: nothing once a limit is removed, though the record may keep its amount. */
const stateOf = (user: User): string =>
	user.selfProtectionStart ? user.selfProtectionStart + textOf(user) : "";

/** What the server is doing for the user. */
type Task = "save" | "exclude" | "remove";

/**
 * The limit that players set themselves on their stakes or losses, or their exclusion from all play. While a
 * limit runs they see it, and change it only after they have asked to. Administrators may change how long
 * somebody's limit runs, and remove it.
 *
 * The record holds what the server has accepted; what is entered stays in `limit` until then.
 *
 * @attr {String} id whose limit an administrator looks at, by the id of the auth API; one's own unless given
 */
@Component("kv")
@Template(template)
@Translation("user_account_limits")
@Attribute("id", String)
export class UserAccountLimits extends ComponentElement {
	declare t: Translate;
	declare id: string;

	/** Nothing before it has loaded. */
	user?: User | undefined;
	limit: Limit = {};
	/** The card is unfolded where it folds. */
	opened = false;
	editLimits = false;
	hasFailed = false;
	task?: Task | undefined;

	/** The limit that there was when the form began. The record may hear of a newer one. */
	#seen?: string | undefined;

	get isAdmin(): boolean {
		return current()?.role === "admin";
	}

	get isExcludedIndefinitely(): boolean {
		const { selfProtectionDuration, selfProtectionStart } = this.user ?? {};
		return Boolean(selfProtectionStart) && selfProtectionDuration === 0;
	}

	get selfProtectionEnd() {
		const { selfProtectionDuration, selfProtectionStart } = this.user ?? {};
		return this.dates(selfProtectionStart).add(
			selfProtectionDuration ?? 0,
			"day",
		);
	}

	get isLimitActive(): boolean {
		const { selfProtectionDuration, selfProtectionStart } = this.user ?? {};
		return (
			Boolean(selfProtectionStart) &&
			Number(selfProtectionDuration) > 0 &&
			this.selfProtectionEnd.valueOf() > serverNow()
		);
	}

	get isEditing(): boolean {
		return Boolean(this.user) && (this.editLimits || !this.isLimitActive);
	}

	/** An emptied field is no limit of 0. */
	get hasAmount(): boolean {
		return Number(this.limit.selfProtectionLimit ?? -1) >= 0;
	}

	/** No period is none without an end. */
	get canSave(): boolean {
		return this.hasAmount && !!this.limit.selfProtectionDuration;
	}

	override attached() {
		this.opened = false;
		this.whileAttached(screen.observe(() => this.render()));
		this.whileAttached(subscribe(() => this.#followUser()));
		this.load();
	}

	idChange() {
		if (this.isConnected) this.load();
	}

	/** Somebody else may have signed in. */
	#followUser() {
		if (!this.id && String(this.user?.uid) !== String(current()?.id))
			this.load();
	}

	/** Loads the record afresh. What was shown, or entered for somebody else, goes first. */
	async load(): Promise<void> {
		this.user = undefined;
		this.editLimits = false;
		this.hasFailed = false;
		this.task = undefined;
		this.render();
		try {
			const user = await this.latest("user", this.#ask());
			if (!user) return;
			this.user = user;
			this.#enterPresent(user);
		} catch (error) {
			console.warn(error);
			this.hasFailed = true;
		}
		this.render();
	}

	async #ask(): Promise<User> {
		const whose = this.id ? { user_id: this.id } : {};
		const { user } = await Account.load("my", { ...whose, $reload: true });
		if (!user) throw new Error("The wallet doesn't know this user.");
		return user;
	}

	/** Starts from the limit that there is. */
	#enterPresent(user: User) {
		this.#seen = stateOf(user);
		this.limit = user.selfProtectionStart
			? {
					selfProtectionType: user.selfProtectionType,
					selfProtectionLimit: user.selfProtectionLimit,
					// Whoever changes an exclusion has to say how long the limit runs in its place.
					selfProtectionDuration: user.selfProtectionDuration || undefined,
				}
			: { ...DEFAULTS };
	}

	enter(changes: Limit) {
		Object.assign(this.limit, changes);
		this.render();
	}

	toggle() {
		this.opened = !this.opened;
		this.render();
	}

	editAccountLimits() {
		if (!this.user) return;
		this.editLimits = true;
		this.#enterPresent(this.user);
		// What saves takes the place of what was pressed, and would begin the period anew.
		this.#drawLimit(keepPlace(this));
	}

	/** Draws the form or the limit, and other buttons. Who works by keyboard goes on where these begin. */
	#drawLimit(drawInPlace: () => void) {
		drawInPlace();
		if (isByKeyboard()) drawStep(this, ".limit");
	}

	async save(): Promise<void> {
		if (!this.canSave) return;
		const limit = { ...this.limit };
		await this.#run("save", async (user) => {
			if (!(await this.#isUpToDate(user, limit))) return false;
			return this.#set(user, limit);
		});
	}

	/** Nothing is stricter, so it holds whatever limit there has come to be. */
	async excludeIndefinitely(): Promise<void> {
		await this.#run("exclude", async (user) => {
			const isSure = await confirmed(this.t("are_you_sure"), {
				level: "danger",
			});
			// Meanwhile the card may have come to show somebody else.
			if (!isSure || this.user !== user) return false;
			return this.#set(user, { ...this.limit, selfProtectionDuration: 0 });
		});
	}

	async removeAccountLimit(): Promise<void> {
		await this.#run("remove", async (user) => {
			if (!(await this.#isUpToDate(user))) return false;
			await user.destroy("account_limits");
			user.selfProtectionStart = null;
			if (this.user === user) this.#seen = stateOf(user);
			return true;
		});
	}

	/**
	 * Whether the wallet still has the limit that was decided about. If not, that is told, and the card shows
	 * what there is now: an older page must not end what somebody has just set to protect himself.
	 */
	async #isUpToDate(user: User, wanted?: Limit): Promise<boolean> {
		const seen = this.#seen;
		const now = stateOf(await this.#ask());
		if (now === seen) return true;
		// It may be stored already, with an answer that got lost.
		if (now && wanted && textOf(wanted) === textOf(user)) return true;
		if (this.user === user) this.#showPresent(user);
		notify(this.t("changed"), { level: "warning", timeout: A_WHILE });
		return false;
	}

	/** Leaves the form. Where no limit runs, it begins anew. */
	#showPresent(user: User) {
		this.editLimits = false;
		this.#enterPresent(user);
	}

	async #set(user: User, limit: Limit): Promise<boolean> {
		await user.save({ user: { ...user.toJSON(), ...limit } });
		user.selfProtectionStart ??= new Date(serverNow()).toISOString();
		if (this.user === user) this.#showPresent(user);
		return true;
	}

	#reason(error: unknown): string {
		const { t } = this;
		const key = failureKey(error);
		if (isUnanswered(error) || isUnsent(error)) return t(`@${key}`);
		const isLooser = key === "user.looser_limit";
		return t(isLooser && this.task === "save" ? "looser_limit" : "error");
	}

	/** Does one thing at a time, and tells how it has ended; nothing of what didn't come to it. */
	async #run(task: Task, work: (user: User) => Promise<boolean>) {
		const { user } = this;
		if (!user || this.task) return;
		const drawInPlace = keepPlace(this);
		this.task = task;
		this.render();
		try {
			if (await work(user))
				notify(this.t("success"), { level: "success", timeout: 5000 });
		} catch (error) {
			notify(this.#reason(error), {
				level: "danger",
				timeout: A_WHILE,
				about: error,
			});
			// It may have been done all the same, or refused for a limit that was set elsewhere.
			this.#ask().then(() => this.render(), console.warn);
		}
		if (this.user !== user) return;
		this.task = undefined;
		this.#drawLimit(drawInPlace);
	}
}

export default factory(UserAccountLimits);

declare global {
	interface HTMLElementTagNameMap {
		"kv-user-account-limits": UserAccountLimits;
	}
}
