/** What people may change of their own data, as long as nobody has checked it. */
export const personalFields = [
	"firstName",
	"lastName",
	"dateOfBirth",
	"phoneNumber",
	"state",
	"city",
	"address",
	"postCode",
	"pan",
] as const;

/** The fields that no two accounts have the same, with the key that says so. */
export const takenKeys = {
	email: "user.emailInUse",
	username: "user.usernameInUse",
	pan: "user.panInUse",
} as const;

export type UniqueField = keyof typeof takenKeys;
