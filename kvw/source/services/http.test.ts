/*
 * Runs the HTTP client against a real Node server on this machine, so that what is checked is what
 * went over the wire. The server notes a request in `last` and replies with whatever `answer`
 * holds at that moment. A test sets `answer` or `config`, calls the client and then looks at
 * `last` or at the outcome. `answer` is renewed before each test, whereas changes to `config`
 * carry over.
 */
import { createServer, type IncomingMessage, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { text } from "node:stream/consumers";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { config } from "./config";
import http from "./http";
import { failureKey } from "./network/failure";

let server: Server;
let origin: string;
let last: { line: string; headers: IncomingMessage["headers"]; body: string };
let answer: { status: number; body: string };

beforeAll(async () => {
	server = createServer(async (request, response) => {
		// The body is read to its end before `last` is set and the reply goes out, so `last` is
		// complete once the client's promise settles.
		last = {
			line: `${request.method} ${request.url}`,
			headers: request.headers,
			body: await text(request),
		};
		response.writeHead(answer.status).end(answer.body);
	}).listen(0);
	origin = `http://localhost:${(server.address() as AddressInfo).port}`;
	config.authUrl = `${origin}/auth`;
	config.whiteLabel = "kelvane";
});

afterAll(() => server.close());

beforeEach(() => {
	answer = { status: 200, body: "{}" };
});

// (The fetch of Node leaves out the lone "?" that a browser sends.)
test.each([
	[
		"the path behind the auth API",
		() => http.get("/countries"),
		"GET /auth/countries",
		"",
	],
	[
		"the query over what the path holds",
		() =>
			http.get("/users?page=2&q=a%26b", {
				page: 3,
				ids: [1, 2],
				by: { role: "user" },
			}),
		"GET /auth/users?page=3&q=a%26b&ids[]=1&ids[]=2&by[role]=user",
		"",
	],
	[
		"two arguments as path and body",
		() => http.post("/users", { id: 5 }),
		"POST /auth/users",
		'{"id":5}',
	],
	[
		"three arguments as path, query and body",
		() => http.delete("/users", { a: "x y" }, { id: 5 }),
		"DELETE /auth/users?a=x%20y",
		'{"id":5}',
	],
])("sends %s", async (_, send, line, body) => {
	await send();
	expect(last).toMatchObject({ line, body });
});

test("only the configured APIs get the login token", async () => {
	config.token = "secret";
	await http.get("/users");
	expect(last.headers.authorization).toBe("Bearer kelvane secret");
	// "/authority" begins with the letters of "/auth" but isn't under that folder: compared with
	// closing slashes, "/authority/" doesn't start with "/auth/".
	for (const path of ["/authority", "/other"]) {
		await http.get(origin + path);
		expect(last.headers.authorization).toBeUndefined();
	}
	config.paymentUrl = `${origin}/wallet/v1/`;
	await http.patch(`${origin}/wallet/v1/users`);
	expect(last.headers.authorization).toBe("Bearer kelvane secret");
	config.token = undefined;
	await http.get("/users");
	// Without a login the header is still sent; its two spaces make three parts, even if the last
	// is empty.
	expect(last.headers.authorization?.split(" ")).toHaveLength(3);
});

test("an empty answer says that something is done; a refusal fails with the server's object", async () => {
	answer = { status: 204, body: "" };
	expect(await http.post("/ping")).toEqual({});
	const refusal = { error: "user.invalid_login", email: "a@b.example" };
	answer = { status: 422, body: JSON.stringify(refusal) };
	await expect(http.post("/auth", {})).rejects.toEqual(refusal);
});

test("every failure has a key", async () => {
	// A request that succeeds gives "no failure", which matches no expected key, so an unexpected
	// success can't pass.
	const keyOf = (request: Promise<unknown>) =>
		request.then(() => "no failure", failureKey);
	answer = { status: 422, body: '{"message":"a.b"}' };
	expect(await keyOf(http.get("/"))).toBe("a.b");
	// A page, JSON that was cut off, nothing at all, and valid JSON that is no object: status 200
	// saves none of them.
	for (const body of ["<h1>Welcome</h1>", '{"users":[{"id":', "", '"busy"']) {
		answer = { status: 200, body };
		expect(await keyOf(http.get("/"))).toBe("failure.unknown");
	}
	answer = { status: 502, body: "<h1>Bad gateway</h1>" };
	expect(await keyOf(http.post("/"))).toBe("failure.unknown");
	expect(await keyOf(http.get("http://localhost:1/"))).toBe(
		"failure.unanswered",
	);
});
