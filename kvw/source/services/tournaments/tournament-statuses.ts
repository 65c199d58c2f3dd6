import type { TournamentStatus } from "../../models/tournament";

/** The groups in which people look for tournaments, with the statuses behind them. */
export const statuses: Record<string, TournamentStatus[]> = {
	open: ["waiting"],
	running: ["in_progress", "pending_confirmation"],
	closed: ["closed", "cancelled"],
};

export const groups = Object.keys(statuses);

export const statusesOf = (chosen: readonly string[]): TournamentStatus[] =>
	chosen.flatMap((group) => statuses[group] ?? []);

/** How an address names the chosen groups: one by its name, several as "all". */
export const nameOf = (chosen?: readonly string[]): string | undefined =>
	chosen && chosen.length > 1 ? "all" : chosen?.[0];
