import type { Answer } from "../../lib/model";
import { FantasyTeam, RealMatch, Tournament } from "../../models";
import emitter from "../emitter";
import webSocket from "./web-socket";

/** What `matches:live` brings: the records that changed, and the ids of those that are gone. */
export type MatchUpdate = Answer & {
	removedEvents?: number[];
	removedStats?: number[];
};

/**
 * What was loaded before lacks the news: who entered the field or the page of a list since, and all that
 * is told in rooms that the page has left. Whoever asks again gets another answer.
 */
function forgetAnswers(before?: number): void {
	for (const records of [FantasyTeam, RealMatch, Tournament])
		records.clearHTTPCache(before);
	emitter.emit("answers:forgotten");
}

const forgetAll = () => forgetAnswers();

const merge = (message: object) => RealMatch.resolve(message);

// Listeners are called in the order in which they came, and elements can only come later. So each
// message is merged once, in place, and whoever hears it finds the records up to date.
webSocket
	.on("matches:live", forgetAll)
	.on("matches:live", merge)
	.on("fantasy:live", forgetAll)
	.on("fantasy:live", merge)
	.on("fantasy:participate", merge)
	.on("fantasy:disqualified", merge);

emitter
	.on("socket:reload", forgetAll)
	// The next page may be on its way by now, and what it has asked for is shared.
	.on("socket:left", ({ at }) => forgetAnswers(at));
