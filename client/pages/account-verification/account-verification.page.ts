import {
	Attribute,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import {
	AccountVerification,
	isRefusal,
} from "../../../kvw/source/models/tillora/account-verification";
import "../../../kvw/source/models/tillora/user";
import { Document } from "../../../kvw/source/models/tillora/document";
import { loadAfresh } from "../../../kvw/source/services/loading/lists";
import { Task } from "../../../kvw/source/services/loading/task";
import {
	complete,
	isMissing,
} from "../../../kvw/source/services/network/request";
import { keepPlace } from "../../../kvw/source/services/overlays/focus";
import {
	A_WHILE,
	notify,
	notifyFailure,
} from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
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

/** Asks the server, whatever it has said before. */
const FRESH = { $reload: true };

async function documentsOf({ id }: AccountVerification): Promise<Document[]> {
	const answer = await Document.load({ userId: id, ...FRESH });
	return complete(answer, "documents").documents;
}

type Decision = Pick<AccountVerification, "reason" | "status">;

/** What there is to decide about: the documents, and what has been decided on them so far. */
const stateOf = (
	{ reason, status }: Decision,
	documents: readonly Document[] = [],
): string =>
	JSON.stringify([
		status,
		isRefusal(status) && reason?.trim(),
		documents.map(({ id }) => id),
	]);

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
	readonly review = new Task(this, (verification: AccountVerification) =>
		this.#ask(verification),
	);
	/** The wallet has no such identity. */
	isUnknown = false;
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
		this.#startAfresh();
		loadAfresh(this, () => this.load());
	}

	verificationChange() {
		if (this.isConnected && this.verification !== this.#shown) this.load();
	}

	async load(): Promise<void> {
		const { verification } = this;
		if (verification !== this.#shown) this.#clear();
		this.#shown = verification;
		if (!verification) return;
		const before = stateOf(verification, this.documents);
		const answer = await this.review.run(verification);
		if (!answer) return;
		Object.assign(this, answer);
		if (stateOf(verification, this.documents) !== before) this.#startAfresh();
	}

	/** Nothing of one user is left when another one is shown. */
	#clear() {
		this.review.clear();
		this.documents = undefined;
		this.user = undefined;
		this.isUnknown = false;
		this.#startAfresh();
	}

	/** Ticks and choices are about what was on the screen. */
	#startAfresh() {
		this.checks = unticked();
		this.#status = undefined;
		this.#reason = undefined;
		this.render();
	}

	async #ask(verification: AccountVerification) {
		if (verification.id < 0) return { isUnknown: true };
		try {
			complete(await verification.load(FRESH), "accountVerification");
		} catch (error) {
			if (isMissing(error)) return { isUnknown: true };
			throw error;
		}
		const [documents, user] = await Promise.all([
			documentsOf(verification),
			accountOf(verification.uid),
		]);
		return { documents, user, isUnknown: false };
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
		const drawInPlace = keepPlace(this);
		this.isSaving = true;
		this.render();
		const decision = {
			status,
			reason: isRefusal(status) ? reason : verification.reason,
		};
		try {
			if (await this.#isUpToDate(verification, decision))
				await this.#store(verification, decision);
			else notify(this.t("changed"), { level: "warning", timeout: A_WHILE });
		} catch (error) {
			notifyFailure(error);
		}
		this.isSaving = false;
		drawInPlace();
	}

	/** Whether the wallet still has what was decided about. If not, it shows what there is now. */
	async #isUpToDate(verification: AccountVerification, decision: Decision) {
		const { documents: seen } = this;
		const before = stateOf(verification, seen);
		const [documents] = await Promise.all([
			documentsOf(verification),
			verification.load(FRESH),
		]);
		const now = stateOf(verification, documents);
		// The decision may be stored already, with an answer that got lost.
		if (now === before || now === stateOf(decision, seen)) return true;
		if (verification === this.#shown) {
			this.documents = documents;
			this.#startAfresh();
		}
		return false;
	}

	async #store(
		verification: AccountVerification,
		{ reason, status }: Decision,
	) {
		await verification.changeStatus(status, reason);
		await announceVerification(verification);
		if (this.#shown === verification) this.#startAfresh();
		notify(this.t("status_updated"), { level: "success", timeout: 3000 });
	}
}

export default factory(AccountVerificationPage);

declare global {
	interface HTMLElementTagNameMap {
		"zxt-account-verification-page": AccountVerificationPage;
	}
}
