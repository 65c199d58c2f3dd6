import { e } from "../../lib/e";
import type { Answer } from "../../lib/model";
import type { FantasyPlayer } from "../../models/fantasy-player";
import { FantasyTeam } from "../../models/fantasy-team";
import { exact } from "../../models/rounding";
import { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { invalidate } from "../../services/load-team";
import { modal, prompt } from "../../services/modal";
import { currency } from "../../services/money";
import { notifyFailure } from "../../services/notify";
import saveTeam from "../../services/save-team";
import { initTracking, trackTransfers } from "../../services/track-transfers";
import "../../molecules/confirm-transfers/confirm-transfers";
import { forgetEntry, isUnderWay, sendEntry } from "./entry-id";
import { offerTeams, offerTournaments } from "./offers";
import type { TeamCreation } from "./team-creation";

/** Asks whether the entry may be paid: with a ticket, if there is one that fits. */
async function askForPayment(
	builder: TeamCreation,
	tournament: Tournament,
): Promise<void> {
	const { t, user } = builder;
	// Whoever made a tournament in several copies pays for each of them.
	const isCreator = user !== undefined && tournament.user === user;
	const times = isCreator ? (tournament.copies ?? 1) : 1;
	const buyIn = exact((tournament.buyIn || 0) * times);
	const rake = exact((tournament.rake || 0) * times);
	if (builder.isTicket) {
		await prompt(t("confirm_ticket", { buyIn, rake }), {
			type: "custom",
			title: t("confirm_ticket_title"),
			submitBtnName: t("use_ticket"),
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

function confirm(builder: TeamCreation): Promise<void> | undefined {
	const { context, skipConfirm, tournament } = builder;
	if (context === "edit") return askForTransfers(builder);
	const isFree = !tournament || tournament.freeroll || !tournament.buyIn;
	return isFree || skipConfirm ? undefined : askForPayment(builder, tournament);
}

const placesOf = (players: readonly FantasyPlayer[]) =>
	players
		.map((player) =>
			[player.realPlayerId, player.benchPosition, player.captaincy].join(),
		)
		.sort()
		.join(" ");

/**
 * Sends a new entry. One whose answer was lost is sent again as the same, and may be stored with the
 * line-up of the first time: then the user is asked whether it gets the present one.
 */
async function send(
	builder: TeamCreation,
	tournament: Tournament,
	id: string,
	save: () => Promise<Answer>,
): Promise<Answer> {
	const { fantasyPlayerCollection: lineUp, saveOpts, t } = builder;
	const isRepeated = isUnderWay(tournament);
	const answer = await sendEntry(tournament, id, save);
	const { fantasyPlayers: stored = [], fantasyTeam } = answer;
	if (!isRepeated || !stored.length || !fantasyTeam) return answer;
	const hasLeft = builder.fantasyPlayerCollection !== lineUp;
	if (!lineUp || hasLeft) return answer;
	const { fantasyPlayers: players } = lineUp;
	if (placesOf(stored) === placesOf(players)) return answer;
	try {
		await prompt(t("entered_before"), { type: "yesno" });
		initTracking(stored);
		trackTransfers(players);
		return { ...answer, ...(await saveTeam(fantasyTeam, lineUp, saveOpts)) };
	} catch (error) {
		// It is entered and paid all the same.
		console.warn(error);
		return answer;
	}
}

/** From the question to the answer of the server. */
async function enter(builder: TeamCreation): Promise<Answer> {
	const { fantasyPlayerCollection, gameweek, team, tournament } = builder;
	if (!fantasyPlayerCollection || !gameweek || !team) throw new Error("closed");
	const token = builder.token || tournament?.token;
	if (token) team.token = token;
	// Whoever has signed in just now may have a ticket, or be the creator.
	try {
		await builder.knowUser();
	} catch (error) {
		notifyFailure(error);
		throw error;
	}
	// A question must not follow people to another page.
	if (!builder.isConnected) throw new Error("closed");
	await confirm(builder);
	builder.saveOpts.round = gameweek.gameweek;
	// What is changed while the entry is on its way would be lost.
	builder.inert = true;
	const save = () => saveTeam(team, fantasyPlayerCollection, builder.saveOpts);
	const id = team.id < 0 && team.uuid;
	const saving =
		tournament && id ? send(builder, tournament, id, save) : save();
	builder.render();
	return saving.finally(() => {
		builder.inert = false;
	});
}

/** Takes a line-up that is ready from the press of the button to the saved entry, and on from there. */
export async function submit(builder: TeamCreation): Promise<void> {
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
	if (tournament) forgetEntry(tournament);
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
