/*
 * Stores mails in the world's records instead of sending them, and shows them as a page. Other
 * parts hand `sendMail` a path within the site; the page then offers the full link as a button, so
 * a flow such as a confirmation can be followed to its end.
 */
import { resource } from "../frame/part";
import { html } from "../frame/reply";
import type { World } from "../frame/world";

/** A mail that a real service would send. People read it at "/mail". */
export interface Mail {
	id: number;
	to: string;
	subject: string;
	text: string;
	/** Where the mail's button leads. */
	link: string;
	button: string;
	sentAt: string;
}

declare module "../frame/records" {
	interface AuthRecords {
		mails: Mail;
	}
}

export function sendMail(
	world: World,
	mail: Omit<Mail, "id" | "sentAt" | "link"> & { path: string },
): void {
	// `path` is split off so that the record holds the full link alone.
	const { path, ...rest } = mail;
	const link = world.site + path;
	world.auth.mails.add({ ...rest, link, sentAt: world.clock.time() });
}

/**
 * Turns signs that mean something in HTML into numeric references: "<" becomes "&#60;". The
 * quotation mark counts too, as links stand inside a quoted attribute.
 */
const plain = (text: string): string =>
	text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`);

/**
 * Without mails the joined text is "", so `||` puts the hint in its place.
 */
const page = (mails: Mail[]): string => `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width">
<title>Mailbox</title>
<style>
	body { font: 15px/1.5 system-ui, sans-serif; max-width: 40rem; margin: 2rem auto; padding: 0 1rem; color: #17251f; background: #eef2ef }
	article { background: #fff; border-radius: 10px; padding: 1rem 1.25rem; margin: 1rem 0; overflow-wrap: anywhere }
	h1 { font-size: 1.5rem }
	h2 { font-size: 1.1rem; margin: 0 }
	small { color: #56665e }
	a { display: inline-block; padding: .6rem 1rem; border-radius: 8px; background: #0b5c3f; color: #fff; text-decoration: none; font-weight: 600 }
</style>
<h1>Mailbox</h1>
<p>Mails that the local services would have sent, newest first.</p>
${
	mails
		.map(
			({ to, subject, text, link, button, sentAt }) => `<article>
	<h2>${plain(subject)}</h2>
	<small>To ${plain(to)}, ${plain(sentAt.replace("T", " ").slice(0, 16))} UTC</small>
	<p>${plain(text)}</p>
	<a href="${plain(link)}">${plain(button)}</a>
</article>`,
		)
		.join("\n") ||
	"<p>Nothing yet. Register, or ask for a new password, and the mail lands here.</p>"
}
</html>`;

export default resource({
	api: "auth",
	name: "mails",
	pages: {
		"GET /mail": ({ world }) => html(page(world.auth.mails.all().reverse())),
	},
});
