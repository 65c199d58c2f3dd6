/*
 * Draws the pictures that the client asks for by address, as SVG made on request. For a numbered
 * asset it searches the game's data, first teams, then seasons, and takes the colours from what it
 * finds; the other routes work from the address alone or from fixed greys.
 */
import { part } from "../frame/part";
import { redirect, svg } from "../frame/reply";
import type { World } from "../frame/world";
import { coloursFor } from "../pictures/colours";
import { crest, shirt } from "../pictures/kit";
import { avatar, logo } from "../pictures/others";
import { badge } from "../pictures/sport";

/** The shirt, crest or season icon with this number. */
function asset({ game }: World, id: number): string {
	// A white label's own numbers come first; name and colours still come from the real team
	// behind it.
	const own = game.whiteLabelRealTeams.find(
		(one) => one.shirtId === id || one.emblemId === id,
	);
	const team = own
		? game.realTeams.get(own.realTeamId)
		: game.realTeams.find((one) => one.shirtId === id || one.emblemId === id);
	if (team) {
		const colours = team.$colours ?? coloursFor(team.id);
		// Compares with the entry that matched, since the real team may have another shirt number.
		const isShirt = (own ?? team).shirtId === id;
		return isShirt
			? shirt(colours, team.id)
			: crest(colours, team.id, team.abbr);
	}
	const offered = game.whiteLabelSeasons.find((one) => one.iconId === id);
	const season =
		game.seasons.get(offered?.seasonId) ??
		game.seasons.find((one) => one.iconId === id);
	const league = game.leagues.get(season?.leagueId);
	// A number that nothing matches still gets a badge, coloured by the number itself.
	return badge(league?.gameType ?? "", coloursFor(league?.id ?? id));
}

const RACE_SHIRTS: Record<string, string> = {
	yellow: "#f5c518",
	green: "#1f9d55",
	climber: "#d7263d",
	youth: "#f4f4f4",
	winner: "#f0bd1c",
};

const GREY = ["#c5d0ca", "#eef2ef"] as const;

export default part({
	pages: {
		// The build makes the icons; phones look for them beside the shared pictures.
		"GET /icons.svg": ({ world }) => redirect(`${world.site}/icons.svg`),
		"GET /uploads/assets/:id.svg": ({ world, id }) => svg(asset(world, id)),
		"GET /uploads/season/cycling-shirts/:name.svg": ({ params }) => {
			// The part after the last underscore decides: a name ending in _climber gives climber,
			// and an unknown kind gets a grey shirt.
			const kind = params.name?.split("_").at(-1) ?? "";
			const dots = kind === "climber" ? "#ffffff" : "#13211b";
			return svg(shirt([RACE_SHIRTS[kind] ?? GREY[0], dots], 0));
		},
		"GET /placeholders/football_shirt_placeholder.svg": () =>
			svg(shirt(GREY, 0)),
		"GET /placeholders/team_logo_placeholder.svg": () =>
			svg(crest(GREY, 0, "")),
		"GET /placeholders/league_placeholder.svg": () => svg(badge("", GREY)),
		// A brand's own pictures lie over the fields that the client draws. Ours are clear.
		"GET /pictures/fields/:sport/v1/:file": () =>
			svg('<svg xmlns="http://www.w3.org/2000/svg"/>'),
		"GET /pictures/logos/:brand/:file": ({ params }) =>
			svg(logo(params.brand ?? "")),
		"GET /avatar/:hash": ({ params }) => svg(avatar(params.hash ?? "")),
	},
});
