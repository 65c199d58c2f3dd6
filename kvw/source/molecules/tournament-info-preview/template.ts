/*
 * Draws the preview of a tournament: a header with its names and labels, the tabs, the content of
 * the chosen tab and the rules. A press on a tab or a round is written to the element, and
 * `content` reads it from there when it draws again. The template itself keeps nothing.
 */
import { $, type Child } from "../../lib/template";
import type { Tournament } from "../../models/tournament";
import { rounds } from "../tournament-matches/rounds";
import { seatText } from "../tournament-preview/seat";
import { noticeOf } from "../tournament-status/notice";
import css from "./style.css?inline";
import type { TournamentInfoPreview } from "./tournament-info-preview";

function content(info: TournamentInfoPreview, tournament: Tournament): Child {
	// The content follows `tab`, while the mark in the tab bar follows `activeTab`.
	switch (info.tab) {
		case "fixtures":
			return (
				tournament.gameweeks &&
				rounds({
					tournament,
					round: info.round,
					choose: (round) => {
						info.round = round;
					},
				})
			);
		case "entries":
		case "qualifiers":
			return $("kv-participants", { tournament });
		// A missing list of prizes and an empty one both lead to the distribution. Once that has
		// loaded, the preview is drawn again and looks at the prizes anew.
		case "prizes":
			return tournament.prizes?.length
				? $("kv-prizes", { tournament })
				: $("kv-prize-distribution", {
						tournament,
						"table-head": true,
						"without-header": true,
						"(load)": () => info.render(),
					});
		// Any other tab lands here, as does none at all.
		default:
			return $("kv-dashboard-tournament-info", {
				tournament,
				"no-header": true,
				lite: true,
			});
	}
}

function flags({ seasons = [] }: Tournament) {
	const [season] = seasons;
	// Several seasons share one cup. A single one shows its picture, and none leaves the place
	// empty.
	if (seasons.length > 1)
		return $("kv-icon", { class: "flag", name: "cups--multiple_v2" });
	return (
		season &&
		$("img", { class: "flag", src: season.thumb, alt: season.name ?? "" })
	);
}

export default (info: TournamentInfoPreview) => {
	const { activeTab, satellite, t, tabs, tournament } = info;
	const style = $("style", {}, [css]);
	// Put this way round, the test also turns away a missing id, which is not greater than 0,
	// along with 0 and negative ones.
	if (!tournament || !(tournament.id > 0)) return [style];
	const notice = noticeOf(tournament);
	const seat = seatText(tournament, t);
	return [
		style,
		$("header", {}, [
			flags(tournament),
			$("div", { class: "names" }, [
				$("h3", { class: "title" }, [tournament.name]),
				seat && $("p", { class: "seat" }, [seat]),
				notice && $("p", { class: "notice" }, [t(notice)]),
				$("kv-tournament-labels", {
					tournament,
					"[tournaments]": satellite ? [satellite] : [],
				}),
			]),
		]),
		$(
			"kv-tabs",
			{ "bottom-bordered": true },
			tabs.map((name) =>
				$(
					"kv-tab",
					{
						key: name,
						active: name === activeTab,
						"(click)": () => {
							info.tab = name;
						},
					},
					[t(name)],
				),
			),
		),
		$("section", {}, [content(info, tournament)]),
		$("kv-rules", { tournament }),
	];
};
