/*
 * Draws the sheet that opens for one player as two views side by side: the actions, and the bench
 * with those he can change places with. Both views are built whenever the sheet is open, and
 * `showBench` makes one of them inert, so that one at a time takes input. Nothing is kept here:
 * each view reads its state from the sheet, and every tap, drag and drop goes back to a method of
 * the sheet.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { DraggingEvent } from "../../services/drag-and-drop";
import { isSecond } from "../../services/page/double-click";
import type { PlayerActions } from "./player-actions";
import css from "./style.css?inline";

/**
 * An action with its sign: an icon, or the letters that captains wear. The second half of a double tap on the
 * card that has opened the sheet isn't meant for it.
 */
const action = (
	name: string,
	text: string,
	{ icon, letters, run }: { icon?: string; letters?: string; run: () => void },
): VNode =>
	$(
		"button",
		{
			class: ["plain", "action", name],
			type: "button",
			"(click)": (event) => isSecond(event) || run(),
		},
		[
			$("span", { class: "sign" }, [
				icon ? $("kv-icon", { name: icon }) : letters,
			]),
			$("span", {}, [text]),
		],
	);

/**
 * The card that both views share. The caller's properties are spread last, so they add to the
 * defaults here and would replace one of the same name, such as a drop handler.
 */
const card = (
	sheet: PlayerActions,
	player: FantasyPlayer,
	properties: object = {},
	content: Child[] = [],
): VNode => {
	const { gameweek, tournament } = sheet;
	return $(
		"kv-player",
		{
			key: player.id,
			player,
			gameweek,
			tournament,
			"(kv-drag)": (event: DraggingEvent) => sheet.drag(event, player),
			"(kv-drop)": (event: DraggingEvent) => sheet.dropOnPlayer(event, player),
			...properties,
		},
		content,
	);
};

/** Somebody with whom he can change places. */
const partner = (sheet: PlayerActions, player: FantasyPlayer): VNode =>
	card(
		sheet,
		player,
		{
			"(click)": (event: MouseEvent) =>
				isSecond(event) || sheet.tapOnPlayer(event, player),
		},
		// What becomes of the formation is seen before.
		[
			$("span", { slot: "price-or-score", class: "position" }, [
				sheet.t(player.positionKey("long") ?? ""),
			]),
		],
	);

/**
 * The first view. Its two lower rows have three children each whatever is allowed, because an
 * action that isn't offered leaves an empty span in its place.
 */
function actions(sheet: PlayerActions, player: FantasyPlayer): VNode {
	const { isOnField, showBench, t, tournament } = sheet;
	// Without a tournament there are no captains to set. With `captains` 1 only the captain's
	// button can appear, with 2 the vice-captain's as well; either needs a player on the field who
	// doesn't hold that role yet.
	const { captains = 0, sport } = tournament ?? {};
	const empty = $("span");
	return $("div", { class: "view actions", inert: showBench }, [
		$("div", { class: "row" }, [
			action("cancel", t("cancel"), {
				icon: "ui--cross",
				run: () => sheet.close(),
			}),
		]),
		$("div", { class: "row" }, [
			sheet.trades
				? action("trade", t("trade"), {
						icon: "ui--group",
						run: () => sheet.trade(),
					})
				: empty,
			card(sheet, player, {
				class: `${sport}-player`,
				"(show:real-player)": (event: Parameters<typeof sheet.info>[0]) =>
					sheet.info(event),
			}),
			sheet.canMove
				? action("bench", t("bench"), {
						icon: "ui--swap",
						run: () => sheet.bench(true),
					})
				: empty,
		]),
		$("div", { class: "row" }, [
			captains >= 1 && isOnField && player.captaincy !== "captain"
				? action("captain", t("set_captain"), {
						letters: "C",
						run: () => sheet.setCaptain(),
					})
				: empty,
			action("remove", t("remove"), {
				icon: "ui--trash",
				run: () => sheet.removePlayer(),
			}),
			captains > 1 && isOnField && player.captaincy !== "vice_captain"
				? action("vice-captain", t("set_vice_captain"), {
						letters: "VC",
						run: () => sheet.setViceCaptain(),
					})
				: empty,
		]),
	]);
}

/**
 * A free place. Its name serves as the key, as the player's id does on a card, and tells the sheet
 * which place was tapped or dropped on.
 */
const emptySlot = (sheet: PlayerActions, slot: string, label: string): VNode =>
	$(
		"button",
		{
			class: "plain slot",
			type: "button",
			key: slot,
			"(click)": () => sheet.tapOnSlot(slot),
			"(kv-drop)": (event: DraggingEvent) => sheet.dropOnSlot(event, slot),
		},
		[$("kv-icon", { name: "ui--add-plus" }), $("span", {}, [label])],
	);

/**
 * Gives false for an empty list, so that no heading stands above nothing.
 */
const group = (title: string, places: readonly VNode[]): Child =>
	places.length > 0 && [
		$("h3", {}, [title]),
		$("div", { class: "candidates" }, places),
	];

/** Those with whom he can change places, and the places that are free. */
function candidates(sheet: PlayerActions): Child {
	const { benchSlots, fieldPlayers, hasFieldPlace, t } = sheet;
	const onField = fieldPlayers.map((player) => partner(sheet, player));
	// One button stands for the free places on the field, however many there are, and comes after
	// the players.
	if (hasFieldPlace) onField.push(emptySlot(sheet, "field", t("slot.field")));
	// The bench keeps the order of its slots, taken or free: a slot with a player becomes his
	// card, and only a free one uses the label.
	const onBench = benchSlots.map((slot) => {
		const player = sheet.playerAtSlot(slot);
		const label =
			slot === "sub_goalkeeper"
				? t("@field.sub_goalkeeper", {}, "Goalie")
				: t(`slot.${slot}`, {}, slot);
		return player ? partner(sheet, player) : emptySlot(sheet, slot, label);
	});
	return [
		group(t("position.field"), onField),
		group(t("position.bench"), onBench),
	];
}

/**
 * The second view hears drops at three depths: on a card or a free slot, on the stage around the
 * player, which counts as a drop on himself, and on the view as a whole, which counts as outside.
 */
function bench(sheet: PlayerActions, player: FantasyPlayer): VNode {
	const { showBench, t } = sheet;
	return $(
		"div",
		{
			class: "view bench",
			inert: !showBench,
			"(kv-drop)": (event: DraggingEvent) => sheet.dropOutside(event),
		},
		[
			$("div", { class: "row" }, [
				action("back", t("back"), {
					icon: "ui--left",
					run: () => sheet.bench(false),
				}),
				action("done", t("done"), {
					icon: "ui--tick",
					run: () => sheet.close(),
				}),
			]),
			$(
				"div",
				{
					class: "stage",
					"(kv-drop)": (event: DraggingEvent) =>
						sheet.dropOnPlayer(event, player),
				},
				[$("p", {}, [t("drag_hint")]), card(sheet, player)],
			),
			candidates(sheet),
		],
	);
}

/**
 * While the sheet is closed or has no player, only the style is drawn. The negative tabindex lets
 * scripts focus the dialog without making it a stop for the Tab key.
 */
export default (sheet: PlayerActions) => {
	const { isOpen, player, showBench } = sheet;
	return [
		$("style", {}, [css]),
		isOpen &&
			player &&
			$(
				"div",
				{
					class: { sheet: true, "show-bench": showBench },
					role: "dialog",
					"aria-label": player.name,
					tabindex: -1,
				},
				[actions(sheet, player), bench(sheet, player)],
			),
	];
};
