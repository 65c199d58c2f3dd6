type Listener<Values extends unknown[] = never> = (
	...values: Values
) => unknown;

/** An event bus for what doesn't go through the element tree. */
export class Emitter {
	readonly listeners = new Map<string, Set<Listener>>();

	on<Values extends unknown[]>(name: string, callback: Listener<Values>): this {
		const callbacks = this.listeners.get(name) ?? new Set();
		this.listeners.set(name, callbacks.add(callback));
		return this;
	}

	emit(name: string, ...values: unknown[]): this {
		// A listener may take itself or others off, or put itself on again.
		const callbacks = this.listeners.get(name);
		for (const callback of [...(callbacks ?? [])])
			if (callbacks?.has(callback)) callback(...(values as never));
		return this;
	}

	/** Removes the given listener, or all of the name when none is given. */
	off<Values extends unknown[]>(
		name: string,
		callback?: Listener<Values>,
	): this {
		const callbacks = this.listeners.get(name);
		if (callback) callbacks?.delete(callback);
		else callbacks?.clear();
		if (!callbacks?.size) this.listeners.delete(name);
		return this;
	}

	has(name: string): boolean {
		return this.listeners.has(name);
	}

	/** Subscribes an observer to the name; the result unsubscribes it. */
	event(name: string) {
		return <Values extends unknown[]>(observer: {
			next: Listener<Values>;
		}): (() => void) => {
			const next = observer.next.bind(observer);
			this.on(name, next);
			return () => {
				this.off(name, next);
			};
		};
	}
}

/** A new bus of its own. */
export const emitter = (): Emitter => new Emitter();

/** The page's bus. */
export default new Emitter();
