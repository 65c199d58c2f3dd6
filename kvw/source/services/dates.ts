import dates from "dayjs";
import "dayjs/locale/cs.js";
import "dayjs/locale/de.js";
import "dayjs/locale/en-gb.js";
import "dayjs/locale/es.js";
import "dayjs/locale/et.js";
import "dayjs/locale/fi.js";
import "dayjs/locale/nb.js";
import "dayjs/locale/nl.js";
import "dayjs/locale/pl.js";
import "dayjs/locale/pt.js";
import "dayjs/locale/ru.js";
import "dayjs/locale/sk.js";
import swedish from "dayjs/locale/sv.js";
import "dayjs/locale/tr.js";
import localizedFormat from "dayjs/plugin/localizedFormat.js";
import relativeTime from "dayjs/plugin/relativeTime.js";

dates.extend(localizedFormat);
dates.extend(relativeTime);
// Records keep their times, which would stay in the language of the moment in which they were read.
dates.extend((_options, { prototype }) => {
	Object.assign(prototype, { $locale: () => dates.Ls[dates.locale()] });
});

swedish.relativeTime.future = "i %s";

const locales: Record<string, string> = { en: "en-gb", no: "nb" };

/** Sets the language in which dates are written from now on. */
export function dateLocale(language: string): void {
	dates.locale(locales[language] ?? language);
}

export default dates;
