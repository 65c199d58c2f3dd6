import * as component from "../kvw/source/lib/component";
import * as model from "../kvw/source/lib/model";
// Answers name records of any class, so all of them have to be there before the first one arrives.
import { CupResults } from "../kvw/source/models";
import { keepTrying } from "../kvw/source/services/network/keep-trying";
import { segment } from "../kvw/source/services/network/request";
import { askServerTime } from "../kvw/source/services/network/server-time";
import { navbar } from "../kvw/source/services/router/navigation";
import { preferredLocale } from "../kvw/source/services/texts/preferred-locale";
import { translate } from "../kvw/source/services/texts/translation";
import socialCallback from "./components/login/social-callback";
import config from "./config";
import analytics from "./middleware/analytics";
import campaign from "./middleware/campaign";
import oa from "./middleware/oa";
import refresh from "./middleware/refresh";
import render from "./middleware/render";
import { register, showMissing } from "./page";
import { pages } from "./pages";
import { forget as forgetTournament } from "./pages/tournament-new/kept-form";
import * as session from "./services/auth.service";
import { entryAddress } from "./services/invitation";
import "./services/sign-in-again";
import { Token } from "./services/token";
import router from "./services/url-router";

/** When the page has what people came for. */
const SETTLED = 3000;

const base = document.querySelector("base");
if (base) router.base(base.href);

// For scripts outside the bundle: nothing in here reads it.
Object.assign(globalThis, {
	kvWidgets: {
		decorators: { ...component, ...model },
		navbar,
		config,
		// Answers call this one `CupResult`.
		models: Object.assign(model.Base.models, { CupResults }),
		auth: session,
		page: router,
	},
});

// Its address holds a token, so nothing else may see it.
router.route("/auth/go", socialCallback);

router.use(session.updateCurrent);
router.use(refresh);
router.use(render);
router.use(analytics);
router.use(oa);
router.use(campaign);

if (session.authorized()) router.redirect("/", "/tournaments");
// A log-out, also one in another tab, loads the page afresh.
else forgetTournament();

const path = (...parts: (string | undefined)[]) =>
	`/${parts.map((part) => segment(part ?? "")).join("/")}`;
const teamToken = (team = "") => Token.encode({ t: team });

// Most lead to the team builder, which can come while we look.
const teamBuilder = () =>
	import("./pages/participate/participate.page").catch(() => {});
router.redirect(
	"/challenge/:token",
	({ params }) => entryAddress(params.token),
	teamBuilder,
);
router.redirect(
	"/enter/:tournament",
	({ params }) => entryAddress(params.tournament),
	teamBuilder,
);
router.redirect("/edit/:tournament/:team", ({ params }) =>
	path("participate", params.tournament, "edit", teamToken(params.team)),
);
router.redirect("/prediction-edit/:season/:tournament/:team", ({ params }) =>
	path(
		"predictions",
		params.season,
		params.tournament,
		"edit",
		teamToken(params.team),
	),
);
router.route("/blog", (request, next) => {
	request.params.post = "";
	next();
});
router.redirect("/register", "/auth/register_account");
router.redirect("/login", "/auth/login");
register(pages);

/** Who has never been here has no texts when the language table fails. */
async function loadTexts(): Promise<void> {
	let cover: Promise<HTMLElement | undefined> | undefined;
	const showCover = async () => {
		const { default: unreachable } = await import(
			"./components/unreachable/unreachable.component"
		);
		return document.body.appendChild(unreachable());
	};
	await keepTrying(
		() => translate("failure.unanswered"),
		() => {
			cover ??= showCover().catch(() => undefined);
		},
	);
	(await cover)?.remove();
}

document.addEventListener("DOMContentLoaded", () => {
	if (config.front) router.redirect("/", config.front);
	router.start({
		hashbang: Boolean(config.hashbang),
		notFound: showMissing,
	});
	loadTexts();
	setTimeout(() => {
		// Whoever is offline by now is asked again at the next start.
		import("../kvw/source/services/push")
			.then((push) => push.default())
			.catch(() => {});
		// Scripts outside the bundle may need records that no answer has named yet.
		import("../kvw/source/models/rare").catch(() => {});
	}, SETTLED);
});

preferredLocale();
// Without an answer the device's clock must do.
askServerTime().catch(() => {});
