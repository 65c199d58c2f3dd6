import { config } from "../../kvw/source/services/config";
import { readAnswer, request } from "../../kvw/source/services/network/request";

declare module "../../kvw/source/services/config" {
	interface Configuration {
		/** The service that makes short links. */
		shortLinkUrl?: string;
	}
}

/** Makes a short link to an address; it ends at `timeout`, where one is given. */
export default async function shorturl(
	url: string,
	name: string,
	timeout?: { toJSON(): string } | string,
): Promise<{ url: string }> {
	if (!config.shortLinkUrl) throw new Error("No service makes short links.");
	const answer = await request(config.shortLinkUrl, {
		method: "POST",
		credentials: "omit",
		headers: { "content-type": "application/json", accept: "application/json" },
		body: JSON.stringify({ url, name, timeout: timeout || undefined }),
	});
	return readAnswer(answer);
}
