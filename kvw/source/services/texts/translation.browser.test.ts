/*
 * Drives one component in a real browser page against a fake `fetch`, checking which texts reach
 * its shadow root and which addresses are asked. The tests steer the order of events by giving the
 * answers of two languages, or the stored copy and the server's, different delays. The element,
 * the loaded tables and the chosen language all live on from test to test, so the tests depend on
 * their order and take fresh languages to avoid tables that are already loaded.
 */
import { get, set } from "idb-keyval";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import {
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { $ } from "../../lib/template";
import dates, { loadDateLocale } from "./dates";
import { preferredLocale } from "./preferred-locale";
import {
	locale,
	type Table,
	type Translate,
	Translation,
	translate,
} from "./translation";

interface Answer {
	table?: unknown;
	status?: number;
	/** Milliseconds, or what has to happen first. */
	after?: number | Promise<void>;
}

/** The answers of the game API, and the addresses that were asked. */
const api = vi.hoisted(() => {
	const answers = new Map<string, Answer>();
	const asked: string[] = [];
	// The query is cut off, so answers are found by path alone. The answer is looked up when the
	// request starts, so a later `serve` leaves a request on its way unchanged. An address without
	// an answer fails as a lost connection does, not with a status.
	globalThis.fetch = async (address) => {
		const [name = ""] = String(address).split("?");
		const { table, status = 200, after = 0 } = answers.get(name) ?? {};
		asked.push(name);
		if (typeof after !== "number") await after;
		else await new Promise((resolve) => setTimeout(resolve, after));
		if (table === undefined) throw new TypeError("Failed to fetch");
		return Response.json(table, { status });
	};
	// The configuration of a host page must be there before records and texts are. (Other tests may
	// have left the English texts in the browser's store.)
	Object.assign(document.body.dataset, {
		whiteLabel: "kelvane",
		root: "/api",
		lang: "ru",
	});
	return { answers, asked };
});

const serve = (language: string, answer: Answer) =>
	api.answers.set(`/api/translations/${language}`, answer);

const wait = (time: number) =>
	new Promise((resolve) => setTimeout(resolve, time));

const heard: Table[] = [];

@Component("kv")
@Template((element: GreetingLine) => [
	$("p", {}, [element.t("greeting", { name: "R&B" })]),
	$("div", {}, [
		{ "[innerHTML]": element.t.html("rich", { name: "R&B <i>x</i>" }) },
	]),
	$("em", {}, [element.t("@other.word")]),
	$("i", {}, [element.t("missing", {}, element.fallback)]),
	$("u", {}, [element.t("refused", { field: "username" })]),
	$("time", {}, [dates("2027-01-03").format("LL")]),
])
@Translation("greetings")
class GreetingLine extends ComponentElement {
	/**
	 * `declare` emits no field. A real one could put an own, undefined `t` in front of the member
	 * that the decorator defines on the prototype.
	 */
	declare t: Translate;
	declare $translations: string[];
	fallback?: string;
	onLocale(table: Table) {
		heard.push(table);
	}
}
const greetingLine = factory(GreetingLine);

/**
 * Each call builds a new object, so tables with the same greeting are equal in content but never
 * identical. `more` adds whole namespaces beside "greetings".
 */
const table = (greeting: string, more = {}) => ({
	greetings: {
		greeting: `${greeting} {name}`,
		rich: "<b>{name}</b>",
		refused: "{t.field}?",
	},
	...more,
});

let line: GreetingLine;
const shown = (tag = "p") => line.shadowRoot?.querySelector(tag)?.textContent;

beforeAll(async () => {
	line = greetingLine();
	document.body.append(line);
	// Where it comes late, everything is drawn once more.
	await loadDateLocale("et");
});

beforeEach(() => {
	api.asked.length = 0;
	heard.length = 0;
});

test("a page that names its language keeps it at the first visit", async () => {
	vi.spyOn(navigator, "languages", "get").mockReturnValue(["nb-NO"]);
	// The text module may have stored a language when it started. With that left in place,
	// `preferredLocale` would return early and the page's own language would not be put to the
	// test.
	localStorage.removeItem("locale");
	await preferredLocale();
	expect(api.asked).not.toContain("/api/users/@me");
	expect(localStorage.getItem("locale")).toBeNull();
	delete document.body.dataset.lang;
});

test("the first visit takes the browser's language as soon as it is known", async () => {
	vi.spyOn(navigator, "languages", "get").mockReturnValue(["nb-NO", "en-GB"]);
	serve("ru", { table: table("Privet"), after: 150 });
	serve("no", { table: table("Hei"), after: 50 });
	api.answers.set("/api/users/@me", {
		table: { whiteLabel: { locales: ["en", "no"] } },
		after: 20,
	});
	localStorage.removeItem("locale");
	// It reads the store before its first await, so the entry that `locale("ru")` writes on the
	// next line comes too late to stop it.
	const preferred = preferredLocale();
	locale("ru");
	await wait(30);
	// After 30 ms the user has arrived (20) but neither table has: "no" needs about 50 more and
	// "ru" 150 in all. Until a first table is shown, even a missing key gives an empty string
	// instead of its name.
	expect(shown()).toBe("");
	expect(shown("i")).toBe("");
	await preferred;
	expect(shown()).toBe("Hei R&B");
	await expect.poll(() => shown("time")).toBe("3. januar 2027");
	expect(localStorage.getItem("locale")).toBe("no");
	await wait(150);
	expect(shown()).toBe("Hei R&B");
	api.asked.length = 0;
	await preferredLocale();
	expect(api.asked).toEqual([]);
});

test("values are text, also in a text that is markup", () => {
	expect(line.shadowRoot?.querySelector("div")?.innerHTML).toBe(
		"<b>R&amp;B &lt;i&gt;x&lt;/i&gt;</b>",
	);
});

test("a missing text shows its fallback, else its full key", async () => {
	expect(shown("i")).toBe("greetings.missing");
	expect(shown("em")).toBe("other.word");
	line.fallback = "instead";
	await new Promise<void>((resolve) => line.render(resolve));
	expect(shown("i")).toBe("instead");
	expect(line.$translations).toContain("greetings.missing");
	expect(line.$translations).toContain("other.word");
});

test("a text may name the translation of a value", async () => {
	serve("fi", {
		table: table("Hei", {
			validation: { details: { field: { username: "Käyttäjänimi" } } },
		}),
	});
	// "{t.field}" with the field "username" is looked up as "validation.details.field.username".
	await locale("fi");
	expect(shown("u")).toBe("Käyttäjänimi?");
});

test("the last chosen language wins, and a table is asked for once", async () => {
	serve("de", { table: table("Hallo"), after: 150 });
	serve("sv", { table: table("Hej", { other: { word: "ord" } }), after: 20 });
	locale("de");
	await locale("sv");
	expect(shown()).toBe("Hej R&B");
	await wait(180);
	expect(shown()).toBe("Hej R&B");
	// The table of "de" arrived after 150 ms and was kept, but not shown, since "sv" was current
	// by then. So the hook ran for one switch only.
	expect(heard).toHaveLength(1);
	await locale("de");
	expect(shown()).toBe("Hallo R&B");
	// "de" has no namespace "other". Tables are merged over the texts on screen, so the word of
	// "sv" remains.
	expect(shown("em")).toBe("ord");
	expect(await translate("greetings.greeting", { name: "Anna" })).toBe(
		"Hallo Anna",
	);
	expect(api.asked).toEqual(["/api/translations/de", "/api/translations/sv"]);
});

test("the stored copy shows at once, and the server's answer follows", async () => {
	await set("kv-translations-es", table("Hola"));
	let answer = () => {};
	const after = new Promise<void>((resolve) => {
		answer = resolve;
	});
	serve("es", { table: table("Buenas"), after });
	await locale("es");
	expect(shown()).toBe("Hola R&B");
	answer();
	await vi.waitFor(() => expect(shown()).toBe("Buenas R&B"));
	// The write is started before the new table is drawn, so once "Buenas" is visible this read
	// comes after it.
	expect(await get("kv-translations-es")).toEqual(table("Buenas"));
});

test("a table that is the same as the stored one draws nothing", async () => {
	await set("kv-translations-et", table("Tere"));
	serve("et", { table: table("Tere"), after: 50 });
	await locale("et");
	// Spying starts only now, so the drawing of the stored copy isn't counted. The wait of 100 ms
	// outlasts the server's 50.
	const render = vi.spyOn(line, "render");
	await wait(100);
	expect(api.asked).toHaveLength(1);
	expect(render).not.toHaveBeenCalled();
	render.mockRestore();
});

test("a refusal does not replace a good copy, and the next call asks again", async () => {
	await set("kv-translations-pl", table("Czesc"));
	serve("pl", { table: { error: "busy" }, status: 503 });
	await locale("pl");
	await wait(20);
	expect(shown()).toBe("Czesc R&B");
	expect(await get("kv-translations-pl")).toEqual(table("Czesc"));
	expect(await translate("greetings.greeting", { name: "Anna" })).toBe(
		"Czesc Anna",
	);
	expect(api.asked).toHaveLength(1);
	serve("pl", { table: table("Dzien dobry") });
	// The language is already current, so this call returns without waiting for a table. The
	// refused load was forgotten, which is why it asks again, and the new text has to be polled
	// for.
	await locale("pl");
	await vi.waitFor(() => expect(shown()).toBe("Dzien dobry R&B"));
});

test("a language without any table is a failure, until it has one", async () => {
	serve("hu", { table: {} });
	// With no stored copy, both ways to a table end in the failed request, and the caller gets
	// that request's own error instead of an aggregate one.
	await expect(locale("hu")).rejects.toThrow("No texts");
	await expect(locale("tr")).rejects.toThrow("Failed to fetch");
	expect(shown()).toBe("Dzien dobry R&B");
	serve("tr", { table: table("Merhaba") });
	await locale("tr");
	await vi.waitFor(() => expect(shown()).toBe("Merhaba R&B"));
	// Neither failure changed the language on screen, so the hook hears a single switch, from "pl"
	// to "tr".
	expect(heard).toHaveLength(1);
});
