import type { ComponentElement } from "../../lib/component/element";
import { Latest } from "../../lib/latest";
import { Notification } from "../../models/notification";
import emitter from "../emitter";
import { retryUnseen } from "../loading/load-failure";
import { signedIn } from "../network/login-token";
import { soon } from "./soon";
import webSocket from "./web-socket";

const latest = new Latest();

function tell(count: number): void {
	emitter.emit("notifications:count", { count });
}

/** Asks for the number of unread notifications. The page hears it as `notifications:count` {count}. */
export async function countUnread(badge: ComponentElement): Promise<void> {
	const load = Notification.load("count", { $reload: true });
	try {
		const answer = await latest.take("count", load);
		if (answer) tell(answer.count ?? 0);
	} catch (failure) {
		console.warn(failure);
		retryUnseen(badge, () => signedIn() && countUnread(badge));
	}
}

/** Hears the socket's news of notifications. What comes without the number makes us ask for it. */
export function followUnread(badge: ComponentElement): void {
	const ask = soon(badge, () => countUnread(badge));
	const news = "notifications:count notifications:item";
	badge.listen(webSocket, news, ({ count }: { count?: number }) => {
		if (typeof count !== "number") {
			ask();
			return;
		}
		// The news is newer than any answer on its way.
		latest.take("count");
		tell(count);
	});
}
