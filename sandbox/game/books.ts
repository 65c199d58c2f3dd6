import { part } from "../frame/part";

/** What can be bet on. The brand takes no bets yet, so every match is without offers. */
export default part({
	api: "game",
	path: "books",
	calls: {
		GET: () => ({ books: [], odds: [], assertions: [], assertionGroups: [] }),
	},
});
