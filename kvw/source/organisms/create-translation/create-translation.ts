import "../../atoms/button/button";
import "../../atoms/clipboard/clipboard";
import "../../atoms/form-control/form-control";
import "../../atoms/pagination/pagination";
import "../../atoms/table/table";
import "../../atoms/toggle/toggle";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { upperFirst } from "../../lib/util";
import { Translation as SavedText } from "../../models/translation";
import { typingEnds } from "../../services/histories/typing";
import { soon } from "../../services/live/soon";
import webSocket from "../../services/live/web-socket";
import { loadAfresh } from "../../services/loading/lists";
import { SmallTask, Task } from "../../services/loading/task";
import { Turns } from "../../services/loading/turns";
import { complete, StrayAnswer } from "../../services/network/request";
import { prompt } from "../../services/overlays/modal";
import { notify } from "../../services/overlays/notify";
import { notifyRefusal } from "../../services/overlays/notify-refusal";
import { announce } from "../../services/page/announce";
import ordinal from "../../services/texts/ordinal";
import { type Translate, Translation } from "../../services/texts/translation";
import { Fields, overtaking } from "./fields";
import {
	type Entry,
	entriesOf,
	forget,
	namedOf,
	readAhead,
	search,
	wantedIn,
} from "./search";
import template from "./template";

const TOAST = 3000;
/** How long a field shows that it was saved, and a toast that an import has ended. */
const MARKED = 5000;

type Tables = Record<string, Record<string, string>>;

/**
 * The texts of the app in all languages, for those who write them. Several people work at once: each
 * sees what the others save.
 *
 * @attr {Number} page of the keys, from 0
 */
@Component("kv")
@Template(template)
@Translation("failure")
@Attribute("page", Number)
export class CreateTranslation extends ComponentElement {
	declare t: Translate;
	declare page: number | undefined;

	/** What somebody has saved. All else is served as it was written first. */
	translations: SavedText[] = [];
	/** The default texts by key. */
	widgets: Record<string, string> = {};
	locales: readonly string[] = [];
	/** The languages that the user may write in. */
	allowed: readonly string[] = [];
	/** What the app serves by now, by language and key. */
	strings: Tables = {};

	/** The languages on screen. */
	langs: readonly string[] = [];
	query = "";
	/** What the search has found. */
	keys: readonly string[] = [];
	readonly size = 250;
	readonly fields = new Fields();

	/** `translations` by language and key. */
	#saved = new Map<string, Map<string, SavedText>>();
	/** `widgets` and `strings` as lists, for the search. */
	#defaults: Entry[] = [];
	#named: Entry[] = [];
	#served: Entry[][] = [];
	/** The keys that were made here. The server knows them once they have a text. */
	#created: Record<string, string> = {};

	readonly loading = new Task(
		this,
		() => SavedText.load({ $reload: true }),
		"translations",
		"widgets",
		"locales",
		"allowed",
	).take(({ allowed, locales, translations, widgets }) => {
		Object.assign(this, { allowed, locales, translations });
		this.#take({ ...this.#created, ...widgets });
		this.#saved = new Map(locales.map((locale) => [locale, new Map()]));
		for (const text of translations)
			this.#saved.get(text.locale)?.set(text.key, text);
		// Who is typing keeps the field in sight.
		if (!this.fields.areInUse) this.filter();
		this.loadStrings();
	});

	readonly serving = new SmallTask(
		this,
		async () => {
			const strings = (await SavedText.load("strings", {
				$reload: true,
			})) as unknown as Tables;
			if (!this.locales.some((locale) => strings[locale]))
				throw new StrayAnswer("No texts");
			return { strings };
		},
		"strings",
	).take(({ strings }) => {
		const isFirst = !Object.keys(this.strings).length;
		this.strings = strings;
		this.#served = this.locales.map((code) => entriesOf(strings[code] ?? {}));
		// What was looked for meanwhile may be among them.
		if (isFirst && this.query) this.#searchWhenFree();
		readAhead([this.#named, ...this.#served]);
	});

	/** All languages are much to load: however much is saved at once, one load follows the other. */
	readonly #turns = new Turns<void>(async () => {
		await this.serving.run();
	});

	/** By field. One save follows the other: a late one would undo what has been corrected since. */
	readonly #saves = new Map<string, Turns<string>>();

	/** The query is yet to be looked for. */
	#isSearchDue = false;

	override attached() {
		loadAfresh(this, () => this.loading.run());
		const loadSoon = soon(this, () => this.loadStrings());
		this.listen(webSocket, "translation", ({ translation }) => {
			const { id, key, locale, value } = translation;
			// The answer to a save may be lost: this tells, too, that it is done.
			if (this.fields.at(locale, key).sent === value)
				this.fields.store(locale, key, value);
			const known = SavedText.instances.get(id) as SavedText | undefined;
			if (known?.value === value) return;
			this.merge(SavedText.instance(id, translation));
			const rival = this.rivalOf(locale, key);
			// Recordings hold what is announced, but nobody's name.
			if (rival) announce(`A colleague ${overtaking(rival)}`);
			else this.#mark(locale, key);
			loadSoon();
		});
		this.listen(webSocket, "translations:imported", ({ count }) => {
			const options = { level: "success", timeout: MARKED };
			notify(`${count} translations imported!`, options);
			this.loading.run();
		});
		this.whileAttached(forget);
	}

	#take(widgets: Record<string, string>) {
		this.widgets = widgets;
		this.#defaults = entriesOf(widgets);
		this.#named = namedOf(this.#defaults);
	}

	loadStrings(): Promise<void> {
		return this.#turns.ask();
	}

	/** Takes in what was saved, here or elsewhere. */
	merge(text: SavedText) {
		const saved = this.#saved.get(text.locale);
		if (!saved) return;
		if (!this.translations.includes(text)) this.translations.push(text);
		saved.set(text.key, text);
		this.render();
	}

	savedText(locale: string, key: string): SavedText | undefined {
		return this.#saved.get(locale)?.get(key);
	}

	/** What a colleague has saved since the user began to type there: leaving the field replaces it. */
	rivalOf(locale: string, key: string): SavedText | undefined {
		const saved = this.savedText(locale, key);
		const isRival = this.fields.isRivalled(locale, key, saved?.value ?? "");
		return isRival ? saved : undefined;
	}

	/** When a text was saved, such as "09:30 2nd Jan". */
	timeOf({ updatedAt }: SavedText): string {
		const time = this.dates(updatedAt);
		return time.format(`HH:mm [${ordinal(time.date())}] MMM`);
	}

	// --- search ------------------------------------------------------------------------------------

	/** Looks for the query; `isPending` leaves what lacks a text in one of the languages on screen. */
	filter(isPending = false) {
		// What was typed a moment ago is looked for now.
		this.latest("typing");
		this.#isSearchDue = false;
		const saved = [...this.#saved.values()].map((texts) => texts.values());
		const found = search(this.query, {
			defaults: this.#defaults,
			named: this.#named,
			others: saved.flatMap((texts, index) => [
				texts,
				this.#served[index] ?? [],
			]),
		});
		const isMissing = (key: string) =>
			this.langs.some((locale) => !this.savedText(locale, key)?.value);
		this.keys =
			isPending && this.langs.length ? found.filter(isMissing) : found;
		this.page = 0;
		this.render();
	}

	async type(query: string) {
		this.query = query;
		if (await typingEnds(this)) this.#searchWhenFree();
	}

	/** A search takes no field away from whoever writes in it: half a sentence would be saved for everybody. */
	#searchWhenFree() {
		this.#isSearchDue = true;
		this.fieldLeft();
	}

	fieldLeft() {
		const isWriting = this.shadowRoot?.activeElement?.localName === "textarea";
		if (this.#isSearchDue && !isWriting) this.filter();
	}

	toggleLanguage(locale: string, isShown: boolean) {
		const others = this.langs.filter((one) => one !== locale);
		this.langs = isShown ? [...others, locale].sort() : others;
		this.render();
	}

	// --- a new key ---------------------------------------------------------------------------------

	/** The key that the query would make, if it is none yet. */
	get newKey(): string | undefined {
		const { text } = wantedIn(this.query);
		const isKey = /^[^\s.]+(\.[^\s.]+)+$/.test(text);
		const isThere =
			text in this.widgets ||
			this.locales.some(
				(locale) =>
					this.savedText(locale, text) || this.strings[locale]?.[text],
			);
		return isKey && !isThere ? text : undefined;
	}

	create(key: string) {
		const name = key.split(".").at(-1) ?? "";
		this.#created[key] = upperFirst(name.replace(/[_-]/g, " "));
		this.#take({ ...this.widgets, ...this.#created });
		this.filter();
	}

	// --- fields ------------------------------------------------------------------------------------

	save(locale: string, key: string, value: string): Promise<void> {
		this.fields.send(locale, key, value);
		this.render();
		const name = `${locale} ${key}`;
		const saves =
			this.#saves.get(name) ??
			new Turns<string>((latest) => this.#send(locale, key, latest));
		this.#saves.set(name, saves);
		return saves.ask(value);
	}

	async #send(locale: string, key: string, value: string): Promise<void> {
		const { fields } = this;
		try {
			const answer = await SavedText.post({ locale, key, value });
			const { translation } = complete(answer, "translation");
			fields.store(locale, key, value);
			this.merge(translation);
			this.#mark(locale, key);
			this.loadStrings();
		} catch (error) {
			fields.fail(locale, key, value);
			notifyRefusal(error, TOAST);
		}
	}

	/** Shows for a while that a field was saved. */
	#mark(locale: string, key: string) {
		const unmark = this.fields.mark(locale, key);
		const timer = setTimeout(() => {
			unmark();
			this.render();
		}, MARKED);
		this.whileAttached(() => {
			clearTimeout(timer);
			unmark();
		});
		this.render();
	}

	// --- import ------------------------------------------------------------------------------------

	/** Has the server fetch the texts from where they are written. */
	async import(): Promise<void> {
		const isMeant = await prompt("Are you sure?", { type: "yesno" }).catch(
			() => false,
		);
		if (!isMeant) return;
		try {
			await SavedText.post("import");
			const options = { level: "success", timeout: TOAST };
			notify("Translation import started.", options);
		} catch (error) {
			notifyRefusal(error, TOAST);
		}
	}
}

export default factory(CreateTranslation);

declare global {
	interface HTMLElementTagNameMap {
		"kv-create-translation": CreateTranslation;
	}
}
