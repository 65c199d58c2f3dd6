import { SavedTeam } from "../../models/saved-team";
import { prompt } from "../../services/overlays/modal";
import save from "../../services/save-team";
import type { TeamCreation } from "./team-creation";

/** Keeps the line-up as a template, under the entry's name or one that the user gives. */
export async function saveTemplate(builder: TeamCreation): Promise<void> {
	const { fantasyPlayerCollection: lineUp, t, team } = builder;
	if (!lineUp) return;
	if (!lineUp.fantasyPlayers.length) {
		await prompt(t("unsaved_empty_team"), { type: "ok" });
		return;
	}
	const name =
		team?.displayName.trim() ||
		(await prompt(t("name_saved_team"), { min: 1 }));
	const template = SavedTeam.create({ name, favourite: true });
	try {
		const answer = await save(template, lineUp);
		builder.emit("saved:saved-team", { ...answer });
	} finally {
		template.remove();
	}
	await prompt(t("saved_team_success"), { type: "ok" });
}
