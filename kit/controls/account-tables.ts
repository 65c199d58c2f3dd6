/*
 * Shows two account tables, sign-ins and game activity, with made-up rows and in the states
 * loading, empty and failed. `table` takes a function that makes the component, and returns one
 * that makes a fresh element and lays the example's fields over it.
 */
import loginHistory from "../../client/components/login-history/login-history.component";
import playerActivity from "../../client/components/player-activity/player-activity.component";
import type { AccountTable } from "../../client/services/account-table/account-table";
import type { Control } from "../control";

/** A table as it stands after its loads, for which the kit has no server. */
const table =
	<Row>(create: () => AccountTable<Row>, fields: object) =>
	() =>
		Object.assign(create(), {
			// Set on the element itself, this hides the component's own `attached`. An example
			// that brings its own `listing` replaces the one below as a whole.
			attached() {},
			opened: true,
			listing: { state: "loaded" },
			...fields,
		});

/**
 * The first session is still open, with null for its end. `map` adds what both rows share.
 */
const signIns = [
	{ ip: "203.0.113.24", signOutAt: null },
	{
		ip: "2001:0db8:85a3:0000:0000:8a2e:0370:7334",
		signOutAt: "2027-09-22T23:05:00Z",
	},
].map((row) => ({
	...row,
	userAgent: "Firefox, Linux",
	signInAt: "2027-09-22T19:30:00Z",
}));

const activities = [
	{
		status: "buyin",
		bet: { uid: 88_710_000 },
		pool: { uid: 1365 },
	},
	// The stake has not come along.
	{ status: "guaranteed_prize_pool" },
].map((row) => ({
	...row,
	balance: "1250000.5",
	createdAt: "2027-09-22T19:30:00Z",
}));

export default {
	title: "Sign-ins and game activity",
	examples: {
		"Sign-ins": table(loginHistory, { rows: signIns, total: 24 }),
		"Game activity": table(playerActivity, { rows: activities, total: 2 }),
		"On its way": table(playerActivity, { listing: { state: "loading" } }),
		"Nothing yet": table(playerActivity, { rows: [] }),
		Failed: table(loginHistory, { listing: { state: "failed" } }),
	},
} satisfies Control;
