/** The service worker: shows push messages and passes them on to the open pages. */

/** What the server sends, in the language of the device. */
interface Message {
	title: string;
	body: string;
}

interface WorkerEvent extends Event {
	waitUntil(work: Promise<unknown>): void;
}

interface PushEvent extends WorkerEvent {
	data: { json(): Message } | null;
}

interface ClickEvent extends WorkerEvent {
	notification: Notification;
}

interface Page {
	focus(): Promise<unknown>;
	postMessage(message: Message): void;
}

/** The part of the worker's global scope that is used here. */
interface Worker {
	registration: ServiceWorkerRegistration;
	clients: {
		matchAll(options: {
			type: "window";
			includeUncontrolled: boolean;
		}): Promise<Page[]>;
		openWindow(address: string): Promise<unknown>;
	};
	addEventListener(name: "push", listener: (event: PushEvent) => void): void;
	addEventListener(
		name: "notificationclick",
		listener: (event: ClickEvent) => void,
	): void;
}

const worker = self as unknown as Worker;
// A page that was open before this worker counts too.
const pages = () =>
	worker.clients.matchAll({ type: "window", includeUncontrolled: true });

async function show({ title, body }: Message): Promise<void> {
	for (const page of await pages()) page.postMessage({ title, body });
	await worker.registration.showNotification(title, { body });
}

async function openApp(): Promise<void> {
	const [page] = await pages();
	if (page) await page.focus();
	else await worker.clients.openWindow("/");
}

worker.addEventListener("push", (event) => {
	if (event.data) event.waitUntil(show(event.data.json()));
});

worker.addEventListener("notificationclick", (event) => {
	event.notification.close();
	event.waitUntil(openApp());
});

export {};
