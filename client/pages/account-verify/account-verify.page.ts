import {
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { Account } from "../../../kvw/source/models/tillora/account";
import { AccountVerification } from "../../../kvw/source/models/tillora/account-verification";
import { Document } from "../../../kvw/source/models/tillora/document";
import "../../../kvw/source/models/tillora/user";
import emitter from "../../../kvw/source/services/emitter";
import { soon } from "../../../kvw/source/services/live/soon";
import webSocket from "../../../kvw/source/services/live/web-socket";
import { Task } from "../../../kvw/source/services/loading/task";
import { complete } from "../../../kvw/source/services/network/request";
import {
	A_WHILE,
	notify,
	notifyFailure,
	type ToastOptions,
} from "../../../kvw/source/services/overlays/notify";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import type { UserProfile } from "../../components/user-profile/user-profile.component";
import Page from "../../page";
import { current } from "../../services/auth.service";
import { confirmed } from "../../services/confirmed";
import template from "./template";

/** Stands in where the wallet has no record yet. That bears the id of its user, by which it is saved. */
async function newcomer(): Promise<AccountVerification> {
	const { user } = complete(await Account.load("my"), "user");
	return AccountVerification.create({ id: user.id, status: "unknown" });
}

/** The server takes only smaller files. */
const SIZE_LIMIT = 20 * 1024 * 1024;

/** A file that is held over the page; a text may still be moved within it. */
const isFile = ({ dataTransfer }: DragEvent) =>
	dataTransfer?.types.includes("Files");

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
	/** A missing record is a true answer here: the wallet has none of newcomers. */
	readonly loading = new Task(this, async () => {
		const fresh = { $reload: true };
		const [{ accountVerification }, answer] = await Promise.all([
			AccountVerification.load("status", fresh),
			Document.load(fresh),
		]);
		const { documents } = complete(answer, "documents");
		const verification = accountVerification ?? (await newcomer());
		return { verification, documents };
	});
	/** Whether the personal data are complete, as their form tells. */
	isComplete = false;
	/** Whether files are held over the drop zone. */
	isTarget = false;
	/** The number of uploads on their way. */
	uploads = 0;
	/** The server is being asked to change something. */
	isBusy = false;

	/** One question at a time. */
	#isAsking = false;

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

	get #profile(): UserProfile | null | undefined {
		return this.shadowRoot?.querySelector("kv-user-profile");
	}

	override attached() {
		// The browser would open a file that misses the drop zone.
		this.listen(window, "dragover drop", (event: DragEvent) => {
			if (isFile(event)) event.preventDefault();
		});
		const again = soon(this, () => this.refresh());
		this.listen(webSocket, "verifications:status", (event) =>
			this.#take(event),
		).listen(emitter, "socket:return", again);
		this.refresh();
	}

	#take({
		user: { id, status, reason },
	}: SocketMessages["verifications:status"][0]) {
		this.verification = AccountVerification.instance(id, { status, reason });
		this.render();
	}

	async refresh(): Promise<void> {
		Object.assign(this, await this.loading.run());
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

	/** Takes what was dropped. A folder looks like a file, but no upload with one succeeds. */
	async drop({ items }: DataTransfer) {
		const files: File[] = [];
		const folders: string[] = [];
		for (const item of items) {
			const entry = item.webkitGetAsEntry();
			const file = item.getAsFile();
			if (entry?.isDirectory) folders.push(entry.name);
			else if (file) files.push(file);
		}
		await this.uploadDocuments(files, folders);
	}

	/** Sends the given files, or those that the picker holds, and then names what was left out. */
	async uploadDocuments(
		given?: Iterable<File>,
		folders: readonly string[] = [],
	) {
		const files = [...(given ?? this.fileInput?.files ?? [])];
		// The same file can be chosen again.
		if (this.fileInput) this.fileInput.value = "";
		if (!this.canUpload) return;
		const form = new FormData();
		const tooLarge: string[] = [];
		const empty: string[] = [];
		for (const file of files) {
			if (!file.size) empty.push(file.name);
			else if (file.size < SIZE_LIMIT) form.append("files[]", file);
			else tooLarge.push(file.name);
		}
		if (form.has("files[]") && !(await this.#upload(form))) return;
		const leftOut = Object.entries({ too_large: tooLarge, empty, folders })
			.filter(([, names]) => names.length)
			.map(([why, names]) =>
				this.t.html(`documents.${why}`, { names: names.join(", ") }),
			);
		if (leftOut.length) this.#warn(leftOut.join("<br>"), { markup: true });
	}

	/** Whether the server has taken the files. */
	async #upload(form: FormData): Promise<boolean> {
		this.uploads++;
		this.render();
		const isTaken = await Document.uploadFiles(form).then(
			() => true,
			(error) => {
				notifyFailure(error);
				return false;
			},
		);
		if (isTaken)
			notify(this.t("documents_uploads"), { level: "success", timeout: 3000 });
		this.uploads--;
		this.refresh();
		return isTaken;
	}

	#warn(text: string, options?: ToastOptions) {
		notify(text, { level: "warning", timeout: A_WHILE, ...options });
	}

	confirmDestroy(document: Document) {
		return this.#ask(() => document.destroy());
	}

	/** Hands the documents in, and with them the personal data that they are held against. */
	async sendVerification() {
		if (this.disabledButton) return;
		if (this.#profile?.isChanged) {
			this.#warn(this.t("unsaved"));
			this.#profile.showSave();
			return;
		}
		await this.#ask(async () => {
			// They may have been deleted in another tab.
			const answer = await Document.load({ $reload: true });
			const { documents } = complete(answer, "documents");
			if (!documents.length) {
				this.#warn(this.t("documents.none"));
				return;
			}
			const isRepeated = this.verificationStatus === "incorrect";
			await this.verification?.changeStatus(
				isRepeated ? "corrected" : "pending",
			);
		});
	}

	/** Does one thing at a time, and only if the user means it. */
	async #ask(act: () => Promise<unknown>) {
		if (this.#isAsking) return;
		this.#isAsking = true;
		if (await confirmed(this.t("documents.confirm"))) {
			this.isBusy = true;
			this.render();
			await act().catch(notifyFailure);
			await this.refresh();
		}
		this.#isAsking = false;
		this.isBusy = false;
		this.render();
	}
}

export default factory(AccountVerifyPage);
