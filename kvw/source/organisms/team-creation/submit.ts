import { e } from "../../lib/e";
import { type Answer, mayBePaid } from "../../lib/model";
import { FantasyTeam } from "../../models/fantasy-team";
import { exact } from "../../models/rounding";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { entryPrice } from "../../services/entry-price";
import { invalidate } from "../../services/load-team";
import { modal, prompt } from "../../services/modal";
import { currency } from "../../services/money";
import {
	A_WHILE,
	failureText,
	notify,
	notifyFailure,
} from "../../services/notify";
import { isUnanswered } from "../../services/request";
import saveTeam from "../../services/save-team";
import { initTracking, trackTransfers } from "../../services/track-transfers";
import uuid from "../../services/uuid";
import "../../molecules/confirm-transfers/confirm-transfers";
import { withoutNext } from "./closing";
import { placesOf } from "./draft";
import { offerTeams, offerTournaments } from "./offers";
import {
	forgetEntry,
	repeatedEntry,
	type SentEntry,
	sendEntry,
} from "./sent-entries";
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
function asksForPayment({ context, skipConfirm, tournament }: TeamCreation) {
	const isFree = !tournament || tournament.freeroll || !tournament.buyIn;
	return context !== "edit" && !isFree && !skipConfirm;
}

async function confirm(builder: TeamCreation): Promise<void> {
	const { context, tournament } = builder;
	if (context === "edit") await askForTransfers(builder);
	else if (tournament && asksForPayment(builder))
		await askForPayment(builder, tournament);
}

/** Says that an attempt got no answer. The next one takes it away: then its own outcome counts. */
let doubt: HTMLElement | undefined;
const tellDoubt = (text: string): void => {
	doubt = notify(text, { level: "warning", timeout: A_WHILE });
};

/** Tells why there is no entry, or that it isn't sure. Who has left has to hear which one it is. */
async function tellFailure(
	{ t }: TeamCreation,
	{ name }: Tournament,
	error: unknown,
	hasLeft: boolean,
): Promise<void> {
	if (mayBePaid(error)) {
		tellDoubt(t("entry_unknown", { name }));
		return;
	}
	const reason = await failureText(error);
	const text = hasLeft ? t("not_entered", { name, reason }) : reason;
	notify(text, { level: "danger", timeout: A_WHILE });
}

/**
 * Sends a new entry. One that repeats another may be stored with the line-up of the first time: then
 * the user is asked whether it gets the present one. Who says no can enter both.
 */
async function send(
	builder: TeamCreation,
	tournament: Tournament,
	team: FantasyTeam,
	repeated?: SentEntry,
): Promise<Answer> {
	const { fantasyPlayerCollection: lineUp, saveOpts, t } = builder;
	if (!lineUp) throw new Error("closed");
	const hasLeft = () => builder.fantasyPlayerCollection !== lineUp;
	const players = placesOf(lineUp.fantasyPlayers);
	const entry = { players, uuid: repeated?.uuid ?? uuid() };
	team.uuid = entry.uuid;
	const answer = await sendEntry(tournament, entry, () =>
		saveTeam(team, lineUp, saveOpts, (error) =>
			tellFailure(builder, tournament, error, hasLeft()),
		),
	);
	const { fantasyPlayers: stored = [], fantasyTeam } = answer;
	const isOther = repeated && stored.length > 0 && placesOf(stored) !== players;
	const isAsked = isOther && fantasyTeam && !hasLeft();
	if (!isAsked) forgetEntry(entry.uuid);
	if (hasLeft()) {
		const { name } = tournament;
		notify(t(isOther ? "entered_first" : "entered", { name }), {
			level: isOther ? "warning" : "success",
			timeout: A_WHILE,
		});
		return answer;
	}
	if (!isAsked) return answer;
	try {
		await prompt(t("entered_before"), { type: "yesno" });
		forgetEntry(entry.uuid);
	} catch (reason) {
		// Who closes the question is asked again.
		if (reason === "cancelled") forgetEntry(entry.uuid);
		// The first one is entered and paid all the same.
		invalidate();
		emitter.emit("participated:tournament", answer);
		throw reason;
	}
	initTracking(stored);
	trackTransfers(lineUp.fantasyPlayers);
	const exchange = saveTeam(fantasyTeam, lineUp, saveOpts);
	return { ...answer, ...(await exchange.catch(console.warn)) };
}

/** The same changes can be sent again, whether they have been made or not. */
function tellUnsaved({ t, tournament }: TeamCreation, error: unknown): void {
	if (isUnanswered(error) || mayBePaid(error)) tellDoubt(t("changes_unknown"));
	else notifyFailure(withoutNext(error, tournament));
}

/** From the question to the answer of the server. */
async function enter(builder: TeamCreation): Promise<Answer> {
	const { fantasyPlayerCollection, gameweek, team, tournament } = builder;
	if (!fantasyPlayerCollection || !gameweek || !team) throw new Error("closed");
	const token = builder.token || tournament?.token;
	if (token) team.token = token;
	// At the press: an answer that comes behind the question must not turn the consent into a second payment.
	const players = placesOf(fantasyPlayerCollection.fantasyPlayers);
	const repeated = tournament && repeatedEntry(tournament, players);
	// Whoever has signed in just now may have a ticket, or be the creator. A ticket may also have been
	// used since, and then money would be taken.
	let isOutdated = false;
	try {
		await builder.knowUser({ $reload: asksForPayment(builder) });
		isOutdated = builder.context === "edit" && (await builder.catchUp());
	} catch (error) {
		notifyFailure(error);
		throw error;
	}
	// A question must not follow people to another page.
	if (!builder.isConnected || builder.gameweek !== gameweek)
		throw new Error("closed");
	if (isOutdated) {
		const text = builder.t("changed_elsewhere");
		notify(text, { level: "warning", timeout: A_WHILE });
		throw new Error("changed");
	}
	// People go on picking while the tickets or the entry are loaded.
	if (builder.cantSubmit !== false) {
		builder.focusMissing();
		throw new Error("changed");
	}
	await confirm(builder);
	builder.saveOpts.round = gameweek.gameweek;
	// What is changed while the entry is on its way would be lost.
	builder.inert = true;
	const saving =
		tournament && team.id < 0
			? send(builder, tournament, team, repeated)
			: saveTeam(team, fantasyPlayerCollection, builder.saveOpts, (error) =>
					tellUnsaved(builder, error),
				);
	builder.render();
	return saving.finally(() => {
		builder.inert = false;
	});
}

/** Takes a line-up that is ready from the press of the button to the saved entry, and on from there. */
export async function submit(builder: TeamCreation): Promise<void> {
	doubt?.remove();
	const { gameweek, tournament } = builder;
	// The builder may have left the page meanwhile, or begun with another tournament.
	const isThere = () => builder.gameweek === gameweek;
	let answer: Answer;
	try {
		answer = await enter(builder);
		invalidate();
		FantasyTeam.clearHTTPCache();
		Tournament.clearHTTPCache();
	} catch (error) {
		console.warn(error);
		if (isThere()) builder.emit("failed:fantasyTeam", { error, tournament });
		return;
	}
	if (isThere()) {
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
