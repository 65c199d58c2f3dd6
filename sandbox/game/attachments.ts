/*
 * Stores uploaded pictures and serves them again. Admins send raw bytes and signed-in users base64
 * text, and both end in `upload`, which adds the attachment and answers 201. The page under
 * /uploads draws a sample banner from its `$poster` and otherwise sends the stored bytes.
 */
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import { Reply, svg } from "../frame/reply";
import { type Poster, poster } from "../pictures/others";

/** An uploaded picture. */
export interface Attachment {
	id: number;
	name: string;
	ext: string;
	/** What a sample banner shows. */
	$poster?: Poster;
	$bytes?: Buffer;
}

declare module "../frame/records" {
	interface GameRecords {
		attachments: Attachment;
	}
}

const TYPES: Record<string, string> = {
	png: "image/png",
	jpg: "image/jpeg",
	jpeg: "image/jpeg",
	gif: "image/gif",
	webp: "image/webp",
};

function upload(call: Call, $bytes: Buffer): Reply {
	const header = call.headers["x-name"];
	const file = decodeURIComponent(String(header ?? "picture.png"));
	// The last dot splits the name: "team.v2.PNG" becomes "team.v2" and "PNG", while "photo"
	// without a dot counts as png.
	const [, name = file, ext = "png"] = /^(.*)\.(\w+)$/.exec(file) ?? [];
	if (!(ext.toLowerCase() in TYPES)) refuse("attachment.no_picture");
	const { attachments } = call.world.game;
	const attachment = attachments.add({ name, ext, $bytes });
	return new Reply({ attachment }, 201);
}

export default resource({
	api: "game",
	name: "attachments",
	calls: {
		POST: (call) => {
			call.only("admin");
			return upload(call, call.bytes);
		},
		"POST fpc": (call) => {
			call.signedIn();
			const [, picture = ""] = String(call.body.fpc ?? "").split(",");
			return upload(call, Buffer.from(picture, "base64"));
		},
	},
	pages: {
		"GET /uploads/banners/:brand/:id.:ext": ({ world, id }) => {
			// The extension in the address isn't read; the stored one picks the content type.
			const { ext, $poster, $bytes } = world.game.attachments.need(id);
			if ($poster) return svg(poster($poster));
			const type = TYPES[ext.toLowerCase()] ?? "application/octet-stream";
			return new Reply($bytes ?? "", 200, { "Content-Type": type });
		},
	},
});
