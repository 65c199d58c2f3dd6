import "../lib/model/testing";
import { beforeEach, expect, test } from "vitest";
import { Base, decapitalize, toClassName } from "../lib/model";
import { server } from "../lib/model/testing";
import { config } from "../services/config";
import { failureKey } from "../services/network/failure";
import { ROUTER } from "../services/router";
import {
	Attachment,
	Banner,
	CupResults,
	Rule,
	SavedTeam,
	User,
	WhiteLabel,
} from ".";
import { Article } from "./article";
import { Device } from "./device";
import { FantasyTeam } from "./fantasy-team";
import { Notification } from "./notification";
import { Account } from "./tillora";

/**
 * Gives a function, so that each request gets a new `Response`; a body can be read just once.
 */
const refuse = (status: number, error: string) => () =>
	Response.json({ error, message: error }, { status });

beforeEach(() => {
	server.requests = [];
	server.reply = () => ({});
});

test("the current user is the loaded one that the token names, in the token's role", () => {
	const sign = (payload: object) => {
		// Just the middle part, the payload, differs between the tokens.
		config.token = `e30=.${btoa(JSON.stringify(payload))}.x`;
	};
	sign({ id: 42, role: "admin" });
	expect(User.current).toBeUndefined();
	// Both users bear the uid 42, one as a number and one as text, and the first is expected. The
	// token's role wins over the record's own: "user" becomes "admin".
	const [first] = User.create([
		{ id: 1, uid: 42, role: "user" },
		{ id: 2, uid: "42" },
	]) as User[];
	expect(User.current).toBe(first);
	expect([first?.role, first?.isAdmin, first?.isAtLeastTester]).toEqual([
		"admin",
		true,
		true,
	]);
	// The id may also stand under `sub`, and as text.
	sign({ sub: "42", role: "tester" });
	expect(User.current?.isAtLeastTester).toBe(true);
	config.token = undefined;
	expect(User.current).toBeUndefined();
});

test("answers find each class by the singular and by the plural of its name", () => {
	const classes = [Base.models, Account.models].flatMap((models) =>
		Object.entries<typeof Base>(models as never),
	);
	// Keeps the loop from passing on an empty or half-filled list.
	expect(classes.length).toBeGreaterThan(60);
	for (const [name, { tableName }] of classes)
		expect([toClassName(decapitalize(name)), toClassName(tableName)]).toEqual([
			name,
			name,
		]);
});

test("names are shown without their percent escapes", () => {
	// `%20`, `%u0160` and `%E5` stand for single characters, and the malformed `%zz` stays as it
	// is. `decodeURIComponent` would throw on such a name.
	const user = User.create({ name: "Anna%20%u0160%E5%zz", lastName: "Holm" });
	expect(user.displayName).toBe("Anna Šå%zz");
	expect(user.fullName).toBe(" Holm");
});

test("a white label has the features that are switched on", () => {
	const label = WhiteLabel.create({ name: "brisvel" });
	expect(label.isFeatureEnabled("pickemGames")).toBe(false);
	expect(label.displayName).toBe("brisvel");
	// The same id, so `label` itself gains the features; one that isn't listed, such as
	// `predictionGames`, stays off.
	WhiteLabel.create({
		id: label.id,
		label: "Brisvel",
		defaults: {
			private_tournaments: "saved_teams_only",
			features: { pickemGames: { enabled: true } },
		},
	});
	expect(label.isFeatureEnabled("pickemGames")).toBe(true);
	expect(label.isFeatureEnabled("predictionGames")).toBe(false);
	expect([label.displayName, label.savedTeamsOnly]).toEqual([
		"Brisvel (brisvel)",
		true,
	]);
});

test("marking notifications as read tells the time, or fails", async () => {
	server.reply = () => ({ readAt: "2026-01-01" });
	expect(await Notification.setRead([1, 2])).toEqual({ readAt: "2026-01-01" });
	expect(server.requests).toMatchObject([
		{
			method: "PUT",
			url: "http://game.test/notifications/read",
			body: { ids: [1, 2], read: true },
		},
	]);
	server.reply = refuse(401, "user.not_logged_in");
	await expect(Notification.setRead([1])).rejects.toMatchObject({
		error: "user.not_logged_in",
	});
});

test("a click on a notification leads to what it is about", () => {
	// The link is filled from this pattern, so it must be registered before `redirectUrl` is read.
	ROUTER.route("fantasy-team", "/dashboard/{tournament}/{fantasyTeam}");
	const victory = Notification.create({
		kind: "tournament_victory",
		details: { fantasyTeam: { id: 96, tournamentId: 41, rank: 2 } },
	});
	expect(victory.redirectUrl).toBe("/dashboard/41/96");
	// What the entry has learned since then stays.
	FantasyTeam.create({ id: 96, rank: 1 });
	// Reading `redirectUrl` has already made the entry with rank 2. A second read must not merge
	// the message's old data over the newer rank 1.
	expect(victory.fantasyTeam?.rank).toBe(1);
	expect(Notification.create({ kind: "custom" }).redirectUrl).toBeUndefined();
});

test("a device is known by its subscription", async () => {
	// There is no record id: the request goes to the collection, and the body names the
	// subscription.
	await Device.destroy({ endpoint: "https://push", action: "detach" });
	expect(server.requests).toMatchObject([
		{
			method: "DELETE",
			url: "http://game.test/devices",
			body: { endpoint: "https://push", action: "detach" },
		},
	]);
});

test("files of any name are uploaded, and nothing but 201 is a success", async () => {
	const file = new File(["abc"], "Zażółć é.png");
	server.reply = () =>
		Response.json({ attachment: { id: 3 } }, { status: 201 });
	expect(await Attachment.upload(file)).toEqual({ attachment: { id: 3 } });
	const headers = server.requests[0]?.headers;
	// Headers can't carry letters such as "ż", so the name travels percent-encoded.
	expect(decodeURIComponent(headers?.get("X-Name") ?? "")).toBe(file.name);
	expect(headers?.get("X-Size")).toBe("3");

	server.reply = () => ({});
	// Even a plain 200 counts as a failed upload.
	await expect(Attachment.upload(file)).rejects.toMatchObject({ status: 200 });
	server.reply = refuse(413, "attachment.too_large");
	// The rejection is turned into a value, so that its status and its text key can both be
	// checked.
	const failure = await Attachment.uploadFPC({
		kelvaneId: 1,
		fpc: "data:",
		size: 1,
	}).catch((error: unknown) => error);
	expect(failure).toMatchObject({ status: 413 });
	expect(failureKey(failure)).toBe("attachment.too_large");

	await Banner.upload({ file, priority: 1 } as { file: File });
	// The fourth request of this test, after two uploads and `uploadFPC`. A `File` has no
	// enumerable fields of its own, so it becomes `{}` in the JSON.
	const form = server.requests[3]?.body as FormData;
	expect(form.get("description")).toBe('{"file":{},"priority":1}');
});

test("an attachment's picture lies in its white label's folder", () => {
	config.assetHost = "http://assets.test/";
	// Without an id there is no picture, for the file is named by id and extension; the name
	// "summer" plays no part.
	expect(Attachment.create({ ext: "png" }).image).toBeUndefined();
	expect(Attachment.create({ id: 5, name: "summer", ext: "png" }).image).toBe(
		"http://assets.test/uploads/banners/kelvane/5.png",
	);
});

test("cup results have an answer key of their own", () => {
	const { cupResults } = CupResults.resolve({
		cupResults: [{ id: 1, rank: 2 }],
	});
	expect(cupResults?.[0]).toBeInstanceOf(CupResults);
});

test("a rule lists its events once", () => {
	const rule = Rule.create({ id: 1, goal: { forward: 4, defender: 6 } });
	const events = [{ event: "goal", positions: ["forward", "defender"] }];
	expect(rule.events).toEqual(events);
	// Updates the rule after its events were read; the list must still hold the goal alone.
	Rule.create({ id: 1, assist: {} });
	expect(rule.events).toEqual(events);
});

test("a refused mark of a saved team is taken back", async () => {
	const team = SavedTeam.create({ id: 4, favourite: true });
	const toggled = team.toggleFavourite();
	// Read before the answer is awaited: the mark changes at once.
	expect(team.favourite).toBe(false);
	await toggled;
	expect(server.requests[0]).toMatchObject({
		method: "PATCH",
		url: "http://game.test/saved_teams/4/favourite",
		body: { savedTeam: { id: 4, favourite: false } },
	});
	server.reply = refuse(422, "no");
	await expect(team.toggleFavourite()).rejects.toMatchObject({ error: "no" });
	// The refused call had switched the mark to true, so false shows that it was put back.
	expect(team.favourite).toBe(false);
});

test("an article is shown in the reader's language, else in its own", () => {
	const data = {
		id: 1,
		title: { rendered: "Hello" },
		excerpt: "Short",
		content: {},
		lang: "en",
		langs: { nb: { title: "Hei", excerpt: "Kort", content: "Tekst" } },
		_embedded: {
			"wp:featuredmedia": [
				{
					source_url: "/a.png",
					media_details: { sizes: { thumbnail: { source_url: "/s.png" } } },
				},
			],
		},
	};
	// Texts may be plain or wrapped in `rendered`; the empty object of `content` becomes an empty
	// text.
	expect(new Article(data)).toMatchObject({
		title: "Hello",
		excerpt: "Short",
		content: "",
		featured_media_url: "/a.png",
		featured_media_thumbnail: "/s.png",
	});
	// A reader with "no" gets the texts under "nb"; "de" has none and falls back to the article's
	// own.
	expect(new Article(data, "no")).toMatchObject(data.langs.nb);
	expect(new Article(data, "de").title).toBe("Hello");
});
