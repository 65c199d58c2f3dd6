/*
 * Opens the share dialog while the server's reply is held back, copies the long link, then
 * releases the short one and copies again. It also checks that the page behind is blurred until
 * the dialog closes.
 */
import { expect, test, vi } from "vitest";
import { server } from "../../../kvw/source/lib/model/testing";
import { frames } from "../../../kvw/source/lib/testing";
import { Tournament } from "../../../kvw/source/models/tournament";
import { config } from "../../../kvw/source/services/config";
import share from "../../services/share.service";
import "./share.component";

test("the link can be copied at once, and becomes the short one", async () => {
	config.shortLinkUrl = "http://short.test/";
	let answer = (_link: object) => {};
	// Keeping the promise's resolver lets the test decide when the short link arrives, so the
	// first copy surely happens before it.
	server.reply = () => new Promise((resolve) => (answer = resolve));
	const copied: string[] = [];
	vi.spyOn(navigator.clipboard, "writeText").mockImplementation(
		async (text) => void copied.push(text),
	);
	const main = document.body.appendChild(document.createElement("main"));
	const tournament = Tournament.create({ id: 7, name: "Cup" }) as Tournament;

	share({ url: "http://site.test/enter/7", tournament, header: "Invite" });
	expect(main.style.filter).toBe("blur(2px)");
	await frames(3);
	const dialog = document.querySelector("kv-modal");
	const content = document.querySelector("kv-share");
	const copy = () =>
		content?.shadowRoot?.querySelector<HTMLElement>("kv-button")?.click();
	copy();
	answer({ url: "http://s.test/1" });
	await expect.poll(() => content?.url).toBe("http://s.test/1");
	// The url has changed by now, but the clipboard element gets it only when the template is
	// drawn again.
	await frames();
	copy();
	expect(copied).toEqual(["http://site.test/enter/7", "http://s.test/1"]);

	dialog?.close();
	expect(main.style.filter).toBe("");
	main.remove();
});
