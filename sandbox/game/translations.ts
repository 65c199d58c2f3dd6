/*
 * Serves the texts of each language from folders of JSON files, with the changes made by people
 * laid over them. A read builds its table from disk anew: the English files first, then those of
 * the language, then the stored changes. `flat` turns such a nested table into dotted keys where a
 * plain list is wanted. A save goes the other way: it checks role, language and key, stores one
 * record for them and announces it to everybody. The folders alone decide which languages exist.
 */
import { readdirSync, readFileSync } from "node:fs";
import type { Call } from "../frame/call";
import { resource } from "../frame/part";
import { refuse } from "../frame/refusal";
import type { World } from "../frame/world";

/** A text that somebody has changed. */
export interface Translation {
	id: number;
	/** Language code. */
	locale: string;
	/** Full dotted key, as "prompt.yes". */
	key: string;
	value: string;
	updatedAt: string;
	username: string;
}

declare module "../frame/records" {
	interface GameRecords {
		translations: Translation;
	}
}

export interface Table {
	[key: string]: string | Table;
}

const FOLDER = new URL("../texts/", import.meta.url);

/** The language table as it stands in the files: a file for each namespace. */
export function table(locale: string): Table {
	// The slash at the end matters: without it `new URL(file, folder)` would look beside the
	// language's folder and not in it.
	const folder = new URL(`${locale}/`, FOLDER);
	const texts: Table = {};
	// Throws for a language without a folder, so callers use "en" or a name that `languages` has
	// given.
	for (const file of readdirSync(folder)) {
		if (!file.endsWith(".json")) continue;
		const namespace = file.slice(0, -5);
		const content = JSON.parse(readFileSync(new URL(file, folder), "utf8"));
		// A file "prompt.json" with the entry "yes" gives the key "prompt.yes", while the entries
		// of "index.json" stand at the top, without a prefix.
		if (namespace === "index") Object.assign(texts, content);
		else texts[namespace] = content;
	}
	return texts;
}

export const languages = (): string[] =>
	readdirSync(FOLDER, { withFileTypes: true })
		.filter((entry) => entry.isDirectory())
		.map((entry) => entry.name);

/** The first table, with the second one's texts in place of its own. */
function over(first: Table, second: Table): Table {
	// The copy is shallow: a branch that the second table lacks is shared with the first. `served`
	// writes into the result, which spoils nothing because `table` builds new objects for each
	// call.
	const texts = { ...first };
	for (const [key, value] of Object.entries(second)) {
		const below = texts[key];
		texts[key] =
			typeof value === "object" && typeof below === "object"
				? over(below, value)
				: value;
	}
	return texts;
}

/** What a language's readers get: English where nobody has translated yet, and every change. */
function served(world: World, locale: string): Table {
	const texts = over(table("en"), table(locale));
	for (const one of world.game.translations.where("locale", locale)) {
		// Whoever empties a text wants the original one back.
		if (!one.value) continue;
		const path = one.key.split(".");
		const last = path.pop() ?? "";
		let place = texts;
		for (const step of path) {
			// A step that is missing, or that holds a text, becomes a table: a change to "a.b"
			// displaces a text at "a".
			if (typeof place[step] !== "object") place[step] = {};
			place = place[step] as Table;
		}
		place[last] = one.value;
	}
	return texts;
}

/** {full key: text} */
function flat(texts: Table, before = ""): Record<string, string> {
	const keys: Record<string, string> = {};
	for (const [key, value] of Object.entries(texts)) {
		if (typeof value === "string") keys[before + key] = value;
		else Object.assign(keys, flat(value, `${before}${key}.`));
	}
	return keys;
}

/** Those who may change texts. */
const allowed = (call: Call): string[] =>
	call.is("admin", "translator", "support") ? languages() : [];

function save(call: Call): object {
	call.signedIn();
	const { world, body } = call;
	// A missing or null field becomes an empty string. That is refused for the language and the
	// key, but accepted as a value.
	const [locale = "", key = "", value = ""] = ["locale", "key", "value"].map(
		(name) => String(body[name] ?? ""),
	);
	// Others get an empty list from `allowed`, so this one test covers the role as well as an
	// unknown language.
	if (!allowed(call).includes(locale)) {
		return refuse("user.not_allowed", {}, 403);
	}
	// `served` writes along the steps of a key, and "__proto__" would lead it out of the table to
	// the prototype that plain objects share.
	if (!key || /(^|\.)(__proto__|constructor|prototype)(\.|$)/.test(key)) {
		return refuse("translation.no_key");
	}
	const { translations } = world.game;
	const changes = {
		locale,
		key,
		value,
		updatedAt: world.clock.time(),
		username: call.account?.username ?? "",
	};
	// One record for each language and key: a second save patches the first, so `served` finds no
	// rival changes.
	const known = translations
		.where("locale", locale)
		.find((one) => one.key === key);
	const translation = known
		? translations.patch(known, changes)
		: translations.add(changes);
	world.toAll("translation", { translation });
	return { translation };
}

export default resource({
	api: "game",
	name: "translations",
	calls: {
		// `widgets` holds the English texts as the files have them; the changes come beside them
		// and are not merged in.
		GET: (call) => ({
			translations: call.world.game.translations.all(),
			widgets: flat(table("en")),
			locales: languages(),
			allowed: allowed(call),
		}),
		"GET strings": ({ world }) =>
			Object.fromEntries(
				languages().map((locale) => [locale, flat(served(world, locale))]),
			),
		"GET :locale": ({ world, params: { locale = "" } }) =>
			languages().includes(locale)
				? served(world, locale)
				: refuse("translation.not_found", {}, 404),
		POST: save,
		"POST import": (call) => {
			call.only("admin");
			const count = Object.keys(flat(table("en"))).length;
			call.world.toAll("translations:imported", { count });
		},
	},
});
