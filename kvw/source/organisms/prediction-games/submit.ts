import type { Answer } from "../../lib/model";
import { Prediction } from "../../models/prediction";
import type { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { failureKey } from "../../services/network/failure";
import { prompt } from "../../services/overlays/modal";
import { A_WHILE, failureText, notify } from "../../services/overlays/notify";
import { pay, retract, type Words } from "../../services/payments/pay";
import { currency } from "../../services/texts/money";
import { isSameForecast, type SaveBody } from "./forecast";
import { loadSaved } from "./load";
import type { PredictionGames } from "./prediction-games";

const TOAST = 8000;

const CANT_AFFORD = "bet.user.cant_afford";

/** Whether the wizard still shows what was submitted. */
type IsThere = () => boolean;

/** Asks whether the entry may be paid. */
async function isConfirmed(
	{ t }: PredictionGames,
	tournament: Tournament,
): Promise<boolean> {
	const { buyIn, cost, rake } = tournament;
	const sums = [buyIn, rake, cost].map((sum) => currency(sum));
	const [buyInText, rakeText, total] = await Promise.all(sums);
	const values = { buyIn: buyInText, rake: rakeText, total };
	return prompt(t("confirm_buyin", values), {
		type: "yesno",
		tournament,
		context: "confirm",
	}).then(
		() => true,
		() => false,
	);
}

/** The host leads whoever can't afford a new entry to the cashier. */
const isLeftToHost = (failure: unknown, { id }: SaveBody) =>
	!id && failureKey(failure) === CANT_AFFORD;

async function send(
	wizard: PredictionGames,
	body: SaveBody,
	isThere: IsThere,
): Promise<ReturnType<typeof pay<Answer>>> {
	const { t, tournament } = wizard;
	const unknown = body.id
		? t("changes_unknown")
		: t("entry_unknown", { name: tournament?.name });
	const words: Words<Answer> = {
		unanswered: unknown,
		unknown,
		refused: (failure) =>
			isLeftToHost(failure, body) ? "" : failureText(failure),
	};
	const hasLeft = () => !isThere();
	const outcome = await pay(wizard, () => Prediction.save(body), {
		words,
		hasLeft,
	});
	if (outcome.is === "refused" && isLeftToHost(outcome.failure, body))
		wizard.emit("failed:prediction", { error: outcome.failure });
	return outcome;
}

/** An entry, and whether it may hold another forecast than the one that was sent last. */
interface Entered {
	answer: Answer;
	isDoubtful?: boolean;
}

/**
 * An earlier attempt may have gone through with another forecast, which the answer doesn't tell. Then
 * asks whether this one takes its place; who says no can enter both.
 */
async function exchange(
	wizard: PredictionGames,
	body: SaveBody,
	entered: Answer,
	isThere: IsThere,
): Promise<Entered | undefined> {
	const { fantasyTeam } = entered;
	const { t } = wizard;
	const stored =
		fantasyTeam && (await loadSaved(fantasyTeam).catch(console.warn));
	if (stored && isSameForecast(stored, body)) return { answer: entered };
	const doubt = () => {
		notify(t("check_forecast"), { level: "warning", timeout: A_WHILE });
		return { answer: entered, isDoubtful: true };
	};
	if (!stored || !isThere()) return doubt();
	try {
		await prompt(t("entered_before"), { type: "yesno" });
	} catch {
		// The first one is entered and paid all the same.
		emitter.emit("participated:tournament", entered);
		return undefined;
	}
	const change = { ...body, id: fantasyTeam.id };
	const outcome = await send(wizard, change, isThere);
	return "failure" in outcome ? doubt() : { answer: entered };
}

/** Takes a complete forecast from the press of the button to the stored entry. */
export async function submit(wizard: PredictionGames): Promise<void> {
	retract(wizard);
	const { currentTab, isNew, predictionsData: body, t, tournament } = wizard;
	if (!tournament) return;
	const { answer: material } = wizard.start;
	const isThere = () => wizard.isConnected && wizard.start.answer === material;
	const isFree = tournament.isGuessScore && currentTab === "free";
	const isPaid = isNew && !isFree;
	const asks = isPaid && tournament.cost > 0;
	if (asks && !(await isConfirmed(wizard, tournament))) return;
	// A question must not follow people to another page.
	if (!isThere()) return;

	const outcome = await send(wizard, body, isThere);
	if ("failure" in outcome) return;
	const entered: Entered | undefined =
		outcome.is === "either"
			? await exchange(wizard, body, outcome.answer, isThere)
			: outcome;
	if (!entered) return;
	const { answer, isDoubtful } = entered;
	const text = t(isPaid ? "participate" : "edit_participate");
	if (!isDoubtful) notify(text, { level: "success", timeout: TOAST });
	if (isPaid) emitter.emit("participated:tournament", answer);
	const { fantasyTeam } = answer;
	if (fantasyTeam && isThere())
		wizard.emit("saved:prediction", { tournament, fantasyTeam });
}
