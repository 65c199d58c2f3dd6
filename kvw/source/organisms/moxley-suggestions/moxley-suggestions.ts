import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import type { BetSlip } from "../../models/bet-slip";
import { Book } from "../../models/betting";
import { FantasyTeam } from "../../models/fantasy-team";
import type { Odds } from "../../models/odds";
import type { RealPlayer } from "../../models/real-player";
import type { RealTeam } from "../../models/real-team";
import { SmallTask } from "../../services/loading/task";
import { complete } from "../../services/network/request";
import { discard } from "../../services/shared-slip";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../bet-slip/bet-slip";
import { draw, type Offer } from "./draw";
import template from "./template";

/**
 * Ready-made bet slips that fit an entry. Each can be changed and placed, and another one drawn in its
 * place.
 *
 * Custom properties: `--suggestion-columns`, which a change of `columns` sets.
 *
 * @attr {FantasyTeam} team
 * @attr {String} round of the entry
 * @attr {Number} columns
 * @attr {Number} stake of every slip
 * @attr {Number} size how many slips there are, if not one
 */
@Component("kv")
@Template(template)
@Translation("quiz_creation")
@Attribute("team", FantasyTeam)
@Attribute("round", String)
@Attribute("columns", Number)
@Attribute("stake", Number)
@Attribute("size", Number)
export class MoxleySuggestions extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare round: string | undefined;
	declare columns: number | undefined;
	declare stake: number | undefined;
	declare size: number | undefined;

	odds?: readonly Odds[];
	scores?: Offer["scores"];
	realPlayers?: readonly RealPlayer[];
	realTeams?: readonly RealTeam[];
	/** A place is empty only from the placement of its slip until the next drawing. */
	betSlips: (BetSlip | undefined)[] = [];

	readonly offer = new SmallTask(
		this,
		(team: FantasyTeam) => this.#loadSlips(team),
		"betSlips",
	).take((offer) => Object.assign(this, offer));

	override attached() {
		this.load();
	}

	override changed(changes: Changes) {
		if (changes.has("columns"))
			this.style.setProperty("--suggestion-columns", String(this.columns ?? 1));
		this.load();
	}

	async load(): Promise<void> {
		if (this.team) await this.offer.run(this.team);
	}

	async #loadSlips(team: FantasyTeam) {
		const { round, size } = this;
		const { gameweek } = await team.load(round ? { round } : {});
		const { fantasyPlayerCollection, tournament } = gameweek ?? {};
		const { fantasyPlayers = [] } = fantasyPlayerCollection ?? {};
		const realPlayers = fantasyPlayers.flatMap(
			({ benchPosition, realPlayer }) =>
				(benchPosition === "field" && realPlayer) || [],
		);
		const realTeams = [
			...new Set(fantasyPlayers.flatMap(({ realTeam }) => realTeam ?? [])),
		];
		const offer = await Book.load({
			match_collection_id: tournament?.matchCollection?.id,
			fantasy_player_collection_id: fantasyPlayerCollection?.id,
		});
		const { odds, scores } = complete(offer, "odds");
		const betSlips = Array.from({ length: size || 1 }, () =>
			this.generateBetslip(odds, realTeams, realPlayers, scores),
		);
		return { odds, scores, realPlayers, realTeams, betSlips };
	}

	generateBetslip(
		odds: Offer["odds"] = [],
		realTeams: Offer["realTeams"] = [],
		realPlayers: Offer["realPlayers"],
		scores: Offer["scores"],
	): BetSlip {
		return draw({ odds, realPlayers, realTeams, scores }, this.stake);
	}

	/** Draws another slip from what is already loaded. */
	generateNew(place: number) {
		const { odds, realPlayers, realTeams, scores } = this;
		this.replace(
			place,
			this.generateBetslip(odds, realTeams, realPlayers, scores),
		);
	}

	replace(place: number, slip: BetSlip | undefined) {
		const before = this.betSlips[place];
		if (before && before !== slip) discard(before);
		this.betSlips = this.betSlips.with(place, slip);
		this.render();
	}
}

export default factory(MoxleySuggestions);

declare global {
	interface HTMLElementTagNameMap {
		"kv-moxley-suggestions": MoxleySuggestions;
	}
}
