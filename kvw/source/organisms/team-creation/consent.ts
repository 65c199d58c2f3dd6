import { e } from "../../lib/e";
import type { Answer } from "../../lib/model";
import { exact } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { holdStill } from "../../services/overlays/focus";
import { modal, prompt } from "../../services/overlays/modal";
import { currency } from "../../services/texts/money";
import { entryPrice } from "../../services/tournaments/entry-price";
import { ticketTurn } from "../../services/tournaments/ticket-turn";
import "../../molecules/confirm-transfers/confirm-transfers";
import { type IsThere, turnedAway } from "./saving";
import type { TeamCreation } from "./team-creation";

/*
 * What people say yes to before a line-up is sent: a price, a ticket, a round, or the changes of an entry.
 */

/** Whether there is something to pay, and the builder asks about it. */
export function asksForPayment(
	builder: TeamCreation,
): builder is TeamCreation & { tournament: Tournament } {
	const { context, entered, skipConfirm, tournament } = builder;
	const isFree = !tournament || tournament.freeroll || !tournament.buyIn;
	return context !== "edit" && !entered && !isFree && !skipConfirm;
}

async function askForTicket(
	{ t, user }: TeamCreation,
	tournament: Tournament,
): Promise<void> {
	const { buyIn, rake } = entryPrice(tournament, user);
	await prompt(t("confirm_ticket", { buyIn, rake }), {
		type: "custom",
		title: t("confirm_ticket_title"),
		submitBtnName: t("use_ticket"),
		cancelBtnName: t("@prompt.cancel"),
		context: "confirm",
	});
}

async function askForMoney(
	{ t, user }: TeamCreation,
	tournament: Tournament,
	title?: string,
): Promise<void> {
	const { buyIn, rake } = entryPrice(tournament, user);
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
		...(title && { title }),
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

/**
 * Does what comes before an entry is sent. One that was left on its way may arrive meanwhile: then the user
 * has it, and isn't held to a second one.
 */
async function unlessEntered(
	{ id }: Tournament,
	work: () => Promise<void>,
): Promise<void> {
	let hasArrived = false;
	const look = ({ fantasyTeam }: Answer = {}) => {
		hasArrived ||= fantasyTeam?.tournamentId === id;
	};
	emitter.on("participated:tournament", look);
	try {
		await work();
	} finally {
		emitter.off("participated:tournament", look);
	}
	if (hasArrived) throw new Error("changed");
}

/** The round that an entry goes into. That of a new one may begin while people build it: some take late ones. */
const roundOf = ({ context, gameweek, tournament }: TeamCreation) =>
	context !== "edit" && tournament?.isLateEntryOpen
		? tournament.editableGameweek
		: gameweek?.gameweek;

/** Tells people that the round which they knew has begun. Into the next one they may not want to go anew. */
async function followRound(builder: TeamCreation, known: number) {
	const { context, gameweek, t } = builder;
	const round = roundOf(builder);
	if (!gameweek || !round || round === known) return;
	if (context === "edit") {
		await prompt(t("next_round", { round }), { type: "ok" });
		return;
	}
	await prompt(t("late_entry", { round }), { type: "yesno" });
	gameweek.gameweek = round;
	builder.round = round;
}

/**
 * Makes sure that a ticket to which people have said yes is still there. From then on no other tab uses one
 * until the result is called.
 */
async function holdTicket(builder: TeamCreation, isThere: IsThere) {
	const release = holdStill(builder);
	let free = () => {};
	try {
		free = await ticketTurn();
		await builder.knowUser({ $reload: true });
		// They have said yes, and take it for sent.
		if (!isThere()) throw { message: "team_creation.left_unsent" };
		return free;
	} catch (failure) {
		free();
		throw await turnedAway(builder, failure, isThere);
	} finally {
		release();
	}
}

/** Asks whether an entry may be paid. The result is to be called as soon as it is. */
async function askForPayment(
	builder: TeamCreation,
	tournament: Tournament,
	isThere: IsThere,
	title?: string,
): Promise<() => void> {
	let paid = () => {};
	const ask = async () => {
		if (!builder.isTicket) return askForMoney(builder, tournament, title);
		await askForTicket(builder, tournament);
		paid = await holdTicket(builder, isThere);
	};
	try {
		await unlessEntered(tournament, ask);
		return paid;
	} catch (reason) {
		paid();
		throw reason;
	}
}

/**
 * Asks until people have said yes to what holds: while they read, the round may begin, and the ticket may be
 * used in another tab. The result is to be called as soon as the entry is paid.
 */
export async function agree(
	builder: TeamCreation,
	known: number,
	isThere: IsThere,
	title?: string,
): Promise<() => void> {
	await followRound(builder, known);
	// People go on picking while the tickets or the entry are loaded.
	if (builder.cantSubmit !== false) {
		builder.focusMissing();
		throw new Error("changed");
	}
	const { context, isTicket, t, tournament } = builder;
	const round = builder.gameweek?.gameweek ?? known;
	let paid = () => {};
	if (context === "edit") await askForTransfers(builder);
	// Money is no way into some: the server says so, or that an earlier attempt has used the ticket.
	else if (asksForPayment(builder) && (isTicket || !tournament?.ticketOnly))
		paid = await askForPayment(builder, builder.tournament, isThere, title);
	const isUsed = isTicket && !builder.isTicket;
	if (!isUsed && roundOf(builder) === round) return paid;
	paid();
	return agree(builder, round, isThere, isUsed ? t("ticket_used") : undefined);
}
