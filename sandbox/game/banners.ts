/*
 * Keeps the banners, each pointing by id to the attachment that holds its picture. Seeding makes
 * four samples, three for one component and one for another, and GET answers with those of the
 * component asked for, along with their attachments.
 */
import { resource } from "../frame/part";

/** A promotion on top of the lobby or of the live results. */
export interface Banner {
	id: number;
	url: string;
	/** "true" opens a new window. */
	target: string;
	/** Lower stands first. */
	priority: number;
	attachmentId: number;
	$component: string;
}

declare module "../frame/records" {
	interface GameRecords {
		banners: Banner;
	}
}

export default resource({
	api: "game",
	name: "banners",
	seed({ game }) {
		const add = (
			$component: string,
			url: string,
			[title, line, sport]: [string, string, string],
			[colour, accent]: [string, string],
		) => {
			const { id: attachmentId } = game.attachments.add({
				name: title,
				ext: "svg",
				$poster: { title, line, sport, colour, accent },
			});
			// The size is read before the banner is added, so after a cleared start the four calls
			// below get 1 to 4, and moving a call changes its place.
			const priority = game.banners.size + 1;
			game.banners.add({
				url,
				target: "false",
				priority,
				attachmentId,
				$component,
			});
		};
		add(
			"kv-tournaments",
			"/tournaments/cricket/admin_created/all/open",
			["Your eleven. Your call.", "New cricket rounds every day", "cricket"],
			["#0f4c39", "#ff8a1f"],
		);
		add(
			"kv-tournaments",
			"/tournaments/football/admin_created/all/open",
			["Saturday is coming", "Ten matches, one line-up", "football"],
			["#17345c", "#1fbf6b"],
		);
		add(
			"kv-tournaments",
			"/support-center/how-to-play",
			["New here?", "Learn the game in two minutes", "basket"],
			["#4a2545", "#f0bd1c"],
		);
		add(
			"kv-live-results",
			"/tournaments",
			["It's live. Are you in?", "Late entry is open in many games", "hockey"],
			["#13211b", "#1fbf6b"],
		);
	},
	calls: {
		// The empty list keeps `attachments` in the answer when no banner matches; otherwise the
		// pictures named by `attachmentId` are appended to it.
		GET: (call) =>
			call.named({
				banners: call.world.game.banners.filter(
					(one) => one.$component === call.text("component"),
				),
				attachments: [],
			}),
		POST: (call) => call.only("admin"),
	},
});
