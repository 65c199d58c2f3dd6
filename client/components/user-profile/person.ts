/*
 * Holds what the profile form has to know about a person's fields: which of them administrators
 * may change, which must be unique, and when two values count as the same.
 */
import {
	personalFields,
	takenKeys,
	type UniqueField,
} from "../../../shared/personal-fields";
import type { Person } from "../../services/account-requests";

export type Field = Exclude<keyof Person, "id">;

export const adminAllowedFields: readonly Field[] = [
	"email",
	"username",
	...personalFields,
];

/**
 * A field that the person lacks is kept, as undefined.
 */
export const pick = (person: Person, fields: readonly Field[]): Person =>
	Object.fromEntries(fields.map((field) => [field, person[field]]));

export const isUnique = (field: Field): field is UniqueField =>
	field in takenKeys;

/** The server ignores blanks around a value and the size of its letters. */
const meaning = (value: unknown) =>
	String(value ?? "")
		.trim()
		.toLowerCase();

/**
 * Null, undefined and blanks all equal an empty text.
 */
export const isSame = (one: unknown, other: unknown): boolean =>
	meaning(one) === meaning(other);
