/*
 * Lays down the sample leagues as plain data: teams, squads and, for each season, the calendar
 * that yields its matches. Calendars are made by helpers that take the play function of a sport,
 * or a function from the round to its events with a script for each. Times are relative to the
 * start of the services, so some seasons have a round in play then and others are about to open
 * one. `opening` turns a season plan and that start into the moment of any round. Tests name ids
 * and rounds from this list, so changing them here breaks expectations elsewhere.
 */
import type { SportName } from "../../../kelvane-rules";
import { DAY, HOUR } from "../../frame/clock";
import * as basket from "../play/basket";
import * as cricket from "../play/cricket";
import * as curling from "../play/curling";
import * as cycling from "../play/cycling";
import * as dota2 from "../play/dota2";
import * as football from "../play/football";
import * as golfing from "../play/golf";
import * as hockey from "../play/hockey";
import * as horses from "../play/horses";
import * as poker from "../play/poker";
import * as rugby from "../play/rugby";
import type { Places } from "../play/selection";
import * as skiing from "../play/skiing";
import { cup } from "./cup";
import { events, golf, tour } from "./events";
import { type Calendar, league, side } from "./fixtures";
import type { Origin } from "./names";

/**
 * One team as planned here; it has no id of its own, only its place in the league's list, and
 * `squad` is asked by such a place.
 */
export interface TeamPlan {
	name: string;
	/** Main and second colour of its shirt. */
	colours: readonly [string, string];
	/**
	 * Where its players come from.
	 */
	origin: Origin;
}

/**
 * Places rounds in time around the current one. In season 7 round 11 opens at -24 hours and rounds
 * are 3 days apart, so round 12 opens at -24 + 72 = 48 hours after the start, and round 10 at -96.
 */
export interface SeasonPlan {
	id: number;
	/**
	 * Counted from 1. Where teams meet twice this is 2 × (teams - 1): 38 for 20 teams, 14 for 8.
	 * The Harvest Cup's 4 teams have 9, which is three times round.
	 */
	rounds: number;
	/** The round in play when the services start, or else the next one. */
	current: number;
	/** Hours from the start of the services to the opening of that round. */
	opening: number;
	/** Time between the openings of two rounds. */
	every: number;
	/**
	 * Start times in a calendar have to be read together with `opening`. The football season opens
	 * its round at -24 hours and has a match at 23.6, which therefore began 0.4 hours before the
	 * services and is in play when they start.
	 */
	calendar: Calendar;
}

/**
 * A league with its teams and seasons. One league may have several seasons, each with a position
 * of its own in time.
 */
export interface LeaguePlan {
	/**
	 * League ids and season ids are separate series: league 3 has season 7, while league 7 has
	 * season 3. Within each series an id is used once.
	 */
	id: number;
	uid: string;
	name: string;
	sport: SportName;
	teams: TeamPlan[];
	/**
	 * Takes the team's index in `teams`, for leagues where squads differ from team to team.
	 */
	squad: (team: number) => Places;
	seasons: SeasonPlan[];
}

/**
 * Splits at a comma with a space, so no name in these lists may contain that pair.
 */
const list = (text: string): string[] => text.split(", ");

const palette = [
	"#1f3a6e",
	"#b3202c",
	"#0d7a5f",
	"#f2b705",
	"#5b2a86",
	"#e8702a",
	"#12a4c4",
	"#20242b",
	"#7b1e3b",
	"#6fae3d",
] as const;

/** Teams that share the origins of their players by turns. */
function clubs(names: string, ...origins: Origin[]): TeamPlan[] {
	// Colours repeat after 10 teams, and from the eleventh on the second colour changes. The first
	// and the eleventh share their main colour but not the pair, so 20 teams, as many as the
	// largest league here has, stay distinct.
	return list(names).map((name, index) => ({
		name,
		colours: [
			palette[index % palette.length] as string,
			index < palette.length ? "#ffffff" : "#ffe08a",
		],
		origin: origins[index % origins.length] as Origin,
	}));
}

/**
 * Main colour, second colour and origin of the players. The order counts, since `nations` takes
 * countries from the top: a new one put in the middle would change the teams of the leagues that
 * use only a part.
 */
const countries: Record<string, [string, string, Origin]> = {
	Norway: ["#ba0c2f", "#00205b", "nordic"],
	Italy: ["#0064aa", "#ffffff", "italian"],
	Germany: ["#ffffff", "#1a1a1a", "german"],
	France: ["#21304d", "#ffffff", "french"],
	Sweden: ["#ffcd00", "#004b87", "nordic"],
	Austria: ["#c8102e", "#ffffff", "german"],
	Czechia: ["#d7141a", "#11457e", "slavic"],
	Finland: ["#ffffff", "#002f6c", "nordic"],
	Slovenia: ["#ffffff", "#2e9b4f", "slavic"],
	Switzerland: ["#da291c", "#ffffff", "german"],
	Spain: ["#aa151b", "#f1bf00", "iberian"],
	England: ["#ffffff", "#cf081f", "english"],
	Portugal: ["#9b1b30", "#046a38", "iberian"],
	Denmark: ["#c8102e", "#ffffff", "nordic"],
	Senegal: ["#ffffff", "#00853f", "french"],
	Poland: ["#ffffff", "#dc143c", "slavic"],
};

/**
 * 8 gives Norway to Finland, 16 the whole table. A higher count would still give 16.
 */
const nations = (count: number): TeamPlan[] =>
	Object.entries(countries)
		.slice(0, count)
		.map(([name, [main, second, origin]]) => ({
			name,
			colours: [main, second],
			origin,
		}));

/**
 * The road series reads this list at `round + 7`. Its tenth round needs index 17, which the 22
 * names cover; a list cut below 18 would give an undefined town.
 */
const towns = list(
	"Aubrevin, Montcastel, Sorvel, Pierrelune, Valdorin, Bellefosse, Courtivaux, Saint-Orvin, Lamberoy, Grandval-le-Haut, Chamberin, Roquevert, Pontarel, Col de Mirande, Vaugrival, Estremont, Larzelin, Villandrey, Fontserre, Hautecombelle, Marquesol, Orlevent",
);
const courses = list(
	"Larkmoor Open, Sandhollow Classic, Pinebarrow Championship, Cape Lorne Invitational, Heathervale Masters of the North, Glenarrow Open, Amberlake Classic, The Wexcombe Trophy",
);
const tracks = list("Fjordbanen, Eikmyra, Solhaugen, Kvitmarka, Nordelva");
const venues = list(
	"Storlia, Kaltenried, Valbruna Alta, Mont Serein, Skogheim, Hradnice, Tannwies, Isfjellet",
);

/**
 * Starts again after the eighth venue. The winter leagues shift the round by 0, 3 and 5, so in
 * round 5 they are at Hradnice, Storlia and Valbruna Alta and not in one place.
 */
const venue = (round: number): string => venues[round % venues.length] ?? "";

/**
 * Several leagues may share a sport: football has three. Look a league up by its id, not by the
 * sport alone.
 */
export const leagues: LeaguePlan[] = [
	{
		id: 3,
		uid: "meridian-league",
		name: "Meridian League",
		sport: "football",
		teams: clubs(
			"Northfield, Ostermere, Valmora, Brackenport, Lindhaven, Castelune, Rovensk, Tarnwick, Everin City, Grauburg, Montreval, Dunmarrow, Elverstad, Quinteira, Zelmar, Halderby, Serravento, Kestrel Vale, Vossmund, Pinara",
			"english",
			"nordic",
			"iberian",
			"french",
			"german",
			"italian",
			"slavic",
		),
		// The team index is ignored: every club gets the same make-up.
		squad: () => football.squad,
		seasons: [
			{
				id: 7,
				rounds: 38,
				current: 11,
				opening: -24,
				every: 3 * DAY,
				// Two are being played at the start, and one is just over. Round follows round.
				calendar: league(
					football.play,
					[23.6, 0, 2, 4.5, 22, 23.1, 25.5, 28, 47, 70.5],
					{ meeting: 12 },
				),
			},
		],
	},
	{
		id: 8,
		uid: "monsoon-league",
		name: "Monsoon League T20",
		sport: "cricket",
		teams: clubs(
			"Ambarpur Archers, Belavani Bisons, Chandivar Comets, Dharvani Drummers, Girnapur Griffins, Jalnoor Jesters, Kaverakot Kites, Malvanta Mariners, Sonakhet Storm, Vayupur Vipers",
			"indian",
			"indian",
			"indian",
			"indian",
		),
		// The match at 21.1 in a round opened 23 hours ago began 1.9 hours before the start.
		squad: () => cricket.squad,
		seasons: [
			{
				id: 8,
				rounds: 18,
				current: 8,
				opening: -23,
				every: 2 * DAY,
				calendar: league(cricket.play, [21.1, 0, 22.5, 25.5, 45.5], {
					meeting: 9,
					details: { matchType: "t20", periods: 20 },
				}),
			},
		],
	},
	{
		id: 1,
		uid: "nations-trophy",
		name: "Nations Trophy",
		sport: "football",
		teams: nations(16),
		// A make-up of its own instead of `football.squad`: 2 + 6 + 7 + 4 = 19 players for each
		// nation.
		squad: () => ({ goalkeeper: 2, defender: 6, midfielder: 7, forward: 4 }),
		seasons: [
			// One is in its last rounds, the next one is open for forecasts.
			{
				id: 1,
				rounds: 7,
				current: 5,
				opening: -1,
				every: 3 * DAY,
				calendar: cup(football.play),
			},
			{
				id: 2,
				rounds: 7,
				current: 1,
				opening: 12 * 24,
				every: 3 * DAY,
				calendar: cup(football.play),
			},
		],
	},
	{
		id: 7,
		uid: "northern-ice",
		name: "Northern Ice League",
		sport: "hockey",
		teams: clubs(
			"Frostvik, Skarholm, Lakeridge, Torvalla, Isenbruck, Hradov, Pinewater, Kaldness",
			"nordic",
			"slavic",
			"english",
			"german",
		),
		// Four start times make four matches for eight teams. The one at 19.2 began 0.8 hours
		// before the services, as this round opened at -20.
		squad: () => hockey.squad,
		seasons: [
			{
				id: 3,
				rounds: 14,
				current: 4,
				opening: -20,
				every: 3 * DAY,
				calendar: league(hockey.play, [19.2, 0, 22.5, 25]),
			},
		],
	},
	{
		id: 4,
		uid: "harbour-hoops",
		name: "Harbour Basketball League",
		sport: "basket",
		teams: clubs(
			"Seaforth Gulls, Marrow Bay, Kingsmoor, Aldhaven, Porto Lirio, Vellano, Brodny, Grandmere",
			"english",
			"iberian",
			"italian",
			"slavic",
			"french",
		),
		// Here, too, one match is 0.8 hours old at the start: 20.2 against an opening at -21.
		squad: () => basket.squad,
		seasons: [
			{
				id: 4,
				rounds: 14,
				current: 4,
				opening: -21,
				every: 3 * DAY,
				calendar: league(basket.play, [20.2, 0, 23, 24]),
			},
		],
	},
	{
		id: 5,
		uid: "heath-tour",
		name: "Heath & Links Tour",
		sport: "golf",
		teams: nations(10),
		squad: () => golfing.squad,
		seasons: [
			{
				id: 5,
				rounds: 16,
				current: 4,
				opening: -27,
				every: 7 * DAY,
				calendar: golf(courses),
			},
		],
	},
	{
		id: 6,
		uid: "trotting-circuit",
		name: "Trotting Circuit",
		sport: "horses",
		teams: clubs(
			"Bakkegård Stable, Elvesund Stable, Furulia Stable, Granheim Stable, Høyfjell Stable, Kornmo Stable, Nystølen Stable, Rugtoppen Stable, Vårlia Stable",
			"nordic",
		),
		// The number of periods is read from `horses.heats`, so the details shown follow the heats
		// of the sport when those change. Tracks take turns: round 5 of 5 tracks is index 0,
		// Fjordbanen.
		squad: () => horses.squad,
		seasons: [
			{
				id: 6,
				rounds: 24,
				current: 5,
				opening: -0.8,
				every: 3 * DAY,
				calendar: events((round) => [
					{
						details: {
							name: tracks[round % tracks.length],
							periods: horses.heats.length,
						},
						script: horses.day,
					},
				]),
			},
		],
	},
	{
		id: 9,
		uid: "tour-des-vallees",
		name: "Tour des Vallées",
		sport: "cycling",
		teams: clubs(
			"Azurline, Brisk Cycles, Corvex, Dalmont Pro, Equinox Velo, Ferrano, Gallant, Helvion, Ibex Racing, Jura Solaire, Kestrel Pro, Lumetta, Norvelo, Orbis, Pelotonia, Quadrant",
			"french",
			"italian",
			"iberian",
			"nordic",
			"slavic",
			"german",
		),
		// Rounds are one day apart, and the sixth opened an hour and a half before the start.
		squad: () => cycling.squad,
		seasons: [
			{
				id: 9,
				rounds: 21,
				current: 6,
				opening: -1.5,
				every: DAY,
				calendar: tour(towns),
			},
		],
	},
	{
		id: 10,
		uid: "road-worlds",
		name: "Road Nations Series",
		sport: "cycling_vm",
		teams: nations(12),
		// National teams have their own make-up, apart from that of the trade teams in the other
		// cycling league.
		squad: () => cycling.nation,
		seasons: [
			{
				id: 10,
				rounds: 10,
				current: 4,
				opening: 50,
				every: 7 * DAY,
				calendar: events((round) => {
					// Varies the length from 180 to 239 without chance, so a round has the same
					// distance each time. Round 4 gives 68 % 60 = 8, so 188.
					const distance = 180 + ((round * 17) % 60);
					return [
						{
							bout: 0,
							details: {
								name: `${towns[round]} / ${towns[round + 7]}`,
								startLocation: towns[round],
								endLocation: towns[round + 7],
								distance,
							},
							// The script uses the very `distance` shown in the details. Working it
							// out twice could let the two drift apart.
							script: (field, random) =>
								cycling.oneDay(field, distance, random),
						},
					];
				}),
			},
		],
	},
	{
		id: 11,
		uid: "white-track",
		name: "White Track Cup",
		sport: "cc_ski",
		teams: nations(10),
		// Two races a round, women first. The current round opened 0.3 hours, or 18 minutes,
		// before the start.
		squad: () => skiing.crossCountry,
		seasons: [
			{
				id: 11,
				rounds: 14,
				current: 5,
				opening: -0.3,
				every: 7 * DAY,
				calendar: events((round) =>
					(["women", "men"] as const).map((tag, index) => {
						// Three lengths by turns: round 5 gives 5 % 3 = 2, so 20.
						const distance = [10, 15, 20][round % 3] as number;
						return {
							after: index * 2,
							details: {
								name: venue(round),
								startLocation: venue(round),
								distance,
								difficulty: index + 1,
								tag,
							},
							// The field holds both sexes and the managers. Each race picks the
							// athletes whose position equals its tag, so tags and position names
							// have to agree; the managers are passed to both races.
							script: (field, random) =>
								skiing.race(
									field.filter(({ position }) => position === tag),
									field.filter(({ position }) => position === "manager"),
									distance,
									random,
								),
						};
					}),
				),
			},
		],
	},
	{
		id: 12,
		uid: "rifle-and-ski",
		name: "Biathlon Nations Cup",
		sport: "biathlon",
		teams: nations(10),
		// Men start first here, the reverse of the cross-country league, so index 0 is the men's
		// 10 and index 1 the women's 7.5.
		squad: () => skiing.biathlon,
		seasons: [
			{
				id: 12,
				rounds: 14,
				current: 5,
				opening: 21,
				every: 7 * DAY,
				calendar: events((round) =>
					(["men", "women"] as const).map((tag, index) => ({
						after: index * 2,
						details: {
							name: venue(round + 3),
							distance: index ? 7.5 : 10,
							tag,
						},
						// Filters by position as the ski races do, but hands over no managers.
						script: (field, random) =>
							skiing.shoot(
								field.filter(({ position }) => position === tag),
								random,
							),
					})),
				),
			},
		],
	},
	{
		id: 13,
		uid: "hill-series",
		name: "Big Hill Series",
		sport: "ski_jump",
		teams: nations(8),
		squad: () => skiing.jumpers,
		seasons: [
			{
				id: 13,
				rounds: 14,
				current: 5,
				opening: 26,
				every: 7 * DAY,
				calendar: events((round) => {
					// Hills change by round like the ski distances; round 5 gets 137. The same
					// value goes into the details and the jump script.
					const hill = [98, 120, 137][round % 3] as number;
					return [
						{
							details: { name: venue(round + 5), distance: hill },
							script: (field, random) => skiing.jump(field, hill, random),
						},
					];
				}),
			},
		],
	},
	{
		id: 14,
		uid: "stone-and-broom",
		name: "Stone & Broom League",
		sport: "curling",
		teams: clubs(
			"Lochmere, Snøvik, Kaltwasser, Mont Clair, Brackwater, Isdalen, Lochmere Women, Snøvik Women, Kaltwasser Women, Mont Clair Women, Brackwater Women, Isdalen Women",
			"english",
			"nordic",
			"german",
			"french",
			"english",
			"nordic",
		),
		// The first six teams are men's, the last six women's, so the order of the names above
		// decides who is in a squad. Six origins are given for the same reason: a club's women,
		// six places further on, get the origin of its men.
		squad: (team) => (team < 6 ? curling.men : curling.women),
		seasons: [
			{
				id: 14,
				rounds: 10,
				current: 3,
				opening: -1,
				every: 4 * DAY,
				calendar: side(
					league(curling.play, [0, 4, 22]),
					league(curling.play, [2, 6, 24]),
				),
			},
		],
	},
	{
		id: 15,
		uid: "lantern-circuit",
		name: "Lantern Circuit",
		sport: "dota2",
		teams: clubs(
			"Paper Walrus, Ninth Lantern, Quiet Thunder, Moss Golems, Glass Anvil, Last Ward, Red Kettle, Night Market",
			"slavic",
			"nordic",
			"english",
			"iberian",
		),
		// Four start times for eight teams, the first an hour before the start of the services.
		squad: () => dota2.squad,
		seasons: [
			{
				id: 15,
				rounds: 14,
				current: 4,
				opening: -1,
				every: 4 * DAY,
				// Bout 0 is the series of games as a whole.
				calendar: league(dota2.play, [0, 3, 6, 23], { bout: 0 }),
			},
		],
	},
	{
		id: 16,
		uid: "river-card-league",
		name: "River Card League",
		sport: "poker",
		teams: clubs(
			"Full Boat Club, Blind Alley, The Muck, River Voles, Cold Deck, Small Stack",
			"english",
			"german",
			"italian",
		),
		// The current round is still 30 hours away, so nothing is in play at the start. Two
		// matches then begin together and the third later.
		squad: () => poker.squad,
		seasons: [
			{
				id: 16,
				rounds: 10,
				current: 4,
				opening: 30,
				every: 7 * DAY,
				calendar: league(poker.play, [0, 0, 3]),
			},
		],
	},
	{
		id: 17,
		uid: "southern-shield",
		name: "Southern Shield",
		sport: "rugby_union",
		teams: clubs(
			"Greywether, Tallow Point, Karrabrook, Wexmoor, Otahuna Bay, Pembrey Vale, Castelroux, Drumlin",
			"english",
			"english",
			"french",
			"english",
		),
		// Opens 28 hours after the start, so round 4 is the next one and three rounds lie behind
		// it.
		squad: () => rugby.squad,
		seasons: [
			{
				id: 17,
				rounds: 14,
				current: 4,
				opening: 28,
				every: 7 * DAY,
				calendar: league(rugby.play, [0, 2.5, 24, 26.5]),
			},
		],
	},
	{
		id: 18,
		uid: "harvest-cup",
		name: "Harvest Cup",
		sport: "football",
		teams: clubs(
			"Applecross Rovers, Millbrook, Vintner Athletic, Barleymow",
			"english",
			"french",
		),
		// The current round is the last one and opened 14 days ago. With 13 days between rounds,
		// the first opened 14 + 8 × 13 = 118 days before the start.
		squad: () => football.squad,
		seasons: [
			// Long over: for those who look back.
			{
				id: 18,
				rounds: 9,
				current: 9,
				opening: -14 * 24,
				every: 13 * DAY,
				calendar: league(football.play, [0, 2.5]),
			},
		],
	},
];

/** The moment at which a season's round opens, `now` being the start of the services. */
export const opening =
	({ current, opening, every }: SeasonPlan, now: number) =>
	(round: number): number =>
		now + opening * HOUR + (round - current) * every;
