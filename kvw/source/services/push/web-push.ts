import { fromBase64 } from "../../lib/base64";
import { Device } from "../../models/device";
import { config } from "../config";

/** Whether this browser takes web pushes and the configuration has the key for them. */
export const isSupported = (): boolean =>
	"serviceWorker" in navigator &&
	"PushManager" in window &&
	"showNotification" in ServiceWorkerRegistration.prototype &&
	Boolean(config.vapidPublicKey);

export const notificationStatus = (): NotificationPermission =>
	Notification.permission;

async function worker(): Promise<ServiceWorkerRegistration> {
	const registration = await navigator.serviceWorker.getRegistration();
	if (!registration) throw new Error("There is no service worker.");
	return registration;
}

/** The browser's subscription, if it has one. */
export const pushStatus = async (): Promise<PushSubscription | null> =>
	(await worker()).pushManager.getSubscription();

async function isAllowed(): Promise<boolean> {
	const status = notificationStatus();
	if (status !== "default") return status === "granted";
	return (await Notification.requestPermission()) === "granted";
}

async function register(subscription: PushSubscription): Promise<void> {
	await Device.save({ locale: config.lang, ...subscription.toJSON() });
}

/** Subscribes the browser and registers it with the server. */
export async function subscribePush(): Promise<void> {
	const { pushManager } = await navigator.serviceWorker.ready;
	await register(
		await pushManager.subscribe({
			userVisibleOnly: true,
			applicationServerKey: fromBase64(config.vapidPublicKey ?? ""),
		}),
	);
}

/** Ends the subscription, here and on the server, without keeping the caller waiting. */
export function unsubscribePush(): void {
	pushStatus()
		.then(async (subscription) => {
			if (!subscription) return;
			await Device.destroy({ endpoint: subscription.endpoint });
			await subscription.unsubscribe();
		})
		.catch(console.error);
}

/** Tells the server that nobody is signed in at this browser any more. */
export async function detachDevice(): Promise<void> {
	const subscription = await pushStatus();
	if (!subscription) return;
	const { endpoint } = subscription;
	await Device.destroy({ endpoint, action: "detach" });
}

/** Asks for the permission where needed, subscribes and registers the browser. */
export async function initWebPush(): Promise<void> {
	if (!isSupported() || !(await isAllowed())) return;
	const subscription = await pushStatus();
	if (subscription) await register(subscription);
	else await subscribePush();
}
