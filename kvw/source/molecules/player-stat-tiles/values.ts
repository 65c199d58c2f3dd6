/*
 * Works out what a tile shows from a season's totals. tileValue takes names that begin with
 * `points.` straight from the points and hands the others to the sport's reader, which falls back
 * to plain where it has no rule for the name. Whatever is missing becomes the number 0, which the
 * template marks as an empty tile.
 */
import type { SportName } from "../../../../kelvane-rules";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { round } from "../../models/rounding";
import type { Translate } from "../../services/texts/translation";
import { isHorsePerson } from "./tiles";

type Value = string | number;
type Read = (totals: RealPlayerMatchStat, name: string, t: Translate) => Value;

/**
 * A missing or unreadable statistic gives NaN, which becomes 0 here, so that the sums below need
 * no checks.
 */
const count = ({ stats }: RealPlayerMatchStat, name: string): number =>
	Number(stats[name]) || 0;

/** What the record works out itself, or else has counted. */
const plain: Read = (totals, name) =>
	(Reflect.get(totals, name) || totals.stats[name] || 0) as Value;

const horses: Readonly<Record<string, Read>> = {
	finishedPoints: (totals) =>
		count(totals, "finished") * (isHorsePerson(totals) ? 4 : 100),
	gallopPoints: (totals) => count(totals, "gallop") * -20,
	disqualifiedPoints: (totals) => count(totals, "disqualified") * -100,
	prizeMoney: (totals) =>
		count(totals, "prizeMoney") / (isHorsePerson(totals) ? 2500 : 100),
	prizeMoneyTotal(totals, _name, t) {
		const value = count(totals, "prizeMoney");
		// Without prize money the number 0 is returned instead of a text, so that the tile counts
		// as empty.
		return value && t("prize_money_value", { value });
	},
};

const cricket: Readonly<Record<string, Read>> = {
	runAverage: (totals) => perMatch(totals, "run"),
	wicketAverage: (totals) => perMatch(totals, "wicket"),
	// It is a season's rate already: runs by overs.
	economyRateAverage(totals) {
		const rate = totals.economyRate || count(totals, "economyRate");
		return rate ? rate.toFixed(2) : 0;
	},
};

function perMatch(totals: RealPlayerMatchStat, name: string): Value {
	const matches = count(totals, "started");
	const sum = count(totals, name);
	// Either zero ends the chain and is the result, which also avoids dividing by no matches: 31
	// runs in 4 matches give "7.75", in none 0.
	return matches && sum && (sum / matches).toFixed(2);
}

const bySport: Readonly<Partial<Record<SportName, Read>>> = {
	horses: (totals, name, t) => (horses[name] ?? plain)(totals, name, t),
	cricket: (totals, name, t) => (cricket[name] ?? plain)(totals, name, t),
	// Unlike plain, this falls back to the points for the name, not to the statistics.
	cc_ski: (totals, name) =>
		(Reflect.get(totals, name) || totals.points[name] || 0) as Value,
	// Of several places in one tile the last that was reached counts.
	golf: (totals, name, t) =>
		name
			.split("_")
			.map((part) => plain(totals, part, t))
			.findLast((value) => Number(value) > 0) ?? 0,
};

/** What a tile shows of a player's season; 0 where there is nothing. */
export function tileValue(
	totals: RealPlayerMatchStat,
	name: string,
	gameType: SportName | undefined,
	t: Translate,
): Value {
	// "points.timeRank" gives the group "points" and the event "timeRank"; a name without a dot
	// leaves event undefined and goes to the reader.
	const [group, event] = name.split(".");
	const read = (gameType && bySport[gameType]) ?? plain;
	const value =
		group === "points" && event
			? (totals.points[event] ?? 0)
			: read(totals, name, t);
	// Texts pass untouched, since rounding would need a number and "7.50" would lose its last
	// digit.
	return typeof value === "number" ? round(value, 2) : value;
}
