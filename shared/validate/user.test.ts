/*
 * Pins down the user rules by feeding them typed values and comparing the error key or cleaned
 * value that comes back. A table covers the rules of single fields, and the later tests cover
 * those that combine several, where the order of checks decides what is reported. The clock stands
 * still throughout, because the age limit depends on today. The last tests check the lists of
 * states and countries.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { blacklist } from "../blacklist";
import { countries } from "../countries";
import { states } from "../states";
import rules from "./user";

/**
 * Names the rules that the table may call. The cast below relies on it, as the name is put
 * together at run time.
 */
type Rule = Exclude<
	keyof typeof rules,
	"test" | "validateAllEditable" | "validateMetaData"
>;

/**
 * Spaces and capitals are here on purpose, so that the cleaning has something to do.
 */
const account = {
	email: " Anna+Test@Example.org ",
	username: " anna ",
	password: "Passw0rd",
	confirmPassword: "Passw0rd",
};

/**
 * The keys stand in the order in which validateAllEditable checks them. A test below compares
 * against Object.keys of this object, so moving a line here breaks it.
 */
const profile = {
	firstName: " ole",
	lastName: "van Dyk",
	dateOfBirth: "1990-05-01",
	state: "Goa ",
	city: "Panaji",
	address: "Road 1",
	postCode: "403001",
	phoneNumber: "+4755501000",
	pan: "ABCDE1234F",
};

// At noon on 15 June 2024, somebody born on 2006-06-15 turns 18 and passes, while 2006-06-16 is
// one day short. The month 5 is June, as months count from 0.
beforeEach(() => {
	vi.useFakeTimers({ now: new Date(2024, 5, 15, 12) });
});
afterEach(() => {
	vi.useRealTimers();
});

// field, value, the key or the cleaned value
test.each([
	["username", "ab", "username.len"],
	["username", " abc ", { username: "abc" }],
	["username", "a@", "username.atSign"],
	["username", "a".repeat(15), { username: "a".repeat(15) }],
	["username", "a".repeat(16), "username.len"],
	["username", "   ", "username.blank"],

	["password", undefined, "password.blank"],
	["password", "Passw0r", "password.tooShort"],
	["password", "Password", "password.insecure"],
	["password", "passw0rd", "password.insecure"],
	["password", "PASSW0RD", "password.insecure"],
	["password", " Passw0rd ", { password: " Passw0rd " }],

	["email", " ", "email.blank"],
	["email", "anna", "email.notAtSign"],
	["email", "anna.holm@example", "email.notDot"],
	["email", "anna@.org", "email.notDot"],
	["email", "@example.org", "email.notCharBefore"],
	["email", "anna@holm@example.org", "email.notCharBefore"],
	["email", "anna@example.", "email.notCharBefore"],
	["email", " Anna+Test@Example.ORG", { email: "anna+test@example.org" }],

	["phoneNumber", "+4755501000", { phoneNumber: "4755501000" }],
	["phoneNumber", "47 555 01 000", "phoneNumber.noString"],
	["phoneNumber", "555-01000", "phoneNumber.noString"],
	["phoneNumber", "1234", "phoneNumber.tooShort"],
	["phoneNumber", "  ", "phoneNumber.blank"],
	["phoneNumber", undefined, "phoneNumber.blank"],

	["pan", "ABCDE1234", "pan.tooShort"],
	["pan", " ABCDE1234F ", { pan: "ABCDE1234F" }],

	["firstName", " anna maria ", { firstName: "Anna maria" }],
	["lastName", " ", "lastName.blank"],

	["dateOfBirth", "2006-06-15", { dateOfBirth: new Date(2006, 5, 15) }],
	["dateOfBirth", "2006-06-16", "dateOfBirth.tooYoung"],
	["dateOfBirth", new Date(1980, 0, 1), { dateOfBirth: new Date(1980, 0, 1) }],
	["dateOfBirth", "1990-02-30", "dateOfBirth.blank"],
	["dateOfBirth", "last year", "dateOfBirth.blank"],
	["dateOfBirth", new Date("?"), "dateOfBirth.blank"],

	["state", " ", "state.blank"],
	["state", " Goa", { state: " Goa" }],
	["city", undefined, "city.blank"],
	["address", " Road 1 ", { address: " Road 1 " }],

	["postCode", " 403001 ", { postCode: "403001" }],
	["postCode", "4030", "postCode.tooShort"],
	["postCode", "4030a1", "postCode.noString"],
	["postCode", " ", "postCode.blank"],
])("%s %j gives %j", (field, value, result) => {
	// The field "postCode" gives "validatePostCode".
	const name = `validate${field.charAt(0).toUpperCase()}${field.slice(1)}`;
	// The record holds just the one field, so a rule that read another would see undefined.
	expect(rules[name as Rule]({ [field]: value })).toEqual(result);
});

describe("an account", () => {
	test("is cleaned and loses its confirmation", () => {
		// confirmPassword is compared but not returned, so it must be missing from the result.
		expect(rules.validate(account)).toEqual({
			email: "anna+test@example.org",
			username: "anna",
			password: "Passw0rd",
		});
	});

	// The first two rows break two fields at once and show that the email and the username are
	// reported before the password. In the third, only the case of the last letter differs.
	test.each([
		[{ email: "anna", password: "x" }, "email.notAtSign"],
		[{ username: "a", password: "x" }, "username.len"],
		[{ confirmPassword: "Passw0rD" }, "confirmPassword.different"],
	])("with %j reports %s", (faults, key) => {
		expect(rules.validateAccount({ ...account, ...faults })).toBe(key);
	});
});

test("a profile names its missing and wrong fields in the order of the form", () => {
	expect(rules.validateAllEditable(profile)).toEqual([]);
	// A null date counts as missing and "1" as too short a PAN; both come back as bare field
	// names, without the broken rule.
	expect(
		rules.validateAllEditable({ ...profile, pan: "1", dateOfBirth: null }),
	).toEqual(["dateOfBirth", "pan"]);
	expect(rules.validateAllEditable({})).toEqual(Object.keys(profile));
});

test("sign-in data reports under its own names", () => {
	// Both values come back unchanged, the date still as text.
	const signIn = { currentSignInIp: "::1", currentSignInAt: "2024-06-15" };
	expect(rules.validateMetaData(signIn)).toEqual(signIn);
	// With both fields missing, the IP address is reported, as it is checked first.
	expect(rules.validateMetaData({})).toBe("ipAddress.blank");
	expect(rules.validateMetaData({ currentSignInIp: "::1" })).toBe(
		"signInDate.blank",
	);
});

// The rule compares whole names, so a barred state spelt differently from the list of states would
// never match a choice from that list.
test("every barred state is a state and is refused", () => {
	for (const state of blacklist) {
		expect(states).toContain(state);
		expect(rules.validateState({ state })).toBe("state.blacklist");
	}
});

test("every country has a code and a calling code", () => {
	expect(countries).toContainEqual({
		alpha2: "NO",
		name: "Norway",
		countryCallingCodes: ["47"],
	});
	for (const { alpha2, countryCallingCodes } of countries) {
		expect(alpha2).toMatch(/^[A-Z]{2}$/);
		// Calling codes are digits without a plus, "47" and not "+47".
		expect(countryCallingCodes[0]).toMatch(/^\d+$/);
	}
});
