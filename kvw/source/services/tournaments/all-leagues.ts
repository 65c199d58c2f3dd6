import { League } from "../../models/league";
import { Season } from "../../models/season";

/** The entry that stands for every season, shared by all lists of seasons. */
export const allLeagues = Season.instance(-1) as Season;
const league = League.create({ id: "all", uid: "all" }) as League;
Object.assign(allLeagues, { leagueId: league.id });
