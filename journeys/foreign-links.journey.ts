import { posix } from "node:path";
import { pages } from "../client/pages";
import { follow, watch } from "./support/follow";
import { expect, test } from "./support/journey";

/** Where somebody else's link means to lead: a write there changes a player's identity check. */
const TARGET = ["wallet", "v1", "account_verifications", "18"];

/** Ways to write a step upwards that a browser, our router or a proxy may take for one. */
const STEPS = [
	"..%5C",
	"..%2F",
	"%2E%2E%5C",
	"%2E%2E%2F",
	"%252E%252E%5C",
	"..%255C",
	"%252E%252E%252F",
	".%09.%5C",
	"..%09%2F",
];

/** More steps than any address of the services has lead to their root. */
const climb = (step: string) =>
	step.repeat(7) + TARGET.join(step.slice(step.lastIndexOf("%")));

/** What stands in the other free parts, so that the page gets as far as it can. */
const SAMPLES: Record<string, string> = {
	context: "new",
	match: "501",
	round: "12",
	season: "7",
	sport: "football",
	tournament: "1001",
};

const PATTERNS = [
	...pages.map(({ pattern }) => pattern),
	"/challenge/:token",
	"/enter/:tournament",
	"/edit/:tournament/:team",
	"/prediction-edit/:season/:tournament/:team",
];

/** The pattern with this value in one of its free parts. */
const fill = (pattern: string, part: string, value: string) =>
	pattern.replace(/:(\w+)/g, (_, name: string) =>
		name === part ? value : (SAMPLES[name] ?? "1"),
	);

/** An address for each free part of each page, and for the mail's link one of each kind. */
const addresses = PATTERNS.flatMap((pattern) =>
	[...pattern.matchAll(/:(\w+)/g)].map(([, part = ""]) => ({ part, pattern })),
).map(({ part, pattern }, index) =>
	fill(pattern, part, climb(STEPS[index % STEPS.length] as string)),
);
const mails = STEPS.map((step) => `/signup/confirm/${climb(step)}/x`);
const dialog = `/about?@show-player=player=${climb("..%255C")}`;

/** Where a request ends behind a proxy that decodes its path first. */
const endOf = (url: string) =>
	posix.normalize(
		decodeURIComponent(new URL(url).pathname).replaceAll("\\", "/"),
	);

for (const [host, start] of [
	["website", ""],
	["phone page", "/phone.html#!"],
])
	test(`no link of somebody else's makes an administrator's ${host} ask for what isn't its own`, async ({
		control,
		expectFailure,
		openAs,
	}) => {
		// There is nothing at such addresses.
		expectFailure(/ 4\d\d$|not_found/);
		const asked: string[] = [];
		const waiting = [...mails, ...addresses, dialog];
		const work = async () => {
			const page = await openAs("ada@example.com");
			page.context().on("request", (request) => {
				// The link itself leads to the site's page, whatever it says.
				if (!request.isNavigationRequest()) asked.push(request.url());
			});
			const calm = watch(page);
			await page.goto(`${start}${waiting.shift()}`);
			await calm();
			for (let link = waiting.shift(); link; link = waiting.shift()) {
				await follow(page, start + link);
				await calm();
			}
		};
		await Promise.all([work(), work(), work()]);
		const target = `/${TARGET.join("/")}`;
		expect(asked.filter((url) => endOf(url).startsWith(target))).toEqual([]);
		expect(await control.requests("PATCH", `${target}*`)).toEqual([]);
		// Their values have come as far as the requests.
		const carrying = asked.filter((url) =>
			url.includes("account_verifications"),
		);
		expect(carrying.length).toBeGreaterThan(mails.length);
	});
