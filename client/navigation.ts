/*
 * Fills the shared `ROUTER` and the menus "main" and "info" as an effect of being imported; it
 * exports nothing. Menu pages become routes named by their path, the table adds names with
 * placeholders, and a dialog comes last. Links are made from these names, and addresses are traced
 * back to them.
 */
import { config, type Flag } from "../kvw/source/services/config";
import playerProfileModal from "../kvw/source/services/player-profile-modal";
import { ROUTER } from "../kvw/source/services/router";
import { navbar } from "../kvw/source/services/router/navigation";

declare module "../kvw/source/services/config" {
	interface Configuration {
		/** The site has no blog. */
		hideBlog?: Flag;
	}
}

/**
 * The table's keys are taken over by themselves, but a name registered by a call of its own has to
 * be added here by hand.
 */
type Names =
	keyof typeof routes | "blog-post" | "show-player" | "/support-center";

declare module "../kvw/source/services/router/route" {
	interface RouteNames extends Record<Names, string> {}
}

// An address is named by the first route whose pattern it holds, so the order counts.

navbar("main")
	.page("/dashboard", { role: ["user", "tester", "support"] })
	.page("/tournaments")
	.page("/live-results")
	.page("/my-games", { role: ["user", "tester"] })
	.page("/admin/users", { role: "admin" })
	.page("/requests", { role: "admin" });

// Or "/blog" would name it, too.
ROUTER.route("blog-post", "/blog-post/{slug}");

/**
 * The flag is read once, on import, so the configuration has to be set before that. It governs the
 * menu entry alone: the routes "blog" and "blog-post" exist either way.
 */
const info = navbar("info");
if (!config.hideBlog) info.page("/blog");
info.page("/support-center").page("/about");

/**
 * A fixed text must stand before a placeholder in the same position. "/participate/4/new/e30="
 * also fits "participate-token", and is named "participate" because that comes first.
 */
const routes = {
	"user-transactions": "/admin/user-balance/{user}/financial",
	"user-profile": "/admin/user/{user}",
	"user-balance": "/admin/user-balance/{user}",
	"user-verification": "/account/verify",
	"review-verification": "/verification/{verification}/process",
	tournament: "/dashboard/{tournament}",
	"edit-tournament": "/edit-tournament/{tournament}",
	"fantasy-team": "/dashboard/{tournament}/{fantasyTeam}",
	gameweek: "/dashboard/{tournament}/{fantasyTeam}/{round}",
	participate: "/participate/{tournament}/new/e30=",
	"participate-token": "/participate/{tournament}/new/{token}",
	"edit-team": "/edit/{tournament}/{team}",
	challenge: "/challenge/{token}",
	"create-campaign": "/create-campaign",
	"campaign-details": "/campaigns/{id}",
	"campaign-edit": "/campaigns/{id}/edit",
	"new-bonus-code": "/bonus-code/new",
	"activations-bonus-code": "/bonus-code/{id}/activations",
	"bank-transfer-details": "/bank-transfer-details/{transaction}",
	"create-tournament": "/create-tournament/fantasy",
	tournaments: "/tournaments",
	h2h: "/create-tournament/h2h",
	"create-guess-score": "/create-tournament/guess-score",
	"create-predictions": "/create-predictions",
	login: "/auth/login",
	register: "/auth/register",
	cashier: "/cashier",
	"moxley-exchange": "/moxley-exchange/{season}",
	"moxley-details-exchange": "/moxley-details-exchange/{season}/{book}",
	blog: "/blog/{category}/{year}/{month}",
	predictions: "/predictions/{season}/{tournament}/new/{token}",
	"predictions-token": "/predictions/{season}/{tournament}/new/{token}",
	"predictions-edit": "/prediction-edit/{season}/{tournament}/{team}",
	"predictions-dashboard": "/predictions-dashboard/{tournament}/{team}",
	"create-pickem": "/create-pickem",
	pickem: "/pickem/{tournament}",
	"my-profile": "/profile",
	"my-notifications": "/notifications",
	"forgot-password": "/forgot",
	terms: "/terms",
	privacy: "/privacy",
	about: "/about",
	"deposit-callback": "/deposit-callback/{state}",
	"support-deposit": "/support-center/deposit-and-cashout",
};
// `Object.entries` keeps the order in which text keys were written, which makes the table's order
// the order of matching.
for (const [id, pattern] of Object.entries(routes)) ROUTER.route(id, pattern);

ROUTER.modal("show-player", playerProfileModal);
