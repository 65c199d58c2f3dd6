/*
 * Ties address patterns to the modules that show them. Each `load` wraps a dynamic `import()`, so
 * that reading the table fetches no page. Only a type is imported at the top, which leaves no
 * import at run time. A pattern is written here and in the module's `Page`, so the two have to
 * change together.
 */
import type { PageEntry } from "../page";

/**
 * Every page of the app. The order counts: the first page whose pattern fits an address shows it.
 * A page's module is loaded at the first visit; it holds the page's class, declared with `Page`
 * and the same pattern, and exports its factory:
 *
 *     { pattern: "/terms", load: () => import("./terms") },
 */
export const pages: readonly PageEntry[] = [
	{ pattern: "/front", load: () => import("./front/front.page") },
	{
		pattern: "/reset/:token",
		// The path is a literal because bundlers read it to split the module off; one put together
		// at run time would escape them.
		load: () => import("./reset-password/reset-password.page"),
	},
	{
		pattern: "/forgot",
		load: () => import("./forgot-password/forgot-password.page"),
	},
	{ pattern: "/auth/:tab/:email", load: () => import("./auth/auth.page") },
	{
		pattern: "/signup/confirm/:email/:token",
		// The address carries the email beside the token, and the page can name it when the user
		// has none.
		load: () => import("./confirm-email-verify/confirm-email-verify.page"),
	},
	{
		pattern: "/notifications",
		load: () => import("./notifications/notifications.page"),
	},
	{
		pattern: "/tournaments/:sport/:tab/:season/:select",
		// Parts may be left out: the buttons after a confirmed email lead to the bare
		// "/tournaments".
		load: () => import("./tournaments/tournaments.page"),
	},
	{
		pattern: "/live-results/:sport/:season/:round/:match",
		// Without a sport in the address, the page's template falls back to "cricket".
		load: () => import("./live-results/live-results.page"),
	},
	{
		pattern: "/dashboard/:tournament/:team/:round",
		// The dashboard shortens this to the tournament alone when the user has no entry there, so
		// the team and the round have to stay behind it.
		load: () => import("./dashboard/dashboard.page"),
	},
	{
		pattern: "/predictions-dashboard/:tournament/:team",
		// The dashboard replaces its own address with this one for tournaments of the type
		// "prediction", and hands over the tournament and the team, but no round.
		load: () => import("./predictions-dashboard/predictions-dashboard.page"),
	},
	{
		pattern: "/my-games/:tab",
		load: () => import("./my-games/my-games.page"),
	},
	{
		pattern: "/participate/:share/:context/:token",
		load: () => import("./participate/participate.page"),
	},
	{
		pattern: "/predictions/:season/:tournament/:context/:token",
		load: () => import("./predictions/predictions.page"),
	},
	{
		pattern: "/pickem/:tournament/",
		load: () => import("./pickem/pickem.page"),
	},
	{
		pattern: "/create-tournament/:context",
		load: () => import("./tournament-new/tournament-new.page"),
	},
	{
		pattern: "/create-predictions",
		load: () => import("./predictions-new/predictions-new.page"),
	},
	{
		pattern: "/create-pickem",
		load: () => import("./pickem-new/pickem-new.page"),
	},
	{
		pattern: "/moxley-exchange/:season",
		load: () => import("./moxley-exchange/moxley-exchange.page"),
	},
	{
		pattern: "/moxley-details-exchange/:season/:book",
		load: () =>
			import("./moxley-exchange-details/moxley-exchange-details.page"),
	},
	{
		pattern: "/confirm/:tournament/:team/:round",
		load: () => import("./congrats/congrats.page"),
	},
	{
		pattern: "/profile",
		load: () => import("./user-profile/user-profile.page"),
	},
	{
		pattern: "/cashier/:activeTab/",
		// The notice of a failed payment leads here as "/cashier", without a tab.
		load: () => import("./cashier/cashier.page"),
	},
	{
		pattern: "/account/verify",
		load: () => import("./account-verify/account-verify.page"),
	},
	{
		pattern: "/verification/:verification/process",
		load: () => import("./account-verification/account-verification.page"),
	},
	{
		pattern: "/moxley/:season/:round/:match",
		load: () => import("./moxley/moxley.page"),
	},
	{
		pattern: "/edit-tournament/:tournament",
		load: () => import("./edit-tournament/edit-tournament.page"),
	},
	{
		pattern: "/confirm-tournaments/:tab/:tournament",
		// The tab stands before the tournament, so an address can't name a tournament alone. The
		// page fills in "confirm" if it is attached without a tab.
		load: () => import("./confirm-tournaments/confirm-tournaments.page"),
	},
	{ pattern: "/admin/users", load: () => import("./users/users.page") },
	{ pattern: "/admin/user/:id/:tab", load: () => import("./user/user.page") },
	{
		pattern: "/admin/user-balance/:id/:tab",
		// The notification after a manual credit links here with the user's id and a tab, as in
		// "/admin/user-balance/1001/financial".
		load: () => import("./user-balance/user-balance.page"),
	},
	{
		pattern: "/translations",
		load: () => import("./translations/translations.page"),
	},
	{
		pattern: "/create-ticket",
		// The role this page asks for stands in its module's `Page` options; the table doesn't
		// tell such pages from public ones.
		load: () => import("./create-ticket/create-ticket.page"),
	},
	{ pattern: "/requests", load: () => import("./requests/requests.page") },
	{
		pattern: "/manual-deposit/new",
		load: () => import("./manual-new-deposit/manual-new-deposit.page"),
	},
	{
		pattern: "/bank-transfer-details/:transaction",
		load: () => import("./bank-transfer-details/bank-transfer-details.page"),
	},
	{
		pattern: "/success/:transaction",
		load: () => import("./success/success.page"),
	},
	{ pattern: "/error", load: () => import("./error/error.page") },
	{
		pattern: "/deposit-callback/:state/",
		// The slash at the end is part of the pattern and stands in the module, too.
		load: () => import("./deposit-callback/deposit-callback.page"),
	},
	{ pattern: "/about", load: () => import("./about/about.page") },
	{ pattern: "/terms", load: () => import("./terms/terms.page") },
	{ pattern: "/privacy", load: () => import("./privacy/privacy.page") },
	{
		pattern: "/support-center/:slug",
		load: () => import("./support/support.page"),
	},
	{
		pattern: "/blog/:category/:year/:month",
		load: () => import("./blog/blog.page"),
	},
	{
		pattern: "/blog-post/:slug",
		// Posts have a first part of their own, since "/blog/" with a slug would fit the pattern
		// above and be taken for a category.
		load: () => import("./blog-post/blog-post.page"),
	},
];
