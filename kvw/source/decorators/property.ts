import type { Base } from "../lib/model/base";
import { keep, kept } from "../lib/model/base";
import { serializer } from "./serialize";

/**
 * A typed field: every value assigned goes through the type's conversion, those of the server
 * included. The field is sent with the record.
 *
 *     @property(Number) accessor buyIn!: number;
 */
export function property<T>(type: (value: never) => T) {
	return <R extends Base<object>>(
		_target: ClassAccessorDecoratorTarget<R, T>,
		context: ClassAccessorDecoratorContext<R, T>,
	): ClassAccessorDecoratorResult<R, T> => {
		const name = String(context.name);
		serializer(context).push(name);
		return {
			get() {
				return kept<T>(this, name) as T;
			},
			set(value) {
				keep(this, name, type(value as never));
			},
		};
	};
}
