import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import emitter from "../../../kvw/source/services/emitter";
import { ROUTER } from "../../../kvw/source/services/router";
import texts from "../../../sandbox/texts/en/header.json";
import "../../config";
import type { Header } from "./header.component";
import "./header.component";

const navigate = vi.fn();
const locales = ["en", "no"];
/** What the servers answer by the end of the address. */
const answers: Record<string, object> = {
	"accounts/my": { user: { id: 3, uid: 5, name: "anna", status: "corrected" } },
	"notifications/count": { count: 4 },
	"users/@me": { whiteLabel: { id: 1, name: "kelvane", locales } },
	"users/5": { user: { id: 5, username: "anna", lastName: "Berg" } },
};

server.reply = ({ url }) => {
	if (url.endsWith(".svg")) return new Promise(() => {});
	if (url.includes("/translations/")) return { header: texts };
	const path = url.split("?")[0] ?? "";
	const found = Object.keys(answers).find((end) => path.endsWith(end));
	return answers[found ?? ""] ?? {};
};

beforeEach(async () => {
	config.orrincc = "http://console.test/";
	config.navigate = navigate;
	localStorage.setItem("locale", "en");
	await useTexts({ header: texts });
	navigate.mockClear();
	await page.viewport(1440, 900);
});

/** The user whom the wallet knows. */
const ANNA = 5;

async function open(role?: string, id = ANNA): Promise<Header> {
	const user = { id, username: "anna", email: "anna@example.com", role };
	config.token = role && `.${btoa(JSON.stringify(user))}.`;
	const header = await place<Header>("<kv-header logo='x'></kv-header>");
	onTestFinished(() => {
		if (header.accountOpen) header.toggleAccount();
	});
	await expect.poll(() => header.locales).toEqual(locales);
	if (role)
		await vi.waitUntil(() => header.account && (header.user || id !== ANNA), {
			timeout: 10_000,
		});
	await frames();
	return header;
}

/** What can be read in the header, with the menus left out. */
const offers = ({ shadowRoot }: Header) =>
	[...(shadowRoot?.querySelectorAll("kv-button, .entry, aside b") ?? [])].map(
		({ textContent }) => textContent,
	);

test.each([
	[undefined, ["Log in", "Join", "Join or log in"]],
	["user", ["anna", "Log out", "Cashier", "Settings", "Show me around"]],
	[
		"tester",
		["anna", "Log out", "Cashier", "Settings", "Show me around", "Buddies"],
	],
	[
		"admin",
		["Orrin Admin", "anna", "Log out", "Cashier", "Settings", "Show me around"],
	],
])("what somebody with the role %s finds", async (role, expected) => {
	const header = await open(role);
	expect(offers(header)).toEqual(expected);
	if (role) header.toggleAccount();
	await frames();
	await expectAccessible(header);
});

test("a disabled navigation leaves a guest the clock alone", async () => {
	const header = await open();
	const controls = () =>
		header.shadowRoot?.querySelectorAll("nav, kv-button, kv-lang").length;
	const before = controls();
	emitter.emit("navigation:disable");
	await frames();
	expect(controls()).toBe(0);
	expect(header.shadowRoot?.querySelector("qlo-clock")).not.toBeNull();
	emitter.emit("navigation:enable");
	await frames();
	expect(controls()).toBe(before);
});

test("the page moves aside for the account, and back when the window grows", async () => {
	const header = await open("user");
	await page.viewport(900, 900);
	header.shadowRoot?.querySelector<HTMLElement>(".avatar")?.click();
	expect(document.body.style.transform).toBe("translate3d(-300px, 0px, 0px)");
	await page.viewport(1440, 900);
	await expect.poll(() => header.accountOpen).toBe(false);
	expect(document.body.style.transform).toBe("");

	await page.viewport(390, 800);
	header.toggleMenu();
	expect(header.parentElement?.style.transform).toBe(
		"translate3d(60vw, 0px, 0px)",
	);
	header.toggleMenu();
	expect(header.parentElement?.style.cssText).toBe("");
});

test("the account follows the window's width, and closes by Escape and by Back", async () => {
	let goBack = () => {};
	const closed = vi.fn();
	ROUTER.layer = (close) => {
		goBack = close;
		return closed;
	};
	onTestFinished(() => {
		delete ROUTER.layer;
	});
	const header = await open("user");
	const avatar = header.shadowRoot?.querySelector<HTMLElement>(".avatar");
	await page.viewport(1000, 800);
	avatar?.click();
	expect(document.body.style.transform).toBe("translate3d(-300px, 0px, 0px)");
	await page.viewport(400, 800);
	await expect
		.poll(() => document.body.style.transform)
		.toBe("translate3d(-280px, 0px, 0px)");

	header.shadowRoot?.querySelector<HTMLElement>("aside kv-button")?.focus();
	await userEvent.keyboard("{Escape}");
	expect(header.accountOpen).toBe(false);
	expect(header.shadowRoot?.activeElement).toBe(avatar);
	expect(closed).toHaveBeenCalledOnce();
	avatar?.click();
	goBack();
	expect(header.accountOpen).toBe(false);
});

test("without the wallet only what shows money is missing", async () => {
	const header = await open("user", 6);
	header.toggleAccount();
	await frames();
	expect(offers(header)).toEqual([
		"anna",
		"Log out",
		"Cashier",
		"Settings",
		"Show me around",
	]);
	expect(header.shadowRoot?.querySelectorAll("kv-tab")).toHaveLength(2);
	expect(header.shadowRoot?.querySelector(".verification")).toBeNull();
});

test("the badge follows the count, and a count of 0 shows none", async () => {
	const header = await open("user");
	const badge = () =>
		header.shadowRoot?.querySelector(".avatar kv-bubble")?.textContent;
	await expect.poll(badge).toBe("4");
	emitter.emit("notifications:count", { count: 0 });
	await frames();
	expect(badge()).toBeUndefined();
});

test("a deposit asks for the payer once, shows its result and leaves our records alone", async () => {
	customElements.define("kv-deposit", class extends HTMLElement {});
	const header = await open("user");
	const asked = () =>
		server.requests.filter(({ url }) => url.includes("/users/5")).length;
	const form = async () => {
		emitter.emit("financial:deposit");
		await vi.waitUntil(() => document.querySelector("kv-deposit"));
		return document.querySelector("kv-deposit") as HTMLElement;
	};
	const pay = (form: HTMLElement, transactionRequest: object) =>
		form.dispatchEvent(
			Object.assign(new Event("success:transaction-request"), {
				transactionRequest,
			}),
		);
	const gone = () =>
		expect.poll(() => document.querySelector("kv-deposit")).toBeNull();
	const result = () =>
		document.querySelector("kv-transaction-request-status[transaction='9']");

	const first = await form();
	expect(JSON.parse(first.getAttribute("user-data") ?? "")).toMatchObject({
		firstName: "anna",
		lastName: "Lastname",
		country: "IN",
	});
	pay(first, {});
	await gone();
	expect(result()).toBeNull();

	pay(await form(), { id: 9 });
	await gone();
	expect(result()).not.toBeNull();
	expect(asked()).toBe(1);
	expect(header.user).not.toHaveProperty("lastName");
	(document.querySelector("kv-modal") as HTMLElement | null)?.remove();
});

test("only a payment through the provider's interface leads to its page", async () => {
	await open("user");
	emitter.emit("success:transaction-request", "nothing");
	emitter.emit("success:transaction-request", {
		transactionRequest: { id: 7, flow: "redirect" },
	});
	expect(navigate).not.toHaveBeenCalled();
	emitter.emit("success:transaction-request", {
		transactionRequest: { id: 8, flow: "api" },
	});
	expect(navigate).toHaveBeenCalledWith("/success/8");
});
