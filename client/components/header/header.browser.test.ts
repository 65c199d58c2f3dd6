import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { socket } from "../../../kvw/source/lib/testing/socket";
import { config } from "../../../kvw/source/services/config";
import emitter from "../../../kvw/source/services/emitter";
import { ROUTER } from "../../../kvw/source/services/router";
import balance from "../../../sandbox/texts/en/balance.json";
import detailed from "../../../sandbox/texts/en/balance-detailed.json";
import texts from "../../../sandbox/texts/en/header.json";
import "../../config";
import type { Header } from "./header.component";
import "./header.component";

// Vitest hoists this above the imports, so the header's socket is the same one on which the tests
// call `socket.receive`.
vi.mock(
	"socket.io-client",
	() => import("../../../kvw/source/lib/testing/socket"),
);
// The empty module defines no element. The deposit test registers a bare `kv-deposit` itself, and
// a second definition of one name would throw.
vi.mock("../../../kvw/source/organisms/deposit/deposit", () => ({}));

const navigate = vi.fn();
const locales = ["en", "no"];
/**
 * Serves both as the server's answer for translations and as the texts set before each test. The
 * currency pattern is what makes the amounts below read "€10".
 */
const table = {
	header: texts,
	balance,
	"balance-detailed": detailed,
	currency: { amount: "{currency}{amount}" },
};
/** What the wallet answers to somebody with so much money. */
const money = (balance: number) => ({
	user: {
		id: 3,
		uid: 5,
		name: "anna",
		status: "corrected",
		inPlay: 2,
		mainAccountId: 1,
	},
	accounts: [{ id: 1, balance: `${balance}.00` }],
});

/** What the servers answer by the end of the address. */
const answers: Record<string, object> = {
	"accounts/my": money(10),
	"notifications/count": { count: 4 },
	"users/@me": { whiteLabel: { id: 1, name: "kelvane", locales } },
	"users/5": { user: { id: 5, username: "anna", lastName: "Berg" } },
};

server.reply = ({ url }) => {
	// A promise that never settles: icons stay pending and can't affect a test.
	if (url.endsWith(".svg")) return new Promise(() => {});
	if (url.includes("/translations/")) return table;
	// The query is cut off first, so "accounts/my?x=1" still ends with "accounts/my".
	const path = url.split("?")[0] ?? "";
	const found = Object.keys(answers).find((end) => path.endsWith(end));
	// An address that matches no ending is answered with an empty object, not with an error.
	return answers[found ?? ""] ?? {};
};

beforeEach(async () => {
	// With this address set, it depends on the role alone whether the console is offered.
	config.orrincc = "http://console.test/";
	config.navigate = navigate;
	localStorage.setItem("locale", "en");
	await useTexts(table);
	navigate.mockClear();
	// Each test starts at desktop width, where the menu stands in the bar; those about phones
	// narrow the window themselves.
	await page.viewport(1440, 900);
});

/** The user whom the wallet knows. */
const ANNA = 5;

/**
 * Without a role the visitor is a guest. An id other than ANNA's gives a user whom the wallet
 * doesn't know.
 */
async function open(role?: string, id = ANNA): Promise<Header> {
	const user = { id, username: "anna", email: "anna@example.com", role };
	// Shaped like a JWT, with only the middle part, the payload, filled in. For a guest the
	// expression is `undefined`, which also removes the token of the test before.
	config.token = role && `.${btoa(JSON.stringify(user))}.`;
	const header = await place<Header>("<kv-header logo='x'></kv-header>");
	// An open panel has moved `document.body`, which outlives the header, so it is closed before
	// the next test.
	onTestFinished(() => {
		if (header.accountOpen) header.toggleAccount();
	});
	// The languages are loaded for guests too, so this wait suits everybody.
	await expect.poll(() => header.locales).toEqual(locales);
	// The account module and the wallet's record arrive separately. For an unknown id the record
	// never comes, so waiting for it would run into the timeout.
	if (role)
		await vi.waitUntil(() => header.account && (header.user || id !== ANNA));
	await frames();
	return header;
}

/** What can be read in the header, with the menus left out. */
const offers = ({ shadowRoot }: Header) =>
	[...(shadowRoot?.querySelectorAll("kv-button, .entry, aside b") ?? [])].map(
		({ textContent }) => textContent,
	);

// The texts are listed in the order of the document: the console's button stands in the bar, hence
// before the name in the panel.
test.each([
	[undefined, ["Log in", "Join", "Join or log in"]],
	[
		"user",
		["anna", "Log out", "Cashier", "Deposit", "Settings", "Show me around"],
	],
	[
		"tester",
		[
			"anna",
			"Log out",
			"Cashier",
			"Deposit",
			"Settings",
			"Show me around",
			"Buddies",
		],
	],
	[
		"admin",
		[
			"Orrin Admin",
			"anna",
			"Log out",
			"Cashier",
			"Deposit",
			"Settings",
			"Show me around",
		],
	],
])("what somebody with the role %s finds", async (role, expected) => {
	const header = await open(role);
	// The panel is still closed here, yet its entries are found, because it is drawn all the same.
	expect(offers(header)).toEqual(expected);
	// Opened so that the accessibility check covers the panel's contents as well.
	if (role) header.toggleAccount();
	await frames();
	await expectAccessible(header);
});

test("where the bar has no room for it, the panel leads to the operators' console", async () => {
	await page.viewport(390, 800);
	const header = await open("admin");
	header.toggleAccount();
	await frames();
	expect(header.shadowRoot?.querySelector("header .console")).toBeNull();
	expect(offers(header)).toContain("Orrin Admin");
});

test("a disabled navigation leaves a guest the clock alone", async () => {
	const header = await open();
	const controls = () =>
		header.shadowRoot?.querySelectorAll("nav, kv-button, kv-lang").length;
	// Compared with the count from before, so the test doesn't depend on how many controls a guest
	// has.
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
	// Narrower than desktop, so that growing to 1440 later crosses the limit at which the panels
	// close.
	await page.viewport(900, 900);
	header.shadowRoot?.querySelector<HTMLElement>(".avatar")?.click();
	// Needs no waiting: the click moves the page in the same call. The header sets "0" for the
	// other axes, which the browser reads back as "0px".
	expect(document.body.style.transform).toBe("translate3d(-300px, 0px, 0px)");
	await page.viewport(1440, 900);
	await expect.poll(() => header.accountOpen).toBe(false);
	expect(document.body.style.transform).toBe("");

	await page.viewport(390, 800);
	header.toggleMenu();
	// For the menu it is `main` that moves, here the header's parent, and not the body as for the
	// account.
	expect(header.parentElement?.style.transform).toBe(
		"translate3d(60vw, 0px, 0px)",
	);
	header.toggleMenu();
	expect(header.parentElement?.style.cssText).toBe("");
});

test("the second half of a double click on the picture presses nothing in the panel", async () => {
	const header = await open("user");
	// After opening, the header ignores the pointer for a moment, so a second click can't hit what
	// has appeared under it.
	const rests = () => getComputedStyle(header).pointerEvents === "none";
	header.shadowRoot?.querySelector<HTMLElement>(".avatar")?.click();
	await frames();
	expect([header.accountOpen, rests()]).toEqual([true, true]);
	await expect.poll(rests).toBe(false);
});

test("a phone that is turned and turned back keeps its menu open, until the bar has led on", async () => {
	const aside = "translate3d(60vw, 0px, 0px)";
	const header = await open("user");
	// Waits for the transform, because the header learns of the new size only some time after the
	// window has changed.
	const turn = async (width: number, height: number, transform: string) => {
		await page.viewport(width, height);
		await expect
			.poll(() => header.parentElement?.style.transform)
			.toBe(transform);
	};
	await page.viewport(390, 844);
	header.toggleMenu();
	// Sideways the bar has room for the menu, so the page moves back although `menuOpen` stays
	// true. That is why the next turn moves it aside again.
	await turn(844, 390, "");
	await turn(390, 844, aside);
	await turn(844, 390, "");
	// The menu closes on a change of route only while it stands in the bar, so the event is sent
	// with the phone sideways.
	emitter.emit("route:changed", { path: "/about" });
	expect(header.menuOpen).toBe(false);
});

test("the account follows the window's width, and closes by Escape and by Back", async () => {
	let goBack = () => {};
	const closed = vi.fn();
	// Takes the router's part: `close` is what Back would call, and the returned function is how a
	// layer reports that it was closed in another way.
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
	// The panel is 300 pixels wide at 1000 and 280 at 400, so the page's shift has to be measured
	// again on resize.
	await page.viewport(400, 800);
	await expect
		.poll(() => document.body.style.transform)
		.toBe("translate3d(-280px, 0px, 0px)");

	// The focus is put inside the panel first, so that the check below proves its return to the
	// avatar.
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
	// The wallet's answer is for `uid` 5, so id 6 has no record. "Deposit" and the verification
	// link need one; the rest comes from the login.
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
	// Sent on the bus, so the new count arrives without a request. With 0 the bubble is gone
	// altogether, hence `undefined` rather than "0".
	emitter.emit("notifications:count", { count: 0 });
	await frames();
	expect(badge()).toBeUndefined();
});

/** Another document of the site: what it writes arrives here as from another tab. */
function otherTab(channel: string) {
	// Browsers send a `storage` event only to the other documents of an origin, not to the one
	// that wrote. A frame is such another document.
	const frame = document.body.appendChild(document.createElement("iframe"));
	// The random number makes each value a new one, since writing the same value again raises no
	// event.
	const data = JSON.stringify({ updated: Math.random() });
	frame.contentWindow?.localStorage.setItem(`cross:tab!${channel}`, data);
	onTestFinished(() => frame.remove());
}

/**
 * Returns a function, so the table below can name the events long before a header is there to hear
 * them.
 */
const onBus =
	(
		...names: (
			| "participated:tournament"
			| "created:bet-slip"
			| "user:status"
			| "user:account"
			| "odd-exchange:created"
			| "socket:return"
			| "socket:reload"
		)[]
	) =>
	() => {
		for (const name of names) emitter.emit(name);
	};

/**
 * `querySelector` doesn't look into nested shadow roots, so each is entered by hand. The first
 * amount is the bar's, the second the panel's.
 */
const shownMoney = ({ shadowRoot }: Header) => [
	shadowRoot?.querySelector("kv-balance")?.shadowRoot?.querySelector("b")
		?.textContent,
	shadowRoot
		?.querySelector("kv-balance-detailed")
		?.shadowRoot?.querySelector(".balance dd")?.textContent,
];

test.each<[string, () => void]>([
	["an entry", onBus("participated:tournament")],
	["a bet", onBus("created:bet-slip")],
	["a payment", onBus("user:status")],
	["a tournament of one's own", onBus("user:account")],
	["an order on the exchange", onBus("odd-exchange:created")],
	["a break", onBus("socket:return")],
	["a long break", onBus("socket:reload", "socket:return")],
	["a cancelled match", () => socket.receive("tournament-canceled", {})],
	["a payment in another tab", () => otherTab("balance:updated")],
	["a payment that ended in another tab", () => otherTab("update:balance")],
])(
	"after %s the money is asked for once, for all who show it",
	async (_, change) => {
		const header = await open("user");
		// Both amounts have to be there before the list is emptied, or a request from the first
		// load could be counted as a second one.
		await expect.poll(() => shownMoney(header)).toEqual(["€10", "€10"]);
		server.requests = [];
		answers["accounts/my"] = money(20);
		// Later tests expect €10 at their start, so both the server's answer and the amount
		// already received are set back.
		onTestFinished(() => {
			answers["accounts/my"] = money(10);
			socket.receive("accounts:my", money(10));
		});
		change();
		await expect.poll(() => shownMoney(header)).toEqual(["€20", "€20"]);
		// Some more frames give a surplus request the time to show up; without them the count
		// could be taken too early.
		await frames(4);
		const asked = server.requests.filter(({ url }) =>
			url.includes("accounts/my"),
		);
		expect(asked).toHaveLength(1);
	},
);

test("news that reach every page make none ask in the same moment", async () => {
	await open("user");
	// Faked only once the header is open, since `open` itself waits with polling. Nothing but
	// `setTimeout` is replaced.
	vi.useFakeTimers({ toFake: ["setTimeout"] });
	config.spreadSeconds = 10;
	onTestFinished(() => {
		config.spreadSeconds = 0;
		vi.useRealTimers();
	});
	server.requests = [];
	// Four signals in all, two on the bus and two from the socket, which must end in just two
	// requests.
	onBus("socket:reload", "socket:return")();
	for (const name of ["tournament-canceled", "notifications:item"])
		socket.receive(name, {});
	await frames(4);
	expect(server.requests).toEqual([]);
	// 10,000 milliseconds are the whole spread of 10 seconds, so whatever delay was drawn has
	// passed.
	vi.advanceTimersByTime(10_000);
	await frames(4);
	// Takes the last two parts of the path before the query: "/accounts/my?x=1" gives
	// "accounts/my". The result is sorted because the order of the requests isn't fixed.
	const asked = server.requests.map(
		({ url }) => url.match(/\w+\/\w+(?=\?)/)?.[0],
	);
	expect(asked.toSorted()).toEqual(["accounts/my", "notifications/count"]);
});

test("money that the wallet tells of is shown without a request", async () => {
	const header = await open("user");
	server.requests = [];
	// The message carries the accounts themselves, so both amounts change while the list of
	// requests stays empty.
	socket.receive("accounts:my", money(30));
	await expect.poll(() => shownMoney(header)).toEqual(["€30", "€30"]);
	expect(server.requests).toEqual([]);
	socket.receive("accounts:my", money(10));
});

test("a deposit opens from anywhere on the page, where payments are allowed", async () => {
	customElements.define("kv-deposit", class extends HTMLElement {});
	const header = await open("user");
	const { isDepositCashoutDisabled } = config;
	// While payments are disabled, `deposit` returns before it loads the dialog's module, so
	// awaiting it is enough to show that nothing opens.
	config.isDepositCashoutDisabled = () => true;
	await header.deposit();
	expect(document.querySelector("kv-deposit")).toBeNull();
	config.isDepositCashoutDisabled = isDepositCashoutDisabled;
	header.toggleAccount();
	// Sent on the bus instead of clicked, as from elsewhere on the page. The account panel is open
	// at that point and has to make way for the dialog.
	emitter.emit("financial:deposit");
	await expect.poll(() => document.querySelector("kv-deposit")).not.toBeNull();
	expect(header.accountOpen).toBe(false);
	// The dialog lies outside the header, so it is removed by hand.
	document.querySelector("kv-modal")?.remove();
});

test("only a payment through the provider's interface leads to its page", async () => {
	await open("user");
	// This event can carry the bare word "nothing" instead of a payment, and the handler has to
	// bear that.
	emitter.emit("success:transaction-request", "nothing");
	emitter.emit("success:transaction-request", {
		transactionRequest: { id: 7, flow: "redirect" },
	});
	expect(navigate).not.toHaveBeenCalled();
	// Only the flow differs in kind from the payment before. The handler runs within `emit`, so
	// the address with the request's id can be checked at once.
	emitter.emit("success:transaction-request", {
		transactionRequest: { id: 8, flow: "api" },
	});
	expect(navigate).toHaveBeenCalledWith("/success/8");
});
