import type { ArticleData } from "../../../kvw/source/models/article";
import dates from "../../../kvw/source/services/texts/dates";
import { items } from "../../services/articles";
import wp from "../../services/wp.service";

export type Day = ReturnType<typeof dates>;

async function dateOf(order: "asc" | "desc"): Promise<string | undefined> {
	const wish = { orderby: "date", order, per_page: 1 };
	const [post] = items<ArticleData>(await wp.posts(wish));
	return post?.date as string | undefined;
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

const year = (of: string) => dates(new Date(Number(of), 0));

/**
 * The month of a year by its name. That may be in the language that was chosen when the address was
 * written.
 */
export function monthNamed(of = "", name = ""): Day | undefined {
	if (!/^\d{4}$/.test(of) || !name) return undefined;
	const present = dates.locale();
	try {
		for (const language of [present, ...Object.keys(dates.Ls)]) {
			dates.locale(language);
			for (let month = 0; month < 12; month++) {
				const day = year(of).month(month);
				if (day.format("MMMM") === name) return day;
			}
		}
		return undefined;
	} finally {
		dates.locale(present);
	}
}
