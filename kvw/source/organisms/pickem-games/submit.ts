/*
 * Asks for agreement to a ticket's price, pays for it and tells the rest of the page. The ids of
 * the picks are taken first, then the question is put, and only a yes for a game that is still
 * shown reaches pay. A failure ends it there.
 */
import { PickemChoice } from "../../models/pickem-choice";
import type { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { invalidate } from "../../services/load-team";
import { prompt } from "../../services/overlays/modal";
import notify from "../../services/overlays/notify";
import { pay, retract } from "../../services/payments/pay";
import { currency } from "../../services/texts/money";
import type { PickemGames } from "./pickem-games";
import { idsOf, priceParts } from "./picks";

const TOAST = 4000;

/** Asks whether the ticket may be paid. */
async function isAgreed(
	{ t, ticketCost }: PickemGames,
	tournament: Tournament,
): Promise<boolean> {
	// Without a rake the whole cost goes into the pool.
	const parts = priceParts(ticketCost, tournament.subtractiveRake ?? 0);
	const sums = [parts.buyIn, parts.rake, parts.total];
	const [buyIn, rake, total] = await Promise.all(
		sums.map((sum) => currency(sum)),
	);
	const values = { buyIn, rake, total, tournament: tournament.id };
	return prompt(t("confirm_buyin", values), {
		type: "yesno",
		tournament: tournament.id,
		context: "confirm",
	}).catch(() => false);
}

/** Takes a ticket from the press of the button to the entry. */
export async function submit(
	game: PickemGames,
	tournament: Tournament,
): Promise<void> {
	const { t } = game;
	const isThere = () => game.isConnected && game.tournament === tournament;
	// Read before the question, since a change of tournament empties the picks while it is open.
	const assertions = idsOf(game.playersCollection);
	retract(game);
	// A question must not follow people to another page.
	if (!(await isAgreed(game, tournament)) || !isThere()) return;
	const { id: tournamentId, name } = tournament;
	const unknown = t("ticket_unknown", { name });
	const outcome = await pay(
		game,
		() => PickemChoice.save({ assertions, tournamentId }),
		{
			// No answer says what was picked.
			words: { unanswered: unknown, unknown, either: t("ticket_either") },
			hasLeft: () => !isThere(),
		},
	);
	if ("failure" in outcome) return;
	if (outcome.is === "done")
		notify(t("success"), { level: "success", timeout: TOAST });
	// Reached by any outcome without a failure, even when the game is no longer shown; only the
	// component's own event depends on that.
	invalidate();
	emitter.emit("participated:tournament");
	if (isThere()) game.emit("pickem:participated");
}
