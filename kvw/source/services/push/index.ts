import { User } from "../../models/user";
import { config } from "../config";
import * as apple from "./apple-push";
import * as web from "./web-push";

export { initApplePush } from "./apple-push";
export { initWebPush } from "./web-push";

/** Registers the service worker, or removes every one when the configuration asks for none. */
export async function initServiceWorker(): Promise<
	ServiceWorkerRegistration | false
> {
	if (!("serviceWorker" in navigator)) return false;
	const { serviceWorker } = navigator;
	if (config.serviceWorker)
		return serviceWorker.register("/sw.js", { scope: "/" });
	const registrations = await serviceWorker.getRegistrations();
	await Promise.all(registrations.map((worker) => worker.unregister()));
	return false;
}

/** The way in which this browser gets its push messages: Safari's own, or web push. */
export function getPlatform(): "apns" | "fcm" | undefined {
	if (apple.isSupported()) return "apns";
	return web.isSupported() ? "fcm" : undefined;
}

export const isSupported = (): boolean => getPlatform() !== undefined;

/** Whether the user allows push messages. */
export function pushStatus(): NotificationPermission | undefined {
	if (apple.isSupported()) return apple.pushStatus();
	return web.isSupported() ? web.notificationStatus() : undefined;
}

/** Ends the messages of the user who signs out. */
export async function detachDevice(): Promise<void> {
	if (apple.isSupported()) await apple.detachDevice();
	else if (web.isSupported()) await web.detachDevice();
}

/** Sets up the service worker and, for users who want them, the push messages. */
export default async function startPush(): Promise<void> {
	const worker = initServiceWorker();
	const subscribe = async () => {
		const { user } = await User.load("@me");
		if (!user?.subscribed) return;
		await Promise.all([
			apple.initApplePush({ user: user.uid }),
			worker.then(web.initWebPush),
		]);
	};
	await Promise.all([worker, subscribe()]).catch((error) =>
		console.error("Push messages are off:", error),
	);
}
