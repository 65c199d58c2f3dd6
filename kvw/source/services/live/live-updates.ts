import type { Answer } from "../../lib/model";
import { RealMatch } from "../../models";
import emitter from "../emitter";
import webSocket from "./web-socket";

/** What `matches:live` brings: the records that changed, and the ids of those that are gone. */
export type MatchUpdate = Answer & {
	removedEvents?: number[];
	removedStats?: number[];
};

const forgetMatches = () => RealMatch.clearHTTPCache();

const merge = (message: object) => RealMatch.resolve(message);

// Listeners are called in the order in which they came, and elements can only come later. So each
// message is merged once, in place, and whoever hears it finds the records up to date.
webSocket
	.on("matches:live", forgetMatches)
	.on("matches:live", merge)
	.on("fantasy:live", merge)
	.on("fantasy:participate", merge)
	.on("fantasy:disqualified", merge);

emitter.on("socket:reload", forgetMatches);
