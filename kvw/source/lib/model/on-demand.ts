import { inTime } from "../../services/network/request";
import { toClassName } from "./names";
import { modelsOf } from "./store";

type Load = () => Promise<unknown>;

/** By the classes of an API: the names of those that few screens need, and what loads them. */
const rare = new WeakMap<object, [load: Load, names: string[]]>();

/**
 * Names record classes of the game API, with blanks between, that come when they are needed: the first
 * answer that names one waits for them. Whoever uses such a class in code imports it as ever.
 */
export function onDemand(load: Load, names: string): void {
	rare.set(modelsOf({}), [load, names.split(" ")]);
}

/** What loads the class, if that is still to be done. */
export function loadOf(models: object, className: string): Load | undefined {
	const [load, names] = rare.get(models) ?? [];
	return !(className in models) && names?.includes(className)
		? load
		: undefined;
}

/** Loads the classes that an answer names, if they aren't there. */
export async function loadClasses(
	owner: { root?: string },
	answer: object,
): Promise<void> {
	const models = modelsOf(owner);
	const loads = Object.keys(answer).map((key) =>
		loadOf(models, toClassName(key)),
	);
	const load = loads.find(Boolean);
	if (load) await inTime(load);
}
