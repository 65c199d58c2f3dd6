/*
 * Places `kv-login` in a real browser, drives it by keys or by calls to its methods, and checks
 * what it sends, what it shows and which state it ends in. The spies on `http` stand in for the
 * server: each test sets the answers it needs, and `sent` reads the bodies back from the recorded
 * posts. As requests and drawing take time, the tests wait with `frames` or `expect.poll` before
 * they look.
 */
import {
	beforeAll,
	beforeEach,
	expect,
	onTestFinished,
	test,
	vi,
} from "vitest";
import { page, userEvent } from "vitest/browser";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import http from "../../../kvw/source/services/http";
import texts from "../../../sandbox/texts/en/login.json";
import prompt from "../../../sandbox/texts/en/prompt.json";
import norwegian from "../../../sandbox/texts/no/login.json";
import "../../navigation";
import type { Login } from "./login.component";
import "./login.component";

const failure = { unknown: "Something went wrong." };
const post = vi.spyOn(http, "post");
const get = vi.spyOn(http, "get");

beforeAll(() => useTexts({ login: texts, prompt, failure }));
// Wipes the recorded calls as well as the answers, so that `sent` tells of the current test only.
// A request for which a test sets nothing succeeds with an empty object.
beforeEach(() => {
	post.mockReset().mockResolvedValue({});
	get.mockReset().mockResolvedValue({});
});

/**
 * The name belongs to the form control, and the real input lies inside it. The cast hides a null
 * when the form lacks that field.
 */
const input = (login: Login, name: string) =>
	login.querySelector<HTMLInputElement>(
		`[name="${name}"] input`,
	) as HTMLInputElement;
/**
 * Fills the fields in the order of the object. The last one keeps the focus, which later presses
 * of Enter or Tab rely on.
 */
const type = async (login: Login, fields: Record<string, string>) => {
	for (const [name, text] of Object.entries(fields))
		await userEvent.fill(input(login, name), text);
	await frames();
};
const text = (login: Login, selector: string) =>
	login.querySelector(selector)?.textContent ?? "";
/**
 * The second argument of each post is its body; the address is left out.
 */
const sent = () => post.mock.calls.map(([, body]) => body);

test("Enter logs in from the last field that is needed, and no password is in the markup", async () => {
	const login = await place<Login>("<kv-login></kv-login>");
	post.mockRejectedValue({ message: "user.invalid_login" });
	await type(login, { email: "anna@example.com", password: "Secret12" });
	expect(document.documentElement.outerHTML).not.toContain("Secret12");
	input(login, "password").focus();
	await userEvent.keyboard("{Enter}");
	const fields = { email: "anna@example.com", password: "Secret12" };
	// `toEqual` overlooks keys that are undefined, such as the `otp` that a log-in without a code
	// carries.
	await expect.poll(sent).toEqual([fields]);
	await expect
		.poll(() => text(login, ".login-error"))
		.toBe(texts.invalid_login);

	// Turning the switch on moves the last needed field from the password to the code. The next
	// Enter still falls in the password field and must send nothing, which the unchanged list
	// proves further down.
	login.otp = 1;
	await frames();
	await userEvent.keyboard("{Enter}");
	await type(login, { otp: "123456" });
	expect(sent()).toEqual([fields]);
	await userEvent.keyboard("{Enter}");
	await expect.poll(sent).toEqual([fields, { ...fields, otp: "123456" }]);
	await expectAccessible(login);
});

// Each row has the server's message, the words expected and whether they are a link to the
// recovery. `Login` strips "user." first, so "user.login_5" becomes "login_5", which the form's
// pattern finds. Unknown or missing keys fall back to the general text.
test.each([
	["user.invalid_login", texts.invalid_login, false],
	["user.login_5", texts.login_5, true],
	["account_locked", texts.account_locked, true],
	["no.such_key", failure.unknown, false],
	[undefined, failure.unknown, false],
])("a log-in refused with %s says why", async (message, words, isLink) => {
	localStorage.setItem("locale", "en");
	// A locked account empties the store except for the payments, so this entry has to outlive
	// each of the cases, while "locale" goes in that one.
	localStorage.setItem("payments", "[]");
	const login = await place<Login>("<kv-login></kv-login>");
	post.mockRejectedValue({ message });
	await login.login("anna@example.com", "Secret12");
	await frames();
	expect(text(login, ".login-error")).toBe(words);
	const link = login.querySelector(".login-error kv-link");
	expect(link?.getAttribute("href") ?? null).toBe(isLink ? "/forgot" : null);
	expect(localStorage.getItem("locale")).toBe(
		message === "account_locked" ? null : "en",
	);
	expect(localStorage.getItem("payments")).toBe("[]");
});

test("without a connection it says so, and a second press sends nothing", async () => {
	const login = await place<Login>("<kv-login></kv-login>");
	// Nothing answers at this port.
	config.authUrl = "http://localhost:1";
	// Brings the real `post` back, still recorded by the spy, so that the request truly goes out
	// and fails.
	post.mockReset();
	// Not awaited: the call has already set `submitting` when it returns its promise, so the
	// second one finds a request running and gives up.
	const first = login.login("anna@example.com", "Secret12");
	await login.login("anna@example.com", "Secret12");
	expect(sent()).toHaveLength(1);
	await first;
	await frames();
	expect(text(login, ".login-error")).toBe(prompt.offline);
});

test("an unconfirmed user is sent to the confirmation of his own address", async () => {
	const login = await place<Login>("<kv-login></kv-login>");
	const heard: Partial<Login>[] = [];
	// The event carries its details as properties of its own, which is why it can be compared like
	// a part of the component.
	login.addEventListener("stateChanged", (event) =>
		heard.push(event as Partial<Login>),
	);
	post.mockRejectedValue({
		message: "user.not_confirmed",
		email: "nina@example.com",
	});
	// Typed in capitals on purpose: the event must carry the address from the server's answer, not
	// the one typed.
	await login.login("NINA@example.com", "Secret12");
	expect(heard).toMatchObject([
		{
			email: "nina@example.com",
			state: "email-confirm",
			confirmationStatus: "pending",
		},
	]);
	// Waiting for the confirmation counts as part of the registration, though the visitor came
	// from the log-in.
	expect(login.currentTab).toBe("register");
});

const registration = `<kv-login state="register_account"></kv-login>`;
const descriptionOf = (field: Element) =>
	document.getElementById(field.getAttribute("aria-describedby") ?? "")
		?.textContent;
/**
 * One text per field in the order of the form: e-mail, user name, password, repeated password.
 * Fields without a message give "".
 */
const hints = (login: Login) =>
	[...login.querySelectorAll(".login-field p")].map((hint) => hint.textContent);

test("a registration shows each fault at its field, and needs both consents", async () => {
	const login = await place<Login>(registration);
	await type(login, { email: "anna@example.org" });
	// Leaving the field checks the whole registration, not just the e-mail. That one is right, so
	// the first fault is the blank user name.
	await userEvent.tab();
	await frames();
	expect(hints(login)).toEqual(["", texts.error.username.blank, "", ""]);
	const username = input(login, "username");
	expect([username.ariaInvalid, descriptionOf(username)]).toEqual([
		"true",
		texts.error.username.blank,
	]);
	// One message at a time, but no tick at what will be the next one.
	await type(login, { password: "short" });
	const ticks = login.querySelectorAll(`[ui-style="success"]`);
	expect([...ticks].map((tick) => tick.getAttribute("name"))).toEqual([
		"email",
	]);
	// The two passwords differ only in the case of the last letter, so the comparison must heed
	// it.
	await type(login, {
		username: "anna",
		password: "Passw0rd",
		confirmPassword: "Passw0rD",
	});
	await userEvent.tab();
	await frames();
	expect(hints(login)).toEqual([
		"",
		"",
		"",
		texts.error.confirmPassword.different,
	]);
	await type(login, { confirmPassword: "Passw0rd" });
	await userEvent.keyboard("{Enter}");
	// Awaited in addition to the Enter, so that the empty list below is not merely a matter of
	// looking too early. Without the consents `register` returns before it asks the server.
	await login.register(login.user);
	expect(sent()).toEqual([]);

	// Whoever reads the terms has not accepted them.
	const terms = login.querySelector<HTMLElement>(".login-terms kv-link");
	terms?.dispatchEvent(new MouseEvent("click", { bubbles: true }));
	expect(login.acceptTerms).toBe(false);
	// Giving the consent also removes the message that asked for it.
	login.toggleAcceptTerms();
	login.toggleAcceptTerritory();
	post.mockRejectedValue({ error: "user.usernameInUse" });
	await frames();
	await userEvent.keyboard("{Enter}");
	// The refusal becomes "error.user.usernameInUse". A field shows the message when the key
	// contains its name, so it lands at the user name, index 1.
	await expect.poll(() => hints(login)[1]).toBe(texts.error.user.usernameInUse);
	await expectAccessible(login);
});

test("in the phone app the terms lie above the form, which keeps what was typed", async () => {
	globalThis.phoneShell = {};
	// Runs after a failure too; otherwise the following tests would take themselves to be in the
	// phone app.
	onTestFinished(() => {
		globalThis.phoneShell = undefined;
	});
	const login = await place<Login>(registration);
	await type(login, { email: "anna@example.com" });
	const link = login.querySelector(".login-terms kv-link")?.shadowRoot;
	// `composed` lets the event leave the link's shadow root and reach the listener of the form.
	// `cancelable` is needed for `defaultPrevented` to become true.
	const press = new MouseEvent("click", {
		bubbles: true,
		cancelable: true,
		composed: true,
	});
	link?.querySelector("a")?.dispatchEvent(press);
	expect(press.defaultPrevented).toBe(true);
	const terms = document.querySelector("kv-modal > kv-cms-page");
	expect(terms?.getAttribute("slug")).toBe("terms-conditions");
	// The dialog lies outside the login element, so it is taken away by hand.
	terms?.parentElement?.remove();
	expect(input(login, "email").value).toBe("anna@example.com");
});

test("a registration goes without the blanks of pasted texts, and ends the campaign", async () => {
	const login = await place<Login>(registration);
	localStorage.setItem("campaignId", "15");
	login.acceptTerms = true;
	login.acceptTerritory = true;
	const password = "Passw0rd";
	await login.register({
		email: " Anna+Test@example.org ",
		username: " anna ",
		password,
		confirmPassword: password,
	});
	// The e-mail has lost its blanks and its capitals, but keeps the "+Test" part in small
	// letters. The user name is only trimmed here.
	expect(sent()[0]).toEqual({
		email: "anna+test@example.org",
		username: "anna",
		password,
		confirmPassword: password,
	});
	expect(login.state).toBe("email-confirm");
	expect(localStorage.getItem("campaignId")).toBe(null);
	// The password is handed on for the wait for the confirmation, but must not be written to the
	// store.
	expect(JSON.stringify(localStorage)).not.toContain(password);
});

test("after a registration people read on where the form began", async () => {
	// A low window, 390 pixels high, in which the end of the form and its beginning do not fit
	// together.
	await page.viewport(844, 390);
	const login = await place<Login>(registration);
	Object.assign(login, { acceptTerms: true, acceptTerritory: true });
	const button = login.querySelector<HTMLElement>("[label]");
	button?.scrollIntoView({ block: "end" });
	await login.register({ email: "anna@example.org", username: "anna" });
	await expect
		.poll(() => document.activeElement?.localName)
		.toBe("kv-confirmation-status");
	// A function, so that each poll measures anew while the page may still be scrolling. Between 0
	// and 200 of the 390 pixels, the status begins in view and near the top.
	const top = () => document.activeElement?.getBoundingClientRect().top;
	await expect.poll(top).toBeGreaterThanOrEqual(0);
	await expect.poll(top).toBeLessThan(200);
});

// The age is in milliseconds. An account made 0 ms ago counts as the visitor's own, and the
// confirmation follows; one made 60,000 ms, a minute, ago leaves him in the registration with the
// refusal.
test.each([
	["just now", 0, "email-confirm"],
	["by somebody else, long ago", 60_000, "register_account"],
])(
	"a registration refused because of an account made %s",
	async (_when, age, state) => {
		const login = await place<Login>(registration);
		login.acceptTerms = true;
		login.acceptTerritory = true;
		const account = { email: `age${age}@example.org`, username: "anna" };
		const createdAt = new Date(Date.now() - age).toISOString();
		post.mockRejectedValue({ error: "user.emailInUse" });
		get.mockResolvedValue({ user: { ...account, createdAt } });
		await login.register({ ...account, password: "Passw0rd" });
		expect(login.state).toBe(state);
	},
);

test("a user name is looked up, and an answer about an earlier one counts no more", async () => {
	const login = await place<Login>(
		`<kv-login state="set-username"></kv-login>`,
	);
	// Keeps each lookup open until the test answers it, so that an answer can arrive late.
	const answers: ((answer: object) => void)[] = [];
	get.mockImplementation(() => new Promise((resolve) => answers.push(resolve)));
	await type(login, { username: "an@" });
	await userEvent.tab();
	await frames();
	// The rule refuses this name before any lookup, so `answers[0]` belongs to "anna" and
	// `answers[1]` to "anna2".
	expect(hints(login)).toEqual([texts.error.username.atSign]);
	await type(login, { username: "anna" });
	await userEvent.tab();
	await type(login, { username: "anna2" });
	// "anna" is taken, but the field holds "anna2" by now. `validateUsername` compares the two and
	// drops the answer.
	answers[0]?.({ exists: true });
	await frames(4);
	expect(hints(login)).toEqual([""]);
	await userEvent.tab();
	answers[1]?.({ exists: true });
	await expect
		.poll(() => hints(login))
		.toEqual([texts.error.user.usernameInUse]);
});

test("a phone sends whom the network knows, and a newcomer chooses a user name", async () => {
	// Takes the place of the app's own sign-in: the token and the id given here must turn up in
	// the post below.
	globalThis.phoneShell = {
		facebook: {
			login: async () => ({ authResponse: { accessToken: "proof" } }),
			api: async () => ({ id: "7" }),
		},
	};
	onTestFinished(() => {
		globalThis.phoneShell = undefined;
	});
	const login = await place<Login>("<kv-login></kv-login>");
	// An answer with a confirmation token means that the account still lacks a user name, so the
	// form changes to that step.
	post.mockResolvedValue({ user: { confirmationToken: "newcomer" } });
	await login.facebook();
	expect(post).toHaveBeenCalledWith("/auth/device/facebook", {
		user: { userId: "7" },
		token: "proof",
	});
	await frames();
	await type(login, { username: " anna " });
	const patch = vi.spyOn(http, "patch");
	patch.mockRejectedValue({ message: "user.invalid_token" });
	await userEvent.keyboard("{Enter}");
	await expect
		.poll(() => hints(login))
		.toEqual([texts.error.user.invalid_token]);
	expect(patch).toHaveBeenCalledWith("/auth/social", {
		confirmationToken: "newcomer",
		username: "anna",
	});

	// The browser has sent it twice, and the first answer is lost.
	const created = {
		username: "anna",
		createdAt: new Date().toISOString(),
		confirmedAt: new Date().toISOString(),
	};
	// The second attempt is refused, but the lookup finds a confirmed account of that name, made
	// just now. That counts as success without a session, so `setUsername` leads to the log-in
	// with a hint.
	get.mockResolvedValue({ user: created });
	patch.mockRejectedValue({ message: "user.emailInUse" });
	await login.setUsername();
	expect(login.state).toBe("login");
	const hint = () => text(login, ".login-hint");
	await expect.poll(hint).toBe(texts.account_ready);
	// A first visit may find out its language only now.
	await useTexts({ login: norwegian });
	// The hint is kept as a key and translated at each drawing, so it follows the new language.
	await expect.poll(hint).toBe(norwegian.account_ready);
	// No key of this name exists, so the form shows the text itself.
	login.hint = "Only members may see this.";
	await expect.poll(hint).toBe("Only members may see this.");
});
