/*
 * Applies two sources to a class with own, inherited and missing members, and logs the function
 * calls to show their order.
 */
import { expect, test } from "vitest";
import { mixin } from "./mixin";

test("a source's functions run before the class's own, its other members replace them", () => {
	const calls: string[] = [];
	const record =
		(name: string) =>
		(...values: unknown[]) => {
			calls.push([name, ...values].join(" "));
			return name;
		};
	class Base {
		inherited = true;
		detached(value: string) {
			return record("base")(value);
		}
	}
	@mixin(
		{
			attached: record("first"),
			detached: record("first"),
			alone: record("alone"),
		},
		{
			attached: record("second"),
			get size() {
				return 2;
			},
		},
	)
	class Element extends Base {
		/**
		 * A real field would lie on the instance and hide the function that the mixin puts on the
		 * prototype.
		 */
		declare alone: () => string;
		get size() {
			return 1;
		}
		attached(value: string) {
			return record("own")(value);
		}
	}
	const element = new Element();
	expect(element.attached("x")).toBe("own");
	// The second source wraps what the first has already wrapped, so it runs first.
	expect(calls.splice(0)).toEqual(["second x", "first x", "own x"]);
	expect(element.detached("y")).toBe("base");
	expect(calls.splice(0)).toEqual(["first y", "base y"]);
	expect(element.alone()).toBe("alone");
	expect(element.size).toBe(2);
	// The wrapper lies on the prototype of `Element`, which leaves `Base` unchanged.
	expect(new Base().detached("z")).toBe("base");
	expect(calls.at(-1)).toBe("base z");
});
