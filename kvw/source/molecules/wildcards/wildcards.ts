import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Gameweek } from "../../models/gameweek";
import type { Wildcard } from "../../models/wildcard";
import { WildcardActivation } from "../../models/wildcard-activation";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/button/button";
import "../../atoms/table/table";
import template from "./template";

/** What a wildcard is in a round; nothing where it was never meant for it. */
export type WildcardState = "valid" | "activated" | "expired" | undefined;

/**
 * A team's wildcards against the rounds of its tournament, each with a button that plays it.
 *
 * @attr {Gameweek} gameweek any round of the team
 * @attr {Number} current-round the one in which a wildcard can be played
 */
@Component("kv")
@Template(template)
@Translation("wildcards")
@Attribute("gameweek", Gameweek)
@Attribute("current-round", Number)
export class Wildcards extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;
	declare currentRound: number | undefined;

	get wildcards(): readonly Wildcard[] {
		return this.gameweek?.tournament?.wildcards ?? [];
	}

	get rounds(): readonly number[] {
		return this.gameweek?.tournament?.gameweeks ?? [];
	}

	state(wildcard: Wildcard, round: number): WildcardState {
		const { currentRound, gameweek } = this;
		const { fromGameweek, toGameweek, wildcardActivations } = wildcard;
		if (round <= fromGameweek) return undefined;
		const played = wildcardActivations
			.map((activation) => activation.gameweek)
			.find((one) => one && one.fantasyTeam === gameweek?.fantasyTeam);
		if (played?.gameweek === round) return "activated";
		if (!currentRound || round < currentRound) return "expired";
		if (played && played.gameweek < round) return undefined;
		return round <= toGameweek ? "valid" : undefined;
	}

	/** Plays a wildcard. It counts at once, and is taken back when refused. */
	async activate(wildcard: Wildcard): Promise<void> {
		const { currentRound } = this;
		const gameweek = this.gameweek?.fantasyTeam?.gameweeks.find(
			(one) => one.gameweek === currentRound,
		);
		if (!gameweek) return;
		const activation = WildcardActivation.create({ gameweek, wildcard });
		this.render();
		try {
			await activation.save();
		} catch (error) {
			console.error(`${this.localName}:`, error);
		} finally {
			// The answer has brought the stored one.
			activation.remove();
			this.render();
		}
	}
}

export default factory(Wildcards);

declare global {
	interface HTMLElementTagNameMap {
		"kv-wildcards": Wildcards;
	}
}
