/*
 * Runs the push service in a real browser page, with the server model, the service worker and the
 * permission prompt replaced by stubs. Each test picks a situation through the helpers, calls the
 * public functions of the push index, and reads the outcome from the recorded calls to save,
 * destroy and subscribe. The shared configuration decides which platform counts as supported, so
 * it is set anew before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { Device } from "../../models/device";
import { User } from "../../models/user";
import { config } from "../config";
import startPush, {
	detachDevice,
	getPlatform,
	initApplePush,
	initWebPush,
	pushStatus,
} from ".";

const save = vi.spyOn(Device, "save").mockResolvedValue({});
const destroy = vi.spyOn(Device, "destroy").mockResolvedValue(new Response());

const subscription = {
	endpoint: "https://push.example/1",
	// Registration spreads this result into the saved device, so the keys reach the server only
	// through it.
	toJSON: () => ({ endpoint: "https://push.example/1", keys: { auth: "a" } }),
};
const subscribe = vi.fn((_options: PushSubscriptionOptionsInit) =>
	Promise.resolve(subscription),
);

/** Gives the browser a service worker with or without a subscription. */
function useWorker(current: object | null) {
	const registration = {
		pushManager: { getSubscription: async () => current, subscribe },
		unregister: vi.fn(),
	} as unknown as ServiceWorkerRegistration;
	const { serviceWorker } = navigator;
	vi.spyOn(serviceWorker, "getRegistration").mockResolvedValue(registration);
	vi.spyOn(serviceWorker, "register").mockResolvedValue(registration);
	vi.spyOn(serviceWorker, "getRegistrations").mockResolvedValue([registration]);
	// Looking up a subscription goes through getRegistration, but making a new one waits for
	// ready, so both have to lead to the same stub.
	vi.spyOn(serviceWorker, "ready", "get").mockReturnValue(
		Promise.resolve(registration),
	);
	return registration;
}

const usePermission = (permission: NotificationPermission) =>
	vi.spyOn(Notification, "permission", "get").mockReturnValue(permission);

/** Gives the browser Safari's own push interface. */
function useSafari(...permissions: object[]) {
	// Answers at once with the second permission; the first is what the browser reports before any
	// question.
	const requestPermission = vi.fn((_service, _id, _user, answer) =>
		answer(permissions[1]),
	);
	window.safari = {
		pushNotification: {
			permission: () => permissions[0] as never,
			requestPermission,
		},
	};
	config.applePushId = "web.example";
	return requestPermission;
}

beforeEach(() => {
	// Clearing drops the recorded calls but keeps the stubbed answers, so call counts hold for one
	// test.
	save.mockClear();
	destroy.mockClear();
	subscribe.mockClear();
	Object.assign(config, {
		lang: "en",
		root: "/game",
		whiteLabel: "kelvane",
		vapidPublicKey: "-_8",
		serviceWorker: "true",
		applePushId: undefined,
	});
	// Safari's interface is checked first and would hide web push if it were left over from
	// another test.
	window.safari = undefined;
	usePermission("granted");
	vi.spyOn(User, "load").mockResolvedValue({
		user: User.create({ id: 1, uid: 9, subscribed: true }),
	} as never);
});
afterEach(() => {
	config.vapidPublicKey = undefined;
});

test("the platform is Safari's own, else web push, else none", () => {
	expect([getPlatform(), pushStatus()]).toEqual(["fcm", "granted"]);
	// With no permission given, the stub reports undefined, and the status falls back to "denied".
	useSafari();
	expect([getPlatform(), pushStatus()]).toEqual(["apns", "denied"]);
	config.applePushId = undefined;
	config.vapidPublicKey = undefined;
	expect([getPlatform(), pushStatus()]).toEqual([undefined, undefined]);
});

test("a known subscription is saved again, without a question", async () => {
	useWorker(subscription);
	await startPush();
	expect(save.mock.calls).toEqual([
		[{ locale: "en", ...subscription.toJSON() }],
	]);
	expect(subscribe).not.toHaveBeenCalled();
	await detachDevice();
	expect(destroy).toHaveBeenCalledWith({
		endpoint: subscription.endpoint,
		action: "detach",
	});
});

test("a new browser subscribes with the server's key, if the user allows it", async () => {
	useWorker(null);
	usePermission("default");
	const ask = vi.spyOn(Notification, "requestPermission");
	// The refusal ends the first attempt before any subscription is looked up; only the second
	// gets as far as subscribing.
	ask.mockResolvedValueOnce("denied");
	await initWebPush();
	expect(subscribe).not.toHaveBeenCalled();
	ask.mockResolvedValueOnce("granted");
	await initWebPush();
	const { applicationServerKey } = subscribe.mock.lastCall?.[0] ?? {};
	// The URL-safe characters "-", "_" and "8" stand for 62, 63 and 60; their 18 bits give the
	// bytes 251 and 255, with two bits left over.
	expect(applicationServerKey).toEqual(new Uint8Array([251, 255]));
	expect(save).toHaveBeenCalledOnce();
});

test("who wants no messages gets none, and without the setting the worker goes", async () => {
	const registration = useWorker(subscription);
	config.serviceWorker = undefined;
	vi.mocked(User.load).mockResolvedValue({} as never);
	await startPush();
	expect(registration.unregister).toHaveBeenCalledOnce();
	expect(save).not.toHaveBeenCalled();
});

test("Safari asks once and registers the device that was allowed", async () => {
	const granted = { permission: "granted", deviceToken: "T" };
	const ask = useSafari({ permission: "default" }, granted);
	expect(await initApplePush({ user: 9 })).toBe(granted);
	expect(ask.mock.lastCall?.slice(0, 3)).toEqual([
		"/game/apns",
		"web.example",
		{ client: "kelvane", user: 9 },
	]);
	expect(save.mock.lastCall?.[0]).toMatchObject({ token: "T", locale: "en" });
	// A denied permission is neither asked about nor saved, and without a device token detaching
	// sends nothing, so the single save below is the earlier one.
	useSafari({ permission: "denied" });
	await initApplePush();
	await detachDevice();
	expect(save).toHaveBeenCalledOnce();
	expect(destroy).not.toHaveBeenCalled();
});
