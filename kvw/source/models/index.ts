/**
 * Every record class of the game API, for answers may name any. Loading this module registers those
 * that players' first screens need, and names those of `rare.ts`, which come when an answer names one.
 */

import { onDemand } from "../lib/model";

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
export { MatchCollection } from "./match-collection";
export { MatchInCollection } from "./match-in-collection";
export { Network } from "./network";
export { Notification } from "./notification";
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
export { Tournament } from "./tournament";
export { TournamentTicket } from "./tournament-ticket";
export { User } from "./user";
export { WhiteLabel } from "./white-label";
export { WhiteLabelRealTeam } from "./white-label-real-team";
export { WhiteLabelSeason } from "./white-label-season";
export { Wildcard } from "./wildcard";
export { WildcardActivation } from "./wildcard-activation";

// Hands over a loader and the names it answers for, all in one string with spaces between them.
// The import is written as a function so that this module does not pull in `rare.ts` itself: a
// static export of one of these classes in the list above would load its module at once and undo
// the delay. ManagedTeam, for example, is declared in `managed-team.ts` and for that reason
// appears here and not above. The names are plain text, so nothing in this call ties them to the
// classes: whoever adds, renames or moves a rare class has to change the string as well.
onDemand(
	() => import("./rare"),
	"Bet BetSlip Book ChatMessage ChatRoom Device ManagedTeam Odds OddsExchange PickemChoice ProxyBook ProxyOdds SeasonTeamRoundStat TournamentConnection TournamentPlayerStat Translation",
);
