import { clear, get, set } from "idb-keyval";
import type { ComponentElement } from "../../lib/component/element";
import { proxyGet } from "../../lib/util";
import { config } from "../config";
import { readAnswer, request, segment } from "../network/request";
import { localStore } from "../page/storage";
import { dateLocale, loadDateLocale } from "./dates";
import { escapeHtml, fill } from "./markup";

/** All texts of a language, by namespace and dotted key. */
export type Table = Record<string, unknown>;

/**
 * Gives the text of a key of the component's namespace; "@" leads to another one
 * ("@prompt.yes"). The data fills the text's "{name}" placeholders.
 */
export interface Translate {
	(key: string, data?: object, fallback?: string): string;
	/** The text as markup, to be set as inner HTML: what the data brings in stays text. */
	html(key: string, data?: object, fallback?: string): string;
}

interface Load {
	/** Settles with the first table that arrives, the stored one or the server's. */
	ready: Promise<Table>;
	/** The newest table. */
	table?: Table;
}

type Translated = ComponentElement & { onLocale?(table: Table): void };

/** The texts on screen. A namespace that a language lacks keeps those of the one before. */
const texts: Table = {};
const loads = new Map<string, Load>();
/** The elements in the page, by tag; each component class knows them. */
let connected: typeof ComponentElement.connected = new Map();

/** The language asked for last; its table may still be on the way. */
let current: string | undefined;
let shown: Table | undefined;
let shownLanguage: string | undefined;
let drawn: Promise<unknown> = Promise.resolve();

/** Keys may come from an address: they name nothing but what stands in the table. */
const follow = (path: string, table = texts): unknown =>
	path
		.split(".")
		.reduce<unknown>(
			(value, key) =>
				typeof value === "object" && value && Object.hasOwn(value, key)
					? (value as Table)[key]
					: undefined,
			table,
		);

/** Lets texts name a value's own translation: "{t.field}" is that of "validation.details.field.…". */
function translateDetails(data: object): void {
	Reflect.defineProperty(data, "t", {
		configurable: true,
		writable: true,
		value: proxyGet(data, (value, path) =>
			textOf(["validation.details", ...path, value].join(".")),
		),
	});
}

function textOf(
	path: string,
	data: object = {},
	fallback = path,
	write?: (value: string) => string,
): string {
	const text = follow(path);
	if (typeof text !== "string" || !text) return shown ? fallback : "";
	if (text.includes("{t.")) translateDetails(data);
	return fill(text, data, write);
}

/**
 * Gives a component the texts of a namespace: the member `t`, and a new render whenever a table
 * arrives. Its hook `onLocale` is called with the table when the language has changed. A record
 * class gets the member alone.
 */
export function Translation(namespace: string) {
	return <C extends abstract new (...values: never[]) => { t: Translate }>(
		declared: C,
		_context: ClassDecoratorContext<C>,
	): void => {
		const keys = new Set<string>();
		const pathOf = (key: string) => {
			const path = key.startsWith("@") ? key.slice(1) : `${namespace}.${key}`;
			keys.add(path);
			return path;
		};
		const t: Translate = (key, data, fallback) =>
			textOf(pathOf(key), data, fallback);
		t.html = (key, data, fallback) =>
			textOf(pathOf(key), data, fallback, escapeHtml);

		if ("connected" in declared)
			connected = declared.connected as typeof connected;
		Object.defineProperties(declared.prototype, {
			t: { value: t, configurable: true },
			l: { get: () => texts, configurable: true },
			$translations: { get: () => [...keys], configurable: true },
		});
	};
}

const isTranslated = (element: ComponentElement): element is Translated =>
	"$translations" in element;

const translated = (): Translated[] =>
	[...connected.values()].flatMap((all) => [...all]).filter(isTranslated);

/** Texts don't wait for the way in which their language writes dates: it may come after them. */
async function showDates(language: string): Promise<void> {
	await loadDateLocale(language);
	if (language !== current) return;
	dateLocale(language);
	if (language === shownLanguage)
		for (const element of translated()) element.render();
}

/** Brings a table on screen, unless another language was chosen in the meantime. */
function show(language: string, table: Table): Promise<unknown> {
	if (language !== current || table === shown) return drawn;
	const isSwitch = shownLanguage !== undefined && shownLanguage !== language;
	shown = table;
	shownLanguage = language;
	Object.assign(texts, table);
	// Rules and services are also tested without a page.
	if (globalThis.document) document.documentElement.lang = language;
	drawn = Promise.all(
		translated().map((element) => {
			try {
				if (isSwitch) element.onLocale?.(table);
			} catch (error) {
				console.error(`${element.localName}:`, error);
			}
			return new Promise<void>((resolve) => element.render(resolve));
		}),
	);
	return drawn;
}

const tableAddress = (language: string) =>
	`${config.root}/translations/${segment(language)}?bearer[white_label]=${config.whiteLabel}`;

async function fetchTable(address: string): Promise<Table> {
	const answer = await request(address, {
		headers: { Accept: "application/json", ...config.headers },
	});
	const table = await readAnswer<Table>(answer);
	// It would put bare keys on screen.
	if (!Object.keys(table).length) throw new Error(`No texts: ${address}`);
	return table;
}

/** The copy of the last visit. A store that can't be read is emptied, so that it can be used again. */
async function storedTable(key: string): Promise<Table | undefined> {
	try {
		return await get<Table>(key);
	} catch {
		try {
			await clear();
		} catch {
			// The browser keeps no site data.
		}
		return undefined;
	}
}

async function keepTable(key: string, table: Table): Promise<void> {
	try {
		await set(key, table);
	} catch {
		// The next visit has to wait for the texts again.
	}
}

function load(language: string, address = tableAddress(language)): Load {
	const known = loads.get(address);
	if (known) return known;
	const take = (table: Table) => {
		started.table = table;
		show(language, table);
		return table;
	};
	const key = `kv-translations-${language}`;
	const fresh = fetchTable(address).then((table) => {
		// Mostly nothing has changed since the last visit, and nothing needs to be drawn again.
		if (
			started.table &&
			JSON.stringify(started.table) === JSON.stringify(table)
		)
			return started.table;
		keepTable(key, table);
		return take(table);
	});
	const stored = storedTable(key).then((table) =>
		table ? (started.table ?? take(table)) : fresh,
	);
	const started: Load = {
		ready: Promise.any([fresh, stored]).catch(() => fresh),
	};
	loads.set(address, started);
	// The next call asks again; until then a stored copy serves.
	fresh.catch(() => loads.delete(address));
	return started;
}

async function newest(started: Load): Promise<Table> {
	const first = await started.ready;
	return started.table ?? first;
}

/**
 * Switches the language; the last choice wins, whichever table arrives last. Settles when the
 * components on screen have the new texts, and rejects when there are none to be had.
 */
export async function locale(
	language: string,
	address?: string,
): Promise<void> {
	config.lang = language;
	if (!config.root) return;
	const previous = current;
	current = language;
	localStore.setItem("locale", language);
	showDates(language);
	const started = load(language, address);
	if (language === previous) {
		started.ready.catch(() => {});
		return;
	}
	await show(language, await newest(started));
}

/**
 * The text of a key from the root of the table ("currency.amount"), once the present language has a
 * table. A key that leads to a record gives that record.
 */
export async function translate<T = string>(
	key: string,
	data: object = {},
): Promise<T> {
	if (!config.root) throw new Error("No address for the language tables");
	// Amounts ask at every drawing: what is on screen serves them, also when the service is down.
	const table =
		shownLanguage === config.lang ? shown : await newest(load(config.lang));
	const text = follow(key, table) || key;
	return (typeof text === "string" ? fill(text, data) : text) as T;
}

const start = () => {
	locale(config.lang).catch(() => {});
};

if (globalThis.document?.readyState === "complete") queueMicrotask(start);
else {
	globalThis.document?.addEventListener("DOMContentLoaded", start);
	globalThis.window?.addEventListener("load", start);
}
