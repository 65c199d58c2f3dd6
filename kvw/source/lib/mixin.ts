type Method = (this: unknown, ...args: unknown[]) => unknown;

function inherited(prototype: object, name: string): unknown {
	for (let from = prototype; from; from = Object.getPrototypeOf(from)) {
		const member = Object.getOwnPropertyDescriptor(from, name);
		if (member) return member.value;
	}
	return undefined;
}

/**
 * Class decorator that copies the members of the sources onto the class's instances. Where both
 * have a function of one name, the source's runs first and the class's one gives the result; any
 * other member replaces the class's.
 */
export const mixin =
	(...sources: object[]) =>
	(target: abstract new (...args: never[]) => object): void => {
		const { prototype } = target;
		for (const source of sources) {
			for (const [name, member] of Object.entries(
				Object.getOwnPropertyDescriptors(source),
			)) {
				const own = inherited(prototype, name);
				if (typeof member.value === "function" && typeof own === "function") {
					const before = member.value as Method;
					const after = own as Method;
					member.value = function (this: unknown, ...args: unknown[]) {
						before.apply(this, args);
						return after.apply(this, args);
					};
				}
				Object.defineProperty(prototype, name, {
					...member,
					configurable: true,
				});
			}
		}
	};
