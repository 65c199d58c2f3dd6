/*
 * Builds the nodes of the line-up half of the team builder: toolbar, wildcard button, figures and
 * field, stacked in one section. The functions keep nothing themselves: they read the builder when
 * they are called, and hand presses and field events back to its methods. A part that has nothing
 * to show gives a falsy child instead of a node, while the section and the field are built even
 * before a tournament is there.
 */
import { $, type Child, type VNode } from "../../../lib/template";
import type { Tournament } from "../../../models/tournament";
import type { TeamCreation } from "../team-creation";
import { budget, count, figure, warning } from "./figures";

/**
 * `sport` comes from the tournament, so without one the child is undefined and no action can be
 * pressed.
 */
const toolbar = (builder: TeamCreation): Child =>
	builder.sport &&
	$("kv-team-creation-actions", {
		tournament: builder.tournament,
		team: builder.team,
		collection: builder.fantasyPlayerCollection,
		filling: builder.isFilling,
		"(team-creation-action:revert)": () => builder.revert(),
		"(team-creation-action:reset)": () => builder.reset(),
		"(team-creation-action:saveTeam)": () => builder.saveTeam(),
		"(team-creation-action:showSavedTeams)": () => builder.showSavedTeams(),
		"(team-creation-action:sendAutocomplete)": () => builder.sendAutocomplete(),
		"(team-creation-action:toggleQuizzard)": () => builder.toggleQuizard(),
	});

/** The wildcard that is played in this round, or one that can be. */
function wildcard(builder: TeamCreation): Child {
	// The played wildcard has to be looked for first: `availableWildcards` is empty once the round
	// has an activation, so without that branch the button would vanish instead of standing there
	// disabled.
	const { availableWildcards, context, gameweek, t } = builder;
	if (context !== "edit") return undefined;
	const icon = $("kv-icon", { name: "ui--wildcard" });
	if (gameweek?.wildcardActivation)
		return $("kv-button", { class: "wildcard", disabled: true, danger: true }, [
			icon,
			t("wildcard_activated"),
		]);
	// The first one that fits is offered. An empty list leaves `playable` undefined, and with it
	// the child.
	const [playable] = availableWildcards;
	return (
		playable &&
		$(
			"kv-button",
			{
				class: "wildcard",
				warning: true,
				info: true,
				"(click)": () => builder.activateWildcard(playable),
			},
			[icon, t("play_wildcard")],
		)
	);
}

/** How many transfers are free, and what those cost that are not. */
function transfers(
	builder: TeamCreation,
	{ maxTransfersTotal }: Tournament,
): VNode {
	// `free` is Infinity where transfers are unlimited, so `isUsedUp` stays false and a text
	// replaces the number. With 1 free and 3 made, 1 - 3 = -2 counts as used up and is shown as 0.
	const { remainingFreeTransfers, t, transferCost: cost } = builder;
	const { free, made } = builder.transfers;
	const isUsedUp = free - made < 1;
	const hasLimit = Number.isFinite(free);
	return $("div", { class: ["transfers", { unlimited: !hasLimit }] }, [
		figure("free", t("free_transfers"), [
			$("b", { class: { warning: isUsedUp } }, [
				hasLimit
					? String(Math.max(0, remainingFreeTransfers))
					: t("unlimited_transfers"),
			]),
		]),
		!maxTransfersTotal &&
			figure("cost", t("cost_label"), [$("b", {}, [t("cost", { cost })])]),
	]);
}

/**
 * Needs both the round and the tournament, since the figures are reckoned from them; until then it
 * gives undefined.
 */
function heading(builder: TeamCreation): Child {
	const { gameweek, t, tournament } = builder;
	if (!gameweek || !tournament) return undefined;
	// On a phone nothing else stands there.
	const isBare =
		!tournament.captains && !Number.isFinite(builder.transfers.free);
	return $("div", { class: { heading: true, bare: isBare } }, [
		builder.sport !== "cycling_vm" && transfers(builder, tournament),
		figure("budget", t("remaning_budget"), budget(builder, true)),
		figure("players", t("select_players"), count(builder)),
		Boolean(tournament.captains) &&
			$("div", { class: "captaincy" }, [
				$("kv-captaincy-selector", {
					tournament,
					collection: builder.fantasyPlayerCollection,
					captain: builder.currentCaptain,
					vcaptain: builder.currentViceCaptain,
					"(captainy:captain)": ({ id }) => builder.setCaptain(id),
					"(captainy:vcaptain)": ({ id }) => builder.setViceCaptain(id),
				}),
			]),
	]);
}

/**
 * Events that carry a player are unwrapped before the builder gets him. A new captain or changed
 * players need nothing but a new token here.
 */
const field = (builder: TeamCreation): VNode =>
	$(
		"kv-field",
		{
			class: builder.sport,
			context: builder.context,
			team: builder.team,
			gameweek: builder.gameweek,
			token: builder.token,
			tournament: builder.tournament,
			"status-fallback": builder.statusFallback,
			"fantasy-player-collection": builder.fantasyPlayerCollection,
			"(remove:fantasy-player)": ({ fantasyPlayer }) =>
				builder.removePlayer(fantasyPlayer),
			"(tap:fantasy-player)": ({ fantasyPlayer }) =>
				builder.showPlayerActions(fantasyPlayer),
			"(show:real-player)": (event) => builder.showPlayerInfo(event),
			"(open:sidemenu)": (event) => builder.togglePlayerList(event),
			"(captain:fantasy-player)": () => builder.updateToken(),
			"(changed:fantasy-players)": () => builder.updateToken(),
		},
		[
			warning(builder, { class: "warning", slot: "header" }),
			$("footer", { slot: "footer" }),
		],
	);

/** The line-up in the making, its tools and its figures. */
export const lineUp = (builder: TeamCreation): VNode =>
	$("section", { class: "fantasy-team", tabindex: -1 }, [
		toolbar(builder),
		wildcard(builder),
		heading(builder),
		field(builder),
		$("slot", { name: "below-field" }),
	]);
