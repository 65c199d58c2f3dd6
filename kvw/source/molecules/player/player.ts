import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { mixin } from "../../lib/mixin";
import { onRecordsChanged } from "../../lib/model/changes";
import { sum } from "../../lib/util";
import { FantasyPlayer } from "../../models/fantasy-player";
import { Gameweek } from "../../models/gameweek";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import type { RealTeam } from "../../models/real-team";
import { exact } from "../../models/rounding";
import type { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import liveResultsListener from "../../services/live/live-results-listener";
import type { MatchUpdate } from "../../services/live/live-updates";
import webSocket from "../../services/live/web-socket";
import { sportRules } from "../../services/sport-rules";
import { ordinal } from "../../services/texts/ordinal";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/bubble/bubble";
import "../../atoms/icons/icons";
import "../../atoms/popover/popover";
import template from "./template";

/**
 * The card of a picked player in one round: his shirt, name and match, and what he costs or how many
 * points he has. It is as wide as its host wants it; a wide one lies on its side.
 *
 * Whatever holds the card may make it a drag source or a drop target by listening for the drag events.
 *
 * Custom properties: `--player-width`; `--player-info` with "none" where no profile can be opened;
 * `--player-captaincy-choice` with "none" where a press can make nobody captain any more, and
 * `--player-next-captaincy` with the sign that it would give, "C" without it.
 *
 * @attr {FantasyPlayer} player
 * @attr {Gameweek} gameweek
 * @attr {Tournament} tournament
 * @attr {String} context "new" or "edit" while a team is built, "show" while it is followed,
 * "composed" for one that nobody has entered
 * @attr {String} status-fallback what he counts as whose club has told no line-up
 * @fires show:real-player {realPlayer, season, round} his profile is wanted; `round` in one-day races
 * @fires show:real-player-match {player, gameweek, bonus} what he did in the round is wanted
 * @fires remove:fantasy-player {e, fantasyPlayer}
 * @fires captain:fantasy-player {fantasyPlayer} his captaincy has changed
 * @slot name stands behind the name
 * @slot price-or-score stands in place of points and price
 */
@Component("kv")
@Template(template)
@Translation("player")
@Attribute("player", FantasyPlayer)
@Attribute("gameweek", Gameweek)
@Attribute("tournament", Tournament)
@Attribute("context", String)
@Attribute("status-fallback", String)
@mixin(liveResultsListener)
export class Player extends ComponentElement {
	declare t: Translate;
	declare player: FantasyPlayer | undefined;
	declare gameweek: Gameweek | undefined;
	declare tournament: Tournament | undefined;
	declare context: string | undefined;
	declare statusFallback: string | undefined;
	declare fires: {
		"captain:fantasy-player": { fantasyPlayer: FantasyPlayer };
		"show:real-player": {
			realPlayer: RealPlayer;
			season: Season | undefined;
			round?: number | undefined;
		};
		"show:real-player-match": {
			player: FantasyPlayer | undefined;
			gameweek: Gameweek | undefined;
			bonus: number | undefined;
		};
		"remove:fantasy-player": { e: Event; fantasyPlayer: FantasyPlayer };
	};

	/** Whether a team is being built. */
	get isEditable(): boolean {
		return this.context === "new" || this.context === "edit";
	}

	/** Whether the card tells points. */
	get hasPoints(): boolean {
		return this.context === "show" || this.context === "composed";
	}

	/** The round's own score is no part of the card, and changes all the time. */
	override get shownRecords() {
		const { gameweek, match, player, tournament } = this;
		if (!gameweek || !player || this.isEditable) return super.shownRecords;
		const stats = gameweek.stats[player.realPlayerId] ?? [];
		return [player, tournament, match, ...stats];
	}

	override attached() {
		// Some answers with picks lack their memberships, without which nobody shows: others bring them.
		this.whileAttached(
			onRecordsChanged((records) => {
				const { realTeamMembership } = this.player ?? {};
				if (realTeamMembership && records.has(realTeamMembership))
					this.render();
			}),
		);
		this.listen(webSocket, "fantasy:live", ({ gameweekSubstitutions = [] }) => {
			if (gameweekSubstitutions.length > 0) this.render();
		});
	}

	/** What happens in the matches of others is none of his. */
	onLive({
		realMatches = [],
		realPlayerMatchStats = [],
		removedStats = [],
	}: MatchUpdate): boolean {
		const { gameweek, player } = this;
		if (!gameweek || !player || removedStats.length > 0) return true;
		// The vice captain's points depend on the captain.
		const { captain } = player.fantasyPlayerCollection ?? {};
		const isVice = player.captaincy === "vice_captain";
		const those = isVice && captain ? [player, captain] : [player];
		return those.some(({ realPlayerId, realTeamId }) => {
			const matches = new Set(gameweek.matches[realTeamId]);
			return (
				realMatches.some((match) => matches.has(match)) ||
				realPlayerMatchStats.some(
					(stat) =>
						stat.realPlayerId === realPlayerId ||
						(stat.realMatch && matches.has(stat.realMatch)),
				)
			);
		});
	}

	// --- place -------------------------------------------------------------------------------

	/** After an automatic substitution each of the two stands in the other one's place. */
	get benchSlot(): string | undefined {
		const { gameweek, player } = this;
		if (!gameweek) return undefined;
		for (const { inPlayer, outPlayer } of gameweek.gameweekSubstitutions) {
			if (player === outPlayer) return inPlayer?.benchPosition;
			if (player === inPlayer) return outPlayer?.benchPosition;
		}
		return player?.benchPosition;
	}

	get benchOrdinal(): string {
		const { benchSlot } = this;
		if (!benchSlot || benchSlot === "field") return "";
		if (benchSlot === "sub_goalkeeper") return "Goalie";
		return ordinal(Number(benchSlot.slice(-1)));
	}

	get captainSign(): "C" | "VC" | undefined {
		const { captaincy } = this.player ?? {};
		if (captaincy === "captain") return "C";
		return captaincy === "vice_captain" ? "VC" : undefined;
	}

	/**
	 * While a team is built, players on the field can be made captains: a team's address has no place for
	 * one on the bench. One who is there all the same shows it, and can lose it.
	 */
	get showCaptaincy(): boolean {
		const { benchPosition, fantasyPlayerCollection } = this.player ?? {};
		const canBeMade = !this.hasPoints && benchPosition === "field";
		return Boolean(
			fantasyPlayerCollection?.captains && (canBeMade || this.captainSign),
		);
	}

	// --- price and points --------------------------------------------------------------------

	get price(): number {
		const { context, gameweek, player, tournament } = this;
		if (!tournament) return 0;
		const membership = player?.realTeamMembership;
		if (context === "edit") return gameweek?.taxed(membership) ?? 0;
		return membership?.price(tournament, tournament.editableGameweek) ?? 0;
	}

	/** How long a player was on the field in the round. */
	minutes(player?: FantasyPlayer): number {
		const stats = this.gameweek?.stats[player?.realPlayerId ?? 0] ?? [];
		return sum(stats.map(({ minutesPlayed = 0 }) => minutesPlayed));
	}

	/** The share of his points that a captain gets on top; the vice captain, when the captain was out. */
	get captainBonus(): number {
		const { gameweek, player } = this;
		const { captaincy } = player ?? {};
		if (!captaincy || captaincy === "non_captain" || !this.minutes(player))
			return 0;
		const isOut = !this.minutes(player?.fantasyPlayerCollection?.captain);
		if (captaincy === "vice_captain" && !isOut) return 0;
		return sportRules[gameweek?.sport ?? ""]?.captain ?? 1;
	}

	get points(): number {
		const { gameweek, player } = this;
		if (!gameweek || !player) return 0;
		return exact(gameweek.playerScore(player) * (1 + this.captainBonus));
	}

	// --- match -------------------------------------------------------------------------------

	/** Whether he is in his club's line-up. */
	get status(): string | null | undefined {
		const { gameweek, player, statusFallback = "available" } = this;
		if (!gameweek?.tournament) return undefined;
		return player?.realTeamMembership?.statusType(
			gameweek.tournament,
			statusFallback,
			gameweek.gameweek,
		);
	}

	get match(): RealMatch | undefined {
		const { gameweek, player, tournament } = this;
		if (!gameweek || !tournament) return undefined;
		return player?.match(tournament, gameweek.gameweek);
	}

	get homeTeam(): RealTeam | undefined {
		return this.match?.homeTeam;
	}

	get awayTeam(): RealTeam | undefined {
		return this.match?.isDuel ? this.match.awayTeam : undefined;
	}

	// --- controls ----------------------------------------------------------------------------

	/** The keyboard goes on at his name, which does what a press on the card does. */
	override focus(options?: FocusOptions) {
		this.shadowRoot?.querySelector<HTMLElement>(".name")?.focus(options);
	}

	toggleCaptain() {
		const { context, player } = this;
		if (context === "show" || !player) return;
		const next = player.fantasyPlayerCollection?.captaincy(player.captaincy);
		const isOnField = player.benchPosition === "field";
		player.captaincy = (isOnField && next) || "non_captain";
		this.emit("captain:fantasy-player", { fantasyPlayer: player });
		this.render();
	}

	/** Asks for his profile. */
	show(event: Event) {
		event.stopPropagation();
		const { gameweek, player } = this;
		const { realPlayer, season } = player ?? {};
		if (!realPlayer) return;
		this.emit("show:real-player", {
			realPlayer,
			season,
			...(season?.gameType === "cycling_vm" && { round: gameweek?.gameweek }),
		});
	}

	/** Asks for what he did; the click goes on to whatever holds the card. */
	showMatch(
		_event: Event,
		player = this.player,
		gameweek = this.gameweek,
		bonus = this.captainBonus,
	) {
		this.emit("show:real-player-match", { player, gameweek, bonus });
	}

	override remove(event?: Event) {
		// This is also how a node leaves the page.
		if (!event) {
			super.remove();
			return;
		}
		event.stopPropagation();
		const { player } = this;
		if (player)
			this.emit("remove:fantasy-player", { e: event, fantasyPlayer: player });
	}
}

export default factory(Player);

declare global {
	interface HTMLElementTagNameMap {
		"kv-player": Player;
	}
}
