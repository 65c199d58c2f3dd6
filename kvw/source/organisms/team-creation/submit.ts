import type { Answer } from "../../lib/model";
import { FantasyTeam } from "../../models/fantasy-team";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { invalidate } from "../../services/load-team";
import { holdStill } from "../../services/overlays/focus";
import { A_WHILE, notify } from "../../services/overlays/notify";
import { announce } from "../../services/page/announce";
import { retract } from "../../services/payments/pay";
import { agree, asksForPayment } from "./consent";
import { offerTeams, offerTournaments } from "./offers";
import { type IsThere, lookUpEntered, save, turnedAway } from "./saving";
import type { TeamCreation } from "./team-creation";

/** From the question to the answer of the server. */
async function enter(builder: TeamCreation, isThere: IsThere): Promise<Answer> {
	const { context, gameweek, t, team, tournament } = builder;
	if (!gameweek || !team) throw new Error("closed");
	const token = builder.token || tournament?.token;
	if (token) team.token = token;
	const { transfers } = builder;
	const { gameweek: round } = gameweek;
	// Whoever has signed in just now may have a ticket, or be the creator.
	let entry: Awaited<ReturnType<TeamCreation["catchUp"]>>;
	try {
		await builder.knowUser({ $reload: asksForPayment(builder) });
		if (context === "edit") entry = await builder.catchUp();
		else await lookUpEntered(builder);
		builder.isAskedToSignIn = false;
	} catch (failure) {
		throw await turnedAway(builder, failure, isThere);
	}
	// A question must not follow people to another page.
	if (!builder.isConnected || !isThere()) throw new Error("closed");
	if (entry?.stored === "wanted") {
		builder.savedTransfers = transfers;
		return entry.answer;
	}
	if (entry?.stored === "foreign") {
		const text = t("changed_elsewhere");
		notify(text, { level: "warning", timeout: A_WHILE });
		throw new Error("changed");
	}
	const paid = await agree(builder, round, isThere);
	builder.saveOpts.round = builder.gameweek?.gameweek;
	builder.savedTransfers = builder.transfers;
	// What is changed while the entry is on its way would be lost.
	const release = holdStill(builder);
	return save(builder, team, isThere, paid).finally(release);
}

/** Takes a line-up that is ready from the press of the button to the saved entry, and on from there. */
export async function submit(builder: TeamCreation): Promise<void> {
	retract(builder);
	const { context, t, team, tournament } = builder;
	const isThere = () => Boolean(builder.gameweek) && builder.team === team;
	let answer: Answer;
	try {
		answer = await enter(builder, isThere);
		invalidate();
		FantasyTeam.clearHTTPCache();
		Tournament.clearHTTPCache();
	} catch (error) {
		console.warn(error);
		builder.savedTransfers = undefined;
		if (isThere()) builder.emit("failed:fantasyTeam", { error, tournament });
		return;
	}
	if (isThere()) {
		const isNew = context !== "edit";
		announce(t(isNew ? "entered" : "changed", { name: tournament?.name }));
		builder.isSaved = true;
		// From here the line-up is what has been saved.
		builder.inert = true;
		builder.render();
		await offerTeams(builder);
	}
	emitter.emit("participated:tournament", answer);
	if (isThere()) await offerTournaments(builder, answer.fantasyTeam);
	emitter.emit("ga-request:initialized", {
		eventCategory: "buyin",
		eventAction: "completed",
		eventLabel: tournament?.id,
		eventValue: tournament?.cost,
	});
	if (isThere()) {
		builder.inert = false;
		builder.emit("saved:fantasy-team", { ...answer });
	}
	// By now the host has moved on: what shows there has to know, too.
	emitter.emit("participated:tournament");
}
