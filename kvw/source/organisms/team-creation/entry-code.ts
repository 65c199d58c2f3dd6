import type { Tournament } from "../../models/tournament";
import { config } from "../../services/config";
import { prompt } from "../../services/overlays/modal";
import { ROUTER } from "../../services/router";
import { translate } from "../../services/texts/translation";
import type { TeamCreation } from "./team-creation";

const plain = (code: unknown) => String(code).trim().toLowerCase();

/** Asks until the code is right; rejects when the user gives up. */
async function ask(tournament: Tournament, code: string): Promise<void> {
	const [question, wrong] = await Promise.all([
		translate("team_creation.entry_code_prompt"),
		translate("team_creation.entry_code_wrong"),
	]);
	const answer = await prompt(question, { tournament });
	if (plain(answer) === plain(code)) return;
	await prompt(wrong, { type: "yesno", level: "danger" });
	await ask(tournament, code);
}

/** Lets only those build a team who know the operator's code; the others go back to the lobby. */
export async function askEntryCode(builder: TeamCreation): Promise<void> {
	const { tournament } = builder;
	const code = tournament?.details?.entry_code;
	if (!tournament || !code || tournament.userId) return;
	try {
		await ask(tournament, code);
	} catch {
		// Whoever has left by another way stays there.
		if (builder.isConnected && builder.tournament === tournament)
			config.navigate(ROUTER.link("tournaments"));
	}
}
