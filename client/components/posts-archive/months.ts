import type { ArticleData } from "../../../kvw/source/models/article";
import dates, { dateLanguages } from "../../../kvw/source/services/texts/dates";
import { items, publishedAt } from "../../services/articles";
import wp from "../../services/wp.service";

export type Day = ReturnType<typeof dates>;

async function dateOf(order: "asc" | "desc"): Promise<string | undefined> {
	const wish = { orderby: "date", order, per_page: 1 };
	const [post] = items<ArticleData>(await wp.posts(wish));
	return post && publishedAt(post);
}

/** The first day of every month from the oldest post's to the newest one's, the newest first. */
async function readMonths(): Promise<Day[]> {
	const [oldest, newest] = await Promise.all([dateOf("asc"), dateOf("desc")]);
	const months: Day[] = [];
	if (!oldest || !newest) return months;
	let month = dates(oldest).startOf("month");
	while (!month.isAfter(newest)) {
		months.unshift(month);
		month = month.add(1, "month");
	}
	return months;
}

let reading: Promise<Day[]> | undefined;

/** A page has two archives, for wide and narrow windows, which ask together. */
export function loadMonths(): Promise<Day[]> {
	reading ??= readMonths().finally(() => {
		reading = undefined;
	});
	return reading;
}

/** The numbers of the months, from 0, by their names in all languages. */
const numbers = new Map<string, number>();

function readNames(): void {
	for (const language of dateLanguages) {
		const { format } = new Intl.DateTimeFormat(language, { month: "long" });
		for (let month = 0; month < 12; month++)
			numbers.set(format(new Date(2000, month)).toLowerCase(), month);
	}
}

/**
 * The month of a year by its name, in whatever language the address was written: it may come from
 * somebody else.
 */
export function monthNamed(of = "", name = ""): Day | undefined {
	if (!numbers.size) readNames();
	const month = numbers.get(name.toLowerCase());
	if (!/^\d{4}$/.test(of) || month === undefined) return undefined;
	return dates(new Date(Number(of), month));
}
