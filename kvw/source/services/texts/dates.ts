import dates from "dayjs";
import "dayjs/locale/en-gb.js";
import localizedFormat from "dayjs/plugin/localizedFormat.js";
import relativeTime from "dayjs/plugin/relativeTime.js";
import { inTime } from "../network/request";

dates.extend(localizedFormat);
dates.extend(relativeTime);
// Records keep their times, which would stay in the language of the moment in which they were read.
dates.extend((_options, { prototype }) => {
	Object.assign(prototype, { $locale: () => dates.Ls[dates.locale()] });
});
dates.locale("en-gb");

/** How other languages than English write dates: a visitor needs one of them at most. */
const languages: Record<string, () => Promise<unknown>> = {
	cs: () => import("dayjs/locale/cs.js"),
	de: () => import("dayjs/locale/de.js"),
	es: () => import("dayjs/locale/es.js"),
	et: () => import("dayjs/locale/et.js"),
	fi: () => import("dayjs/locale/fi.js"),
	nl: () => import("dayjs/locale/nl.js"),
	no: () => import("dayjs/locale/nb.js"),
	pl: () => import("dayjs/locale/pl.js"),
	pt: () => import("dayjs/locale/pt.js"),
	ru: () => import("dayjs/locale/ru.js"),
	sk: () => import("dayjs/locale/sk.js"),
	sv: async () => {
		const { default: swedish } = await import("dayjs/locale/sv.js");
		swedish.relativeTime.future = "i %s";
	},
	tr: () => import("dayjs/locale/tr.js"),
};

/** All languages in which dates can be written. */
export const dateLanguages = ["en", ...Object.keys(languages)];

const names: Record<string, string> = { en: "en-gb", no: "nb" };

/** Fetches what `dateLocale` needs for a language. Without it dates stay as they are. */
export async function loadDateLocale(language: string): Promise<void> {
	const load = languages[language];
	if (load) await inTime(load).catch(console.warn);
}

/** Sets the language in which dates are written from now on. */
export function dateLocale(language: string): void {
	dates.locale(names[language] ?? language);
}

export default dates;
