/*
 * Describes a team through what it is called, which pictures stand for it and where it came in its
 * group. Names ask the translation first and fall back on the stored text, while pictures prefer
 * the white label's ids to the team's own. Group and outcome have no fields of their own: both are
 * parsed out of the same tag.
 */
import {
	endpoint,
	hasMany,
	hasOne,
	keep,
	kept,
	model,
	Resource,
} from "../lib/model";
import { config } from "../services/config";
import { type Translate, Translation } from "../services/texts/translation";
import type { CupResults } from "./cup-results";
import type { Prediction } from "./prediction";
import type { RealMatchEvent } from "./real-match-event";
import type { RealMatchParticipation } from "./real-match-participation";
import type { RealTeamMembership } from "./real-team-membership";
import type { WhiteLabelRealTeam } from "./white-label-real-team";

const outcomes: Readonly<Record<string, "winner" | "runner_up">> = {
	1: "winner",
	2: "runner_up",
};

/** A real team or club. */
@model()
@endpoint("real_teams")
@Translation("real_team")
@hasMany("realTeamMemberships")
@hasMany("realMatchParticipations")
@hasMany("realMatchEvents")
@hasMany("predictions")
@hasMany("cupResults")
@hasOne("whiteLabelRealTeam")
export class RealTeam extends Resource {
	declare static all: RealTeam[];

	declare t: Translate;
	declare realTeamMemberships: RealTeamMembership[];
	declare realMatchParticipations: RealMatchParticipation[];
	declare realMatchEvents: RealMatchEvent[];
	declare predictions: Prediction[];
	declare cupResults: CupResults[];
	/** The white label's own pictures. */
	declare whiteLabelRealTeam: WhiteLabelRealTeam | undefined;

	declare uid: string;
	declare abbr: string | null | undefined;
	declare shirtId: number | null | undefined;
	declare emblemId: number | null | undefined;
	declare extra: { tag?: string | null } | null | undefined;

	/** As the language has it, else as it is stored. */
	get name(): string {
		return this.t(`name.team_${this.id}`, {}, this.storedName);
	}
	/**
	 * Null is kept as undefined; without a translation the name then reads as an empty string.
	 */
	set name(value: string | null | undefined) {
		keep(this, "name", value ?? undefined);
	}

	/** In whatever language: partners know it by this name. */
	get storedName(): string {
		// Reads the kept value directly, since `name` itself falls back on this getter and would
		// call it without end.
		return kept<string>(this, "name") ?? "";
	}

	/** Its abbreviation, else the first three letters. */
	get short(): string {
		// An abbreviation wins over the translation, and an empty one counts as none.
		if (this.abbr) return this.abbr.toUpperCase();
		const start = this.storedName.slice(0, 3).toUpperCase();
		return this.t(`short.team_${this.id}`, {}, start);
	}

	get shirt(): string {
		// An id of 0 counts as missing here, so it falls through to the team's own and then to the
		// placeholder.
		const id = this.whiteLabelRealTeam?.shirtId || this.shirtId;
		return picture(id, "football_shirt_placeholder");
	}

	/** The emblem. */
	get icon(): string {
		const id = this.whiteLabelRealTeam?.emblemId || this.emblemId;
		return picture(id, "team_logo_placeholder");
	}

	/** Its group and place in a cup, such as "A 2". */
	get tag(): string {
		return this.extra?.tag ?? "";
	}

	get group(): string | undefined {
		// The first run of word characters: "A 2" gives "A", but "A2" would give "A2". An empty
		// tag gives undefined.
		return /\w+/.exec(this.tag)?.[0];
	}

	get outcome(): "winner" | "runner_up" | undefined {
		// The first digits tell the place: "A 2" gives "runner_up", "A 3" undefined. A tag without
		// digits becomes NaN, which finds no outcome either.
		const place = /\d+/.exec(this.tag)?.[0];
		return outcomes[Number(place)];
	}
}

const picture = (id: number | null | undefined, placeholder: string) =>
	config.asset(
		id ? `/uploads/assets/${id}.svg` : `/placeholders/${placeholder}.svg`,
	);

declare global {
	interface GameRecords {
		RealTeam: RealTeam;
	}
}
