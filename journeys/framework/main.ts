/*
 * Starts a small client for the pages of this folder: it makes the router the one that config
 * navigates with, adds its middleware, registers lazily imported pages, and starts once the
 * document is parsed.
 */
import "../../client/navigation";
import render from "../../client/middleware/render";
import { register } from "../../client/page";
import router from "../../client/services/url-router";
import { config } from "../../kvw/source/services/config";
import { checkForModals } from "../../kvw/source/services/router";
import { preferredLocale } from "../../kvw/source/services/texts/preferred-locale";

config.navigate = router;
// Added ahead of render, and has to call next to pass the request on.
router.use(({ path }, next) => {
	checkForModals(path);
	next();
});
router.use(render);
register([
	{ pattern: "/front", load: () => import("./front") },
	{ pattern: "/live", load: () => import("./live") },
	{ pattern: "/tournaments/:sport/:tab", load: () => import("./tournaments") },
]);
router.redirect("/", "/front");
document.addEventListener("DOMContentLoaded", () => router.start());
preferredLocale();
