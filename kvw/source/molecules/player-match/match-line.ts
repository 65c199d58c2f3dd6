/*
 * Builds the cells of a row for sports without stages: event and time, up to two prices, minutes
 * and points. sportRelevancy() decides by sport which of them apply, while the state of the match
 * decides whether minutes and points appear. The membership supplies the prices and the record
 * supplies what the player did; without a record the cells still appear, with 0 minutes and a
 * dash.
 */
import { $, type Child } from "../../lib/template";
import type { RealMatch } from "../../models/real-match";
import type { RealTeamMembership } from "../../models/real-team-membership";
import { config } from "../../services/config";
import { sportRelevancy } from "../../services/sport-relevancy";
import {
	roundPriceAt,
	seasonPriceAt,
} from "../../services/teams/player-prices";
import type { PlayerMatch } from "./player-match";

/** Whom the player's team meets, or else which event it is. */
function event(
	{ record, t }: PlayerMatch,
	match: RealMatch,
	membership: RealTeamMembership,
): Child {
	const { hasOpponent, hasPeriods, hasSide } = sportRelevancy(match.sport);
	// The record's team goes before the membership's, so that opponent and side are told from the
	// team he had in this match where the two differ.
	const team = record?.realTeam ?? membership.realTeam;
	const opponent = hasOpponent && match.opponent(team);
	if (opponent)
		return [
			hasSide &&
				$("span", { class: "side" }, [
					t(team === match.homeTeam ? "home" : "away"),
				]),
			$("img", { src: opponent.icon, alt: "", loading: "lazy" }),
			$("span", { class: "label" }, [opponent.name]),
		];
	const { name, periods } = match;
	// A lane of 0 counts as no lane, and the number is then left out.
	const lane = record?.lane;
	return [
		$("span", { class: "label" }, [name]),
		hasPeriods && $("span", { class: "soft" }, [t("lop", { lop: periods })]),
		hasPeriods &&
			Boolean(lane) &&
			$("span", { class: "soft" }, [t("lane", { lane })]),
	];
}

/**
 * The cell is there even when the value is not above 0, only empty, so the cells after it keep
 * their places. A value of 7.5 reads "$7.5M".
 */
const price = (name: string, value: number): Child =>
	$("span", { class: name }, [value > 0 && `$${value}M`]);

/** Until the match is confirmed the cell is empty, and keeps the others below their heads. */
function points({ isOpen, record }: PlayerMatch, isConfirmed: boolean): Child {
	if (!isConfirmed) return $("span", { class: "points" });
	// A total of 0 is treated like a missing one: a dash in a subtle bubble beside a disabled
	// icon. A negative total is shown as it is, but not as a success.
	const total = record?.totalPoints;
	return $("span", { class: "points" }, [
		$("kv-bubble", { success: Number(total) > 0, subtle: !total }, [
			total || "-",
		]),
		$("kv-icon", {
			name: "ui--expand",
			class: { open: isOpen, disabled: !total },
		}),
	]);
}

/** A match or race by itself, with what the player cost when it began. */
export function matchLine(
	row: PlayerMatch,
	match: RealMatch,
	membership: RealTeamMembership,
): Child[] {
	const { record, t } = row;
	const { isStarted, seasonId, startTime, status } = match;
	const { gameweekPrices, seasonPrices = [] } = membership;
	const hasRoundPrices =
		gameweekPrices.length > 0 && config.whiteLabel !== "deviridov";
	// Prices from other seasons do not count: without one for the season of this match the cell is
	// left out altogether.
	const hasSeasonPrices = seasonPrices.some(
		(price) => price.seasonId === seasonId,
	);
	const { hasMinutesPlayed } = sportRelevancy(match.sport);
	return [
		$("div", { class: "name" }, [
			$("div", { class: "event" }, [event(row, match, membership)]),
			$("div", { class: "when" }, [
				`${t("GW", match)} - `,
				$("time", { datetime: startTime?.toISOString() }, [
					startTime?.format("DD/MM/YYYY HH:mm"),
				]),
			]),
		]),
		hasRoundPrices &&
			price("price_single", roundPriceAt(gameweekPrices, match)),
		hasSeasonPrices && price("price_multi", seasonPriceAt(seasonPrices, match)),
		hasMinutesPlayed &&
			isStarted &&
			$("span", { class: "time" }, [
				$("kv-icon", { name: "ui--clock" }),
				`${record?.minutesPlayed ?? 0}'`,
			]),
		isStarted && points(row, status === "confirmed"),
	];
}
