import { exact } from "../../models/rounding";
import type { Tournament } from "../../models/tournament";
import emitter from "../../services/emitter";
import { failureKey } from "../../services/network/failure";
import { failureText, notify } from "../../services/overlays/notify";
import { pay } from "../../services/payments/pay";
import { bodyOf } from "./body";
import type { CreateTournament } from "./create-tournament";

const TOAST = 5000;

function refused(
	{ picker, t }: CreateTournament,
	failure: unknown,
): string | Promise<string> {
	switch (failureKey(failure)) {
		case "tournament.match_started":
			picker?.dropBegun();
			return failureText(failure);
		case "user.cant_afford":
			// The host leads to the cashier.
			return "";
		case "failure.unknown":
			return t("something_error");
		default:
			return failureText(failure);
	}
}

/** Sends a tournament that is ready, and tells what has become of it. */
export async function submit(form: CreateTournament): Promise<void> {
	const { financial, t, tournament: draft } = form;
	if (!draft) return;
	// A form that becomes another one has the last tournament until it has loaded.
	const isThere = () =>
		form.isConnected &&
		form.tournament === draft &&
		form.start.state === "loaded";
	const total = exact((draft.buyIn || 0) + draft.rakeDynamic);
	const body = bodyOf(form);
	const outcome = await pay(form, () => draft.save(body), {
		words: {
			unanswered: t("tournament_unknown"),
			unknown: t("tournament_unknown"),
			// The answer holds the one that there is, and the host leads to it.
			either: t("tournament_either"),
			refused: (failure) => refused(form, failure),
		},
		hasLeft: () => !isThere(),
	});
	if ("failure" in outcome) {
		const { failure: err } = outcome;
		if (isThere())
			form.emit("tournament:submiterror", { err, total, financial });
		return;
	}
	const { token, tournament } = outcome.answer;
	if (outcome.is === "done")
		notify(t("success", { tournament }), { level: "success", timeout: TOAST });
	const saved = { tournament: tournament as Tournament, token };
	if (isThere()) form.emit("saved:tournament", saved);
	emitter.emit("saved:tournament", saved);
}
