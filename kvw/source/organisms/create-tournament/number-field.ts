import "../../atoms/form-control/form-control";
import type { FormControl } from "../../atoms/form-control/form-control";
import { $, type Child } from "../../lib/template";
import type { Translate } from "../../services/texts/translation";
import { field } from "./field";

/** What a number may be. Its field lowers what is too high by itself. */
export interface Limits {
	min?: number | undefined;
	max?: number | undefined;
	/** The value that means "no limit". */
	infinite?: number | undefined;
	/** 1 where a part of one makes no sense. */
	step?: 1 | undefined;
}

export interface Figure extends Limits {
	name: string;
	value: number | null | undefined;
	take: (value: number) => unknown;
	/** It isn't marked yet: the form corrects it once nobody types any more. */
	isCorrected?: boolean;
	hint?: Child;
	key?: unknown;
	disabled?: boolean;
	renderHash?: string;
	"(input)"?: (event: Event) => void;
}

/** Whether a number can't be sent as it was typed. */
export function isWrong(value: unknown, limits: Limits): boolean {
	const { infinite, min = Number.NEGATIVE_INFINITY, step } = limits;
	const number = Number(value ?? min);
	if (number === infinite) return false;
	return number < min || (step === 1 && !Number.isInteger(number));
}

/** A line with a number. One that can't be sent is marked, with its limit in place of the hint. */
export function numberField(
	t: Translate,
	label: string,
	{ hint, isCorrected, key, take, value, ...looks }: Figure,
): Child {
	const { max, min, name, step } = looks;
	const error = !isCorrected &&
		isWrong(value, looks) && {
			id: `${name}-limit`,
			text: t(step ? "least_whole" : "least", { least: min }),
		};
	return field(
		label,
		$("kv-form-control", {
			...looks,
			type: "number",
			error: Boolean(error),
			"aria-describedby": error ? error.id : undefined,
			"[value]": value ?? undefined,
			"(valueChanged)": ({ currentTarget, value }) => {
				const isNone = max === 0 && Number(value) > 0;
				// For the field itself a highest value of 0 is no limit.
				if (isNone) (currentTarget as FormControl).value = 0;
				take(isNone ? 0 : Number(value));
			},
		}),
		{ error, hint, key },
	);
}
