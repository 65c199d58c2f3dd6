/*
 * Shows the play-limits card in six states. `card` returns a function, so a user and an element
 * are made when an example is drawn.
 */
import userAccountLimits from "../../client/components/user-account-limits/user-account-limits.component";
import { User } from "../../kvw/source/models/tillora/user";
import type { Control } from "../control";

const DAY = 24 * 60 * 60 * 1000;

let count = 700;

/** The card as it stands after its load, for which the kit has no server. */
const card =
	(limit: Partial<User>, fields: object = {}) =>
	() => {
		// The counter rises first, so the first user has id 701 and no two cards share one.
		const user = User.create({ id: ++count, ...limit });
		// `fields` comes last and so wins: `user: undefined` takes away the user just made.
		return Object.assign(userAccountLimits(), {
			attached() {},
			opened: true,
			user,
			limit: {
				selfProtectionType: "bets",
				selfProtectionLimit: 20,
				selfProtectionDuration: 7,
			},
			...fields,
		});
	};

/**
 * The start is reckoned from the present, one day back, so the limit doesn't run out as the kit
 * ages.
 */
const running: Partial<User> = {
	selfProtectionType: "loss",
	selfProtectionLimit: 10_000,
	selfProtectionDuration: 30,
	selfProtectionStart: new Date(Date.now() - DAY).toISOString(),
};

export default {
	title: "Play limits",
	examples: {
		"No limit yet": card({}),
		"A limit runs": card(running),
		"Being changed": card(running, { editLimits: true }),
		Excluded: card({ ...running, selfProtectionDuration: 0 }),
		"On its way": card({}, { user: undefined }),
		Failed: card({}, { user: undefined, hasFailed: true }),
	},
} satisfies Control;
