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

	/** What goes out: texts and bytes as they are, all else as JSON. */
	get content(): string | Uint8Array {
		const { body } = this;
		return typeof body === "string" || body instanceof Uint8Array
			? body
			: JSON.stringify(body, withoutSecrets);
	}

	/** The same answer as it is now: the records in it may change. */
	copy(): Reply {
		return new Reply(this.content, this.status, this.headers);
	}
}

/** Fields that start with "$" are the services' own. */
export function withoutSecrets(key: string, value: unknown): unknown {
	return key.startsWith("$") ? undefined : value;
}

export const html = (body: string, status = 200): Reply =>
	new Reply(body, status, { "Content-Type": "text/html; charset=utf-8" });

export const svg = (body: string): Reply =>
	new Reply(body, 200, {
		"Content-Type": "image/svg+xml",
		"Cache-Control": "public, max-age=3600",
	});

export const redirect = (address: string): Reply =>
	new Reply("", 302, { Location: address });
