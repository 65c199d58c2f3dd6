/*
 * Builds a record that leads from icon names to drawings, for names that follow from sports, game
 * types, positions, events and rules. A drawing is either a reference such as `fill/golf` or a
 * whole `svg` text made here from numbers; the sprite tells them apart by how they begin.
 * `families` merges the parts, and a later part would replace an equal name of an earlier one.
 */
import {
	formations,
	type GameType,
	gameTypes,
	inverseSports,
	type PositionName,
	rules,
	type SportName,
	sportPositions,
	sports,
} from "../kelvane-rules";

type Icons = Record<string, string>;

/** The ball, the implement or the mover that stands for each sport. */
const sportDrawings: Record<SportName, string> = {
	football: "fill/soccer-ball",
	poker: "fill/poker-chip",
	hockey: "mdi/hockey-sticks",
	basket: "fill/basketball",
	dota2: "fill/sword",
	golf: "fill/golf",
	horses: "mdi/horse-variant-fast",
	cycling: "fill/bicycle",
	cycling_vm: "mdi/bike-fast",
	cc_ski: "mdi/ski-cross-country",
	curling: "mdi/curling",
	biathlon: "fill/target",
	ski_jump: "mdi/ski",
	cricket: "mdi/cricket",
	rugby_union: "mdi/rugby",
};

/**
 * What `ball` stands for where a sport has an entry here: a hockey goal shows the puck instead of
 * the sticks. Football has none and falls back to its own drawing.
 */
const scored: Partial<Record<SportName, string>> = {
	hockey: "mdi/hockey-puck",
	cricket: "mdi/cricket",
};

/** What happened, by the first pattern that the event's word matches; `ball` is the sport's own. */
const eventDrawings: readonly (readonly [RegExp, string])[] = [
	[/^climb\d_rank/, "fill/mountains"],
	[/^sprint_rank/, "fill/lightning"],
	[/^rank1$/, "own/cup-gold"],
	[/^rank2$/, "own/cup-silver"],
	[/^rank3$/, "own/cup-bronze"],
	[/rank\d+$/, "fill/flag-pennant"],
	[/^own_goal|^conceded|^turnover|^bogey|^deaths?$/, "fill/arrow-fat-down"],
	[/miss$|_miss_|^missed/, "fill/x-circle"],
	[/clean_sheet|^maiden_over|^denies/, "fill/shield-check"],
	[/save|^block|^caught|^stumping/, "fill/hand-palm"],
	[/assist/, "fill/hands-clapping"],
	[/^yellow_card/, "own/card-yellow"],
	[/^red_card/, "own/card-red"],
	[/^wicket|^run_out|^duck/, "fill/fire"],
	[/^substitution_0/, "fill/arrow-fat-down"],
	[/^substitution_1/, "fill/arrow-fat-up"],
	[/^playtime|^started|^full_game|^timeout/, "fill/timer"],
	[/^match|^round|^finished/, "fill/flag-checkered"],
	[/shirt$/, "fill/t-shirt"],
	[/victory|^shootout_won|century|^hole_in_one/, "fill/trophy"],
	[/^blunder|^disqualified/, "fill/warning"],
	[/^penalty$|^power_play$|^box_play$/, "mdi/whistle"],
	[/^kills?$/, "fill/sword"],
	[/^knockout$/, "mdi/boxing-glove"],
	[/^aggressive$/, "fill/fire"],
	[/^bonus|^impact/, "fill/star"],
	[/goal|^points|^shot|^shootout|^boundary|^six|^run$|^conversion/, "ball"],
];

/** Events that no points are given for. */
const plainEvents = [
	"match",
	"round_start",
	"round_end",
	"timeout",
	"substitution_0",
	"substitution_1",
	"playtime_0",
	"playtime_1",
	"penalty",
	"blunder",
	"bonus",
	"shootout",
	"shootout_won",
];

/** `wicket_t20` and `playtime60` are counted apart, but they are one kind of event. */
function eventWord(statistic: string): string {
	// The format has to go first: without that step `wicket_t20` would lose only its digits and
	// end as `wicket_t`. `playtime60` becomes `playtime`.
	return statistic.replace(/_(t20|odi|test)$/, "").replace(/_?\d+$/, "");
}

function eventsOf(sport: SportName): Icons {
	// A sport without rules counts nothing and gets icons for the plain events alone.
	const counted = Object.keys((rules as Record<string, object>)[sport] ?? {});
	// The plain events skip `eventWord`, since `substitution_0` and `substitution_1` have
	// different drawings and need their digits.
	const words = new Set([...plainEvents, ...counted.map(eventWord)]);
	// Each place is an event of its own, and so is what the format of a match gives points for.
	for (const name of counted)
		if (/rank\d+$|_(t20|odi|test)$/.test(name)) words.add(name);
	if (sport === "dota2") words.add("kill").add("assist");
	if (sport === "poker") words.add("knockout");
	const icons: Icons = {};
	for (const word of words) {
		// The order of the patterns decides: `own_goal` has to meet its arrow before the general
		// `goal` near the end, and `rank1` its cup before `rank\d+$`. A word that matches nothing
		// gets no icon and raises no error.
		const drawing = eventDrawings.find(([pattern]) => pattern.test(word))?.[1];
		if (!drawing) continue;
		icons[`events--${sport}--${word}`] =
			drawing === "ball" ? (scored[sport] ?? sportDrawings[sport]) : drawing;
	}
	return icons;
}

/**
 * With the `evenodd` rule an outline inside another one of the same path cuts a hole, which
 * `fieldBand` uses for its frame.
 */
function svg(viewBox: string, ...paths: string[]): string {
	const drawn = paths.map((d) => `<path fill-rule="evenodd" d="${d}"/>`);
	return `<svg viewBox="${viewBox}">${drawn.join("")}</svg>`;
}

/**
 * Two half circles, there and back, because an arc that ends where it starts draws nothing.
 * `disc(24, 24, 3)` starts at 21, goes 6 to the right and 6 back.
 */
function disc(x: number, y: number, r: number): string {
	return `M${x - r} ${y}a${r} ${r} 0 1 0 ${2 * r} 0a${r} ${r} 0 1 0 ${-2 * r} 0z`;
}

/** The playing field with a dot for each starting player. The field comes first: it has its own colour. */
function lineUp(players: number): string {
	// At most four dots stand in a row: 11 players need 3 rows.
	const rows = Math.ceil(players / 4);
	let dots = "";
	for (let row = 0, left = players; row < rows; row++) {
		// Shares those left among the rows left, so rows differ by one at most and the fuller ones
		// come first: 11 players stand as 4, 4 and 3.
		const inRow = Math.ceil(left / (rows - row));
		left -= inRow;
		for (let i = 1; i <= inRow; i++) {
			// Spreads the dots evenly over the 40 units inside a margin of 4: a row of three has
			// them at 14, 24 and 34.
			const x = Math.round((i * 40) / (inRow + 1)) + 4;
			dots += disc(x, Math.round(((row + 0.5) * 40) / rows) + 4, 3);
		}
	}
	return svg(
		"0 0 48 48",
		"M6 2h36a4 4 0 0 1 4 4v36a4 4 0 0 1-4 4H6a4 4 0 0 1-4-4V6a4 4 0 0 1 4-4z",
		dots,
	);
}

/** The field's outline with the band that a position plays in. */
function fieldBand(index: number, bands: number): string {
	const height = 36 / bands;
	// Bands are stacked from the bottom, so index 0 is the lowest. Four bands are 9 high each: the
	// first spans 33 to 42, the last 6 to 15.
	const y = Math.round(42 - (index + 1) * height);
	return svg(
		"0 0 48 48",
		"M8 2h32v44H8zm2 2v40h28V4z",
		`M12 ${y}h24v${Math.round(height)}H12z`,
	);
}

function gameTypeIcons(): Icons {
	const icons: Icons = {
		"uic--five_a_side": "fill/number-circle-five",
		"uic--six_a_side": "fill/number-circle-six",
		"uic--hockey_eight_a_side": "fill/number-circle-eight",
		"uic--flexi_five": "fill/dice-five",
		"uic--flexi_six": "fill/dice-six",
	};
	for (const [gameType, id] of Object.entries(gameTypes)) {
		// An id without its last digit is the sport's: 23 is looked up as 20. This holds only
		// while sports have ids that are multiples of ten.
		const sport = inverseSports[id - (id % 10)];
		// A game type without a formation gets a single dot in the middle.
		const players = formations[gameType as GameType]?.active ?? 1;
		icons[`game_types--${sport}--${gameType}_type`] = lineUp(players);
	}
	return icons;
}

function fieldIcons(): Icons {
	const icons: Icons = {};
	for (const sport of ["football", "basket", "hockey"] as const) {
		// The order of the positions in the rules decides which band each one gets.
		const positions: readonly PositionName[] = sportPositions[sport] ?? [];
		positions.forEach((position, index) => {
			icons[`uic--field-${sport}-${position}`] = fieldBand(
				index,
				positions.length,
			);
		});
	}
	return icons;
}

/** The percentages of the entries that a prize table may pay. */
const prizeRatios = [10, 15, 20];

function ruleIcons(): Icons {
	const icons: Icons = {
		"rules--single-gameweek": "fill/calendar-blank",
		"rules--multi-gameweek": "fill/calendar-dots",
		"rules--ticket-only": "fill/ticket",
		"rules--score-calc": "fill/calculator",
		"rules--players-per-team": "fill/shield",
		"rules--captain-points": "own/captain",
		"rules--vice-captain-points": "own/captain",
		"rules--wildcards": "fill/cards",
		"rules--budget-limit": "fill/coins",
		"rules--five-a-side": "fill/number-circle-five",
		"rules--six-a-side": "fill/number-circle-six",
		"rules--tiebreak-funds": "fill/scales",
		"rules--tiebreak-created-at": "fill/clock",
		"rules--edit-running-tournament": "fill/pencil-simple",
	};
	const counted = {
		"max-fantasy-teams-per-user": "fill/users",
		"max-transfers-per-gameweek": "bold/arrows-left-right",
		"max-transfers-total": "bold/arrows-left-right",
		substitutes: "fill/t-shirt",
		"goalkeeper-substitutes": "fill/hand-palm",
	};
	for (const [rule, drawing] of Object.entries(counted)) {
		// The count is part of the name, as in `rules--substitutes-two`, but does not change the
		// drawing.
		for (const count of ["zero", "one", "two", "three", "other"]) {
			icons[`rules--${rule}-${count}`] = drawing;
		}
	}
	const prizes = {
		normal: "fill/chart-bar",
		"double-or-nothing": "own/double",
		"winner-takes-all": "fill/crown-simple",
	};
	for (const [type, drawing] of Object.entries(prizes)) {
		// Gives names such as `rules--normal-10`; a ratio missing from `prizeRatios` has no icon.
		for (const ratio of prizeRatios) icons[`rules--${type}-${ratio}`] = drawing;
	}
	return icons;
}

/**
 * The order matters: a digit's place plus one is the number in the wildcard's name.
 */
const digits = [
	"one",
	"two",
	"three",
	"four",
	"five",
	"six",
	"seven",
	"eight",
	"nine",
];

/** Icons whose names are put together from the sports rules. */
export function families(): Icons {
	const icons: Icons = {
		...gameTypeIcons(),
		...fieldIcons(),
		...ruleIcons(),
	};
	// Each sport's drawing goes under three names, and its events join the same record.
	for (const sport of Object.keys(sports) as SportName[]) {
		const drawing = sportDrawings[sport];
		icons[`ui--${sport}-game`] = drawing;
		icons[`sports--${sport}`] = drawing;
		icons[`sports--original-${sport}`] = drawing;
		Object.assign(icons, eventsOf(sport));
	}
	digits.forEach((digit, index) => {
		icons[`uic--wildcard-${index + 1}`] = `fill/number-square-${digit}`;
	});
	return icons;
}
