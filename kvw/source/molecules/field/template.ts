/*
 * Turns the state of a field element into nodes: the styles, then a notice if the line-up is
 * hidden, a load failure, or the ground with its areas and bench. The default export calls
 * content, which goes through the field's positions and bench slots; both kinds of place draw a
 * player through card and an empty spot through place. Nothing is stored here. Clicks, drags and
 * drops are handed to methods of the field, and what is shown is read from it anew at the next
 * drawing.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { DreamTeamPlayer } from "../../models/dream-team-player";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { DraggingEvent } from "../../services/drag-and-drop";
import { loadFailure } from "../../services/loading/load-failure";
import { isSecond } from "../../services/page/double-click";
import type { Field } from "./field";
import css from "./style.css?inline";

/** Game types whose areas bear their position's name above the players … */
const named = new Set([
	"football",
	"basket",
	"hockey",
	"flexi_six",
	"flexi_five",
	"rugby_union",
	"five_a_side",
	"six_a_side",
	"hockey_eight_a_side",
	"basket_five_a_side",
]);

/** … and sports that have it on the ground. */
const hinted = new Set([
	"cycling",
	"horses",
	"cc_ski",
	"curling",
	"biathlon",
	"ski_jump",
	"cricket",
]);

/**
 * A count of 0 or less gives no nodes, since Array.from takes a negative length as 0.
 */
const repeat = (count: number, draw: (place: number) => VNode): VNode[] =>
	Array.from({ length: count }, (_, place) => draw(place));

/** The dream team's players show how they did in place of the usual figures. */
const result = (
	player: FantasyPlayer,
	{ form, price }: Partial<DreamTeamPlayer> = {},
): VNode =>
	$("div", { slot: "price-or-score", class: "result" }, [
		$("b", {}, [form]),
		" ",
		$("span", {}, [player.season?.formatPrice(price)]),
	]);

/**
 * The click handler stops at isSecond, so the second half of a double click selects nobody.
 */
function card(field: Field, player: FantasyPlayer): VNode {
	const { context, dreamTeam, gameweek, statusFallback, tournament } = field;
	const { realPlayerId } = player;
	// This asks for the player's own bench position, not for where he is drawn. A substitute who
	// has come in by himself appears in an area without the name slot, while the one he replaced
	// keeps it on the bench if his position is still "field".
	const isOnField = player.benchPosition === "field";
	return $(
		"kv-player",
		{
			key: player.id,
			class: { dragged: player === field.dragPlayer },
			player,
			gameweek,
			tournament,
			context,
			"status-fallback": statusFallback,
			// A double tap in a player's sheet closes it with its first half, and meets him with the second.
			"(click)": (event: MouseEvent) =>
				isSecond(event) || field.selectPlayer(player),
			"(kv-drag)": (event: DraggingEvent) => field.drag(event, player),
			"(kv-drop)": (event: DraggingEvent) => field.dropOnPlayer(event, player),
		},
		[
			isOnField && $("slot", { name: `player-${realPlayerId}`, slot: "name" }),
			dreamTeam?.length &&
				result(
					player,
					dreamTeam.find((one) => one.realPlayerId === realPlayerId),
				),
		],
	);
}

/** An empty place that leads to the players who may stand there. */
const place = (
	field: Field,
	label: string | undefined,
	{ isOptional = false, open }: { isOptional?: boolean; open: () => void },
): VNode =>
	$(
		"button",
		{
			class: ["plain", "place", { optional: isOptional }],
			type: "button",
			"aria-label": field.t("add", { position: label }),
			"(click)": (event) => isSecond(event) || open(),
		},
		[$("kv-icon", { name: "ui--add-plus" })],
	);

/**
 * Players come first, then the places that must be filled, then the optional ones. A fixed field
 * gets no empty places.
 */
function area(field: Field, position: string): VNode {
	const { dragPlayer, isFixed, isFreestyle, t, tournament } = field;
	const players = field.playersFor(position);
	const name = t(
		tournament?.positionKey(isFreestyle ? "player" : position, "long") ?? "",
	);
	// Called in two steps: mark(false) gives the drawing function that repeat wants, and that
	// function ignores the index it is passed.
	const mark = (isOptional: boolean) => () =>
		place(field, name, {
			isOptional,
			// Freestyle areas bear made-up names such as "freestyle_0", which are no positions to
			// look for players by, so undefined is passed instead.
			open: () => field.openPlayers(isFreestyle ? undefined : position),
		});
	// A freestyle area holds one rider at most, so this is 1 when it is empty and 0 when it is
	// taken.
	const required = isFreestyle
		? 1 - players.length
		: field.requiredSlots(position);
	// Optional places are counted above the minimum, so they don't overlap with the required ones.
	// With a minimum of 3, a maximum of 5 and 2 players there, 1 place is required and 5 - 3 = 2
	// are optional, which makes 5 in total.
	const free = isFreestyle ? 0 : field.freeSlots(position);
	return $("div", { class: ["area", position], key: position }, [
		players.map((player) => card(field, player)),
		named.has(tournament?.gameType ?? "") &&
			$("h3", { class: "position" }, [name]),
		!isFixed && repeat(required, mark(false)),
		!isFixed && repeat(free, mark(true)),
		$(
			"div",
			{
				class: [
					"kvs-field_placeholder",
					`${position}_placeholder`,
					{ active: dragPlayer?.position === position },
				],
			},
			[
				hinted.has(tournament?.sport ?? "") &&
					$("span", { class: "position" }, [name]),
			],
		),
	]);
}

/**
 * One place on the bench. After an automatic substitution playerAtSlot returns the player who went
 * out, so he is drawn here while his substitute stands on the field.
 */
function benchPlace(field: Field, slot: string): VNode {
	const { isFixed, t } = field;
	const player = field.playerAtSlot(slot);
	const isEmpty = !player;
	// The keeper's place has a text of its own; the others are numbered by the last character of
	// the slot, so one that ends in 2 gets the ordinal of 2.
	const name =
		slot === "sub_goalkeeper" ? t("sub_goalkeeper") : field.benchOrdinal(slot);
	// The slot goes along with the position, so that the field knows which bench place the chosen
	// player is for.
	const open = () => field.openPlayers(field.switchSubPos(slot), slot);
	const drop = (event: DraggingEvent) => field.dropOnSlot(event, slot);
	// A taken place gets no drop handler of its own, because the card inside it answers with
	// dropOnPlayer. On a fixed field the place takes no drops either.
	const looks = { class: ["bench-place", slot], key: slot };
	// Whoever drops somebody aims at the mark or at the whole place, not at its name.
	return $("div", { ...looks, "(kv-drop)": !isFixed && isEmpty && drop }, [
		player && card(field, player),
		isEmpty && !isFixed && place(field, name, { open }),
		!isFixed &&
			$(
				"div",
				{
					class: "kvs-field_placeholder",
					"(click)": isEmpty && open,
				},
				[isEmpty && name],
			),
	]);
}

const bench = (field: Field): VNode => {
	const { gameType, sport } = field.tournament ?? {};
	return $("section", { class: ["bench", sport, gameType] }, [
		$("h3", { class: "title" }, [field.t("substitutions")]),
		$(
			"div",
			{ class: "places" },
			field.benchSlots.map((slot) => benchPlace(field, slot)),
		),
	]);
};

const hasFiller = (gameType?: string) =>
	gameType === "flexi_five" || gameType === "flexi_six";

/**
 * The order of the checks matters: a hidden line-up wins over a failure, and both replace the
 * header, the footer and the bench as well.
 */
function content(field: Field): Child {
	const { failure, gameweek, isForbidden, t, team, tournament } = field;
	const { gameType, sport } = tournament ?? {};
	const ground = ["kvs-players_section", sport, gameType];
	if (isForbidden)
		return $("div", { class: ground, key: "hidden" }, [
			$("kv-no-peeking", {
				tournament,
				team,
				"forbidden-private": field.forbiddenPrivate,
			}),
		]);
	if (failure)
		return $("div", { class: ground, key: "failure" }, [
			loadFailure(field, () => field.load(true)),
		]);
	// Without a gameweek this is false, and the list of changes is left out.
	const hasChanges = Boolean(gameweek?.gameweekSubstitutions.length);
	// The bench is a sibling of the ground, not a part of it, so the ground's drag handlers don't
	// cover it. While loading, the areas stay in place and the notice is added after them.
	return [
		$("slot", { name: "header" }),
		$(
			"div",
			{
				class: ground,
				key: "line-up",
				"aria-busy": field.$isLoading && "true",
				"(kv-enter)": (event: DraggingEvent) => field.hover(event, true),
				"(kv-leave)": (event: DraggingEvent) => field.hover(event, false),
				"(kv-drop)": (event: DraggingEvent) => field.dropOnField(event),
			},
			[
				hasFiller(gameType) && $("div", { class: "area filler" }),
				field.positions.map((position) => area(field, position)),
				field.$isLoading && $("div", { class: "loading" }, [t("loading")]),
			],
		),
		$("slot", { name: "footer" }),
		field.hasBench && bench(field),
		field.hasBench &&
			hasChanges &&
			$("section", { class: "changes" }, [
				$("h3", { class: "title" }, [t("automaticSubstitution")]),
				$("kv-substitutions", { gameweek }),
			]),
	];
}

export default (field: Field) => {
	const { fantasyPlayerCollection: lineUp, tournament } = field;
	const looks = ["kvs-fantasy_field", tournament?.sport];
	return [
		$("style", {}, [css]),
		$("div", { class: [...looks, `next-${lineUp?.captaincy()}`] }, [
			content(field),
		]),
	];
};
