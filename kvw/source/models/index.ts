/**
 * Every record class of the game API that answers may name. Loading this module registers them all.
 * Bets, chat, devices and notifications are loaded by those who need them.
 */

export { Answer } from "./answer";
export { Assertion } from "./assertion";
export { AssertionGroup } from "./assertion-group";
export { Attachment } from "./attachment";
export { Banner } from "./banner";
export { Choice } from "./choice";
export { CupResults } from "./cup-results";
export { DreamTeamPlayer } from "./dream-team-player";
export { FantasyPlayer } from "./fantasy-player";
export { FantasyPlayerCollection } from "./fantasy-player-collection";
export { FantasyTeam } from "./fantasy-team";
export { FavouritePlayer } from "./favourite-player";
export { Gameweek } from "./gameweek";
export { GameweekPrice } from "./gameweek-price";
export { GameweekSubstitution } from "./gameweek-substitution";
export { GameweekTransfer } from "./gameweek-transfer";
export { League } from "./league";
export { ManagedTeam } from "./managed-team";
export { MatchCollection } from "./match-collection";
export { MatchInCollection } from "./match-in-collection";
export { Network } from "./network";
export { PickemChoice } from "./pickem-choice";
export { PickemCollection } from "./pickem-collection";
export { Prediction } from "./prediction";
export { PredictionRule } from "./prediction-rule";
export { Question } from "./question";
export { RealMatch } from "./real-match";
export { RealMatchEvent } from "./real-match-event";
export { RealMatchParticipation } from "./real-match-participation";
export { RealPlayer } from "./real-player";
export { RealPlayerMatchStat } from "./real-player-match-stat";
export { RealTeam } from "./real-team";
export { RealTeamMembership } from "./real-team-membership";
export { Rule } from "./rule";
export { SavedTeam } from "./saved-team";
export { Season } from "./season";
export { SeasonParticipation } from "./season-participation";
export { SeasonPrice } from "./season-price";
export { SeasonTeamRoundStat } from "./season-team-round-stat";
export { Tournament } from "./tournament";
export { TournamentConnection } from "./tournament-connection";
export { TournamentPlayerStat } from "./tournament-player-stat";
export { TournamentTicket } from "./tournament-ticket";
export { Translation } from "./translation";
export { User } from "./user";
export { WhiteLabel } from "./white-label";
export { WhiteLabelRealTeam } from "./white-label-real-team";
export { WhiteLabelSeason } from "./white-label-season";
export { Wildcard } from "./wildcard";
export { WildcardActivation } from "./wildcard-activation";
