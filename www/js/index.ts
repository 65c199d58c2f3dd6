/**
 * Fits the app to the phone shell, after the client has set up its configuration and before the
 * router starts. In a browser without the shell only the money switches apply.
 */

export {};

interface Navigate {
	(address: string, ...rest: unknown[]): void;
	base(path: string): void;
}

/** What the client has published, as far as the phone changes it. */
interface Configuration {
	isMoney: unknown;
	isDepositCashoutDisabled(): boolean;
	navigate: ((address: string, ...rest: unknown[]) => void) & Partial<Navigate>;
	front: string;
	token?: string;
	assetPath(path?: string): string;
}

const page = globalThis as unknown as {
	config: Configuration;
	phoneShell?: { updates?: { synchronise(): unknown } };
};
const { config, phoneShell } = page;

/** Addresses that name no page but the one that the app starts with. */
const STARTS = ["", "/", "/login", "/auth/login"];

config.isMoney = false;
config.isDepositCashoutDisabled = () => true;

if (phoneShell) {
	const router = config.navigate as Navigate;
	router.base(location.pathname);
	config.navigate = (address, ...rest) =>
		router(address.replace("/#!", ""), ...rest);

	config.front = config.token ? "/tournaments" : "/login";
	// What a link has opened stays, and so does the page on which somebody has just signed in.
	if (STARTS.includes(location.hash.replace("#!", "")))
		router(`#!${config.front}`);

	// Shells load the package as files, or under an address of their own.
	const { host, pathname, protocol } = location;
	const folder = `${protocol}//${host}${pathname.replace(/[^/]*$/, "")}`;
	config.assetPath = (path = "") =>
		/^(https?|data):/.test(path) ? path : `${folder}assets/${path}`;

	const synchronise = () => {
		if (!phoneShell.updates) return;
		console.log("Syncing");
		phoneShell.updates.synchronise();
	};
	document.addEventListener("deviceready", () => {
		console.log("Device ready");
		synchronise();
		document.addEventListener("resume", () => {
			console.log("Device resume");
			synchronise();
		});
	});
}
