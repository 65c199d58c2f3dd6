import type { PositionName } from "../../../../kelvane-rules";
import {
	Attribute,
	Component,
	ComponentElement,
	factory,
	Template,
} from "../../lib/component";
import type { Changes } from "../../lib/frame";
import { mixin } from "../../lib/mixin";
import type { Answer } from "../../lib/model";
import { Token } from "../../lib/token";
import type { DreamTeamPlayer } from "../../models/dream-team-player";
import { FantasyPlayer } from "../../models/fantasy-player";
import {
	type Candidate,
	FantasyPlayerCollection,
} from "../../models/fantasy-player-collection";
import { FantasyTeam } from "../../models/fantasy-team";
import { Gameweek } from "../../models/gameweek";
import type { GameweekSubstitution } from "../../models/gameweek-substitution";
import { Tournament } from "../../models/tournament";
import type { DraggingEvent } from "../../services/drag-and-drop";
import "../../services/drag-and-drop";
import emitter from "../../services/emitter";
import fantasyListener from "../../services/fantasy-listener";
import loadTeam from "../../services/load-team";
import { ordinal } from "../../services/ordinal";
import { isUnanswered, StrayAnswer } from "../../services/request";
import screen from "../../services/screen";
import { type Translate, Translation } from "../../services/translation";
import "../../atoms/button/button";
import "../../atoms/icons/icons";
import "../no-peeking/no-peeking";
import "../player/player";
import "../substitutions/substitutions";
import template from "./template";

const KEEPER_PLACE = "sub_goalkeeper";
const FREESTYLE = "freestyle_";

/**
 * A line-up on its sport's field, with the bench below. While a team is built, players are dragged to
 * their places on wide screens, and taps ask the host for the pick list or for what can be done with a
 * player.
 *
 * Custom properties: a white label's own pictures, `--football-background` and the same for the other
 * sports, lie over the field that is drawn here; `--football-background-mobile` up to 800 px.
 *
 * @attr {String} context "new" or "edit" while a team is built, "composed" for one that nobody has
 * entered; otherwise the field loads the entry itself and follows it
 * @attr {FantasyTeam} team the entry
 * @attr {Tournament} tournament
 * @attr {Gameweek} gameweek
 * @attr {FantasyPlayerCollection} fantasy-player-collection the line-up
 * @attr {Number} round the round to load
 * @attr {String} stage the last round of a stage, to load instead
 * @attr {String} token the invitation to a private tournament, which it names
 * @attr {FantasyPlayer} drag-player lights up the places of his position
 * @attr {String} status-fallback what players count as whose club has told no line-up
 * @fires tap:fantasy-player {fantasyPlayer, gameweek, tournament}
 * @fires open:sidemenu {position, benchPosition} an empty place is to be filled
 * @fires changed:fantasy-players after every drop
 * @slot header above the field
 * @slot footer between field and bench
 * @slot player-… behind the name of the real player with this id
 */
@Component("kv")
@Template(template)
@Translation("field")
@Attribute("team", FantasyTeam)
@Attribute("tournament", Tournament)
@Attribute("gameweek", Gameweek)
@Attribute("fantasy-player-collection", FantasyPlayerCollection)
@Attribute("round", Number)
@Attribute("stage", String)
@Attribute("token", String)
@Attribute("drag-player", FantasyPlayer)
@Attribute("status-fallback", String)
@mixin(fantasyListener)
export class Field extends ComponentElement {
	declare t: Translate;
	declare team: FantasyTeam | undefined;
	declare tournament: Tournament | undefined;
	declare gameweek: Gameweek | undefined;
	declare fantasyPlayerCollection: FantasyPlayerCollection | undefined;
	declare round: number | undefined;
	declare stage: string | undefined;
	declare token: string | undefined;
	declare dragPlayer: FantasyPlayer | undefined;
	declare statusFallback: string | undefined;

	/** The best players of a round, each shown with his points and price there. */
	dreamTeam?: readonly DreamTeamPlayer[] | undefined;
	/** The automatic substitutions that the entry came with. */
	gameweekSubstitutions: readonly GameweekSubstitution[] = [];
	$isLoading = false;
	/** Why nothing was heard of the entry. */
	failure?: unknown;
	/** The entry may not be seen: it is somebody else's, and the round has not begun … */
	isForbidden = false;
	/** … or its tournament is private. */
	forbiddenPrivate = false;

	/** What the last load was asked for. */
	#subject = "";

	get context(): string {
		return this.getAttribute("context") ?? "show";
	}

	/** Whether the line-up can only be looked at. */
	get isFixed(): boolean {
		return this.context === "show";
	}

	// --- entry -------------------------------------------------------------------------------

	override attached() {
		this.listen(emitter, "socket:reload", () => this.load(true));
		this.load();
	}

	override changed(changes: Changes) {
		if (this.#subject === this.#asked) return;
		// Nobody sees one team under another one's name.
		if (this.isFixed && (changes.has("team") || changes.has("tournament"))) {
			this.gameweek = undefined;
			this.fantasyPlayerCollection = undefined;
		}
		this.load();
	}

	get #asked(): string {
		const { context, round, stage, team, tournament } = this;
		return [context, tournament?.id, team?.id, round, stage].join(" ");
	}

	load(reload = false): void {
		const { context, tournament } = this;
		this.#subject = this.#asked;
		if (!tournament) return;
		if (context === "new")
			this.update(tournament.load().then(({ tournament }) => ({ tournament })));
		else if (context === "show") this.update(this.#loadEntry(reload));
	}

	async #loadEntry(reload: boolean): Promise<Answer> {
		const { context, round, stage, team, token, tournament } = this;
		this.$isLoading = true;
		this.render();
		try {
			const answer = await this.latest(
				"entry",
				loadTeam({
					team,
					tournament,
					context,
					token,
					round,
					stage: Number(stage) || undefined,
					reload,
				}),
			);
			// A later load brings what is to be shown.
			if (!answer) return {};
			this.#settle();
			return { gameweekSubstitutions: [], ...answer };
		} catch (error) {
			console.warn(error);
			this.#settle();
			if (isUnanswered(error) || error instanceof StrayAnswer) {
				// What is there was true a moment ago.
				if (!reload || !this.fantasyPlayerCollection) this.failure = error;
				return {};
			}
			const { reason } = (error ?? {}) as { reason?: string };
			this.isForbidden = true;
			this.forbiddenPrivate = reason === "invalid_share_token";
			return {};
		}
	}

	#settle() {
		this.$isLoading = false;
		this.failure = undefined;
		this.isForbidden = false;
		this.forbiddenPrivate = false;
	}

	/** An invitation names its tournament. */
	tokenChange() {
		const { sub } = Token.decodeJwt(this.token);
		if (sub && Number(sub) !== this.tournament?.id)
			this.tournament = Tournament.instance(Number(sub));
	}

	// --- places ------------------------------------------------------------------------------

	/** Whether riders stand anywhere, since they have no positions. */
	get isFreestyle(): boolean {
		return this.tournament?.sport === "cycling_vm";
	}

	/** The areas of the field: one for each position, or one for each rider. */
	get positions(): readonly string[] {
		const { tournament } = this;
		if (!this.isFreestyle) return tournament?.positions ?? [];
		const count = tournament?.maxPlayersPerTeam ?? 0;
		return Array.from({ length: count }, (_, place) => FREESTYLE + place);
	}

	/** The bench players who have come in by themselves. */
	get #substitutions(): readonly GameweekSubstitution[] {
		if (!this.isFixed) return [];
		// Those of a running round come with the live news.
		const { gameweek, gameweekSubstitutions } = this;
		return [
			...new Set([
				...gameweekSubstitutions,
				...(gameweek?.gameweekSubstitutions ?? []),
			]),
		];
	}

	/** Those who stand in an area now. */
	playersFor(position: string): readonly FantasyPlayer[] {
		const { fantasyPlayers = [] } = this.fantasyPlayerCollection ?? {};
		if (this.isFreestyle) {
			const player = fantasyPlayers[Number(position.slice(FREESTYLE.length))];
			return player ? [player] : [];
		}
		const changes = this.#substitutions;
		return fantasyPlayers.filter(
			(player) =>
				player.position === position &&
				!changes.some(({ outPlayer }) => outPlayer === player) &&
				(player.benchPosition === "field" ||
					changes.some(({ inPlayer }) => inPlayer === player)),
		);
	}

	/** How many places of a position have to be filled yet. */
	requiredSlots(position: string): number {
		const lineUp = this.fantasyPlayerCollection;
		const least = lineUp?.minPlayers[position] ?? 0;
		const there = lineUp?.playersInFormation(position).length ?? 0;
		return Math.max(0, least - there);
	}

	/** How many more there may be. */
	freeSlots(position: string): number {
		const lineUp = this.fantasyPlayerCollection;
		if (!lineUp || lineUp.hasEnoughTotal) return 0;
		const least = lineUp.minPlayers[position] ?? 0;
		const most = lineUp.maxPlayers[position] ?? 0;
		const there = lineUp.playersInPosition(position).length;
		return Math.max(0, most - Math.max(least, there));
	}

	// --- bench -------------------------------------------------------------------------------

	get hasBench(): boolean {
		const { goalkeeperSubstitutes, substitutes } = this.tournament ?? {};
		return Boolean(substitutes || goalkeeperSubstitutes);
	}

	get benchSlots(): readonly string[] {
		const { goalkeeperSubstitutes, substitutes = 0 } =
			this.fantasyPlayerCollection ?? {};
		const numbered = Array.from(
			{ length: substitutes },
			(_, place) => `sub${place + 1}`,
		);
		return goalkeeperSubstitutes ? [KEEPER_PLACE, ...numbered] : numbered;
	}

	playerAtSlot(slot: string): FantasyPlayer | undefined {
		const player = this.fantasyPlayerCollection?.fantasyPlayers.find(
			({ benchPosition }) => benchPosition === slot,
		);
		const change = this.#substitutions.find(
			({ inPlayer }) => inPlayer === player,
		);
		return change?.outPlayer ?? player;
	}

	benchOrdinal(slot: string): string {
		return ordinal(Number(slot.slice(-1)));
	}

	/** The position whose players are offered for a bench place. */
	switchSubPos(slot: string): PositionName | undefined {
		if (slot === KEEPER_PLACE) return "goalkeeper";
		const { positions = [], sport } = this.tournament ?? {};
		const usual = sport === "basket" ? "forward_small" : "defender";
		return positions.includes(usual)
			? usual
			: positions.find((position) => position !== "goalkeeper");
	}

	// --- taps --------------------------------------------------------------------------------

	selectPlayer(fantasyPlayer: FantasyPlayer) {
		const { gameweek, tournament } = this;
		if (!this.isFixed)
			this.emit("tap:fantasy-player", { fantasyPlayer, gameweek, tournament });
	}

	openPlayers(position?: string, benchPosition?: string) {
		this.emit("open:sidemenu", { position, benchPosition });
	}

	// --- drags -------------------------------------------------------------------------------

	drag({ dragging }: DraggingEvent, player: FantasyPlayer) {
		if (screen.isDevice || this.isFixed) dragging.cancel = true;
		else Object.assign(dragging, { fantasyPlayer: player, dragPlayer: player });
	}

	/** Shows where somebody belongs who is held over the field. */
	hover({ dragging }: DraggingEvent, isOver: boolean) {
		const { dragPlayer, isDisabled } = dragging;
		this.dragPlayer =
			isOver && !isDisabled ? (dragPlayer as FantasyPlayer) : undefined;
	}

	dropOnField({ dragging }: DraggingEvent) {
		const player = candidateOf(dragging);
		const lineUp = this.fantasyPlayerCollection;
		if (!player || !lineUp || this.isFixed) return;
		// Whoever is put down on the grass again is not a new pick.
		const isThere = lineUp.contains(player)?.benchPosition === "field";
		if (!isThere) lineUp.add(player);
		this.#tell();
	}

	dropOnPlayer(event: DraggingEvent, target: FantasyPlayer) {
		const { dragging } = event;
		const player = candidateOf(dragging);
		if (!player || this.isFixed) return;
		event.stopPropagation();
		if (dragging.fantasyPlayer) target.swap(player as FantasyPlayer);
		else if (player.realPlayerId !== target.realPlayerId)
			this.fantasyPlayerCollection?.add(player, target.benchPosition, {
				insteadOf: target,
			});
		this.#tell();
	}

	dropOnSlot(event: DraggingEvent, slot: string) {
		const player = candidateOf(event.dragging);
		if (!player || this.isFixed) return;
		event.stopPropagation();
		if (slot === KEEPER_PLACE && player.position !== "goalkeeper") return;
		this.fantasyPlayerCollection?.add(player, slot);
		this.#tell();
	}

	#tell() {
		this.emit("changed:fantasy-players").render();
	}

	// --- picture -----------------------------------------------------------------------------

	/** Sends the server a picture of the line-up, for the team's page. */
	async syncTeamPlayImage(team: FantasyTeam): Promise<void> {
		const field = this.shadowRoot?.querySelector(".kvs-fantasy_field");
		if (!field) return;
		try {
			const { upload } = await import("./snapshot");
			console.log(await upload(field, team));
		} catch (error) {
			console.error(error);
		}
	}
}

/** Whom a drag brings: a picked player, or one of the pick list; nobody when it came from above. */
function candidateOf({
	fantasyPlayer,
	isDisabled,
	realTeamMembership,
}: DraggingEvent["dragging"]): Candidate | undefined {
	if (isDisabled) return undefined;
	return (fantasyPlayer ?? realTeamMembership) as Candidate | undefined;
}

export default factory(Field);

declare global {
	interface HTMLElementTagNameMap {
		"kv-field": Field;
	}
}
