import { belongsTo, endpoint, model, Resource } from "../../lib/model";
import { config } from "../../services/config";
import { upload } from "../upload";
import type { User } from "./user";

/** A file that proves a user's identity. */
@model()
@endpoint("documents", { root: config.paymentUrl })
@belongsTo("user")
export class Document extends Resource<WalletRecords> {
	declare user: User | undefined;

	declare name: string;
	/** Where the file can be opened. */
	declare url: string;
	declare updatedAt: string | undefined;

	/** Sends the files of a form's field `files[]`. Lists have to be loaded again afterwards. */
	static async uploadFiles(form: FormData): Promise<object> {
		await upload(`${Document.root}/${Document.path}`, form, 200);
		return {};
	}
}

declare global {
	interface WalletRecords {
		Document: Document;
	}
}
