import { config } from "./config";
import { attempt } from "./network/attempts";
import { readQuery } from "./network/query";
import {
	authorization,
	inTime,
	noteStatus,
	queryify,
	readJson,
	request,
} from "./network/request";
import { localStore } from "./page/storage";

type Method = "GET" | "PUT" | "POST" | "PATCH" | "DELETE";

function addressOf(path: string, query?: object): string {
	const [base = "", ...rest] = path.split("?");
	const address = /^https?:\/\//.test(path)
		? base
		: (config.authUrl ?? "") + base;
	return `${address}?${queryify({ ...readQuery(rest.join("?")), ...query })}`;
}

/** Whether the address lies under one of the configured APIs: no other service gets the login token. */
function isOwnApi(address: string): boolean {
	const page = globalThis.document?.baseURI;
	const { origin, pathname } = new URL(address, page);
	return [config.authUrl ?? "/", config.root, config.paymentUrl].some((api) => {
		if (api === undefined) return false;
		const root = new URL(api, page);
		const folder = root.pathname.replace(/\/?$/, "/");
		return root.origin === origin && `${pathname}/`.startsWith(folder);
	});
}

async function send<T>(
	method: Method,
	path: string,
	query?: object,
	body?: object,
): Promise<T> {
	const address = addressOf(path, query);
	const headers: Record<string, string> = {
		Accept: "application/json",
		"Content-Type": "application/json",
	};
	if (isOwnApi(address))
		headers.Authorization = authorization(
			config.token || localStore.getItem("kvToken") || undefined,
		);
	const isWrite = method !== "GET";
	const exchange = async (ask: typeof fetch) => {
		const response = await ask(address, {
			method,
			headers,
			body: body && JSON.stringify(body),
			// A browser's cache keeps all who ask the same waiting for an answer that may never come.
			cache: "no-store",
			// The page is loaded afresh after a log-out, of which the server has to hear.
			keepalive: method === "DELETE",
		});
		const answer = await readJson<T>(response, { isWrite });
		if (!response.ok) throw noteStatus(response, answer as object);
		return answer;
	};
	return attempt(`${method} ${address}`, () =>
		isWrite ? inTime(exchange) : exchange(request),
	);
}

/** Two arguments are a path and a body, three a path, a query and a body. */
const sender =
	(method: Method) =>
	<T = unknown>(
		path: string,
		query?: object | null,
		body?: object | null,
	): Promise<T> =>
		body
			? send<T>(method, path, query ?? {}, body)
			: send<T>(method, path, {}, query ?? undefined);

/**
 * The JSON client of the auth API; relative paths stand under its address. Gives the parsed answer
 * or fails with the server's error object, whose key `failureKey` reads.
 */
const http = {
	get: <T = unknown>(path: string, query?: object): Promise<T> =>
		send<T>("GET", path, query),
	put: sender("PUT"),
	post: sender("POST"),
	patch: sender("PATCH"),
	delete: sender("DELETE"),
};

export default http;
