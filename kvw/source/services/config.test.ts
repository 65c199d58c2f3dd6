/*
 * Checks how the configuration is put together when its module is first evaluated, and how its
 * address and id helpers behave. The module reads storage and the page only once, so each case
 * goes through `load`, which sets up both and then imports a new copy.
 */
import { afterEach, expect, test, vi } from "vitest";

async function load(stored: Record<string, string>, dataset = {}) {
	// Without this the import would give back the copy that an earlier call has evaluated, with
	// its settings.
	vi.resetModules();
	vi.stubGlobal("localStorage", {
		getItem: (key: string) => stored[key] ?? null,
	});
	// Answers any selector, so `dataset` stands for the host element's attributes.
	vi.stubGlobal("document", { querySelector: () => ({ dataset }) });
	return (await import("./config")).config;
}

afterEach(() => vi.unstubAllGlobals());

test("the host page wins over what is stored, which wins over the defaults", async () => {
	expect((await load({})).lang).toBe("en");
	const config = await load({ locale: "sv", kvToken: "t" });
	expect(config).toMatchObject({ lang: "sv", token: "t" });
	const dataset = { lang: "de", paymentUrl: "/pay", exposes: "brandConfig" };
	const given = await load({ locale: "sv" }, dataset);
	expect(given).toMatchObject({ lang: "de", paymentUrl: "/pay" });
	expect(Reflect.get(globalThis, "brandConfig")).toBe(given);
});

test("addresses of assets", async () => {
	const config = await load({});
	config.assetManifest = { "a.svg": "a.1f2e.svg" };
	config.staticHost = "https://static.example";
	config.assetHost = "https://assets.example/";
	expect(config.assetPath("a.svg")).toBe(
		"https://static.example/build/a.1f2e.svg",
	);
	expect(config.assetPath("b.svg")).toBe("/assets/b.svg");
	// With `hashbang` set the path stays relative, without the leading slash.
	const phone = await load({}, { hashbang: "true" });
	expect(phone.assetPath("b.svg")).toBe("assets/b.svg");
	for (const path of ["/c.svg", "https://x.example/c.svg", "data:image/png,"])
		expect(config.assetPath(path)).toBe(path);
	expect(config.asset("//uploads//5.svg")).toBe(
		"https://assets.example/uploads/5.svg",
	);
	expect(config.asset("http://x.example//5.svg")).toBe(
		"http://x.example//5.svg",
	);
});

test("ids are numbers where they read as one", async () => {
	const config = await load({});
	expect(config.getId([{ id: "12" }, { id: "@me" }])).toEqual([12, "@me"]);
	// An id of 0 or "" counts as none, like a missing one.
	for (const record of [{ id: 0 }, { id: "" }, {}, null])
		expect(config.getId(record)).toBeNull();
	const record = {};
	expect(config.setId(record, "7")).toBe(7);
	expect(record).toEqual({ id: 7 });
});
