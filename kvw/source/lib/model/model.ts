import { serializer } from "../../decorators/serialize";
import type { Base } from "./base";
import { toTableName } from "./names";
import { modelsOf, storeOf } from "./store";

type AnyClass = typeof Base<object>;

const registered = new Map<string, AnyClass>();

function takeOver(from: object, to: object, except: string[]): void {
	for (const key of Reflect.ownKeys(from)) {
		if (except.includes(key as string)) continue;
		const member = Object.getOwnPropertyDescriptor(from, key);
		const own = Object.getOwnPropertyDescriptor(to, key);
		if (member && own?.configurable !== false)
			Object.defineProperty(to, key, member);
	}
}

/**
 * Registers a record class under a name, by default its own, among the classes of its API. It stands
 * on top of the other decorators of the class.
 *
 * Defined a second time, as when a module is reloaded, the class that is in use takes over the new
 * members and stays the one that everyone holds.
 */
export function model(name?: string, tableName?: string) {
	return <C extends abstract new () => Base<object>>(
		value: C,
		context: ClassDecoratorContext<C>,
	): C => {
		const owner = value as unknown as AnyClass;
		// Static fields have no value yet, and a minifier may rename the class.
		const className = context.name as string;
		const models = modelsOf(owner);
		const id = `${owner.root ?? ""}/${className}`;
		const known = registered.get(id);
		if (known) {
			takeOver(owner, known, ["name", "length", "prototype"]);
			takeOver(owner.prototype, known.prototype, ["constructor"]);
			known.properties = serializer(context);
			storeOf(known).ways.clear();
			return known as unknown as C;
		}
		const define = (key: string, content: unknown) =>
			Object.defineProperty(owner, key, {
				configurable: true,
				writable: true,
				value: content,
			});
		define("className", className);
		define("tableName", tableName ?? toTableName(className));
		define("properties", serializer(context));
		registered.set(id, owner);
		models[name ?? className] = owner;
		return value;
	};
}
