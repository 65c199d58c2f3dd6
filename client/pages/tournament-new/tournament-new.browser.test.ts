/*
 * Tests where a new tournament leads its maker, when an operator's last form is offered again, and
 * what happens to whoever lacks the money. Real pages are put into the document, while the
 * server's replies and the router's `replace` are stood in for. The address last led to ends up in
 * `led`, which is cleared before each test.
 */
import "../../../kvw/source/lib/model/testing";
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import { frames, useTexts } from "../../../kvw/source/lib/testing";
import "../../../kvw/source/models";
import { Tournament } from "../../../kvw/source/models/tournament";
import { config } from "../../../kvw/source/services/config";
import emitter from "../../../kvw/source/services/emitter";
import bet from "../../../sandbox/texts/en/bet.json";
import "../../navigation";
import urlRouter from "../../services/url-router";
import pickemNewPage, {
	type PickemNewPage,
} from "../pickem-new/pickem-new.page";
import predictionsNewPage from "../predictions-new/predictions-new.page";
import type { CreationPage } from "./creation-page";
import type { KeepingPage } from "./keeping-page";
import tournamentNewPage, {
	type TournamentNewPage,
} from "./tournament-new.page";

const pages = { tournaments: tournamentNewPage, cups: predictionsNewPage };

let led: string | undefined;

beforeEach(() => {
	led = undefined;
	// Records the address instead of going there, so the page under test stays in the document.
	vi.spyOn(urlRouter, "replace").mockImplementation((address) => {
		led = address;
	});
	// The id is the one that `signIn` writes into the token.
	server.reply = () => ({ user: { id: 5 }, whiteLabelSeasons: [] });
});

afterEach(() => {
	for (const one of document.querySelectorAll("kv-modal, kv-prompt"))
		one.remove();
	document.body.replaceChildren();
	// Kept forms live here, and one left behind would be offered to the next test.
	sessionStorage.clear();
	vi.restoreAllMocks();
});

const signIn = (role?: string) => {
	// Only the middle part of the token is filled, with the id and role in base64. Without a role
	// the token becomes undefined.
	config.token = role && `.${btoa(JSON.stringify({ id: 5, role }))}.`;
};

async function show<P extends CreationPage = KeepingPage>(
	make: () => unknown,
): Promise<P> {
	const page = document.body.appendChild(make() as P);
	// Gives the page time to draw its form, which the tests then reach through `page.form`.
	await frames(3);
	return page;
}

/**
 * Presses the control inside the invitation, while `leave` closes the dialog around it. The two
 * rows for cups show the difference: closing leads on to `/enter/7`, the press leads nowhere.
 */
const dismiss = () =>
	document
		.querySelector("kv-token")
		?.shadowRoot?.querySelector<HTMLElement>("[data-modal-action]")
		?.click();
const leave = () => document.querySelector("kv-modal")?.close();

// Each row holds page, role, type, the way the invitation is ended, and the address expected.
// Without a way to end it there is no token either, and so no invitation. An affiliate with a
// token goes to the dashboard, anybody else but an admin to `/enter/7`.
test.each([
	["tournaments", "user", "fantasy", undefined, "/enter/7"],
	["tournaments", "user", "fantasy", dismiss, "/enter/7"],
	["tournaments", "affiliate", "fantasy", dismiss, "/dashboard/7"],
	["tournaments", "affiliate", "prediction", leave, "/predictions-dashboard/7"],
	["tournaments", "admin", "fantasy", leave, undefined],
	["cups", "tester", "prediction", leave, "/enter/7"],
	["cups", "tester", "prediction", dismiss, undefined],
] as const)(
	"from the page of %s, a new tournament leads who has the role %s on (%#)",
	async (name, role, type, close, address) => {
		signIn(role);
		const page = await show(pages[name]);
		const tournament = Tournament.create({ id: 7, type }) as Tournament;
		// Not awaited yet: with a token, `finish` goes on only after the invitation has ended,
		// which happens below.
		const finished = page.finish({ tournament, token: close && "a.b.c" });
		await frames(3);
		if (close) expect(led).toBeUndefined();
		close?.();
		if (address) await finished;
		await frames(3);
		expect(led).toBe(address);
		// A form is kept only when an operator finishes without a token, and the admin's row has
		// one.
		expect(sessionStorage.getItem("saved")).toBeNull();
	},
);

test("a new pick'em leads on from its own form alone", async () => {
	signIn("tester");
	const page = await show<PickemNewPage>(pickemNewPage);
	const tournament = Tournament.create({ id: 9, type: "pickem" }) as Tournament;
	// That of a form that was left.
	emitter.emit("saved:tournament", { tournament });
	// The event above went through the shared emitter, not through this page's form, so it must
	// not lead anywhere.
	expect(led).toBeUndefined();
	page.form?.emit("saved:tournament", { tournament });
	expect(led).toBe("/pickem/9");
});

test("an operator's last form is offered again, by forms of the same kind alone", async () => {
	signIn("admin");
	const cups = await show(predictionsNewPage);
	const { form } = cups;
	if (!form) throw new Error("no form");
	const draft = { type: "prediction", predictionType: "noqualifications" };
	// The form's own tournament is what gets kept, not the one given to `finish`. Type
	// "prediction" with a `predictionType` other than "question" makes its kind "predictions".
	form.tournament = Tournament.create(draft) as typeof form.tournament;
	expect(cups.saved).toBeUndefined();
	// An admin without a token stays on the page: the form is stored and begins again.
	await cups.finish({
		tournament: Tournament.create({ id: 8 }) as Tournament,
	});
	expect(led).toBeUndefined();
	expect(cups.saved?.tournament).toMatchObject({ type: "prediction" });

	const page = await show<TournamentNewPage>(tournamentNewPage);
	// The context decides the page's kind, so one page can ask for the stored form as four kinds
	// in turn.
	const offering = ["fantasy", "h2h", "predictions", "guess-score"].filter(
		(context) => {
			page.context = context;
			return page.saved;
		},
	);
	expect(offering).toEqual(["predictions"]);
	// Broken JSON makes the parsing throw, which has to count as no kept form.
	sessionStorage.setItem("saved", "{");
	expect(cups.saved).toBeUndefined();
});

test("whoever can't afford a tournament is told what is missing, and can pay it in", async () => {
	signIn("user");
	config.isDepositCashoutDisabled = () => false;
	const page = await show(tournamentNewPage);
	server.reply = ({ url }) =>
		url.includes("/accounts") ? { accounts: [{ id: 1, balance: "4.5" }] } : {};
	const ask = vi.spyOn(page, "t");
	const asked: object[] = [];
	emitter.on("financial:deposit", () => asked.push({}));
	const offer = (message: string) =>
		page.offerDeposit({ err: { message }, total: 12, financial: "₹" });
	// Any failure but `user.cant_afford` returns at once, before an account is asked for.
	await offer("tournament.no_matches");
	expect(document.querySelector("kv-prompt")).toBeNull();

	// Left pending, because the offer waits for the answer to the prompt, which is submitted
	// below.
	const offered = offer("user.cant_afford");
	await expect.poll(() => document.querySelector("kv-prompt")).not.toBeNull();
	// The cost of 12 less the balance of 4.5 leaves 7.5, written with two decimals as 7.50 after
	// the currency.
	expect(ask).toHaveBeenCalledWith("cant_afford", { value: "₹7.50" });
	document.querySelector("kv-prompt")?.submit();
	await offered;
	expect(asked).toHaveLength(1);

	await useTexts({ bet });
	const expectNoOffer = async () => {
		await offer("user.cant_afford");
		const toast = document.querySelector("kv-notification");
		expect(toast?.textContent).toBe(bet.user.cant_afford);
		// Otherwise the second check could find the notice of the first.
		toast?.remove();
	};
	server.reply = () => ({ accounts: [] });
	await expectNoOffer();
	// Now the account isn't even asked for, and the same notice has to appear.
	config.isDepositCashoutDisabled = () => true;
	await expectNoOffer();
	expect(asked).toHaveLength(1);
});
