import type { Wildcard } from "../../models/wildcard";
import { WildcardActivation } from "../../models/wildcard-activation";
import loadTeam from "../../services/load-team";
import { prompt } from "../../services/modal";
import { notifyFailure } from "../../services/notify";
import type { TeamCreation } from "./team-creation";

/** Plays a wildcard in the round that is being built. It counts at once, and is taken back when refused. */
export async function playWildcard(
	builder: TeamCreation,
	wildcard: Wildcard,
): Promise<void> {
	const { context, gameweek, t, team, token, tournament } = builder;
	await prompt(t("use_wildcard"), { type: "yesno" });
	const activation = WildcardActivation.create({ gameweek, wildcard });
	builder.render();
	try {
		await activation.save();
	} catch (error) {
		notifyFailure(error);
		// It may have been played all the same: here with a lost answer, or in another tab.
		const entry = { team, tournament, token, context, reload: true };
		await loadTeam(entry).catch(console.warn);
		throw error;
	} finally {
		activation.remove();
		builder.render();
	}
}
