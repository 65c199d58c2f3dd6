/*
 * Checks and cleans the fields of a user record, one function per field. Each turns its value into
 * text or a date, tests it step by step and returns early with the key of the broken rule. The
 * combined rules run several of these: most pass the results to test, which picks the first error
 * or merges the cleaned fields, while the profile rule collects the names of all faulty fields.
 * Nothing is thrown for bad input and the record passed in stays unchanged, so callers tell
 * failure from success by whether they get a string.
 */
import dayjs from "dayjs";
import isEmail from "validator/lib/isEmail.js";
import { blacklist } from "../blacklist";
import type { personalFields } from "../personal-fields";

/** A field, a point and the rule that it breaks: "username.blank". */
export type ErrorKey = `${string}.${string}`;

/** Any record of a user, typed in or sent. A rule reads the fields it names. */
type Fields<Name extends string> = { readonly [N in Name]?: unknown };

/**
 * In full years; a birthday that falls today already counts.
 */
const legalAge = 18;

/**
 * A day, alone or with a time and a zone: "2024-06-15" and "2024-06-15T10:30Z" pass, "15.06.2024"
 * does not.
 */
const isoDate =
	/^\d{4}-\d\d-\d\d([T ]\d\d:\d\d(:\d\d(\.\d+)?)?(Z|[+-]\d\d:?\d\d)?)?$/;

/**
 * Missing values become empty text and so end up as blank, while 0 stays "0".
 */
const toText = (value: unknown) =>
	value === undefined || value === null ? "" : String(value);

/** Blanks pass as a number, so that they are reported as missing. */
const isNumber = (text: string) => Number.isFinite(Number(text));

/**
 * Only the first letter changes: "van Dyk" becomes "Van Dyk", "anna maria" becomes "Anna maria".
 */
const capitalize = (text: string) =>
	text.charAt(0).toUpperCase() + text.slice(1);

/** The date that a value holds. A day that no calendar has gives nothing. */
function toDate(value: unknown): Date | undefined {
	if (value instanceof Date) {
		return Number.isNaN(value.getTime()) ? undefined : value;
	}
	if (typeof value !== "string" || !isoDate.test(value)) return undefined;
	const day = value.slice(0, 10);
	const date = dayjs(value);
	// Impossible days roll over when parsed: 1990-02-30 becomes 1990-03-02, which no longer equals
	// the text. The day is compared without its time, because a zone may move the full value to a
	// neighbouring local day.
	return date.isValid() && dayjs(day).format("YYYY-MM-DD") === day
		? date.toDate()
		: undefined;
}

/** The first key among the results, else the target with all cleaned fields. */
function test<Target extends object>(
	target: Target,
	results: readonly (ErrorKey | Partial<Target>)[],
): ErrorKey | Target {
	for (const result of results) {
		if (typeof result === "string") return result;
	}
	// Writes into the target and returns that same object, so callers hand in a fresh one. If two
	// results hold the same field, the later one wins.
	return Object.assign(target, ...results);
}

function validateUsername(user: Fields<"username">) {
	const username = toText(user.username).trim();
	if (!username) return "username.blank";
	// Comes before the length, so "a@" is told about the sign and not about being short.
	if (username.includes("@")) return "username.atSign";
	if (username.length < 3 || username.length > 15) return "username.len";
	return { username };
}

function validatePassword(user: Fields<"password">) {
	// Not trimmed, unlike the username: spaces belong to the password and count towards its
	// length.
	const password = toText(user.password);
	if (!password) return "password.blank";
	if (password.length < 8) return "password.tooShort";
	// Text that changes when lowercased holds a capital, and text that changes when uppercased
	// holds a small letter. "passw0rd" fails the first test, "PASSW0RD" the second and "Password"
	// the digit.
	const isSecure =
		password.toLowerCase() !== password &&
		password.toUpperCase() !== password &&
		/[0-9]/.test(password);
	return isSecure ? { password } : "password.insecure";
}

function validateConfirmPassword(user: Fields<"password" | "confirmPassword">) {
	if (toText(user.password) !== toText(user.confirmPassword)) {
		return "confirmPassword.different";
	}
	// Equal passwords must still pass the password's own rules. The result holds only the
	// password, which is how the confirmation drops out.
	return validatePassword(user);
}

function validateEmail(user: Fields<"email">) {
	const email = toText(user.email).trim().toLowerCase();
	if (!email) return "email.blank";
	const at = email.indexOf("@");
	if (at < 0) return "email.notAtSign";
	// The search starts two places after the sign, so at least one character must stand between it
	// and a point. In "anna@.org" the sign is at 4 and the only point at 5, before the start at 6.
	if (!email.includes(".", at + 2)) return "email.notDot";
	return isEmail(email) ? { email } : "email.notCharBefore";
}

function validatePhoneNumber(user: Fields<"phoneNumber">) {
	const typed = toText(user.phoneNumber);
	// The text must read as a number before anything is stripped, so "+4755501000" passes and "47
	// 555 01 000" does not. Blanks read as 0 and reach the next check.
	if (!isNumber(typed)) return "phoneNumber.noString";
	// Drops the plus: "+4755501000" is kept as "4755501000".
	const phoneNumber = typed.replace(/\D/g, "");
	if (!phoneNumber) return "phoneNumber.blank";
	return phoneNumber.length < 5 ? "phoneNumber.tooShort" : { phoneNumber };
}

function validatePan(user: Fields<"pan">) {
	const pan = toText(user.pan).trim();
	if (!pan) return "pan.blank";
	return pan.length < 10 ? "pan.tooShort" : { pan };
}

function validateFirstName(user: Fields<"firstName">) {
	// Trimmed first, as otherwise the capital would be sought in a leading space.
	const firstName = capitalize(toText(user.firstName).trim());
	return firstName ? { firstName } : "firstName.blank";
}

function validateLastName(user: Fields<"lastName">) {
	const lastName = capitalize(toText(user.lastName).trim());
	return lastName ? { lastName } : "lastName.blank";
}

function validateDateOfBirth(user: Fields<"dateOfBirth">) {
	const dateOfBirth = toDate(user.dateOfBirth);
	if (!dateOfBirth) return "dateOfBirth.blank";
	// The difference is cut to whole years: born on 2006-06-16, a person has 17 on 2024-06-15.
	return dayjs().diff(dateOfBirth, "year") < legalAge
		? "dateOfBirth.tooYoung"
		: { dateOfBirth };
}

function validateState(user: Fields<"state">) {
	const state = toText(user.state);
	if (!state.trim()) return "state.blank";
	return blacklist.includes(state) ? "state.blacklist" : { state };
}

function validateCity(user: Fields<"city">) {
	const city = toText(user.city);
	return city.trim() ? { city } : "city.blank";
}

function validateAddress(user: Fields<"address">) {
	// Trimming only serves the test for blanks; " Road 1 " is returned with its spaces.
	const address = toText(user.address);
	return address.trim() ? { address } : "address.blank";
}

function validatePostCode(user: Fields<"postCode">) {
	const postCode = toText(user.postCode).trim();
	if (!isNumber(postCode)) return "postCode.noString";
	if (!postCode) return "postCode.blank";
	// Measured as text, so leading zeros count and are kept.
	return postCode.length < 6 ? "postCode.tooShort" : { postCode };
}

function validateIp(user: Fields<"currentSignInIp">) {
	// The key says ipAddress although the field is currentSignInIp, so this key cannot be cut down
	// to a field name.
	const currentSignInIp = toText(user.currentSignInIp);
	return currentSignInIp.trim() ? { currentSignInIp } : "ipAddress.blank";
}

function validateSignInDate(user: Fields<"currentSignInAt">) {
	const { currentSignInAt } = user;
	return currentSignInAt ? { currentSignInAt } : "signInDate.blank";
}

function validateQuick(user: Fields<"username" | "email">) {
	// Here the username is reported before the email, the other way round from validateAccount.
	return test({} as { username: string; email: string }, [
		validateUsername(user),
		validateEmail(user),
	]);
}

type AccountFields = Fields<
	"email" | "username" | "password" | "confirmPassword"
>;

function validateAccount(user: AccountFields) {
	// The password is checked before its confirmation, so a password "x" with the confirmation
	// "Passw0rd" gives "password.tooShort" and not "confirmPassword.different".
	return test({} as { email: string; username: string; password: string }, [
		validateEmail(user),
		validateUsername(user),
		validatePassword(user),
		validateConfirmPassword(user),
	]);
}

/** The fields of a profile that are missing or wrong. */
function validateAllEditable(
	user: Fields<(typeof personalFields)[number]>,
): string[] {
	// The order of these calls is the order of the names returned. "pan.tooShort" is cut to "pan",
	// and a field that passes adds nothing, so a faultless profile gives an empty list. This works
	// because each key here begins with its field's name.
	return [
		validateFirstName(user),
		validateLastName(user),
		validateDateOfBirth(user),
		validateState(user),
		validateCity(user),
		validateAddress(user),
		validatePostCode(user),
		validatePhoneNumber(user),
		validatePan(user),
	].flatMap((result) =>
		typeof result === "string" ? result.slice(0, result.indexOf(".")) : [],
	);
}

function validateMetaData(user: Fields<"currentSignInIp" | "currentSignInAt">) {
	return test({} as { currentSignInIp: string; currentSignInAt: unknown }, [
		validateIp(user),
		validateSignInDate(user),
	]);
}

function validate(user: AccountFields) {
	return validateAccount(user);
}

/**
 * The rules for the fields of a user's account. A rule gives the key of the
 * first check that fails, or an object with the cleaned value under the
 * field's name. The rule of a field is named after it: `validateFirstName`.
 */
export default {
	test,
	validateUsername,
	validatePassword,
	validateConfirmPassword,
	validateEmail,
	validatePhoneNumber,
	validatePan,
	validateFirstName,
	validateLastName,
	validateDateOfBirth,
	validateState,
	validateCity,
	validateAddress,
	validatePostCode,
	validateIp,
	validateSignInDate,
	validateQuick,
	validateAccount,
	validateAllEditable,
	validateMetaData,
	validate,
};
