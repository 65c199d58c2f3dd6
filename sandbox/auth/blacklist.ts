/*
 * Keeps the e-mail addresses that may not register, and lets administrators list and extend them.
 */
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";

/** An address that may not register. */
export interface Banned {
	id: number;
	email: string;
}

declare module "../frame/records" {
	interface AuthRecords {
		blacklist: Banned;
	}
}

export default resource({
	api: "auth",
	name: "blacklist",
	seed({ auth }) {
		auth.blacklist.add({ email: "bonus.hunter@example.com" });
	},
	calls: {
		GET: (call) => {
			call.only("admin");
			const all = call.world.auth.blacklist.all();
			return { blacklist: all.map(({ email }) => ({ email })) };
		},
		POST: (call) => {
			call.only("admin");
			const email = String(call.body.email ?? "")
				.trim()
				.toLowerCase();
			if (!email) refuse("email.blank");
			call.world.auth.blacklist.add({ email });
		},
	},
});
