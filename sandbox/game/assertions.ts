import { resource } from "../frame/part";
import type { Row } from "../frame/records";
import type { World } from "../frame/world";

/** Something that one can bet on, pick or answer. A draw names neither team nor player. */
export interface Assertion {
	id: number;
	assertionGroupId: number;
	seasonId?: number;
	/** The match that it is about … */
	realMatchId?: number;
	/** … or the round or the rounds of its season. */
	round?: number;
	rounds?: number[];
	realTeamId?: number;
	realPlayerId?: number;
	position?: string;
	/** The line, half a unit above the one that is shown; points times the sport's factor. */
	value?: number;
	over?: boolean;
	draw?: boolean;
	/** Its place in a pick'em row, from 0. */
	rowIndex?: number;
	/** Absent while it is open, and when the stakes go back. */
	status?: "won" | "lost";
	/** The points that decided. */
	result?: number;
}

declare module "../frame/records" {
	interface GameRecords {
		assertions: Assertion;
	}
}

type Member = Row<"game", "realTeamMemberships">;

/** The players whom these are about, as members of their teams. */
export function membersIn(
	{ realTeamMemberships }: World["game"],
	assertions: readonly Assertion[],
): Member[] {
	const members = assertions.flatMap(({ realPlayerId = 0, seasonId }) =>
		realTeamMemberships
			.where("realPlayerId", realPlayerId)
			.filter((member) => member.seasonId === seasonId),
	);
	return [...new Set(members)];
}

export default resource({ api: "game", name: "assertions" });
