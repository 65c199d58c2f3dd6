import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../../kvw/source/lib/component";
import { SmallTask } from "../../../kvw/source/services/loading/task";
import {
	type Translate,
	Translation,
} from "../../../kvw/source/services/texts/translation";
import { type Day, loadMonths, monthNamed } from "./months";
import template from "./template";

/**
 * The months of the blog: a list of years on wide screens, a select on others. It follows its
 * attributes; without a month that it can read it chooses the newest.
 *
 * @attr {String} year of the chosen month, four digits
 * @attr {String} month its full name
 * @fires dateChange {date} a moment of the chosen month, with the local offset
 * @fires change:openAccordion {openAccordion} the year that is open now
 * @fires noPosts when there is no month to choose
 */
@Component("kv")
@Template(template)
@Translation("posts_archive")
@Attribute("year", String)
@Attribute("month", String)
export class PostsArchive extends ComponentElement {
	declare t: Translate;
	declare year: string | undefined;
	declare month: string | undefined;
	declare fires: {
		dateChange: { date: string };
		"change:openAccordion": { openAccordion: string };
		noPosts: null;
	};

	chosen: Day | undefined;
	/** The year whose months show. */
	openAccordion: string | undefined;

	readonly months = new SmallTask(this, loadMonths).take(([newest]) => {
		this.chosen = undefined;
		if (newest) this.#follow();
		else this.emit("noPosts");
	});

	/** The newest year first, with its months. */
	get years(): [year: string, months: Day[]][] {
		const all = this.months.answer ?? [];
		const yearOf = (month: Day) => month.format("YYYY");
		return [...new Set(all.map(yearOf))].map((year) => [
			year,
			all.filter((month) => yearOf(month) === year),
		]);
	}

	override attached() {
		this.months.run();
	}

	override changed() {
		// Somebody has tried again in the archive for other widths.
		if (this.months.failure) this.months.again();
		else if (this.months.state === "loaded") this.#follow();
	}

	#follow() {
		const named = monthNamed(this.year, this.month);
		if (named && this.isChosen(named)) return;
		const month = named ?? this.months.answer?.[0];
		if (!month) return;
		this.open(month.format("YYYY"));
		this.#choose(month);
	}

	isChosen(month: Day): boolean {
		return Boolean(this.chosen?.isSame(month, "month"));
	}

	open(year: string) {
		this.openAccordion = year;
		this.emit("change:openAccordion", { openAccordion: year });
		this.render();
	}

	close(year: string) {
		if (this.openAccordion === year) this.openAccordion = undefined;
		this.render();
	}

	#choose(month: Day) {
		this.chosen = month;
		this.emit("dateChange", { date: month.format() });
	}

	choose(month: Day) {
		this.#choose(month);
		this.open(month.format("YYYY"));
	}
}

export default factory(PostsArchive);

declare global {
	interface HTMLElementTagNameMap {
		"kv-posts-archive": PostsArchive;
	}
}
