import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import { Document } from "../../../kvw/source/models/tillora/document";
import emitter from "../../../kvw/source/services/emitter";
import { loadInto } from "../../../kvw/source/services/load-failure";
import {
	A_WHILE,
	notify,
	notifyFailure,
} from "../../../kvw/source/services/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/translation";
import webSocket from "../../../kvw/source/services/web-socket";
import Page from "../../page";
import { current } from "../../services/auth.service";
import { confirmed } from "../../services/confirmed";
import template from "./template";

/** The server takes only smaller files. */
const SIZE_LIMIT = 20 * 1024 * 1024;

interface StatusEvent {
	user: Pick<AccountVerification, "id" | "status" | "reason">;
}

/**
 * Where users prove who they are: they complete their personal data, upload documents and hand them
 * in. What the reviewers decide shows at once.
 */
@Page("/account/verify", {}, { needsUser: true })
@Template(template)
@Translation("verification")
export class AccountVerifyPage extends ComponentElement {
	declare t: Translate;

	/** The documents that are asked for, by their keys. */
	readonly rules = ["yourID", "yourAddress"];

	/** The user's own; nothing before the first answer. */
	verification?: AccountVerification;
	documents: Document[] = [];
	hasFailed = false;
	/** Whether the personal data are complete, as their form tells. */
	isComplete = false;
	/** Whether files are held over the drop zone. */
	isTarget = false;
	/** The number of uploads on their way. */
	uploads = 0;
	/** Set from a question until the server has answered. */
	isBusy = false;

	get verificationStatus(): AccountVerification["status"] {
		return this.verification?.status ?? "unknown";
	}

	get canUpload(): boolean {
		const isOpen = ["unknown", "incorrect"].includes(this.verificationStatus);
		return isOpen && Boolean(this.verification && current());
	}

	/** Nothing can be handed in yet. */
	get disabledButton(): boolean {
		const isReady = this.documents.length > 0 && !this.uploads && !this.isBusy;
		return !isReady || !this.canUpload;
	}

	get fileInput(): HTMLInputElement | null | undefined {
		return this.shadowRoot?.querySelector<HTMLInputElement>("#document_file");
	}

	override created() {
		// A file that misses the drop zone must not take the page's place.
		for (const name of ["dragover", "drop"])
			this.addEventListener(name, (event) => event.preventDefault());
	}

	override attached() {
		this.listen(webSocket, "verifications:status", (event: StatusEvent) =>
			this.#take(event),
		).listen(emitter, "socket:return", () => this.refresh());
		this.refresh();
	}

	#take({ user: { id, status, reason } }: StatusEvent) {
		this.verification = AccountVerification.instance(id, { status, reason });
		this.render();
	}

	refresh(): Promise<void> {
		const fresh = { $reload: true };
		return loadInto(this, [
			AccountVerification.load("status", fresh).then(
				({ accountVerification }) => ({ verification: accountVerification }),
			),
			Document.load(fresh).then(({ documents = [] }) => ({ documents })),
		]);
	}

	setComplete(isComplete: boolean) {
		this.isComplete = isComplete;
		this.render();
	}

	/** Marks the drop zone while files are held over it. */
	target(isTarget: boolean) {
		this.isTarget = isTarget;
		this.render();
	}

	/** Sends files that were dropped, or those that the picker holds. */
	async uploadDocuments(dropped?: FileList) {
		const files = [...(dropped ?? this.fileInput?.files ?? [])];
		// The same file can be chosen again.
		if (this.fileInput) this.fileInput.value = "";
		if (!this.canUpload) return;
		const form = new FormData();
		const tooLarge: string[] = [];
		for (const file of files) {
			if (file.size < SIZE_LIMIT) form.append("files[]", file);
			else tooLarge.push(file.name);
		}
		if (tooLarge.length)
			notify(this.t("documents.too_large", { names: tooLarge.join(", ") }), {
				level: "warning",
				timeout: A_WHILE,
			});
		if (form.has("files[]")) await this.#upload(form);
	}

	async #upload(form: FormData) {
		this.uploads++;
		this.render();
		try {
			await Document.uploadFiles(form);
			notify(this.t("documents_uploads"), { level: "success", timeout: 3000 });
		} catch (error) {
			notifyFailure(error);
		}
		this.uploads--;
		await this.refresh();
	}

	confirmDestroy(document: Document) {
		return this.#ask(() => document.destroy());
	}

	/** Hands the documents in. */
	async sendVerification() {
		if (this.disabledButton) return;
		await this.#ask(async () => {
			const isRepeated = this.verificationStatus === "incorrect";
			await this.verification?.changeStatus(
				isRepeated ? "corrected" : "pending",
			);
		});
	}

	/** Does one thing at a time, and only if the user means it. */
	async #ask(act: () => Promise<unknown>) {
		if (this.isBusy) return;
		this.isBusy = true;
		this.render();
		if (await confirmed(this.t("documents.confirm"))) {
			await act().catch(notifyFailure);
			await this.refresh();
		}
		this.isBusy = false;
		this.render();
	}
}

export default factory(AccountVerifyPage);
