/** A page's address, and what people come for: a selector of something that is in sight at once. */
type Lines = Record<string, [address: string, main: string]>;

/**
 * Pages opened without signing in: this table stands in `pages` without an e-mail, so `email` is
 * undefined there. The key becomes the page's name: "log-in" gives the address "/auth/login" and
 * the selector "input[type=email]". Registration and the forgotten password have that same
 * selector, so it tells that a form is in sight, but not which of the three pages it is.
 */
const forGuests: Lines = {
	front: ["/front", "kv-lumora-landing h1"],
	about: ["/about", "zxt-about-page .article"],
	terms: ["/terms", "kv-cms-page h1"],
	privacy: ["/privacy", "kv-cms-page h1"],
	help: ["/support-center/deposit-and-cashout", "zxt-support-page .prose"],
	blog: ["/blog", "zxt-blog-page .post"],
	"blog-post": ["/blog-post", "zxt-blog-post-page h1"],
	"live-results": ["/live-results/football/7/11/502", "kv-match-status"],
	"live-race": ["/live-results/horses/6/5/1230", "kv-match-status"],
	"team-builder": ["/enter/1001", "kv-player-table kv-team-membership"],
	"cup-entry": ["/predictions/2/921", "kv-prediction-games .score-field"],
	"guess-the-score": ["/predictions/7/971", "kv-prediction-games .question"],
	"new-tournament": ["/create-tournament", "kv-create-tournament .card"],
	"new-duel": ["/create-tournament/h2h", "kv-create-tournament .card"],
	exchange: ["/moxley-exchange/7", "kv-create-odds-exchange .cell"],
	"exchange-book": [
		"/moxley-details-exchange/7/30",
		"kv-create-odds-exchange .cell",
	],
	"log-in": ["/auth/login", "input[type=email]"],
	registration: ["/auth/register_account", "input[type=email]"],
	"forgotten-password": ["/forgot", "input[type=email]"],
	"new-password": [
		"/reset/ellas-way-to-a-new-password",
		"input[type=password]",
	],
	"failed-payment": ["/error", ".failure h1"],
	"payment-in-the-app": ["/deposit-callback/success", ".empty h1"],
};
const forUsers: Lines = {
	lobby: ["/tournaments", "kv-tournament-list kv-row"],
	dashboard: ["/dashboard", "kv-field kv-player"],
	forecast: [
		"/predictions-dashboard/911/811",
		"kv-predictions-dashboard .step",
	],
	pickem: ["/pickem/972", "kv-pickem-players-collection .pick"],
	notifications: ["/notifications", "kv-notifications li"],
	"my-games": ["/my-games", "kv-my-games kv-row"],
	cashier: ["/cashier/financial", "zxt-cashier-page .money"],
	"cashier-games": ["/cashier/gaming", "kv-transactions-gaming kv-row"],
	"cashier-tickets": ["/cashier/tickets", "kv-tickets"],
	"confirmed-email": ["/signup/confirm/anna@example.com/used", ".card h1"],
	"paid-in": ["/success/1005", "zxt-success-payment-page .done"],
	entered: ["/confirm/1001/8968/12", "kv-congrats .done"],
	profile: ["/profile", "kv-user-profile .card"],
	identity: ["/account/verify", "zxt-account-verify-page .panel"],
	"phone-lobby": ["/phone.html#!/tournaments", "kv-tournament-list kv-row"],
};
const forAdministrators: Lines = {
	users: ["/admin/users", "zxt-users-page kv-row:nth-of-type(2)"],
	user: ["/admin/user/1003/details", "zxt-user-page .content"],
	"user-money": [
		"/admin/user-balance/1003/gaming",
		"zxt-user-balance-page .money",
	],
	requests: ["/requests", "kv-transactions-admin-financial kv-row"],
	"manual-credit": ["/manual-deposit/new", "kv-row .actions kv-button"],
	"bank-transfer": ["/bank-transfer-details/1045", "td"],
	"new-forecast": ["/create-predictions", "kv-create-tournament .card"],
	"new-pickem": ["/create-pickem", "kv-create-tournament .card"],
	"new-guess-score": [
		"/create-tournament/guess-score",
		"kv-create-tournament .card",
	],
	settlement: ["/confirm-tournaments", "kv-confirm-tournaments .choose"],
	"failed-messages": [
		"/confirm-tournaments/callbacks",
		"kv-failed-callbacks kv-row",
	],
	"moved-matches": [
		"/confirm-tournaments/fixtures",
		"kv-manipulate-fixtures kv-sport-selector",
	],
	"odds-editor": ["/moxley/7/12/501", "kv-create-odds .matches"],
	"tournament-editor": [
		"/edit-tournament/1001",
		"kv-edit-tournament .settings",
	],
	translations: ["/translations", "kv-create-translation kv-row"],
	"create-ticket": ["/create-ticket", "kv-create-ticket .part"],
	"identity-review": ["/verification/18/process", ".panel"],
};

/**
 * Every page, with somebody who may see it. `looks.journey.ts` looks at each, and `loads.journey.ts`
 * breaks whatever it loads: a new page gets all that with its line above.
 */
export const pages = (
	[
		[forGuests],
		[forUsers, "anna@example.com"],
		[forAdministrators, "ada@example.com"],
	] as const
).flatMap(([lines, email]) =>
	Object.entries(lines).map(([name, [address, main]]) => ({
		name,
		address,
		main,
		email,
	})),
);
