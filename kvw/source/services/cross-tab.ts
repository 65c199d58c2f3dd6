import { localStore } from "./page/storage";

type Callback<T> = (data: T) => unknown;

// What lets somebody sign in must not stay in the storage. The other tabs hear it all the same.
const holdsToken = (data: unknown) =>
	Object.keys(Object(data)).some((name) => /token$/i.test(name));

/**
 * Messages between the open tabs of the site. With data it writes one to the other tabs; with a
 * callback it hears every message of the channel for the life of the page; either way of hearing
 * gives a promise of the next one. Equal data written twice arrives once: add something random.
 */
export function crossTab<Channel extends keyof TabMessages>(
	channel: Channel,
	callback?: Callback<TabMessages[Channel]>,
): Promise<TabMessages[Channel]>;
export function crossTab<Channel extends keyof TabMessages>(
	channel: Channel,
	data: TabMessages[Channel],
): void;
export function crossTab<T>(
	channel: string,
	data?: unknown,
): Promise<T> | undefined {
	const key = `cross:tab!${channel}`;
	if (data !== undefined && typeof data !== "function") {
		localStore.setItem(key, JSON.stringify(data));
		if (holdsToken(data)) localStore.removeItem(key);
		return undefined;
	}
	const callback = data as Callback<T> | undefined;
	return new Promise((resolve, reject) => {
		const hear = ({ key: changed, newValue }: StorageEvent) => {
			if (changed !== key || newValue === null) return;
			if (!callback) removeEventListener("storage", hear);
			let message: T;
			try {
				message = JSON.parse(newValue);
			} catch (error) {
				reject(error);
				return;
			}
			resolve(message);
			callback?.(message);
		};
		addEventListener("storage", hear);
	});
}

export default crossTab;
