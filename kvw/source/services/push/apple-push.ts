import { Device } from "../../models/device";
import { config } from "../config";

export interface ApplePermission {
	permission: NotificationPermission;
	deviceToken?: string;
}

interface ApplePush {
	permission(id: string): ApplePermission | undefined;
	requestPermission(
		service: string,
		id: string,
		user: object,
		answer: (permission: ApplePermission) => void,
	): void;
}

declare global {
	interface Window {
		safari?: { pushNotification?: ApplePush };
	}
}

const ENDPOINT = "https://api.push.apple.com";

/** Safari's own push interface, where the browser has it and the configuration names a push id. */
function available(): { push: ApplePush; id: string } | undefined {
	const push = window.safari?.pushNotification;
	const id = config.applePushId;
	return push && id ? { push, id } : undefined;
}

export const isSupported = (): boolean => available() !== undefined;

const currentPermission = (): ApplePermission | undefined => {
	const apple = available();
	return apple?.push.permission(apple.id);
};

export const pushStatus = (): NotificationPermission =>
	currentPermission()?.permission ?? "denied";

/** Tells the server that nobody is signed in at this browser any more. */
export async function detachDevice(): Promise<void> {
	const token = currentPermission()?.deviceToken;
	if (token)
		await Device.destroy({ endpoint: ENDPOINT, token, action: "detach" });
}

/**
 * Asks for the permission where needed and registers the device; the fields tell the push service
 * who the user is.
 */
export async function initApplePush(
	user: object = {},
): Promise<ApplePermission | object> {
	const apple = available();
	if (!apple) return {};
	let permission = apple.push.permission(apple.id);
	if (permission?.permission === "default")
		permission = await new Promise<ApplePermission>((resolve) =>
			apple.push.requestPermission(
				`${config.root}/apns`,
				apple.id,
				{ client: config.whiteLabel, ...user },
				resolve,
			),
		);
	if (permission?.permission === "granted")
		Device.save({
			endpoint: ENDPOINT,
			token: permission.deviceToken,
			locale: config.lang,
		}).catch(console.error);
	return permission ?? {};
}
