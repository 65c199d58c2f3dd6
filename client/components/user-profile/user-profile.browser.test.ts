/*
 * Runs the profile form in a browser against a simulated server that answers from `people`, and
 * checks what is sent and what is shown. Before each test two people are set back and every answer
 * comes without delay. A test then replaces `turn` to hold records back, or `save` to decide how a
 * PATCH ends. Tests sign in first and then call `open`, which returns once the form has loaded.
 */
import "../../../kvw/source/lib/model/testing";
import { beforeAll, beforeEach, expect, test, vi } from "vitest";
import { page, userEvent } from "vitest/browser";
import { server } from "../../../kvw/source/lib/model/testing";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { User } from "../../../kvw/source/models/tillora/user";
import { config } from "../../../kvw/source/services/config";
import prompt from "../../../sandbox/texts/en/prompt.json";
import texts from "../../../sandbox/texts/en/user_profile.json";
import "../../navigation";
import type { Person } from "../../services/account-requests";
import type { UserProfile } from "./user-profile.component";
import "./user-profile.component";

/**
 * By id. Changing an entry after the form has loaded plays a change made by somebody else.
 */
const people: Record<string, Person & { status: string }> = {};

/** Records wait for it. */
let turn: Promise<void>;
/** Answers the save of a record. */
let save: (body: object) => object | Promise<object>;

/**
 * Replaces the whole record, so a field that isn't given goes back to its default, even if an
 * earlier call had changed it.
 */
const add = (id: number, fields: object = {}) => {
	people[id] = {
		id,
		email: `user${id}@example.com`,
		username: `user${id}`,
		firstName: `First ${id}`,
		lastName: "Last",
		dateOfBirth: "1990-05-01",
		pan: `ABCDE123${id}F`,
		state: "Goa",
		city: "Panaji",
		address: "Road 1",
		postCode: "403001",
		phoneNumber: "5550100",
		status: "unknown",
		...fields,
	};
};

beforeAll(() => useTexts({ user_profile: texts, prompt }));

beforeEach(() => {
	page.viewport(1440, 900);
	add(10);
	add(20);
	turn = Promise.resolve();
	save = (body) => body;
	server.requests.length = 0;
	server.reply = async ({ body, method, url }) => {
		const { pathname, searchParams } = new URL(url, location.href);
		// A save doesn't change `people`. A test that needs the change to be stored calls `add`
		// itself.
		if (method === "PATCH") return save(body as object);
		// Every value counts as taken, except a `pan` that contains FREE.
		if (pathname.endsWith("/availability"))
			return { exists: !searchParams.get("pan")?.includes("FREE") };
		if (pathname.endsWith("/my")) {
			const uid = Number(searchParams.get("user_id"));
			// The wallet's id is one higher than the user's, 11 for user 10, so that mixing up the
			// two would show.
			return { user: { id: uid + 1, uid, status: people[uid]?.status } };
		}
		// Waits before it reads, so a record that was held back is answered as it stands when it
		// is let go.
		await turn;
		// The status belongs to the wallet's answer above and is left out of the user's record.
		const { status: _, ...user } = people[pathname.split("/").at(-1) ?? ""] ?? {
			status: "",
		};
		return pathname.includes("/users/") ? { user } : {};
	};
});

const signIn = (id: number, role = "user") => {
	// Has the shape of a JWT whose first and last parts are empty; the payload is what stands
	// between the dots.
	config.token = `.${btoa(JSON.stringify({ id, role }))}.`;
};

const open = async (attributes = "") => {
	const form = await place<UserProfile>(
		`<kv-user-profile ${attributes}></kv-user-profile>`,
	);
	await vi.waitFor(() => expect(form.payer && form.isLoaded).toBe(true));
	await frames();
	return form;
};

/**
 * With the asterisk and an exact match, this finds required fields only, not the optional phone
 * number.
 */
const field = (name: string) =>
	page.getByLabelText(`${texts[name as "city"]}*`, { exact: true });
const button = (name: string) =>
	page.getByRole("button", { name, exact: true });
const sent = (method: string, path: string) =>
	server.requests.filter(
		(request) => request.method === method && request.url.includes(path),
	);

// Administrators have all 11 fields whatever the status. Players have 9 at first, without email
// and username, and fewer as the status changes.
test.each([
	["admin", "pending", 11],
	["user", "unknown", 9],
	["user", "verified", 1],
	["user", "pending", 0],
])(
	"a %s saves of a record that is %s %i fields",
	async (role, status, count) => {
		signIn(10, role);
		add(10, { status });
		const form = await open();
		// An open state is a `kv-select` and a closed one a disabled input, so finding the select
		// is enough to count it as open.
		const enabled = form.shadowRoot?.querySelectorAll(
			"input:enabled, kv-select",
		);
		expect(enabled).toHaveLength(count);
		await expectAccessible(form);
		if (!count) {
			expect(form.canSave).toBe(false);
			return;
		}
		// Not awaited: it goes on only after the confirmation, which the next step gives.
		form.updateUser();
		await userEvent.click(button(texts.btn_confirm));
		await vi.waitFor(() => expect(sent("PATCH", "/users/10")).toHaveLength(1));
		const [{ body } = {}] = sent("PATCH", "/users/10");
		// As many fields are sent as can be edited; locked ones stay out.
		expect(Object.keys(body as object)).toHaveLength(count);
	},
);

test("a save leaves what somebody else has changed since the record was loaded", async () => {
	signIn(1, "admin");
	const form = await open(`id="10"`);
	const submit = async (changes: object) => {
		for (const [name, value] of Object.entries(changes))
			form.change(name as "city", value);
		// Kept as a promise, because waiting for it before the confirmation is pressed would never
		// end.
		const saving = form.updateUser();
		await userEvent.click(button(texts.btn_confirm));
		await saving;
		return sent("PATCH", "/users/10").at(-1)?.body;
	};
	// Both sides change the city, and only the other side the phone number. The typed Margao has
	// to win, and 5550199 has to survive.
	add(10, { phoneNumber: "5550199", city: "Ponda" });
	expect(await submit({ city: "Margao" })).toMatchObject({
		city: "Margao",
		phoneNumber: "5550199",
		lastName: "Last",
	});
	expect(form.user.phoneNumber).toBe("5550199");

	// Nobody knows whether this is stored, so taking it back is a change.
	save = () => Promise.reject(new TypeError("Failed to fetch"));
	await submit({ address: "Road 2" });
	save = (body) => body;
	// The server has stored Road 2 after all. Road 1, which the form had loaded at first, must
	// therefore be sent and not be taken for unchanged.
	add(10, { address: "Road 2" });
	expect(await submit({ address: "Road 1" })).toMatchObject({
		address: "Road 1",
	});
});

test("what is typed for one user is never saved for another", async () => {
	signIn(1, "admin");
	const form = await open(`id="10"`);
	await userEvent.fill(field("city"), "Margao");
	form.updateUser();
	await expect.element(button(texts.btn_confirm)).toBeVisible();

	let load = () => {};
	// Holds back the next record until `load` is called.
	turn = new Promise((resolve) => {
		load = resolve;
	});
	form.id = "20";
	// While user 20 is loading, nothing typed for user 10 may be left in the field.
	await expect.element(field("city")).toHaveValue("");
	load();
	await expect.element(field("first_name")).toHaveValue("First 20");
	await expect.element(field("city")).toHaveValue("Panaji");
	// This confirmation was opened for user 10. Pressing it now must send nothing, for either of
	// them.
	await userEvent.click(button(texts.btn_confirm));
	await frames(4);
	expect(sent("PATCH", "")).toEqual([]);

	let answer = (_: object) => {};
	// Keeps the save of user 20 under way until `answer` is called, so that the form can change to
	// user 10 in between.
	save = () =>
		new Promise((resolve) => {
			answer = resolve;
		});
	form.updateUser();
	await userEvent.click(button(texts.btn_confirm));
	await vi.waitFor(() => expect(sent("PATCH", "/users/20")).toHaveLength(1));
	form.id = "10";
	await expect.element(field("first_name")).toHaveValue("First 10");
	// The late answer must neither put the name of user 20 into the form nor leave its button
	// locked.
	answer({ firstName: "First 20" });
	await frames(4);
	await expect.element(field("first_name")).toHaveValue("First 10");
	await expect.element(button(texts.save)).toBeEnabled();
});

test("only a changed value is asked for, and each wrong field says what is wrong with it", async () => {
	signIn(10, "admin");
	const form = await open();
	// Tab moves the focus away, and leaving the field is what validates it.
	const leave = async (name: string, value: string) => {
		await userEvent.fill(field(name), value);
		await userEvent.tab();
		await frames();
	};
	// Follows `aria-describedby` from the field, so a message that isn't tied to its field would
	// not be found.
	const message = (name: string) => {
		const id = field(name).element().getAttribute("aria-describedby");
		return id && form.shadowRoot?.getElementById(id)?.textContent;
	};

	// Differs from the stored address only in its capitals, so it counts as unchanged.
	await leave("email", "USER10@example.com");
	// Too short in itself, so there is no reason to ask the server about it.
	await leave("pan", "short");
	expect(sent("GET", "/availability")).toEqual([]);
	await leave("city", "");
	expect(message("pan")).toBe(texts.error.pan.tooShort);
	expect(message("city")).toBe(texts.error.city.blank);
	await expectAccessible(form);
	// Filled without leaving the field: typing alone takes the message away, while the mark on the
	// other field stays.
	await userEvent.fill(field("city"), "Margao");
	await frames();
	expect(message("city")).toBeNull();
	expect(field("pan").element().getAttribute("aria-invalid")).toBe("true");

	await leave("pan", "TAKEN12345");
	await vi.waitFor(() =>
		expect(message("pan")).toBe(texts.error.user.panInUse),
	);
	expect(form.canSave).toBe(false);
	await leave("pan", "FREE123456");
	await vi.waitFor(() =>
		expect(sent("GET", "/availability?pan=FREE123456")).toHaveLength(1),
	);
	await expect.element(button(texts.save)).toBeEnabled();

	// Administrators may empty it, and the completeness doesn't look at it.
	await leave("username", "");
	// The button can be pressed although the username is empty; the press finds the blank and
	// stops before sending.
	await userEvent.click(button(texts.save));
	await vi.waitFor(() =>
		expect(message("username")).toBe(texts.error.username.blank),
	);
	expect(sent("PATCH", "")).toEqual([]);
});

test("what gets locked goes back to what the server has, and a closed card tells what is missing in it", async () => {
	signIn(10);
	const form = await open();
	await userEvent.fill(field("city"), "");
	expect(form.isChanged).toBe(true);
	page.viewport(390, 844);
	// Not an exact match, as the note becomes part of the button's name.
	const head = (name: string) => page.getByRole("button", { name });
	await expect
		.element(head(texts.address_information))
		.toHaveTextContent(texts.incomplete);
	await expect
		.element(head(texts.general_info))
		.not.toHaveTextContent(texts.incomplete);
	page.viewport(1440, 900);

	// Changes the status of the wallet, id 11 for user 10, from outside the form. The city gets
	// locked, and the emptied value gives way to Panaji.
	User.resolve({ user: { id: 11, status: "incorrect" } });
	await expect.element(field("city")).toBeDisabled();
	await expect.element(field("city")).toHaveValue("Panaji");
	expect(form.isChanged).toBe(false);
	expect(form.canSave).toBe(true);
});

test("a second press doesn't end the link that the first has sent", async () => {
	signIn(10, "admin");
	const form = await open();
	// The element itself is kept, because its text changes and a search by the old name would no
	// longer find it.
	const mail = button(texts.send_mail).element() as HTMLElement;
	mail.click();
	// Follows at once, before the first request can have been answered.
	mail.click();
	await expect.element(button(texts.mail_sent)).toBeVisible();
	mail.click();
	await frames();
	expect(sent("POST", "/auth/reset")).toHaveLength(1);

	// It may not have arrived because the address was wrong.
	form.stored.email = "mended@example.com";
	form.render();
	// With another stored address the button offers to send again, and this time a second request
	// is right.
	await userEvent.click(button(texts.send_mail));
	expect(sent("POST", "/auth/reset")).toHaveLength(2);
});
