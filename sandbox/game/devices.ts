import type { Call } from "../frame/call";
import { resource } from "../frame/part";

/** A browser or phone that gets push notices. */
export interface Device {
	id: number;
	endpoint: string;
	locale?: string;
	/** Absent after a log-out. */
	$userId?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		devices: Device;
	}
}

const known = ({ world, body }: Call): Device | undefined =>
	world.game.devices.find((device) => device.endpoint === body.endpoint);

export default resource({
	api: "game",
	name: "devices",
	calls: {
		// The same device comes again at every start.
		POST: (call) => {
			const { devices } = call.world.game;
			const endpoint = String(call.body.endpoint ?? "");
			const device = known(call) ?? devices.add({ endpoint });
			device.$userId = call.user?.id;
			device.locale = String(call.body.locale ?? "en");
		},
		DELETE: (call) => {
			const device = known(call);
			if (!device) return;
			if (call.body.action === "detach") device.$userId = undefined;
			else call.world.game.devices.remove(device);
		},
	},
});
