import { io } from "socket.io-client";
import { config } from "../config";
import { LiveSocket } from "./live-socket";

// A path in the address would name a room space of the socket server, which the API's path doesn't.
const api =
	config.root && new URL(config.root, globalThis.document?.baseURI).origin;
const address = config.ws || api;

/** The page's one connection to the socket server, opened when this module loads. */
export default new LiveSocket(
	io(address, {
		transports: ["websocket"],
		autoConnect: Boolean(address),
		// A server that comes back finds all pages waiting for it.
		reconnectionDelayMax: 30_000,
	}),
);
