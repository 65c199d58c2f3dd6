/*
 * Renders the footer and compares where its links lead in three states, one after the other:
 * signed out without the blocks about money, signed out with them, and signed in. The states come
 * from the shared config, and a render by hand follows each change.
 */
import { expect, test } from "vitest";
import {
	expectAccessible,
	frames,
	place,
	useTexts,
} from "../../../kvw/source/lib/testing";
import { config } from "../../../kvw/source/services/config";
import footer from "../../../sandbox/texts/en/footer.json";
import type { Footer } from "./footer.component";
import "./footer.component";

/**
 * Takes the attribute as written; the href property would give the address resolved against the
 * page's own.
 */
const links = ({ shadowRoot }: Footer, selector: string) =>
	[...(shadowRoot?.querySelectorAll(`${selector} a`) ?? [])].map((link) =>
		link.getAttribute("href"),
	);

test("links follow the session, and all about money shows only where the page asks for it", async () => {
	// An address that would run a script must not become a link: the social links expected below
	// are twitter and youtube alone.
	const social = { ...footer.social, fb: "javascript:alert(1)" };
	await useTexts({ footer: { ...footer, social } });
	const element = await place<Footer>("<kv-footer logo='x.png'></kv-footer>");
	expect(links(element, ".payments, .gambling")).toEqual([]);
	expect(links(element, ".social")).toEqual([social.twitter, social.youtube]);
	expect(links(element, ".about")).toEqual([
		"/",
		"/support-center/how-to-play",
	]);
	expect(element.shadowRoot?.querySelector(".logo img")).toHaveProperty(
		"src",
		`${location.origin}/assets/x.png`,
	);

	// Any non-empty string makes hasMoney true, which brings in the payment blocks and takes away
	// the logo.
	config.hidePayment = "true";
	config.licenceUrl = "http://licence.test/";
	element.render();
	await frames();
	expect(element.shadowRoot?.querySelector(".logo")).toBeNull();
	expect(new Set(links(element, ".payments"))).toEqual(
		new Set(["/auth/login"]),
	);
	// The other outside pages have no address.
	expect(links(element, ".providers")).toEqual(["http://licence.test/"]);
	await expectAccessible(element);

	// Just the middle of the token's three parts is filled, with base64 of JSON that holds an id;
	// that is enough to count as signed in.
	config.token = `.${btoa(JSON.stringify({ id: 5 }))}.`;
	element.render();
	await frames();
	expect(links(element, ".about")[0]).toBe("/tournaments");
	expect(links(element, ".payments")[0]).toBe("/cashier");
});
