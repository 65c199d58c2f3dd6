import {
	type PositionPoints,
	type RuleEntry,
	rules,
} from "../../../../kelvane-rules";

/** What an event earns; a text is shown as it stands. */
export type Entry = RuleEntry | string;
export type Table = Readonly<Record<string, Entry>>;

/** The events in the order in which the sheet lists them. Others are shown only where a sport asks for them. */
export const order =
	"started full_game substitution points percentage60 percents_over60 team_victory under70 under65 birdie birdie_birdie eagle double_eagle hole_in_one par bogey double_bogey water out_of_bounds three_put missed_gir missed_put put15 put25 sandy bunker fairway power_play box_play threepoint_goal field_goal freethrow_goal goal try_goal drop_goal shot hit kills deaths assists last_hits denies gold_per_min xp_per_min hero_damage tower_damage hero_healing rebound assist conversion tackle steal block plus minus overtime_victory clean_sheet conceded_goal own_goal meter_gained turnover penalty_kick penalty_miss keeper_save penalty_save snatch_aegis playtime1 playtime15 playtime60 playtime90 yellow_card red_card penalty shootout_caused penalty_caused deny_teammate tower_kill roshan_kill last_hit impact_positive impact_negative penalty2 penalty4 penalty5 penalty10 penalty20 double_double triple_double made_cut missed_cut rank1 rank2 rank3 top10 up10 up20 major_league world_championship winner_shirt shirt aggressive captain_and_sprinter tempo_and_climber support_and_youth heat_pass finished prize_money gallop disqualified groupstage_outcome groupstage_result groupstage_team groupstage_table playoff_outcome8 playoff_outcome4 playoff_outcome_sf playoff_final bonus miss perfect starts run boundary six half_century century duck_dismissal wicket wicket_haul4 wicket_haul5 maiden_over caught stumping run_out_caught run_out_thrown".split(
		" ",
	);

/** The only events shown of these sports, whose other points have sheets of their own. */
export const whiteLists: Readonly<Record<string, readonly string[]>> = {
	cycling_vm: ["team_victory"],
	cc_ski: ["winner_shirt", "heat_pass"],
	ski_jump: ["best_in_team", "longest_round_jump", "hill_record"],
	biathlon: ["miss", "perfect"],
};

/** What counts in golf when whole tournaments are played, not single rounds. */
export const golfSeasonRules: readonly string[] = [
	"made_cut",
	"missed_cut",
	"rank1",
	"rank2",
	"rank3",
	"top10",
	"up10",
	"up20",
	"major_league",
	"world_championship",
];

/** In cycling each role has its multiple of the same points. */
function summary(cycling: Readonly<Record<string, RuleEntry>>): Table {
	const points = (event: string) => cycling[event] as PositionPoints;
	const { captain = 1, tempo, support } = points("finished");
	const single = (event: string) => (points(event).captain ?? 0) / captain;
	return {
		captain_and_sprinter: `${captain}x`,
		tempo_and_climber: `${tempo}x`,
		support_and_youth: `${support}x`,
		team_victory: single("team_victory"),
		shirt: single("yellow_shirt"),
		aggressive: single("aggressive"),
	};
}

export const cyclingRules = summary(rules.cycling);

export const predictionRules: Table = {
	groupstage_outcome: "1",
	groupstage_result: "1",
	groupstage_team: "1",
	groupstage_table: "1",
	playoff_outcome8: "2",
	playoff_outcome4: "3",
	playoff_outcome_sf: "5",
	playoff_final: "10",
	bonus: "2",
};

/** The points table of a sport's sheet; none for a sport without points. */
export function tableOf(sport: string): Table | undefined {
	if (sport === "football_prediction") return predictionRules;
	if (sport === "cycling") return cyclingRules;
	return (rules as Readonly<Record<string, Table>>)[sport];
}
