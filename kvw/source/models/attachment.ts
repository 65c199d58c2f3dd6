/*
 * Uploads files and field pictures, and builds the address at which an uploaded banner is found.
 * Both uploads share the endpoint's path and describe what they send in headers.
 */
import { endpoint, hasMany, model, Resource } from "../lib/model";
import { config } from "../services/config";
import type { Banner } from "./banner";
import { headerName, upload } from "./upload";

/** The picture of a fantasy team's field. */
export interface FieldPicture {
	/** The fantasy team. */
	kelvaneId: number;
	/** A PNG as a data address. */
	fpc: string;
	size: number;
}

/** An uploaded file. */
@model()
@endpoint("attachments")
@hasMany("banners")
export class Attachment extends Resource {
	declare banners: Banner[];

	declare name: string | undefined;
	declare ext: string | undefined;

	static upload(file: File): Promise<object> {
		return upload(`${Attachment.root}/${Attachment.path}`, file, 201, {
			"X-Name": headerName(file.name),
			"X-Size": String(file.size),
		});
	}

	/**
	 * The picture travels as text inside the JSON, so `X-Size` is the size that the caller states,
	 * not the length of the body.
	 */
	static uploadFPC(data: FieldPicture): Promise<object> {
		return upload(
			`${Attachment.root}/${Attachment.path}/fpc`,
			JSON.stringify(data),
			201,
			{
				"Content-Type": "application/json",
				"X-Name": "snapshot.png",
				"X-Size": String(data.size),
			},
		);
	}

	/**
	 * The address is made of the id and the extension; the name only decides whether there is one.
	 */
	get image(): string | undefined {
		if (!this.name) return undefined;
		return config.asset(
			`/uploads/banners/${config.whiteLabel}/${this.id}.${this.ext}`,
		);
	}
}

declare global {
	interface GameRecords {
		Attachment: Attachment;
	}
}
