import {
	personalFields,
	takenKeys,
	type UniqueField,
} from "../../../shared/personal-fields";

/** What the auth API knows about a person. */
export interface Person {
	readonly id?: number | string;
	email?: string | null;
	username?: string | null;
	firstName?: string | null;
	lastName?: string | null;
	dateOfBirth?: string | null;
	pan?: string | null;
	state?: string | null;
	city?: string | null;
	address?: string | null;
	postCode?: string | null;
	phoneNumber?: string | number | null;
}

export type Field = Exclude<keyof Person, "id">;

export const adminAllowedFields: readonly Field[] = [
	"email",
	"username",
	...personalFields,
];

export const isUnique = (field: Field): field is UniqueField =>
	field in takenKeys;

/** The server ignores blanks around a value and the size of its letters. */
const meaning = (value: unknown) =>
	String(value ?? "")
		.trim()
		.toLowerCase();

export const isSame = (one: unknown, other: unknown): boolean =>
	meaning(one) === meaning(other);
