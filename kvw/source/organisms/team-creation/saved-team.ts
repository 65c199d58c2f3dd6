import { SavedTeam } from "../../models/saved-team";
import { signedIn } from "../../services/network/login-token";
import { prompt } from "../../services/overlays/modal";
import save from "../../services/save-team";
import uuid from "../../services/uuid";
import { placesOf } from "./draft";
import type { TeamCreation } from "./team-creation";

/** The last template that got no answer: whoever saves the same once more means that one. */
let unanswered: { content: string; uuid: string } | undefined;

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
	const content = [
		signedIn()?.id,
		name,
		placesOf(lineUp.fantasyPlayers),
	].join();
	if (unanswered?.content !== content) unanswered = { content, uuid: uuid() };
	const template = SavedTeam.create({ name, favourite: true });
	try {
		const answer = await save(template, lineUp, { uuid: unanswered.uuid });
		unanswered = undefined;
		builder.emit("saved:saved-team", { ...answer });
	} catch (error) {
		// It may be stored all the same.
		SavedTeam.clearHTTPCache();
		throw error;
	} finally {
		template.remove();
	}
	await prompt(t("saved_team_success"), { type: "ok" });
}
