/** An answer that is more than a JSON object with status 200. */
export class Reply {
	readonly body: unknown;
	readonly status: number;
	readonly headers: Record<string, string>;

	constructor(
		body: unknown,
		status = 200,
		headers: Record<string, string> = {},
	) {
		this.body = body;
		this.status = status;
		this.headers = headers;
	}
}

export const html = (body: string): Reply =>
	new Reply(body, 200, { "Content-Type": "text/html; charset=utf-8" });

export const svg = (body: string): Reply =>
	new Reply(body, 200, {
		"Content-Type": "image/svg+xml",
		"Cache-Control": "public, max-age=3600",
	});

export const redirect = (address: string): Reply =>
	new Reply("", 302, { Location: address });
