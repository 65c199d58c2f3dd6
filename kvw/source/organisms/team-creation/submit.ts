import { e } from "../../lib/e";
import type { Answer } from "../../lib/model";
import { FantasyTeam } from "../../models/fantasy-team";
import { exact } from "../../models/rounding";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { invalidate } from "../../services/load-team";
import { failureKey } from "../../services/network/failure";
import { holdStill } from "../../services/overlays/focus";
import { modal, prompt } from "../../services/overlays/modal";
import { A_WHILE, notify } from "../../services/overlays/notify";
import { announce } from "../../services/page/announce";
import { retract, tell } from "../../services/payments/pay";
import { currency } from "../../services/texts/money";
import { entryPrice } from "../../services/tournaments/entry-price";
import "../../molecules/confirm-transfers/confirm-transfers";
import { offerTeams, offerTournaments } from "./offers";
import { type IsThere, lookUpEntered, save, wordsFor } from "./saving";
import type { TeamCreation } from "./team-creation";

/** Asks whether the entry may be paid: with a ticket, if there is one that fits. */
async function askForPayment(
	builder: TeamCreation,
	tournament: Tournament,
): Promise<void> {
	const { t, user } = builder;
	const { buyIn, rake } = entryPrice(tournament, user);
	if (builder.isTicket) {
		await prompt(t("confirm_ticket", { buyIn, rake }), {
			type: "custom",
			title: t("confirm_ticket_title"),
			submitBtnName: t("use_ticket"),
			cancelBtnName: t("@prompt.cancel"),
			context: "confirm",
		});
		return;
	}
	const sums = [buyIn, rake, exact(buyIn + rake)].map((sum) => currency(sum));
	const [buyInText, rakeText, total] = await Promise.all(sums);
	const values = {
		buyIn: buyInText,
		rake: rakeText,
		total,
		tournament: tournament.id,
	};
	await prompt(t("confirm_buyin", values), {
		type: "yesno",
		tournament,
		context: "confirm",
	});
}

/** Asks whether the changes of an entry are meant, and may cost what they do. */
async function askForTransfers(builder: TeamCreation): Promise<void> {
	const { gameweek, remainingTransferStage, t, transferTotal } = builder;
	await modal(
		e("kv-confirm-transfers", {
			gameweek,
			transferTotal,
			transferStage: remainingTransferStage,
		}),
		{ class: "promt-modal", label: t("@confirm_transfers.select") },
	);
}

/** Whether there is something to pay, and the builder asks about it. */
function asksForPayment(builder: TeamCreation) {
	const { context, entered, skipConfirm, tournament } = builder;
	const isFree = !tournament || tournament.freeroll || !tournament.buyIn;
	return context !== "edit" && !entered && !isFree && !skipConfirm;
}

/**
 * Asks whether what is sent is meant. An entry that was left on its way may arrive while the next one
 * is asked about: then the user has it, and isn't held to a second one.
 */
async function confirm(builder: TeamCreation): Promise<void> {
	const { context, tournament } = builder;
	if (context === "edit") {
		await askForTransfers(builder);
		return;
	}
	if (!tournament || !asksForPayment(builder)) return;
	// Money is no way in: the server says so, or that an earlier attempt has used the ticket.
	if (tournament.ticketOnly && !builder.isTicket) return;
	let hasArrived = false;
	const look = ({ fantasyTeam }: Answer = {}) => {
		hasArrived ||= fantasyTeam?.tournamentId === tournament.id;
	};
	emitter.on("participated:tournament", look);
	try {
		await askForPayment(builder, tournament);
	} finally {
		emitter.off("participated:tournament", look);
	}
	if (hasArrived) throw new Error("changed");
}

/** Tells why nothing could be asked. Whose session has ended signs in first. */
async function refused(
	builder: TeamCreation,
	failure: unknown,
	isThere: IsThere,
): Promise<unknown> {
	if (failureKey(failure) === "user.not_logged_in") {
		builder.emit("attempt:submit", { component: builder });
		return new Error("closed");
	}
	const words = wordsFor(builder, isThere);
	await tell(builder, { is: "refused", failure }, { words });
	return failure;
}

/**
 * Asks until people have said yes to what holds: while they read, the round may begin, and another tab may
 * use the ticket. Gives the round that they enter.
 */
async function agree(
	builder: TeamCreation,
	known: number,
	isThere: IsThere,
): Promise<number | undefined> {
	const { isTicket } = builder;
	const round = builder.gameweek?.gameweek;
	if (round !== known)
		await prompt(builder.t("next_round", { round }), { type: "ok" });
	// People go on picking while the tickets or the entry are loaded.
	if (builder.cantSubmit !== false) {
		builder.focusMissing();
		throw new Error("changed");
	}
	await confirm(builder);
	if (!asksForPayment(builder)) return round;
	if (isTicket)
		await builder.knowUser({ $reload: true }).catch(async (failure) => {
			throw await refused(builder, failure, isThere);
		});
	const holds =
		isTicket === builder.isTicket && round === builder.gameweek?.gameweek;
	return holds || !round ? round : agree(builder, round, isThere);
}

/** From the question to the answer of the server. */
async function enter(builder: TeamCreation, isThere: IsThere): Promise<Answer> {
	const { context, gameweek, t, team, tournament } = builder;
	if (!gameweek || !team) throw new Error("closed");
	const token = builder.token || tournament?.token;
	if (token) team.token = token;
	const { transfers } = builder;
	// Whoever has signed in just now may have a ticket, or be the creator. A ticket may also have been
	// used since, and then money would be taken.
	let entry: Awaited<ReturnType<TeamCreation["catchUp"]>>;
	try {
		await builder.knowUser({ $reload: asksForPayment(builder) });
		if (context === "edit") entry = await builder.catchUp();
		else await lookUpEntered(builder);
	} catch (failure) {
		throw await refused(builder, failure, isThere);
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
	builder.saveOpts.round = await agree(builder, gameweek.gameweek, isThere);
	builder.savedTransfers = builder.transfers;
	// What is changed while the entry is on its way would be lost.
	const release = holdStill(builder);
	return save(builder, team, isThere).finally(release);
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
