import type { Declares } from "../lib/model/types";

/**
 * The names of the fields that are sent with the records of a class besides their own. The list
 * belongs to the class and is made at the first need; a parent's names come first.
 */
export function serializer(context: DecoratorContext): string[] {
	const { metadata } = context as { metadata: { properties?: string[] } };
	if (!Object.hasOwn(metadata, "properties"))
		metadata.properties = [...(metadata.properties ?? [])];
	return metadata.properties as string[];
}

/** Has further fields sent with a record, usually derived ones. */
export function serialize<const Names extends string>(names: readonly Names[]) {
	return <C extends Declares<{ readonly [K in Names]: unknown }>>(
		_owner: C,
		context: ClassDecoratorContext<C>,
	): void => {
		const properties = serializer(context);
		for (const name of names)
			if (!properties.includes(name)) properties.push(name);
	};
}
