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

export const userAllowedFields: readonly Field[] = [
	"firstName",
	"lastName",
	"dateOfBirth",
	"phoneNumber",
	"state",
	"city",
	"address",
	"postCode",
	"pan",
];

export const adminAllowedFields: readonly Field[] = [
	"email",
	"username",
	...userAllowedFields,
];

/** No two accounts have the same. */
export type UniqueField = "email" | "username" | "pan";

/** What the form says when somebody else has the value. */
export const takenKeys: Readonly<Record<UniqueField, string>> = {
	email: "error.user.emailInUse",
	username: "error.user.usernameInUse",
	pan: "error.user.panInUse",
};

export const isUnique = (field: Field): field is UniqueField =>
	field in takenKeys;

/** The server ignores blanks around a value and the size of its letters. */
const meaning = (value: unknown) =>
	String(value ?? "")
		.trim()
		.toLowerCase();

export const isSame = (one: unknown, other: unknown): boolean =>
	meaning(one) === meaning(other);
