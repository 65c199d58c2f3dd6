import { type ComponentClass, defineTyped } from "./attributes";
import { ComponentElement } from "./element";

/** What `Validatable` gives a class that extends `ValidatedElement`. */
export interface Validated {
	required: boolean;
	maxlength: number | undefined;
	minlength: number | undefined;
	pattern: RegExp | undefined;
	patternErrorMessage: string | undefined;
	/** The errors of the last validation. */
	errors: string[];
	isValid: boolean;
	validate(): boolean;
	getFirstError(): string | undefined;
}

/** `ComponentElement`, with the types of what the `Validatable` decorator of the class adds. */
export const ValidatedElement =
	ComponentElement as unknown as abstract new () => ComponentElement &
		Validated;

type Rule = (value: string, element: Validated) => string | false;

/** The rules by the attribute that asks for them. */
const rules: Record<string, Rule> = {
	required: (value) => !value && "can't be blank",
	maxlength: (value, { maxlength = Number.POSITIVE_INFINITY }) =>
		value.length > maxlength && `must be ${maxlength} or less characters long`,
	minlength: (value, { minlength = 0 }) =>
		value !== "" &&
		value.length < minlength &&
		`must be ${minlength} or more characters long`,
	pattern: (value, { pattern, patternErrorMessage }) =>
		value !== "" &&
		pattern?.test(value) === false &&
		(patternErrorMessage || "does not match requested format"),
};

/** Adds the validation of one property, `value` unless said otherwise, by attributes of the element. */
export function Validatable(property = "value") {
	return <C extends ComponentClass<Validated>>(
		declared: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		const { prototype } = declared;
		defineTyped(prototype, "required", Boolean);
		defineTyped(prototype, "maxlength", Number);
		defineTyped(prototype, "minlength", Number);
		defineTyped(prototype, "pattern", RegExp);
		defineTyped(prototype, "pattern-error-message", String);
		const own: Pick<Validated, "errors" | "validate" | "getFirstError"> &
			ThisType<Validated & HTMLElement> = {
			errors: [],
			validate() {
				const value = String(Reflect.get(this, property) || "");
				this.errors = this.getAttributeNames()
					.map((name) => rules[name]?.(value, this))
					.filter((error) => typeof error === "string");
				this.isValid = this.errors.length === 0;
				return this.isValid;
			},
			getFirstError() {
				return this.errors[0];
			},
		};
		Object.assign(prototype, own);
	};
}
