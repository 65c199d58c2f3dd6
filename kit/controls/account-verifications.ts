/*
 * Shows the list of identity checks filled, empty and failed.
 */
import accountVerifications from "../../client/components/account-verifications/account-verifications.component";
import type { Control } from "../control";

/**
 * The index drives the rest: `uid` counts up from 1001, and the update lies a day further back
 * with each row. From index 3 on a row has a verifier; before that the field is `false`, not
 * undefined.
 */
const users = (
	[
		["mira", "pending"],
		["jonas", "corrected"],
		["ivar", "in_process"],
		["venkatanarasimharajuvaripeta", "verified"],
		["sofia", "suspended"],
	] as const
).map(([name, status], index) => ({
	id: index + 1,
	uid: 1001 + index,
	name,
	status,
	verifier: index > 2 && { name: "ada", uid: 1004 },
	updatedAt: new Date(2026, 4, 30 - index, 18, 45).toISOString(),
}));

/** The kit has no server to ask for these. */
const list = (properties: object) => () => {
	const shown = Object.assign(accountVerifications(), {
		// Empty functions on the element hide the component's own, here and in the next line.
		attached() {},
		changed() {},
		listing: { state: "loaded" },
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
		"Not loaded": list({ listing: { state: "failed" } }),
	},
} satisfies Control;
