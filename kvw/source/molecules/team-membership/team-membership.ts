import {
	Attribute,
	Attributes,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import { Gameweek } from "../../models/gameweek";
import type { RealMatch } from "../../models/real-match";
import type { RealPlayer } from "../../models/real-player";
import { RealTeamMembership } from "../../models/real-team-membership";
import type { Season } from "../../models/season";
import { Tournament } from "../../models/tournament";
import { isDrawn } from "../../services/overlays/focus";
import { areNear, isSecond } from "../../services/page/double-click";
import { askedFor } from "../../services/teams/transfer-costs";
import { type Translate, Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import template from "./template";

const steps: Readonly<Record<string, number>> = {
	ArrowLeft: -1,
	ArrowRight: 1,
};

/**
 * A player who can be picked, as a row of the pick list. A press on him asks for him to be picked or
 * dropped, one on his shirt for his profile, and the star marks him as a favourite.
 *
 * The row takes the focus when its list gives it a `tabindex`. Enter and the space bar press it, the
 * arrows to the sides lead to shirt and star.
 *
 * @attr {RealTeamMembership} player
 * @attr {Tournament} tournament
 * @attr {Gameweek} gameweek the round that is being built: it says what he costs the team
 * @attr {Number} round that of the match, and of the price where there is no `gameweek`
 * @attr {Boolean} added he is picked
 * @attr {String} status-fallback his status where no line-up is known
 * @attr {Boolean} team-disabled there is no room for him
 * @attr {Boolean} hide-favourite shows no star
 * @attr {String} affordable "true" or "false"
 * @cssprop --team-membership-start, --team-membership-figure the width of mark and shirt, and of each figure
 * @cssprop --player-info "none" where no profile can be opened
 * @fires toggle:real-team-membership {realTeamMembership}
 * @fires show:real-player {realPlayer, season, round}
 * @fires favourite:not-logged-in {error} the star could not be set
 * @slot lies over the row
 */
@Component("kv")
@Template(template)
@Translation("player_table")
@Attribute("player", RealTeamMembership)
@Attribute("tournament", Tournament)
@Attribute("gameweek", Gameweek)
@Attribute("round", Number)
@Attribute("added", Boolean)
@Attribute("status-fallback", String)
@Attribute("team-disabled", Boolean)
@Attribute("hide-favourite", Boolean)
@Attributes("affordable")
export class TeamMembership extends ComponentElement {
	declare t: Translate;
	declare player: RealTeamMembership | undefined;
	declare tournament: Tournament | undefined;
	declare gameweek: Gameweek | undefined;
	declare round: number | undefined;
	declare added: boolean;
	declare statusFallback: string | undefined;
	declare teamDisabled: boolean;
	declare hideFavourite: boolean;
	declare affordable: string | undefined;
	declare fires: {
		"toggle:real-team-membership": { realTeamMembership: RealTeamMembership };
		"show:real-player": {
			realPlayer: RealPlayer;
			season: Season | undefined;
			round?: number;
		};
		"favourite:not-logged-in": { error: unknown };
	};

	#pressed?: MouseEvent;
	/** Who stood here when mouse or finger came down. */
	#meant?: RealTeamMembership | undefined;

	override created() {
		this.addEventListener("pointerdown", () => {
			this.#meant = this.player;
		});
		this.addEventListener("mousedown", (event) => {
			this.#pressed = event;
		});
		this.addEventListener("click", (event) => {
			// The list may have gone on to another position during the press.
			const player = event.detail ? this.#meant : undefined;
			// A double click picks once, and its second half is not meant for whoever is there by then.
			if (!isSecond(event) && !this.#wasDragged(event))
				this.press(event, player);
		});
		this.addEventListener("keydown", (event) => this.onKey(event));
	}

	/** Whoever drags a row and lets it go where it was gets a click, too. */
	#wasDragged(event: MouseEvent): boolean {
		return Boolean(
			event.detail && this.#pressed && !areNear(event, this.#pressed),
		);
	}

	get match(): RealMatch | undefined {
		return this.#matchOf(this.player);
	}

	#matchOf(player?: RealTeamMembership): RealMatch | undefined {
		if (!this.round) return undefined;
		return player?.match(this.tournament, this.round);
	}

	get price(): number {
		return askedFor(this.player, this);
	}

	/** Whether he has become dearer since the team bought him, so that a sale brings less. */
	get isTaxed(): boolean {
		const { gameweek, player, round, tournament } = this;
		if (!player || !tournament) return false;
		const bought = gameweek?.initialPrices?.[player.realPlayerId];
		return Boolean(bought) && Number(bought) < player.price(tournament, round);
	}

	press(event: MouseEvent, player = this.player) {
		const isOn = (selector: string) =>
			event
				.composedPath()
				.some((node) => node instanceof Element && node.matches(selector));
		if (isOn(".info-modal")) this.show(player);
		else if (isOn(".player-favourite")) this.toggleFavourite(player);
		else this.toggle(player);
	}

	onKey(event: KeyboardEvent) {
		const buttons = this.shadowRoot?.querySelectorAll("button") ?? [];
		const stops: HTMLElement[] = [this, ...buttons].filter(isDrawn);
		const place = stops.indexOf(event.composedPath()[0] as HTMLElement);
		const next = stops[place + (steps[event.key] ?? 0)];
		if (event.key in steps) next?.focus();
		else if (place === 0 && ["Enter", " "].includes(event.key)) this.toggle();
		else return;
		event.preventDefault();
	}

	toggle(player = this.player) {
		if (player)
			this.emit("toggle:real-team-membership", { realTeamMembership: player });
	}

	show(player = this.player) {
		const { realPlayer, season } = player ?? {};
		const round = season?.isCycling
			? this.#matchOf(player)?.gameweek
			: undefined;
		if (!realPlayer) return;
		this.emit("show:real-player", {
			realPlayer,
			season,
			...(round !== undefined && { round }),
		});
	}

	async toggleFavourite(player = this.player): Promise<void> {
		try {
			await player?.realPlayer?.toggleFavourite();
			this.render();
		} catch (error) {
			this.emit("favourite:not-logged-in", { error });
		}
	}
}

export default factory(TeamMembership);

declare global {
	interface HTMLElementTagNameMap {
		"kv-team-membership": TeamMembership;
	}
}
