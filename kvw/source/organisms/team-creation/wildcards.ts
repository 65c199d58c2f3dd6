import type { Wildcard } from "../../models/wildcard";
import { WildcardActivation } from "../../models/wildcard-activation";
import loadTeam from "../../services/load-team";
import { prompt } from "../../services/overlays/modal";
import { pay, tell } from "../../services/payments/pay";
import type { TeamCreation } from "./team-creation";

/** Plays a wildcard in the round that is being built. It counts at once, and is taken back when refused. */
export async function playWildcard(
	builder: TeamCreation,
	wildcard: Wildcard,
): Promise<void> {
	const { context, gameweek, t, team, token, tournament } = builder;
	await prompt(t("use_wildcard"), { type: "yesno" });
	const activation = WildcardActivation.create({ gameweek, wildcard });
	const unknown = t("wildcard_unknown");
	const outcome = await pay(builder, () => activation.save(), {
		// What is stored says more.
		words: { unanswered: "", unknown: "" },
	});
	if ("failure" in outcome) {
		// It may have been played all the same: here with a lost answer, or in another tab.
		const entry = { team, tournament, token, context, reload: true };
		await loadTeam(entry).catch(console.warn);
	}
	activation.remove();
	if (outcome.is === "unanswered" && !gameweek?.wildcardActivation)
		await tell(builder, outcome, { words: { unanswered: unknown, unknown } });
	builder.render();
}
