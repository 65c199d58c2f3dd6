/*
 * Shows two elements of the back office, one with the figures of a user and one with blocked
 * addresses. Their attached is emptied and the answer is assigned directly, wrapped by loaded as a
 * finished request.
 */
import blacklist from "../../client/components/blacklist/blacklist.component";
import userCop from "../../kvw/source/molecules/user-cop/user-cop";
import type { Control } from "../control";

/** What the server would have answered. */
const loaded = (answer: object) => ({ state: "loaded", answer });

const figures = {
	fantasy: {
		fantasyBuyIn: 283,
		fantasyPayout: 1_250_000.5,
		fantasyProfitPercentage: 0.53,
	},
	moxley: {
		moxleyBetsCount: 42,
		moxleyLastBet: "2027-01-01T17:51:00Z",
		moxleyPercentageProfit: 1.09,
	},
};

/**
 * The list takes objects with an email, so the bare names are wrapped.
 */
const blocked = ["bonus.hunter", "a.very.long.name.that.goes.on.and.on"].map(
	(name) => ({ email: `${name}@example.com` }),
);

export default {
	title: "Back office: users",
	examples: {
		"What somebody has staked and won": () =>
			Object.assign(userCop(), { attached() {}, figures: loaded(figures) }),
		"Blocked addresses": () =>
			Object.assign(blacklist(), {
				attached() {},
				listing: loaded({ blacklist: blocked }),
			}),
	},
} satisfies Control;
