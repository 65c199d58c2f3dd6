import { User } from "../../models/user";
import "../../models/white-label";
import { config, namesLanguage } from "../config";
import { localStore } from "../page/storage";
import { getAlias } from "./language";
import { locale } from "./translation";

/**
 * On the first visit, takes the first of the browser's languages that the white label offers, unless the
 * page names one.
 */
export async function preferredLocale(): Promise<void> {
	if (localStore.getItem("locale") || namesLanguage()) return;
	const initial = config.lang;
	try {
		const { whiteLabel } = await User.load("@me");
		const preferred = navigator.languages
			.map((code) => getAlias(code.slice(0, 2)))
			.find((code) => code && whiteLabel?.locales?.includes(code));
		// The user may have chosen one by now.
		if (preferred && config.lang === initial) await locale(preferred);
	} catch (error) {
		// The language of the configuration stays.
		console.warn("No preferred language:", error);
	}
}
