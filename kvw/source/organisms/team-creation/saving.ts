import type { Answer } from "../../lib/model";
import type { FantasyTeam } from "../../models/fantasy-team";
import emitter from "../../services/emitter";
import loadTeam, { invalidate } from "../../services/load-team";
import { failureKey } from "../../services/network/failure";
import { prompt } from "../../services/overlays/modal";
import { A_WHILE, failureText, notify } from "../../services/overlays/notify";
import { pay, tell, type Words } from "../../services/payments/pay";
import saveTeam, { isLeftToPage } from "../../services/save-team";
import { initTracking, trackTransfers } from "../../services/track-transfers";
import uuid from "../../services/uuid";
import { withoutNext } from "./closing";
import { placesOf } from "./draft";
import type { TeamCreation } from "./team-creation";

/** Whether the builder still shows what was sent, and hasn't left or begun with something else. */
export type IsThere = () => boolean;

/** What is told of a new entry that isn't made. Who has left has to hear which one it is. */
function entryWords({ t, tournament }: TeamCreation, isThere: IsThere) {
	const { name } = tournament ?? {};
	const unknown = t("entry_unknown", { name });
	return {
		unanswered: unknown,
		unknown,
		// Who is still there decides what becomes of it.
		other: () => (isThere() ? "" : t("entered_first", { name })),
		refused: async (failure) => {
			const reason = await failureText(failure);
			return isThere() ? reason : t("not_entered", { name, reason });
		},
	} satisfies Words<Answer>;
}

/** The same of an entry's changes. */
function changeWords({ t, tournament }: TeamCreation) {
	const unknown = t("changes_unknown");
	return {
		unanswered: unknown,
		unknown,
		refused: (failure) => failureText(withoutNext(failure, tournament)),
	} satisfies Words<Answer>;
}

/** The same of an exchange for the players that were entered first. */
function exchangeWords({ t, tournament }: TeamCreation) {
	const { name } = tournament ?? {};
	return {
		unanswered: t("exchange_unknown", { name }),
		unknown: t("exchange_left", { name }),
		refused: async (failure) =>
			t("not_exchanged", { name, reason: await failureText(failure) }),
	} satisfies Words<Answer>;
}

export const wordsFor = (builder: TeamCreation, isThere: IsThere) =>
	builder.context === "edit"
		? changeWords(builder)
		: entryWords(builder, isThere);

/**
 * Tells why nothing was sent, and gives what ends the attempt. Whose session has ended signs in first, and is
 * told nothing, unless the services take him for a guest even then.
 */
export async function turnedAway(
	builder: TeamCreation,
	failure: unknown,
	isThere: IsThere,
): Promise<unknown> {
	const isGuest = failureKey(failure) === "user.not_logged_in";
	builder.isAskedToSignIn = isGuest && !builder.isAskedToSignIn;
	if (builder.isAskedToSignIn) {
		builder.emit("attempt:submit", { component: builder });
		return new Error("closed");
	}
	const words = wordsFor(builder, isThere);
	await tell(builder, { is: "refused", failure }, { words });
	return failure;
}

/** Sends an entry or its changes, and tells what has come of it. */
async function send(
	builder: TeamCreation,
	team: FantasyTeam,
	words: ReturnType<typeof wordsFor>,
	isThere: IsThere,
) {
	const { fantasyPlayerCollection: lineUp, saveOpts } = builder;
	if (!lineUp) throw new Error("closed");
	const players = placesOf(lineUp.fantasyPlayers);
	const save = () => saveTeam(team, lineUp, saveOpts, { isQuiet: true });
	return pay(builder, save, {
		words: {
			...words,
			refused: (failure) =>
				isLeftToPage(failure) ? "" : words.refused(failure),
		},
		isWanted: ({ fantasyPlayers: stored = [] }) =>
			!stored.length || placesOf(stored) === players,
		hasLeft: () => !isThere(),
	});
}

/** An exchange that got no answer may have been made: asks how the entry stands by now. */
export async function lookUpEntered(builder: TeamCreation): Promise<void> {
	const { fantasyTeam: team } = builder.entered ?? {};
	if (!team) return;
	const stored = await loadTeam({ team, context: "edit", reload: true });
	if (builder.entered?.fantasyTeam === team) builder.entered = stored;
}

/**
 * An earlier attempt had entered other players. Asks whether they are exchanged for the present ones;
 * who says no can enter both. As long as an exchange fails, each press tries it again, and pays nothing.
 */
async function exchange(
	builder: TeamCreation,
	entered: Answer,
	isThere: IsThere,
): Promise<Answer> {
	const { fantasyPlayerCollection: lineUp, t } = builder;
	const { fantasyPlayers, fantasyTeam } = entered;
	if (!fantasyTeam || !lineUp) return entered;
	if (placesOf(fantasyPlayers) === placesOf(lineUp.fantasyPlayers))
		return entered;
	builder.entered = undefined;
	try {
		await prompt(t("entered_before"), { type: "yesno" });
		initTracking(fantasyPlayers);
		trackTransfers(lineUp.fantasyPlayers);
		const words = exchangeWords(builder);
		const outcome = await send(builder, fantasyTeam, words, isThere);
		if ("answer" in outcome) return { ...entered, ...outcome.answer };
		if (isThere()) builder.entered = entered;
		throw outcome.failure;
	} catch (reason) {
		// The first one is entered and paid all the same.
		invalidate();
		emitter.emit("participated:tournament", entered);
		throw reason;
	}
}

/**
 * Saves the line-up that the builder shows. Whatever has become of it, the user gets to know. `paid` is called
 * once the server has answered, before anything else is asked.
 */
export async function save(
	builder: TeamCreation,
	team: FantasyTeam,
	isThere: IsThere,
	paid: () => void,
): Promise<Answer> {
	const { fantasyPlayerCollection: lineUp, t, tournament } = builder;
	const players = placesOf(lineUp?.fantasyPlayers);
	if (builder.entered) return exchange(builder, builder.entered, isThere);
	const isNew = team.id < 0;
	if (isNew) team.uuid = uuid();
	const words = wordsFor(builder, isThere);
	const outcome = await send(builder, team, words, isThere).finally(paid);
	if (outcome.is === "unanswered") builder.sent = players;
	if ("failure" in outcome) throw outcome.failure;
	const { answer, is } = outcome;
	if (is === "other" && isThere()) return exchange(builder, answer, isThere);
	if (is === "done" && isNew && !isThere()) {
		const text = t("entered", { name: tournament?.name });
		notify(text, { level: "success", timeout: A_WHILE });
	}
	return answer;
}
