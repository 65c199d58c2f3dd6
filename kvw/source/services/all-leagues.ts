import { League } from "../models/league";
import { Season } from "../models/season";
import iconImage from "./icons";

/** The entry that stands for every season, shared by all lists of seasons. */
export const allLeagues = Season.instance(-1) as Season;
const league = League.create({ id: "all", uid: "all" }) as League;
Object.assign(allLeagues, { leagueId: league.id });

/** Its picture, an icon of the sprite; nothing until that has loaded. */
export const allLeaguesIcon = (): Promise<string> =>
	iconImage("cups--multiple");
