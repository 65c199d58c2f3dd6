import { request } from "../../services/request";

const loads = new Map<string, Promise<unknown>>();

async function fetchJson(address: string): Promise<unknown> {
	const answer = await request(address);
	if (!answer.ok) throw new Error(`${answer.status} (${answer.statusText})`);
	return answer.json();
}

/** Loads JSON once for each address of the page; after a failure the next call asks again. */
export function http<T = unknown>(address: string): Promise<T> {
	let load = loads.get(address);
	if (!load) {
		load = fetchJson(address);
		loads.set(address, load);
		load.catch(() => loads.delete(address));
	}
	return load as Promise<T>;
}
