/*
 * Turns the state of a player card into a tree of nodes. The default function draws the frame and,
 * once the player's membership, the tournament and the gameweek are there, passes card and player
 * to helpers for captaincy, badges, match and figures. The helpers read the card's getters and
 * keep no state of their own. Presses go back to methods of the card, which emit events or change
 * the captaincy. The context decides what is drawn: removal only while a team is built, points
 * only while it is followed or composed.
 */
import { $, type Child, type VNode } from "../../lib/template";
import type { FantasyPlayer } from "../../models/fantasy-player";
import type { PlayerState } from "../../models/gameweek";
import type { RealTeam } from "../../models/real-team";
import { config } from "../../services/config";
import type { Player } from "./player";
import { statusMark } from "./status";
import css from "./style.css?inline";

/** What he is doing in the round has a sign, too, since colours don't tell everybody. */
const signs: Record<PlayerState, string> = {
	awaiting_confirmation: "ui--pending_confirmation",
	playing: "ui--live",
	bench: "ui--swap",
	not_started: "ui--clock",
	finished: "ui--tick",
	not_play: "ui--cross",
};

/**
 * A missing record or name gives an empty string, so the result can be joined to other text.
 */
const nameOf = ({ realPlayer }: FantasyPlayer): string =>
	(config.realPlayerBriefNames ? realPlayer?.briefName : realPlayer?.name) ??
	"";

/** Team-mates may share a surname: whoever hears the page is told the first name, too. */
function unseenName({ realPlayer }: FantasyPlayer): string {
	const { firstName, lastName } = realPlayer ?? {};
	// With first name "Jan", last name "Smit" and name "Smit" the result is "Jan ", whose last
	// space lets it stand right before the name. A name "J. Smit" gives an empty string.
	const isSurname = lastName && realPlayer?.name === lastName;
	return isSurname && firstName && !config.realPlayerBriefNames
		? `${firstName} `
		: "";
}

const spokenName = (player: FantasyPlayer): string =>
	unseenName(player) + nameOf(player);

/** The mark of the captains; while a team is built everybody has one, to be pressed. */
function rank(card: Player, player: FantasyPlayer): Child {
	if (!card.showCaptaincy) return undefined;
	const { captainSign, t } = card;
	// Kept as it was at drawing, undefined included, for the click below to compare. Comparing
	// with the default "non_captain" instead would ignore each press on a player without a
	// captaincy.
	const { captaincy: drawn } = player;
	const captaincy = drawn ?? "non_captain";
	const label = t(`captaincy.${captaincy}`);
	const looks = { class: ["kvs-player_rank", captaincy], title: label };
	// `toggleCaptain` does nothing in this context, so the mark is no button.
	if (card.context === "show") return $("abbr", looks, [captainSign]);
	return $(
		"button",
		{
			...looks,
			type: "button",
			// Whoever speaks to the page says what can be read.
			"aria-label":
				`${captainSign ?? ""} ${spokenName(player)}: ${label}`.trim(),
			"(click)": (event) => {
				// Otherwise the click would also reach whatever listens on the card or around it.
				event.stopPropagation();
				// A second press before the card is drawn again means the same.
				if (player.captaincy === drawn) card.toggleCaptain();
			},
		},
		[captainSign],
	);
}

function badges(card: Player, player: FantasyPlayer): Child[] {
	const { gameweek, t, tournament } = card;
	const title = t("@removePlayer");
	// This asks for the gameweek's own tournament, not the card's attribute, as the info strip at
	// the end of the card does.
	const info =
		gameweek?.tournament &&
		$(
			"button",
			{
				class: "plain badge info",
				type: "button",
				"aria-label": `${t("info")}: ${spokenName(player)}`,
				"(click)": (event) => card.show(event),
			},
			[
				$("kv-bubble", { class: ["info_bubble", tournament?.sport] }, [
					$("kv-icon", { name: "ui--info" }),
				]),
			],
		);
	// One press removes once. With a mouse, the first mousedown has detail 1 and removes, and the
	// click after it, also with detail 1, is only stopped. Enter or space bring no mousedown but a
	// click with detail 0, which removes. The event must be passed on: without it `remove` takes
	// the card itself off the page.
	const remove =
		card.isEditable &&
		$(
			"button",
			{
				class: "plain badge remove",
				type: "button",
				title,
				"aria-label": `${title}: ${spokenName(player)}`,
				// A press that went on to the card would begin to drag it.
				"(touchstart)": (event: Event) => event.stopPropagation(),
				"(mousedown)": (event) => {
					// The second half of a double click would hit whoever has moved up.
					if (event.button === 0 && event.detail < 2) card.remove(event);
					else event.stopPropagation();
				},
				"(click)": (event) => {
					// Keys bring a click alone.
					if (event.detail === 0) card.remove(event);
					else event.stopPropagation();
				},
			},
			[$("kv-bubble", { danger: true }, [$("kv-icon", { name: "ui--cross" })])],
		);
	return [
		$("div", { class: "badges" }, [info, remove]),
		card.isEditable && $("kv-icon", { class: "swap", name: "ui--swap" }),
	];
}

/**
 * An empty text is returned as it is, so no empty span is made.
 */
const unseen = (text: string): Child =>
	text && $("span", { class: "visually-hidden" }, [text]);

const side = (team: RealTeam, player: FantasyPlayer): VNode =>
	$("span", { class: { current: team.id === player.realTeamId } }, [
		team.short,
	]);

function match(card: Player, player: FantasyPlayer): Child {
	const { awayTeam, homeTeam, match, status, t, tournament } = card;
	// The card gives no away team unless the match is a duel, so other kinds of match have no line
	// here.
	if (!homeTeam || !awayTeam) return undefined;
	if (tournament?.sport === "curling")
		return (
			player.realTeam &&
			$("div", { class: "match" }, [side(player.realTeam, player)])
		);
	// The line-up status is drawn only until the match has started.
	return $("div", { class: "match" }, [
		!match?.isStarted &&
			status &&
			statusMark(status, t(`@player_table.${status}`)),
		// Which of the two is his can only be seen.
		player.realTeam && unseen(`${player.realTeam.name}: `),
		side(homeTeam, player),
		$("span", { class: "vs" }, [t("vs")]),
		side(awayTeam, player),
	]);
}

function points(card: Player, player: FantasyPlayer): Child[] {
	const { gameweek, t, tournament } = card;
	// The state serves as class, as key of the sign and as key of the text, so a new one needs all
	// three.
	const state = gameweek?.playerStatus(player) ?? "not_started";
	// Only the event is passed, so `showMatch` fills in the card's own player, gameweek and bonus.
	const showMatch = (event: Event) => card.showMatch(event);
	// The points include the captain's share: a score of 6 with a bonus of 1 gives 6 * (1 + 1) =
	// 12. The total for horses is the player's own score, without that bonus.
	return [
		$(
			"div",
			{
				class: ["kvs-field_player_score", state],
				"(click)": showMatch,
			},
			[
				$("kv-icon", { name: signs[state] }),
				$("span", { class: "visually-hidden" }, [t(state)]),
				$("span", { "*value": card.valueTransition(card.points) }),
				$("kv-popover", { padded: true }, [t("points_today")]),
			],
		),
		tournament?.sport === "horses" &&
			$("div", { class: "kvs-field_player_score total" }, [
				$("span", { "*value": card.valueTransition(player.score ?? 0) }),
				$("kv-popover", { padded: true }, [t("points_total")]),
			]),
	];
}

function price(card: Player, player: FantasyPlayer): Child[] {
	const { season } = player;
	// Without a season the price is undefined in the text. The amount depends on the context, as
	// "edit" takes the taxed price.
	const text = season?.formatPrice(card.price, season.isHorses);
	const key = player.positionKey();
	return [
		$("div", { class: "price" }, [card.t("player_price", { price: text })]),
		key && $("div", { class: "position" }, [card.t(key)]),
	];
}

/** No fallback of the slot: pictures of the field would lack it. */
const figures = (card: Player, player: FantasyPlayer): VNode =>
	$("div", { class: "figures" }, [
		$("slot", {
			name: "price-or-score",
			"(slotchange)": () => card.render(),
		}),
		!card.querySelector("[slot=price-or-score]") && [
			card.hasPoints && points(card, player),
			(card.isEditable || card.context === "composed") && price(card, player),
		],
	]);

export default (card: Player) => {
	const { benchOrdinal, benchSlot, context, gameweek, player, t, tournament } =
		card;
	// The slot counts, not the player's own bench position: after an automatic substitution the
	// one who came in is drawn on the field and the other gets the bench label. Without a gameweek
	// the slot is undefined, which counts as off the field.
	const isOnField = benchSlot === "field";
	// For the substitute goalkeeper `benchOrdinal` is "Goalie", which is handed to `t` and used
	// again should the text come back empty.
	const place =
		benchSlot === "sub_goalkeeper"
			? t("@field.sub_goalkeeper", {}, benchOrdinal) || benchOrdinal
			: benchOrdinal;
	// Until all three are there only the empty frame is drawn. A membership that arrives later
	// makes the card render again.
	const isKnown = player?.realTeamMembership && tournament && gameweek;
	return [
		$("style", {}, [css]),
		$(
			"div",
			{
				class: "kvs-player",
				draggable: String(context !== "show"),
				// The drag service moves cards, and knows where they may go.
				"(dragstart)": (event: Event) => event.preventDefault(),
			},
			[
				$(
					"div",
					{
						class: isOnField
							? "kvs-regular_player_wrapper"
							: "kvs-sub_player_wrapper",
					},
					[
						isKnown &&
							$("div", { class: "player", key: player.realPlayerId }, [
								rank(card, player),
								badges(card, player),
								$("img", {
									class: "shirt",
									src: player.realTeam?.shirt,
									alt: "",
									draggable: "false",
								}),
								$("div", { class: "about" }, [
									$(
										"button",
										{
											class: "plain name",
											type: "button",
											title: nameOf(player),
											"(click)": (event) => card.showMatch(event),
										},
										[
											unseen(unseenName(player)),
											nameOf(player),
											$("slot", { name: "name" }),
										],
									),
									match(card, player),
									figures(card, player),
								]),
								!isOnField && $("div", { class: "bench-label" }, [place]),
								gameweek.tournament &&
									$(
										"button",
										{
											class: "plain info-strip",
											type: "button",
											"aria-label": `${t("info")}: ${spokenName(player)}`,
											"(click)": (event) => card.show(event),
										},
										[t("info")],
									),
							]),
					],
				),
			],
		),
	];
};
