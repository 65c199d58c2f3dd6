/*
 * Turns a long address into a short one and back. A POST stores the address under a random key and
 * answers with the short form; a GET looks the key up and redirects, or refuses once the link has
 * ended.
 */
import { randomBytes } from "node:crypto";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import { redirect } from "../frame/reply";

/** A short address for a long one. */
export interface ShortLink {
	id: number;
	key: string;
	url: string;
	/** When it ends. */
	timeout?: string;
}

declare module "../frame/records" {
	interface AuthRecords {
		shortLinks: ShortLink;
	}
}

export default resource({
	api: "auth",
	name: "shortLinks",
	pages: {
		"POST /short": ({ world, body, headers }) => {
			const { url, timeout } = body;
			if (typeof url !== "string" || !/^https?:\/\//.test(url)) {
				refuse("short_link.no_address");
			}
			const { key } = world.auth.shortLinks.add({
				key: randomBytes(4).toString("base64url"),
				url,
				timeout: typeof timeout === "string" ? timeout : undefined,
			});
			return { url: `http://${headers.host}/s/${key}` };
		},
		"GET /s/:key": ({ world, params }) => {
			const link = world.auth.shortLinks.find(({ key }) => key === params.key);
			// A link without a timeout never ends: `Date.parse("")` is NaN, and NaN is below no
			// number.
			const ended = Date.parse(link?.timeout ?? "") < world.clock.now();
			if (!link || ended) refuse("short_link.not_found", {}, 404);
			return redirect(link.url);
		},
	},
});
