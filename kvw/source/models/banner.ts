import { belongsTo, endpoint, model, Resource } from "../lib/model";
import { authorization, request } from "../services/network/request";
import type { Attachment } from "./attachment";
import { headerName } from "./upload";

/** A poster in a named place of a screen. */
@model()
@endpoint("banners")
@belongsTo("attachment")
export class Banner extends Resource {
	declare attachment: Attachment | undefined;

	declare url: string;
	/** The text "true" opens the link in a new window. */
	declare target: string | undefined;
	/** The lowest stands first. */
	declare priority: number;
	declare attachmentId: number;

	static upload(data: { file: File } & object): Promise<Response> {
		const form = new FormData();
		form.append("file", data.file);
		form.append("description", JSON.stringify(data));
		return request(`${Banner.root}/${Banner.path}`, {
			method: "POST",
			mode: "cors",
			headers: {
				"X-Name": headerName(data.file.name),
				Accept: "application/json",
				Authorization: authorization(),
			},
			body: form,
		});
	}
}

declare global {
	interface GameRecords {
		Banner: Banner;
	}
}
