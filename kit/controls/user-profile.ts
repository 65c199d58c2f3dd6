/*
 * Shows the form for personal data in its states, from nearly empty to verified or failed. For an
 * example, form makes a payer with the given status and assigns the state to a new element. The
 * payer ids differ, so no two examples share a payer record.
 */
import userProfile from "../../client/components/user-profile/user-profile.component";
import { User } from "../../kvw/source/models/tillora/user";
import type { Control } from "../control";

const data = {
	id: 1005,
	firstName: "Anna-Katharina",
	lastName: "Venkatanarasimharajuvaripeta",
	email: "anna-katharina.venkatanarasimharajuvaripeta@example.com",
	username: "anna",
	dateOfBirth: "1990-05-01",
	pan: "BKTPH3052M",
	state: "Maharashtra",
	city: "Mumbai",
	address: "12 Harbour Road, behind the old cotton exchange",
	postCode: "400001",
	phoneNumber: "5550100",
};

/** The form as it stands after its loads, for which the kit has no server. */
const form =
	(
		id: number,
		status: string,
		fields: { user?: object; [name: string]: unknown },
	) =>
	() => {
		// The uid ties the payer to person 1005, whatever its own id is.
		const payer = User.create({ id, uid: data.id, status }) as User;
		const element = Object.assign(userProfile(), { attached() {} });
		// The fields come last and can replace the defaults. When a user is given, stored is that
		// same object; otherwise it is empty.
		return Object.assign(element, {
			payer,
			stored: fields.user ?? {},
			active: { info: true, address: true },
			...fields,
		});
	};

export default {
	title: "Personal data",
	examples: {
		"To be filled in": form(1, "unknown", { user: { id: 1005 } }),
		Complete: form(2, "unknown", { user: data }),
		"A check has found something": form(3, "unknown", {
			user: { ...data, postCode: "4000" },
			error: "error.postCode.tooShort",
		}),
		Verified: form(4, "verified", { user: data }),
		"Being checked": form(5, "pending", { user: data }),
		"On its way": form(6, "unknown", {}),
		Failed: form(7, "unknown", { hasFailed: true }),
	},
} satisfies Control;
