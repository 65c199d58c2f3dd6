import { belongsTo, endpoint, type Key, model, Resource } from "../lib/model";
import { authorization, inTime } from "../services/network/request";
import type { User } from "./user";

/** A browser or phone that takes push notices. */
@model()
@endpoint("devices")
@belongsTo("user")
export class Device extends Resource {
	declare user: User | undefined;

	/** Ends a push subscription, which has no id but its own data. */
	static override destroy(subscription: object | Key): Promise<Response> {
		return inTime((ask) =>
			ask(`${Device.root}/${Device.path}`, {
				method: "DELETE",
				headers: {
					"Content-Type": "application/json",
					Authorization: authorization(),
				},
				body: JSON.stringify(subscription),
			}),
		);
	}
}

declare global {
	interface GameRecords {
		Device: Device;
	}
}
