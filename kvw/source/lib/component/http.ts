import { readAnswer, request } from "../../services/network/request";

const loads = new Map<string, Promise<unknown>>();

/** Loads JSON once for each address of the page; after a failure the next call asks again. */
export function http<T = unknown>(address: string): Promise<T> {
	let load = loads.get(address);
	if (!load) {
		load = request(address).then(readAnswer);
		loads.set(address, load);
		load.catch(() => loads.delete(address));
	}
	return load as Promise<T>;
}
