import { e } from "../../lib/e";
import type { FantasyTeam } from "../../models/fantasy-team";
import { briefly } from "../../services/loading/patience";
import { type DialogOptions, modal } from "../../services/overlays/modal";
import "../related-teams/related-teams";
import { isSwitchedOff, loadOffer } from "../related-tournaments/offer";
import "../related-tournaments/related-tournaments";
import type { TeamCreation } from "./team-creation";

/*
 * What a saved team could do elsewhere. Each offer is over when its dialog has closed, however that
 * ends: the team is saved all the same.
 */

/** Milliseconds for an offer whose dialog can't wait. Longer than that holds up those whom nothing is offered. */
const PATIENCE = 5000;

/**
 * Whether something is found, or may still come if the dialog can wait for it: none must open only to
 * close again. What it shows is asked for here, so that it is there at once.
 */
async function isWorthwhile(
	load: Promise<unknown[]>,
	{ canWait = false } = {},
): Promise<boolean> {
	let found: unknown[] | undefined;
	const search = load.then((all) => {
		found = all;
	});
	try {
		await briefly(search, canWait ? undefined : PATIENCE);
		return found ? found.length > 0 : canWait;
	} catch (error) {
		console.warn(error);
		return false;
	}
}

async function open(
	builder: TeamCreation,
	body: HTMLElement,
	options: DialogOptions,
): Promise<void> {
	// Whoever has left is not to be followed.
	if (!builder.isConnected) return;
	const dialog = modal(body, options);
	builder.whileAttached(() => {
		if (dialog.isOpen) dialog.close();
	});
	await dialog.catch(console.warn);
}

/** The same changes for the user's other entries, once those of an entry are saved. */
export async function offerTeams(builder: TeamCreation): Promise<void> {
	const { autoUpdateTeams, context, gameweek, skipRelated, t } = builder;
	if (context !== "edit" || skipRelated || autoUpdateTeams || !gameweek) return;
	const load = gameweek
		.load()
		.then(({ fantasyTeams, gameweeks }) =>
			fantasyTeams?.length ? (gameweeks ?? []) : [],
		);
	if (await isWorthwhile(load))
		await open(builder, e("kv-related-teams", { gameweek }), {
			label: t("@related_teams.title"),
			// As the question before the save.
			class: "promt-modal",
		});
}

/** The same line-up for other tournaments, once a new entry is saved. */
export async function offerTournaments(
	builder: TeamCreation,
	team?: FantasyTeam,
): Promise<void> {
	const { accountBalance, context, financial, gameweek, skipRelated, t, user } =
		builder;
	if (user?.role === "tester" || context === "edit" || skipRelated) return;
	builder.emit("relatedTournaments", { gameweek });
	if (!team?.tournament || isSwitchedOff()) return;
	const load = loadOffer(team.tournament, accountBalance);
	const found = load.then(({ tournaments }) => tournaments);
	if (await isWorthwhile(found, { canWait: true }))
		await open(
			builder,
			e("kv-related-tournaments", { team, financial, accountBalance }),
			{ label: t("@tournaments.related_title") },
		);
}
