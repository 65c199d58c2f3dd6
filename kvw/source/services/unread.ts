import { Notification } from "../models/notification";
import emitter from "./emitter";

/** Rises with each news, so that an answer which was overtaken changes nothing. */
let latest = 0;

function tell(count: number): void {
	latest++;
	emitter.emit("notifications:count", { count });
}

/** Asks for the number of unread notifications. The page hears it as `notifications:count` {count}. */
export async function countUnread(): Promise<void> {
	const turn = ++latest;
	const { count = 0 } = await Notification.load("count", { $reload: true });
	if (turn === latest) tell(count);
}

/** Hears the socket's news of notifications. What comes without the number makes us ask for it. */
export function followUnread({ count }: { count?: number }): void {
	if (typeof count === "number") tell(count);
	else countUnread().catch(console.error);
}
