import type { Call } from "./call";
import type { Reply } from "./reply";

/**
 * Whatever moves money is sent with a `uuid`, and so are chat messages and operators' books. The same one
 * again, from the same user, is a repetition, whatever else it says: it is answered with the first result
 * and changes nothing, also while the first is still being carried out. What was refused may be tried
 * again.
 */
export class Repetitions {
	readonly #results = new Map<string, Promise<Reply>>();

	answer(call: Call, carryOut: () => Promise<Reply>): Promise<Reply> {
		const isJson = call.headers["content-type"]?.includes("json");
		const uuid = isJson && call.body.uuid;
		if (typeof uuid !== "string") return carryOut();
		const key = `${call.account?.id} ${uuid}`;
		const known = this.#results.get(key);
		if (known) return known;
		const result = carryOut().then((reply) => {
			if (reply.status < 400) return reply.copy();
			this.#results.delete(key);
			return reply;
		});
		this.#results.set(key, result);
		return result;
	}

	clear(): void {
		this.#results.clear();
	}
}
