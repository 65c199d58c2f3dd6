/** What the control port has ordered for calls to come. */
export interface Fault {
	/** Any method when absent. */
	method?: string;
	/** The whole path, or its beginning followed by "*"; any path when absent. */
	path?: string;
	/** Waits so many milliseconds before the call is carried out. */
	delay?: number;
	/** Refuses the call with this status … */
	status?: number;
	/** … and this answer; a text is a failure key. */
	body?: unknown;
	/** Answers with this text as it stands, such as a web page; with status 200 unless one is given. */
	text?: string;
	/** Cuts the connection before the call is carried out. */
	drop?: boolean;
	/** Carries the call out and cuts the connection without its answer. */
	lose?: boolean;
	/** How many calls it meets: 1 when absent, 0 for all. */
	times?: number;
}

export class Faults {
	#faults: (Fault & { left: number })[] = [];

	add(fault: Fault): void {
		this.#faults.push({ ...fault, left: fault.times || (fault.times ?? 1) });
	}

	clear(): void {
		this.#faults = [];
	}

	/** The oldest order that this call meets; it counts as used. */
	take(method: string, path: string): Fault | undefined {
		const fault = this.#faults.find(
			(one) => (!one.method || one.method === method) && meets(one.path, path),
		);
		if (fault && fault.left > 0 && --fault.left === 0) {
			this.#faults = this.#faults.filter((other) => other !== fault);
		}
		return fault;
	}
}

function meets(wanted: string | undefined, path: string): boolean {
	if (!wanted) return true;
	if (wanted.endsWith("*")) return path.startsWith(wanted.slice(0, -1));
	return path === wanted;
}
