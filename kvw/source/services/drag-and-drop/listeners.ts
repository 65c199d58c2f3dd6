/** What takes an element in when it begins to listen, and gives it up when it no longer does. */
export interface Role {
	add(element: Element): void;
	delete(element: Element): void;
}

type Listener = EventListenerOrEventListenerObject;

const add = EventTarget.prototype.addEventListener;
const remove = EventTarget.prototype.removeEventListener;

/**
 * Elements take part in dragging by listening to its events, in whichever way: so this watches the
 * elements' `addEventListener` and `removeEventListener` for the names of each role.
 */
export function watchListeners(roles: ReadonlyMap<Role, string[]>): void {
	const roleOf = new Map<string, Role>();
	for (const [role, names] of roles)
		for (const name of names) roleOf.set(name, role);

	const listeners = new WeakMap<Element, Map<string, Set<Listener>>>();

	function update(element: Element, role: Role): void {
		const own = listeners.get(element);
		const listens = roles.get(role)?.some((name) => own?.get(name)?.size);
		if (listens) role.add(element);
		else role.delete(element);
	}

	function listenersOf(element: Element, name: string): Set<Listener> {
		const own = listeners.get(element) ?? new Map<string, Set<Listener>>();
		listeners.set(element, own);
		const named = own.get(name) ?? new Set();
		own.set(name, named);
		return named;
	}

	Element.prototype.addEventListener = function (
		this: Element,
		name: string,
		listener: Listener | null,
		options?: boolean | AddEventListenerOptions,
	) {
		add.call(this, name, listener, options);
		const role = roleOf.get(name);
		if (!role || !listener) return;
		listenersOf(this, name).add(listener);
		update(this, role);
	};

	Element.prototype.removeEventListener = function (
		this: Element,
		name: string,
		listener: Listener | null,
		options?: boolean | EventListenerOptions,
	) {
		remove.call(this, name, listener, options);
		const role = roleOf.get(name);
		if (!role || !listener) return;
		listenersOf(this, name).delete(listener);
		update(this, role);
	};
}
