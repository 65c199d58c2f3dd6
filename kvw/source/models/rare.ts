/**
 * The record classes that few screens need. `index.ts` names each, and has them brought when an answer
 * holds records of one.
 */

export * from "./betting";
export { ChatMessage } from "./chat-message";
export { ChatRoom } from "./chat-room";
export { Device } from "./device";
export { ManagedTeam } from "./managed-team";
export { PickemChoice } from "./pickem-choice";
export { SeasonTeamRoundStat } from "./season-team-round-stat";
export { TournamentConnection } from "./tournament-connection";
export { TournamentPlayerStat } from "./tournament-player-stat";
export { Translation } from "./translation";
