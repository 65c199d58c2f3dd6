import type { Services } from "./start";

export interface Answer {
	status: number;
	// biome-ignore lint/suspicious/noExplicitAny: whatever the services answer
	body: any;
}

interface Request {
	method?: string;
	/** The site that asks. */
	brand?: string;
	token?: string;
	body?: object;
}

/** Sends a request as the client does; without a token as a guest. */
export async function call(
	address: string,
	{ brand = "kelvane", method = "GET", token = "-", body }: Request = {},
): Promise<Answer> {
	const response = await fetch(address, {
		method,
		headers: {
			Authorization: `Bearer ${brand} ${token}`,
			"Content-Type": "application/json",
		},
		body: body ? JSON.stringify(body) : undefined,
	});
	return { status: response.status, body: await response.json() };
}

/** What the tests of the services ask of those that they have started. */
export function client({ control: port, wallet }: Services) {
	/** Gives an order to the control port: `await control("POST clock", { by: 1000 })`. */
	async function control(order: string, body?: object) {
		const [method, path] = order.split(" ");
		return (await call(`${port}/${path}`, { method, body })).body;
	}

	/** The login token of somebody in the sample data. */
	const signIn = async (name: string, more = {}): Promise<string> =>
		(await control("POST tokens", { email: `${name}@example.com`, ...more }))
			.token;

	const balance = async (token: string): Promise<number> =>
		(await call(`${wallet}/accounts/my`, { token })).body.accounts[0].balance;

	return { control, signIn, balance };
}
