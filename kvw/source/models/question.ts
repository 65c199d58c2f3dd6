import { Base, belongsTo, hasMany, model } from "../lib/model";
import type { Assertion } from "./assertion";
import type { Choice } from "./choice";
import type { RealTeam } from "./real-team";
import type { Season } from "./season";
import type { Tournament } from "./tournament";

/** A player's fields, and how he is shown. */
type ShownPlayer = Record<string, unknown> & {
	fullName: string;
	position: string | null | undefined;
	positionKey: string | undefined;
	/** The name of his team. */
	team: string;
	shirt: string | undefined;
};

type Stated =
	/** The position and the second team are those of the season's membership. */
	| {
			type: "realPlayer";
			player: ShownPlayer;
			position?: string;
			team?: RealTeam;
	  }
	| { type: "realTeam"; player?: never; team: RealTeam }
	| { type: "draw"; player?: never; team?: never };

/** A choice as the prediction screens show it, by what it states. */
export type ChoiceValue = { id: number } & Stated;

/** A bonus question of a prediction tournament. */
@model()
@belongsTo("tournament")
@hasMany("choices")
export class Question extends Base {
	declare tournament: Tournament | undefined;
	declare choices: Choice[];

	declare tournamentId: number | undefined;
	/** Its text. */
	declare question: string;
	/** What a right answer is worth. */
	declare points: number;
	/** The market of its choices. */
	declare game: string;
	declare event: string;
	/** The id of the choice that the user has picked. */
	declare answer: number | undefined;

	/** Whether the choices are few enough to stand side by side. */
	get isRadio(): boolean {
		return this.choices.length <= 3;
	}

	get choiceValues(): ChoiceValue[] {
		return this.choices.map(({ id, assertion }) => ({
			id,
			...shown(assertion),
		}));
	}

	/** Whether players could tell its choices apart: they see whom each names, or a draw. */
	get isClear(): boolean {
		const seen = this.choiceValues.map(({ player, team, type }) =>
			[type, (player ?? team)?.id].join(),
		);
		return new Set(seen).size === seen.length;
	}

	override toJSON(): Record<string, unknown> {
		return {
			...super.toJSON(),
			choices: this.choices.map(({ assertion }) => sent(assertion)),
		};
	}
}

/** The seasons in which a player's team is looked up. */
function seasonsOf(assertion: Assertion): (Season | undefined)[] {
	const { season, tournament, realMatch } = assertion;
	if (season) return [season];
	return tournament ? (tournament.seasons ?? []) : [realMatch?.season];
}

function shown(assertion?: Assertion): Stated {
	const { realPlayer, realTeam } = assertion ?? {};
	if (!assertion || !realPlayer)
		return realTeam ? { type: "realTeam", team: realTeam } : { type: "draw" };
	const seasons = seasonsOf(assertion);
	const membership = realPlayer.realTeamMemberships.find(
		({ season }) => season && seasons.includes(season),
	);
	return {
		type: "realPlayer",
		player: {
			...realPlayer,
			fullName: realPlayer.fullName,
			position: assertion.position,
			positionKey: assertion.positionKey("short"),
			team: realTeam?.name ?? "",
			shirt: realTeam?.shirt,
		},
		...(membership && {
			position: membership.position,
			team: membership.realTeam,
		}),
	};
}

/** A choice as it is sent: what it states, of each kind only the narrowest field. */
function sent(assertion?: Assertion): Record<string, unknown> {
	if (!assertion) return {};
	if (assertion.draw) return { draw: true, id: assertion.id };
	const json = assertion.toJSON();
	delete json.seasonId;
	delete json[json.realPlayerId ? "realTeamId" : "realPlayerId"];
	const scopes = ["realMatchId", "rounds", "round"];
	const narrowest = scopes.find((name) => json[name]);
	for (const name of scopes) if (name !== narrowest) delete json[name];
	return json;
}

declare global {
	interface GameRecords {
		Question: Question;
	}
}
