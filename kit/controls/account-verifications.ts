import accountVerifications from "../../client/components/account-verifications/account-verifications.component";
import { AccountVerification, User } from "../../kvw/source/models/tillora";
import type { Control } from "../control";

const ada = User.create({ id: 96_001, uid: 97_004, name: "ada" });

const users = (
	[
		["mira", "pending"],
		["jonas", "corrected"],
		["ivar", "in_process"],
		["venkatanarasimharajuvaripeta", "verified"],
		["sofia", "suspended"],
	] as const
).map(([name, status], index) =>
	AccountVerification.create({
		id: 96_100 + index,
		uid: 97_100 + index,
		name,
		status,
		verifierId: index > 2 ? ada.id : null,
		updatedAt: new Date(2026, 4, 30 - index, 18, 45).toISOString(),
	}),
);

/** The kit has no server to ask for these. */
const list = (properties: object) => () => {
	const shown = Object.assign(accountVerifications(), {
		attached() {},
		changed() {},
		state: "loaded",
		...properties,
	});
	shown.style.width = "100%";
	return shown;
};

export default {
	title: "Identities to check",
	examples: {
		"All statuses": list({ users, total: 240 }),
		None: list({ users: [] }),
		"Not loaded": list({ state: "failed" }),
	},
} satisfies Control;
