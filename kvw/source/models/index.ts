/**
 * Every record class of the game API that answers may name. Loading this module registers them all.
 * Chat, devices and notifications are loaded by those who need them.
 */

export { Attachment } from "./attachment";
export { Banner } from "./banner";
export { CupResults } from "./cup-results";
export { DreamTeamPlayer } from "./dream-team-player";
export { FavouritePlayer } from "./favourite-player";
export { ManagedTeam } from "./managed-team";
export { Network } from "./network";
export { Rule } from "./rule";
export { SavedTeam } from "./saved-team";
export { SeasonTeamRoundStat } from "./season-team-round-stat";
export { TournamentConnection } from "./tournament-connection";
export { TournamentPlayerStat } from "./tournament-player-stat";
export { Translation } from "./translation";
export { User } from "./user";
export { WhiteLabel } from "./white-label";
export { WhiteLabelRealTeam } from "./white-label-real-team";
export { WhiteLabelSeason } from "./white-label-season";
