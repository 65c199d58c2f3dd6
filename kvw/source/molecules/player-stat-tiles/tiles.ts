/*
 * Chooses which figures are told of a player, by game type and by his position. The names are more
 * than labels: tileValue looks them up as properties, statistics or readers of its own, takes
 * `points.` as a prefix for points, and in golf splits a name at its underscores. A name changed
 * here must therefore change there and in the texts as well.
 */
import type { SportName } from "../../../../kelvane-rules";
import { words } from "../../lib/util";
import type { RealTeamMembership } from "../../models/real-team-membership";

/**
 * Serves football and every game type that has no row below, such as hockey.
 */
const football = words(
	`minutesPlayed goal assist cleanSheet concededGoal ownGoal
	keeperSave penaltyMiss penaltySave yellowCard redCard totalPoints`,
);

/** What the tiles tell, by game type; one without a row has football's. */
const rows: Readonly<Partial<Record<SportName, readonly string[]>>> = {
	basket: words(
		`minutesPlayed fieldGoal freethrowGoal threepointGoal assist rebound
		steal block doubleDouble tripleDouble turnover totalPoints`,
	),
	golf: words("rank1 rank2_rank3_top10 madeCut under65 under70 missedCut"),
	dota2: words(
		`kills deaths assists lastHits denies goldPerMin
		xpPerMin heroDamage towerDamage heroHealing totalPoints`,
	),
	cycling: words(
		`racePoints sprintPoints climbPoints shirtPoints
		teamVictoryPoints offensivePoints multiplierDisplay totalPoints`,
	),
	cycling_vm: words("teamVictoryPoints totalPoints"),
	horses: words(
		`rank1 rank2 rank3 finished finishedPoints disqualified disqualifiedPoints
		gallop gallopPoints prizeMoney prizeMoneyTotal totalPoints`,
	),
	cc_ski: words("heat heatPass racePoints totalPoints"),
	ski_jump: words(
		`points.rank points.round1Rank points.round2Rank
		bestInTeam longestRoundJump hillRecord totalPoints`,
	),
	biathlon: words(
		"points.rank points.timeRank points.loopRank miss perfect totalPoints",
	),
	curling: words("hitPercentage teamVictory totalPoints"),
	cricket: words(
		`started ball run strikeRate
		runAverage economyRateAverage wicketAverage totalPoints`,
	),
};

/** Horses share these with those who train and ride them, but aren't told about them. */
const ofHorsePeople = words(
	"disqualified disqualifiedPoints gallop gallopPoints",
);

/**
 * Only the position is asked for, so a membership, a match record or a bare object will do. It may
 * be undefined, as the membership can be unknown.
 */
type Position = Pick<RealTeamMembership, "position"> | undefined;

/** Managers take part in no event themselves. */
export const isManager = (gameType?: SportName, member?: Position): boolean =>
	(gameType === "cycling" || gameType === "cc_ski") &&
	member?.position === "manager";

/**
 * Also decides in values.ts by which rate a horse's or a person's points are worked out.
 */
export const isHorsePerson = (member: Position): boolean =>
	member?.position === "coach" || member?.position === "rider";

/** The names of a player's tiles. */
export function tilesFor(
	gameType?: SportName,
	member?: Position,
): readonly string[] {
	// Comes before the rows, since a manager of cycling or cc_ski would otherwise get all the
	// tiles of those who compete.
	if (isManager(gameType, member)) return ["totalPoints"];
	const row = (gameType && rows[gameType]) ?? football;
	// A horse keeps 8 of the 12 names, a coach or rider all 12. A member who isn't known yet is
	// treated as a horse.
	return gameType === "horses" && !isHorsePerson(member)
		? row.filter((name) => !ofHorsePeople.includes(name))
		: row;
}
