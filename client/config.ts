import "./navigation";
import { config } from "../kvw/source/services/config";
import { checkForModals, ROUTER } from "../kvw/source/services/router";
import router from "./services/url-router";

declare module "../kvw/source/services/config" {
	interface Configuration {
		/** Where "/" leads. */
		front?: string;
		/** Host name of the staging site. */
		stagingHost?: string;
		/** Host names on which the page marks itself as staging. */
		staging: string[];
		/** Whether deposits and cash-outs are hidden. */
		isDepositCashoutDisabled(): boolean;
	}
}

router.use(({ path }, next) => {
	checkForModals(path);
	next();
});

ROUTER.layer = router.layer;
ROUTER.rewrite = router.rewrite;

Object.assign(config, {
	staging: config.stagingHost ? [config.stagingHost] : [],
	front: "/front",
	navigate: router,
	groupedSports: {},
	isMoney: true,
	region: config.region ?? "IN",
	walkthrough: true,
	walkthroughAutoStart: false,
	walkthroughDontStartInWidgets: true,
	isDepositCashoutDisabled: () => config.whiteLabel === "brisvel",
} satisfies Partial<typeof config>);

export default config;
