/**
 * The server's end of the socket, for tests in which the page hears news:
 *
 *     vi.mock("socket.io-client", () => import("../../lib/testing/socket"));
 *
 *     socket.receive("fantasy:live", { tournaments: [tournament] });
 */
export const socket = {
	connected: true,
	receive: (_name: string, _data: object): void => {},
	io: { on: () => {} },
	on: () => {},
	onAny(receive: (name: string, data: object) => void) {
		this.receive = receive;
	},
	emit: () => {},
};

export const io = () => socket;
