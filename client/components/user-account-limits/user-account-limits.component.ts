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

/** The limit that there is, to start from. */
const presentLimit = (user: User): Limit =>
	user.selfProtectionStart
		? {
				selfProtectionType: user.selfProtectionType,
				selfProtectionLimit: user.selfProtectionLimit,
				// Whoever changes an exclusion has to say how long the limit runs in its place.
				selfProtectionDuration: user.selfProtectionDuration || undefined,
			}
		: { ...DEFAULTS };

const isExcluded = (user?: User): boolean =>
	Boolean(user?.selfProtectionStart) && user?.selfProtectionDuration === 0;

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

	/** Whether the form began with an exclusion. The record may hear of one later. */
	#hasSeenExclusion = false;

	get isAdmin(): boolean {
		return current()?.role === "admin";
	}

	get isExcludedIndefinitely(): boolean {
		return isExcluded(this.user);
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
		this.#hasSeenExclusion = isExcluded(user);
		this.limit = presentLimit(user);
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
		this.editLimits = !this.editLimits;
		if (this.user) this.#enterPresent(this.user);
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
			if (await this.#isNewlyExcluded(user)) return false;
			return this.#set(user, limit);
		});
	}

	async excludeIndefinitely(): Promise<void> {
		await this.#run("exclude", async (user) => {
			const isSure = await confirmed(this.t("are_you_sure"), {
				level: "danger",
			});
			// Meanwhile the card may have come to show somebody else.
			if (!isSure || this.user !== user) return false;
			if (this.id) await this.#ask();
			return this.#set(user, { ...this.limit, selfProtectionDuration: 0 });
		});
	}

	async removeAccountLimit(): Promise<void> {
		await this.#run("remove", async (user) => {
			if (await this.#isNewlyExcluded(user)) return false;
			await user.destroy("account_limits");
			user.selfProtectionStart = null;
			this.#hasSeenExclusion = false;
			return true;
		});
	}

	/**
	 * Whether the player has excluded himself since the form began. Then that is told and shown: an older page
	 * must not end what somebody has just begun to protect himself.
	 */
	async #isNewlyExcluded(user: User): Promise<boolean> {
		const hasSeen = this.#hasSeenExclusion;
		const present = await this.#ask();
		if (hasSeen || !isExcluded(present)) return false;
		if (this.user === user) this.#enterPresent(user);
		notify(this.t("changed"), { level: "warning", timeout: A_WHILE });
		return true;
	}

	async #set(user: User, limit: Limit): Promise<boolean> {
		const { selfProtectionDuration } = limit;
		// Administrators choose the period alone: of the rest the player may have changed something meanwhile.
		const chosen =
			this.id && user.selfProtectionStart
				? { ...presentLimit(user), selfProtectionDuration }
				: limit;
		await user.save({ user: { ...user.toJSON(), ...chosen } });
		user.selfProtectionStart = new Date(serverNow()).toISOString();
		if (this.user !== user) return true;
		// Who has set a first limit sees from when to when it runs, and can still correct it.
		this.editLimits = !this.editLimits;
		this.#enterPresent(user);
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
			this.#ask().then((present) => {
				// One that nobody has asked for here is news.
				const isKnown = task === "exclude" || this.#hasSeenExclusion;
				if (this.user === user)
					this.#hasSeenExclusion = isKnown && isExcluded(present);
				this.render();
			}, console.warn);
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
