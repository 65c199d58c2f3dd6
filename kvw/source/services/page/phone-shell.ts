/** A store in the device's secure key storage. A shell without the storage plugin offers no calls. */
export interface SecureStore {
	get?(key: string): Promise<string>;
	set?(key: string, value: string): Promise<void>;
}

/**
 * What the native shell of the phone app offers its pages. The shell's bridge script publishes it
 * as the global `phoneShell` before any other script runs; a browser has none. Besides it the shell
 * sends the events "deviceready" (also to those who come late) and "resume" to the document.
 */
export interface PhoneShell {
	openStore?(name: string): Promise<SecureStore>;
	/** The over-the-air updates of the app's web content. */
	updates?: { synchronise(): unknown };
}

declare global {
	var phoneShell: PhoneShell | undefined;
}

/** Whether the page runs inside the phone app. */
export const isPhone = (): boolean => globalThis.phoneShell !== undefined;

/** Settles once the shell reports that its plugins can be used. */
export const deviceReady = (): Promise<void> =>
	new Promise((resolve) =>
		document.addEventListener("deviceready", () => resolve(), { once: true }),
	);
