import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import "../../../kvw/source/models/tillora/user";
import { Document } from "../../../kvw/source/models/tillora/document";
import { loadAfresh } from "../../../kvw/source/services/lists";
import { loadInto } from "../../../kvw/source/services/load-failure";
import { notify, notifyFailure } from "../../../kvw/source/services/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/translation";
import Page from "../../page";
import {
	accountOf,
	announceVerification,
} from "../../services/verification-requests";
import template from "./template";

type Status = AccountVerification["status"];

const checklist = [
	"address_matches",
	"age_18",
	"bill_recent",
	"dob_matches",
	"id_valid",
	"name_matches",
] as const;

type Check = (typeof checklist)[number];

const unticked = (): Record<Check, boolean> => ({
	address_matches: false,
	age_18: false,
	bill_recent: false,
	dob_matches: false,
	id_valid: false,
	name_matches: false,
});

export const isRefusal = (status?: Status): boolean =>
	status === "incorrect" || status === "suspended";

/**
 * Where an administrator holds a user's documents against his data and decides on his identity. The
 * back office shows it among all else that it knows of a user.
 *
 * @attr {AccountVerification} verification the id of what is decided
 * @attr {Boolean} user-profile leaves out the personal data, which the host shows
 */
@Page("/verification/:verification/process", {}, { role: "admin" })
@Template(template)
@Translation("verification_process")
@Attribute("verification", AccountVerification)
@Attribute("user-profile", Boolean)
export class AccountVerificationPage extends ComponentElement {
	declare t: Translate;
	declare verification: AccountVerification | undefined;
	declare userProfile: boolean;

	readonly checklist = checklist;
	readonly availableStatuses: readonly Status[] = [
		"verified",
		"incorrect",
		"suspended",
	];

	checks = unticked();
	/** Nothing before the first answer. */
	documents?: Document[] | undefined;
	/** As the auth API knows who is checked; nothing when it doesn't. */
	user?: Awaited<ReturnType<typeof accountOf>>;
	hasFailed = false;
	isSaving = false;

	/** The decision as long as the server has not accepted it. */
	#status?: Status | undefined;
	#reason?: string | undefined;
	/** Whom the element is about. */
	#shown?: AccountVerification | undefined;

	get status(): Status | undefined {
		return this.#status ?? this.verification?.status;
	}

	get reason(): string {
		return this.#reason ?? this.verification?.reason ?? "";
	}

	set reason(reason: string) {
		this.#reason = reason;
		this.render();
	}

	get isValid(): boolean {
		const { status } = this;
		if (status === "verified") return checklist.every((it) => this.checks[it]);
		if (status === "incorrect") return this.reason.trim() !== "";
		return status !== undefined && status !== "in_process";
	}

	override attached() {
		loadAfresh(this, () => this.load());
	}

	verificationChange() {
		this.load();
	}

	async load(): Promise<void> {
		const { verification } = this;
		if (verification !== this.#shown) this.#clear();
		this.#shown = verification;
		if (verification) await loadInto(this, this.#ask(verification));
	}

	/** Nothing of one user is left when another one is shown. */
	#clear() {
		this.documents = undefined;
		this.user = undefined;
		this.#startAfresh();
	}

	#startAfresh() {
		this.checks = unticked();
		this.#status = undefined;
		this.#reason = undefined;
	}

	async #ask(verification: AccountVerification) {
		const fresh = { $reload: true };
		await verification.load(fresh);
		const [{ documents = [] }, user] = await Promise.all([
			Document.load({ userId: verification.id, ...fresh }),
			accountOf(verification.uid),
		]);
		return { documents, user };
	}

	setStatus(status: Status) {
		this.#status = status;
		this.render();
	}

	toggleCheck(check: Check) {
		this.checks[check] = !this.checks[check];
		this.render();
	}

	async save() {
		const { reason, status, verification } = this;
		if (!verification || !status || !this.isValid || this.isSaving) return;
		this.isSaving = true;
		this.render();
		try {
			await verification.changeStatus(
				status,
				isRefusal(status) ? reason : verification.reason,
			);
			await announceVerification(verification);
			if (this.#shown === verification) this.#startAfresh();
			notify(this.t("status_updated"), { level: "success", timeout: 3000 });
		} catch (error) {
			notifyFailure(error);
		}
		this.isSaving = false;
		this.render();
	}
}

export default factory(AccountVerificationPage);
