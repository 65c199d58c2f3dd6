/*
 * Puts the refusal of a player into words by asking the line-up in a fixed order, where the first
 * match wins: position full, then club full.
 */
import type { Candidate } from "../../models/fantasy-player-collection";
import { RealTeam } from "../../models/real-team";
import type { BuilderState } from "./state";

/** Why a player can't come into the line-up, as a text. */
export function refusalOf(builder: BuilderState, player: Candidate): string {
	const { fantasyPlayerCollection: lineUp, sport, t } = builder;
	const about = (position?: string | null) => ({
		position: t(`${sport}_${position}_full`),
	});
	if (lineUp?.hasEnoughPosition(player.position))
		return t("error_position_filled", about(player.position));
	if (lineUp?.hasEnoughTeam(player.realTeamId)) {
		const team = RealTeam.instance(player.realTeamId).name;
		return t("error_team_filled", { team });
	}
	// Position and club both have room here, so the position still missing is named.
	return t("missing_position", about(lineUp?.missingPosition));
}
