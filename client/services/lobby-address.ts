import type { Tournament } from "../../kvw/source/models/tournament";

/**
 * Where the lobby lists pick'em games like this one. It takes its sport from the league, not from the
 * address.
 */
export function lobbyAddress(tournament?: Tournament): string {
	const { seasons, sport = "football" } = tournament ?? {};
	return `/tournaments/${sport}/pickem/${seasons?.[0]?.id ?? "all"}`;
}
