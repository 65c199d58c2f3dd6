/*
 * Draws the part of the screen that leads to the entry: the title with its deadline, the bar with
 * the button, the checklist or the history of changes, and the information below. `finish` puts it
 * together from small functions that read the builder's state. Presses go back to the builder
 * through methods such as `submit` and `setFinishTab`. As long as there is no line-up, the bar and
 * all that depends on it are left out.
 */
import { $, type Child, type VNode } from "../../../lib/template";
import { exact } from "../../../models/rounding";
import { isByKeyboard } from "../../../services/overlays/focus";
import { entryPrice } from "../../../services/tournaments/entry-price";
import type { TeamCreation } from "../team-creation";
import { checklist } from "./checklist";
import { budget, count, figure } from "./figures";
import { information } from "./information";

/** What is entered, and how long that is possible. */
function title({ startTime, tournament }: TeamCreation): Child {
	if (!tournament?.status) return undefined;
	// The `datetime` attribute holds the moment in UTC, while the text gives the same moment in
	// the user's time zone.
	return $("header", {}, [
		$("h2", { class: "title" }, [tournament.name]),
		tournament.seasons?.map(({ id, name }) =>
			$("p", { class: "season", key: id }, [name]),
		),
		startTime && [
			$("time", { datetime: startTime.toISOString() }, [
				startTime.local().format("ddd D. MMMM HH:mm"),
			]),
			$("kv-count-down", { time: startTime.valueOf() }),
		],
	]);
}

function label(builder: TeamCreation): Child {
	const { context, entered, showNet, t, team, tournament, user } = builder;
	if (team?.$isSubmitting) return t("submitting");
	// After an attempt that left other players entered, a press exchanges them and pays nothing. A
	// new entry then gets the label of an update, without a price.
	if (context !== "new" || !tournament || entered) return t("update-team");
	const { buyIn, rake } = entryPrice(tournament, user);
	// `showNet` leaves the rake out: a buy-in of 10 with a rake of 1 reads 10 with it, and 11
	// without.
	const price = showNet ? buyIn : exact(buyIn + rake);
	return $("span", {}, [`${t("create-team")} (`, builder.money(price), ")"]);
}

/** On narrow screens a bar that stays in reach. */
const submit = (builder: TeamCreation): VNode => {
	const { cantSubmit, t, tournament } = builder;
	// A press on a disabled button meets the bar behind it: people want to know what is missing.
	const explain = ({ currentTarget, target }: Event) => {
		// Clicks on the figures bubble up to the bar as well, but have another target. Only a
		// press on the bar itself counts.
		if (target === currentTarget) builder.submit();
	};
	// The bar listens only while submitting is impossible. Otherwise the button's own handler does
	// the work, and a second one here could react to the same press.
	return $("kv-action-bar", { "(click)": cantSubmit && explain }, [
		figure("budget", t("remaning_budget"), budget(builder)),
		figure("players", t("select_players"), count(builder)),
		$(
			"kv-button",
			{
				slot: "action",
				class: ["finish_step", { active: cantSubmit === false }],
				"super-accent": true,
				"ga-category": "buyin",
				"ga-action": "init",
				"ga-label": tournament?.id,
				"ga-value": tournament?.cost,
				disabled: cantSubmit,
				loading: builder.isSubmitting,
				"(click)": () => builder.submit(),
			},
			[label(builder)],
		),
	]);
};

/**
 * The name of a tab is also its key, its class and the end of its translation key, so a new tab
 * needs a text under `finish_tabs`.
 */
const tabs = (builder: TeamCreation): VNode =>
	$(
		"kv-tabs",
		{ class: "finish-tabs", "bottom-bordered": true },
		builder.finishTabs.map((tab) =>
			$(
				"kv-tab",
				{
					key: tab,
					class: tab,
					active: tab === builder.finishTab,
					"(click)": () => builder.setFinishTab(tab),
				},
				[builder.t(`finish_tabs.${tab}`)],
			),
		),
	);

/**
 * The history gets the line-up's collection itself and reports changed players by an event, upon
 * which the builder updates its token.
 */
const changes = (builder: TeamCreation): VNode =>
	$("kv-team-creation-history", {
		"[saved]": builder.savedTransfers?.changes,
		free: builder.transfers.free,
		penalty: builder.tournament?.transferPenalty,
		gameweek: builder.gameweek,
		collection: builder.fantasyPlayerCollection,
		"(changed:fantasy-players)": () => builder.updateToken(),
	});

/** A cycling round is a stage, and riders are picked by what it is like. */
const stage = ({ sport, tournament, upcomingStage }: TeamCreation): Child =>
	sport === "cycling" &&
	upcomingStage &&
	$("kv-stage-info", {
		match: upcomingStage,
		round: tournament?.editableGameweek,
	});

/** The way to the entry, and what there is to know about the tournament. */
export function finish(builder: TeamCreation): VNode {
	const { context, fantasyPlayerCollection: lineUp, finishTab } = builder;
	const isEdit = context === "edit";
	// `focusin` bubbles, unlike `focus`, so one listener serves the whole section. The attribute
	// is set or removed with each move of the focus, and so follows the latest one.
	const noteKeyboard = ({ currentTarget }: Event) =>
		(currentTarget as Element).toggleAttribute(
			"data-by-keyboard",
			isByKeyboard(),
		);
	// Unlike the tabs and the history, the checklist isn't tied to the edit context: a new entry
	// shows it while `finishTab` is "validity".
	return $("section", { class: "finish", "(focusin)": noteKeyboard }, [
		$("div", { class: "finalize" }, [
			title(builder),
			lineUp && submit(builder),
			lineUp && isEdit && tabs(builder),
			lineUp && finishTab === "validity" && checklist(builder),
			lineUp && isEdit && finishTab === "history" && changes(builder),
		]),
		stage(builder),
		builder.gameweek && builder.seasons && information(builder),
		$("slot"),
	]);
}
