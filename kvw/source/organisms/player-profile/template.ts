/*
 * Lays out the player profile: styles, a header, and below it either the facts about the player or
 * a loader, a failure or an empty note. It holds no state; everything is read from the profile on
 * each render, and clicks go back to its methods. The parts of the content are drawn only once
 * both a membership and a season are known, so they can take the two as given.
 */
import { $, type VNode } from "../../lib/template";
import type { RealTeamMembership } from "../../models/real-team-membership";
import type { Season } from "../../models/season";
import { loadFailure } from "../../services/loading/load-failure";
import { sportRelevancy } from "../../services/sport-relevancy";
import type { PlayerProfile } from "./player-profile";
import { prices } from "./prices";
import css from "./style.css?inline";

/**
 * With fewer than two seasons there is nothing to choose, and an empty span takes the place of the
 * select. The chosen value comes back as text, and chooseSeason compares the ids as text to match
 * it.
 */
function seasonSelect(profile: PlayerProfile): VNode {
	const { season, seasons, t } = profile;
	if (seasons.length < 2) return $("span");
	return $(
		"kv-select",
		{
			value: season?.id,
			label: season?.season,
			noblank: true,
			"aria-label": t("season"),
			"(change)": (event: { value: string }) =>
				profile.chooseSeason(event.value),
		},
		seasons.map(({ id, season: name }) =>
			$("option", { key: id, value: id }, [name]),
		),
	);
}

/**
 * Stands outside the content, so that the dialog can be closed and another season chosen while one
 * is loading or has failed. The close button has no handler here, only the attribute that names
 * its action.
 */
const header = (profile: PlayerProfile): VNode =>
	$("header", {}, [
		seasonSelect(profile),
		$(
			"button",
			{
				class: "plain square close",
				type: "button",
				"aria-label": profile.t("@modal.close"),
				"data-modal-action": "close",
			},
			[$("kv-icon", { class: "medium", name: "ui--cross" })],
		),
	]);

// --- who he is -------------------------------------------------------------------------------

const percentify = (share = 0) => `${(share * 100).toFixed(2)}%`;

const fact = (name: string, value: string | number): VNode =>
	$("div", {}, [$("dt", {}, [name]), $("dd", {}, [value])]);

/**
 * Which facts appear depends on the sport: horses, cycling and skiing show the share of users who
 * selected the player, 0.1234 as 12.34%, and the others his form. An absent share reads 0.00%.
 */
function person(
	{ player, t }: PlayerProfile,
	membership: RealTeamMembership,
	season: Season,
): VNode {
	const { displayForm, position, realTeam, selectedBy, totalPoints } =
		membership;
	// A season without a sport counts as one with positions but without a field pictogram.
	const { isCycling, isHorses, isSkiing, sport = "" } = season;
	const hasPosition = !["golf", "ski_jump"].includes(sport);
	const hasField = ["football", "basket", "hockey"].includes(sport);
	return $("div", { class: "person" }, [
		$("img", { class: "shirt", src: realTeam?.shirt, alt: "" }),
		$("div", { class: "facts" }, [
			$("h2", { class: "title" }, [player?.fullName]),
			hasPosition &&
				$("p", {}, [
					$("span", { class: "position" }, [t(membership.positionKey() ?? "")]),
					!isHorses && realTeam?.name,
				]),
			$("dl", { class: "score-line" }, [
				fact(t("total_score"), totalPoints),
				isHorses || isCycling || isSkiing
					? fact(t("selected_by"), percentify(selectedBy))
					: fact(t("form"), displayForm),
			]),
		]),
		hasField &&
			$("kv-icon", {
				class: "pictogram",
				name: `uic--field-${sport}-${position}`,
			}),
	]);
}

/**
 * The colour, icon and text all follow isFavourite, so they change together. While the request
 * runs the button shows that it is loading, and the profile ignores further clicks.
 */
function favourite(profile: PlayerProfile): VNode {
	const { isMarking, player, t } = profile;
	const isFavourite = Boolean(player?.isFavourite);
	return $(
		"kv-button",
		{
			class: ["favourite", { "add-to-favourites": !isFavourite }],
			primary: isFavourite,
			success: !isFavourite,
			loading: isMarking,
			"(click)": () => profile.toggleFavourite(),
		},
		[
			$("kv-icon", { name: isFavourite ? "ui--rate_solid" : "ui--rate" }),
			t(isFavourite ? "remove_favourite" : "add_favourite"),
		],
	);
}

// --- his matches -----------------------------------------------------------------------------

const tabs = { history: "ui--history-l", fixtures: "ui--history-r" };

/**
 * The heads for the open tab; each name serves as key, class and text. With round prices only, and
 * a sport that counts minutes, the history has name, price_single, time and points, and the
 * fixtures just the first two.
 */
function columns(profile: PlayerProfile, sport?: string): string[] {
	const { active, gameweekPrices, seasonPrices } = profile;
	const isHistory = active === "history";
	const { hasMinutesPlayed } = sportRelevancy(sport);
	return [
		"name",
		gameweekPrices.length > 0 && "price_single",
		seasonPrices.length > 0 && "price_multi",
		isHistory && hasMinutesPlayed && "time",
		isHistory && "points",
	].filter((name) => typeof name === "string");
}

/**
 * The open tab decides both the heads and the type handed to the list of games, so the two stay in
 * step.
 */
function matches(profile: PlayerProfile, season: Season): VNode {
	const { active = "history", player, t, whiteLabel } = profile;
	return $("section", { class: "matches" }, [
		$(
			"kv-tabs",
			{ "bottom-bordered": true, streched: true },
			Object.entries(tabs).map(([name, icon]) =>
				$(
					"kv-tab",
					{
						key: name,
						active: active === name,
						"(click)": () => profile.showTab(name),
					},
					[$("kv-icon", { name: icon }), t(name)],
				),
			),
		),
		// The stages of a tour have columns, and heads, of their own.
		!season.isCycling &&
			$(
				"div",
				{
					class: [
						"columns tab-header",
						`tab-header_${active}`,
						whiteLabel?.name,
					],
				},
				columns(profile, season.sport).map((name) =>
					$("span", { key: name, class: name }, [t(name)]),
				),
			),
		$("div", { class: "games" }, [
			$("kv-player-games", { player, season, type: active }),
		]),
	]);
}

// --- all -------------------------------------------------------------------------------------

function content(profile: PlayerProfile) {
	const {
		hasFailed,
		isLoading,
		player,
		realTeamMembership: membership,
		shownSeason: season,
		user,
	} = profile;
	const again = () => profile.loadAgain();
	// Comes before the other checks, because the facts of the season before may still be on the
	// profile and would otherwise be shown for the one that failed.
	if (hasFailed) return loadFailure(profile, again);
	// The loader appears only while there is nothing to show. When another season loads, the old
	// content stays and is marked busy; a new player clears the membership and so brings the
	// loader back.
	if (!membership || !season) {
		if (isLoading) return $("kv-loader");
		// With a player the answer lacked something, and asking again may help. Without one
		// nothing was asked, so there is no retry to offer.
		return player
			? loadFailure(profile, again, "nothing")
			: $("p", { class: "empty" }, [profile.t("nothing")]);
	}
	return $("div", { class: "content", "aria-busy": String(isLoading) }, [
		person(profile, membership, season),
		prices(profile, season),
		$("kv-player-stat-tiles", { player, season }),
		user && favourite(profile),
		matches(profile, season),
	]);
}

export default (profile: PlayerProfile) => [
	$("style", {}, [css]),
	header(profile),
	content(profile),
];
