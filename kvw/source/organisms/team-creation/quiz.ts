import quizard from "../../molecules/quizard/quizard";
import { modal } from "../../services/overlays/modal";
import { completeCaptains } from "./auto-fill";
import type { TeamCreation } from "./team-creation";

/** Opens the quiz, whose suggestion may take the place of the line-up. */
export async function openQuiz(builder: TeamCreation): Promise<void> {
	const { fantasyPlayerCollection: lineUp, gameweek, t } = builder;
	if (!gameweek || !lineUp) return;
	const label = t("@quizards.results");
	const dialog = modal(quizard({ gameweek }), { keepOpen: true, label });
	const result = await dialog.then(undefined, () => undefined);
	if (builder.gameweek !== gameweek) return;
	// A whole team can be entered as it is.
	if (result === lineUp && lineUp.hasEnoughTotal) completeCaptains(lineUp);
	builder.updateToken();
}
