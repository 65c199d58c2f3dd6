import {
	Attribute,
	Attributes,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { FantasyPlayer } from "../../models/fantasy-player";
import { Gameweek } from "../../models/gameweek";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayerMatchStat } from "../../models/real-player-match-stat";
import { exact } from "../../models/rounding";
import { type Translate, Translation } from "../../services/texts/translation";
import "../match-status/match-status";
import "../player-stats/player-stats";
import { matchesOf } from "./concerned";
import template from "./template";

/**
 * What a picked player did in a round: the matches of his team that concern him, what each has earned
 * him, and how he stands. It loads nothing; the host has the matches and their statistics.
 *
 * Custom properties: `--player-matches-position` with "none" hides his position.
 *
 * @attr {Gameweek} gameweek the entry's round
 * @attr {FantasyPlayer} player
 * @attr {Number} bonus what he earns on top as captain, as a share of his points
 * @attr {String} context "dashboard" adds the points of the round
 */
@Component("kv")
@Template(template)
@Translation("player")
@Attribute("gameweek", Gameweek)
@Attribute("player", FantasyPlayer)
@Attribute("bonus", Number)
@Attributes("context")
export class PlayerMatches extends ComponentElement {
	declare t: Translate;
	declare gameweek: Gameweek | undefined;
	declare player: FantasyPlayer | undefined;
	declare bonus: number | undefined;
	declare context: string | undefined;

	get realMatches(): RealMatch[] {
		const { gameweek, player } = this;
		return gameweek && player ? matchesOf(player, gameweek) : [];
	}

	/** What he did in a match. */
	stats({ id }: RealMatch): RealPlayerMatchStat | undefined {
		const { gameweek, player } = this;
		return gameweek?.stats[player?.realPlayerId ?? 0]?.find(
			({ realMatchId }) => realMatchId === id,
		);
	}

	get points(): number {
		const { bonus = 0, gameweek, player } = this;
		if (!gameweek || !player) return 0;
		return exact(gameweek.playerScore(player) * (1 + bonus));
	}

	/** The name as it stands before the position. */
	realName(name: string): string {
		return `${name}, `;
	}
}

export default factory(PlayerMatches);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player-matches": PlayerMatches;
	}
}
