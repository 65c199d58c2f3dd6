type Listener<Values extends unknown[] = never> = (
	...values: Values
) => unknown;

// biome-ignore lint/suspicious/noExplicitAny: a bus of one's own may carry whatever its users agree on
type Anything = Record<string, any[]>;

/**
 * An event bus for what doesn't go through the element tree. Its type says what it carries: the values
 * of each message, by name.
 */
export class Emitter<
	Messages extends Record<keyof Messages, unknown[]> = Anything,
> {
	/** For the type checker alone. */
	declare readonly messages: Messages;
	readonly listeners = new Map<string, Set<Listener>>();

	on<Name extends keyof Messages & string>(
		name: Name,
		callback: Listener<Messages[Name]>,
	): this {
		const callbacks = this.listeners.get(name) ?? new Set();
		this.listeners.set(name, callbacks.add(callback));
		return this;
	}

	emit<Name extends keyof Messages & string>(
		name: Name,
		...values: Messages[Name]
	): this {
		// A listener may take itself or others off, or put itself on again.
		const callbacks = this.listeners.get(name);
		for (const callback of [...(callbacks ?? [])])
			if (callbacks?.has(callback)) callback(...(values as never));
		return this;
	}

	/** Removes the given listener, or all of the name when none is given. */
	off<Name extends keyof Messages & string>(
		name: Name,
		callback?: Listener<Messages[Name]>,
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
	event<Name extends keyof Messages & string>(name: Name) {
		return (observer: { next: Listener<Messages[Name]> }): (() => void) => {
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

/** The page's bus; `messages.ts` lists what it carries. */
export default new Emitter<BusMessages>();
