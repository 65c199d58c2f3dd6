import type { Control } from "./control";

/** What a journey means to go wrong, as `expectFailure` takes it. */
type Expect = (what: string | RegExp) => unknown;

/**
 * What may befall the services. It lasts until they heal. Calls are named as "/game/banners",
 * "PATCH /auth/auth" or "/game/*".
 */
export class Services {
	readonly #control: Control;
	readonly #expect: Expect;

	constructor(control: Control, expect: Expect) {
		this.#control = control;
		this.#expect = expect;
	}

	#next(call: string, fault: object) {
		const [path, method] = call.split(" ").reverse();
		return this.#control.next({ path, method, times: 0, ...fault });
	}

	/** They take so many milliseconds for an answer. */
	slow = (call: string, delay: number) => this.#next(call, { delay });

	/** They refuse, with a status and a failure key. */
	fail(call: string, status = 500, body = "server.failed") {
		this.#expect(new RegExp(`${call.replace("*", ".*")} ${status}`));
		this.#expect(body);
		return this.#next(call, { status, body });
	}

	/** They answer with a web page, as a proxy that has lost its way to them. */
	babble(call: string) {
		this.#expect("StrayAnswer");
		return this.#next(call, { text: "<!doctype html><h1>Welcome</h1>" });
	}

	heal = () => this.#control.send("DELETE", "next");

	/** The socket breaks, and can't be opened again for so many milliseconds. */
	cut(milliseconds: number) {
		this.#expect("WebSocket");
		return this.#control.cutSocket(milliseconds);
	}
}
