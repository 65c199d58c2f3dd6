import { config } from "../config";
import { keepTrying } from "../network/keep-trying";
import { LiveSocket } from "./live-socket";

// A path in the address would name a room space of the socket server, which the API's path doesn't.
const api =
	config.root && new URL(config.root, globalThis.document?.baseURI).origin;
const address = config.ws || api;

/** The page's one connection to the socket server. */
const webSocket = new LiveSocket();

/** The library is a tenth of what a first visit needs, and nothing that shows at first waits for it. */
async function open(): Promise<void> {
	let isLate = false;
	const { io } = await keepTrying(
		() => import("socket.io-client"),
		(failure) => {
			isLate = true;
			console.warn(failure);
		},
	);
	const socket = io(address, {
		transports: ["websocket"],
		autoConnect: Boolean(address),
		// A server that comes back finds all pages waiting for it.
		reconnectionDelayMax: 30_000,
	});
	webSocket.use(socket, { isLate });
	// Who is back from a tunnel needn't wait for the next try. Alone, `connect` does nothing until then.
	if (address)
		globalThis.addEventListener?.("online", () =>
			socket.disconnect().connect(),
		);
}

open();

export default webSocket;
