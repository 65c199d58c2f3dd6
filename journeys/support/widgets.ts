import type { JSHandle, Page } from "@playwright/test";
import type * as auth from "../../client/services/auth.service";
import type { UrlRouter } from "../../client/services/url-router";
import type { FantasyTeam } from "../../kvw/source/models/fantasy-team";
import type { WhiteLabel } from "../../kvw/source/models/white-label";
import type { Configuration } from "../../kvw/source/services/config";

/** What the entry module publishes for scripts outside the bundle. */
export interface Widgets {
	auth: typeof auth;
	config: Configuration;
	models: { FantasyTeam: typeof FantasyTeam; WhiteLabel: typeof WhiteLabel };
	page: UrlRouter;
}

/** For what no control on the page leads to: `(await widgets(page)).evaluate(({ auth }) => …)`. */
export const widgets = (page: Page): Promise<JSHandle<Widgets>> =>
	page.evaluateHandle((): Widgets => Reflect.get(globalThis, "kvWidgets"));

/** Leads the page to another address of the app without loading it afresh. */
export const goTo = async (page: Page, address: string) =>
	(await widgets(page)).evaluate(({ page }, to) => page(to), address);
