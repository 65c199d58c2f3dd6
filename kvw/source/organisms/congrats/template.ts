/*
 * Puts the whole screen together according to its outcome. Until that is known there is nothing
 * but the style, and an entry that is unknown or failed gets a message instead of the content. For
 * an entered one come the greeting, the tournament card, the line-up with the offers, and the
 * slip. On narrow screens a row of tabs calls setTab, after which each part asks screen.shows
 * whether it is hidden.
 */
import { $, type Child, type VNode } from "../../lib/template";
import { loadFailure } from "../../services/loading/load-failure";
import { taskFailure } from "../../services/loading/task";
import { sharedSlip } from "../../services/shared-slip";
import type { Congrats } from "./congrats";
import { lineUp } from "./line-up";
import { sportsbook } from "./sportsbook";
import css from "./style.css?inline";
import { tabs } from "./tabs";
import { tournamentCard } from "./tournament-card";

const choice = (screen: Congrats): VNode =>
	$(
		"kv-tabs",
		{ streched: true, "bottom-bordered": true },
		tabs.map((tab) =>
			$(
				"kv-tab",
				{
					key: tab,
					active: tab === screen.selectedTab,
					"(click)": () => screen.setTab(tab),
				},
				[screen.t(`tabs.${tab}`)],
			),
		),
	);

/** What can be bet on. */
function offers(screen: Congrats): Child {
	const { round, t, team, tournament } = screen;
	// The suggestions need both a team and a round, and a round of 0 counts as none.
	const hasSlips = team && round;
	const hasBooks = tournament?.realMatches?.length;
	if (!hasSlips && !hasBooks) return undefined;
	// Two tabs share this container. With the sportsbook chosen, hidden is true for the heading
	// and the suggestions, while the container itself stays visible. It is hidden when neither of
	// the two tabs shows.
	const hidden = !screen.shows("betslips");
	return $(
		"div",
		{ class: "offers", hidden: hidden && !screen.shows("sportbook") },
		[
			$("header", { class: "heading", hidden }, [
				$("h2", { class: "title" }, [t("betslips")]),
				$("p", { class: "soft" }, [t("you_can_make")]),
			]),
			hasSlips &&
				$("kv-moxley-suggestions", {
					key: team,
					hidden,
					round,
					team,
					stake: 20,
				}),
			hasBooks && sportsbook(screen),
		],
	);
}

/**
 * An empty slip has no panel. Boolean makes the count of 0 a plain false.
 */
const betSlip = (screen: Congrats): Child =>
	Boolean(screen.slip?.bets.length) &&
	$("kv-bet-slip", {
		class: "slip",
		"prevent-bg-scroll": true,
		...sharedSlip(screen),
	});

/** Nobody is told that he has entered what isn't his, or what nothing is known of. */
const missing = (screen: Congrats): VNode =>
	screen.outcome === "failed"
		? loadFailure(screen, () => screen.reload())
		: $("div", { class: "failure", role: "alert" }, [
				$("kv-icon", { name: "ui--warning" }),
				screen.t("unknown"),
				$("kv-button", { bordered: true, href: "/dashboard" }, [
					screen.t("to_teams"),
				]),
			]);

export default (screen: Congrats) => {
	const { isMobileOrTabletPortrait, outcome, t } = screen;
	const style = $("style", {}, [css]);
	if (!outcome) return [style];
	// Both remaining outcomes end here, but just "failed" offers to load again, since that may
	// help where an unknown entry stays unknown.
	if (outcome !== "entered") return [style, missing(screen)];
	// The tabs depend on the card: when it is missing, they are left out too.
	const card = tournamentCard(screen);
	return [
		style,
		$("div", { class: "done" }, [
			$("kv-icon", { name: "ui--success" }),
			$("h2", { class: "title" }, [t("congrats")]),
			$("p", {}, [t("registered_in")]),
		]),
		card,
		card && isMobileOrTabletPortrait && choice(screen),
		taskFailure(screen.prices),
		$("div", { class: "content" }, [lineUp(screen), offers(screen)]),
		betSlip(screen),
	];
};
