import { deviceReady } from "../../kvw/source/services/page/phone-shell";

/** The app's store in the phone's secure key storage. */
const STORE = "kelvane";

/** Keeps a value in the phone's secure storage; what goes wrong is only noted. */
export async function setSecureStorageValue(
	key: string,
	value: string,
): Promise<void> {
	if (!key) return;
	try {
		const store = await globalThis.phoneShell?.openStore?.(STORE);
		if (!store?.set) throw new Error("SS set error, SS not found");
		await store.set(key, value);
	} catch (error) {
		console.warn(error);
	}
}

export async function getSecureStorageValue(key: string): Promise<string> {
	await deviceReady();
	if (!key) throw new Error("SS retrieval error, missing key");
	const store = await globalThis.phoneShell?.openStore?.(STORE);
	if (!store?.get) throw new Error("SS get error, SS not found");
	return store.get(key);
}
