import { Attribute, Component, factory, Template } from "../../lib/component";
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
import { Tournament } from "../../models/tournament";
import type { DraggingEvent } from "../../services/drag-and-drop";
import emitter from "../../services/emitter";
import fantasyListener from "../../services/live/fantasy-listener";
import { soon } from "../../services/live/soon";
import loadTeam, {
	HIDDEN,
	isUninvited,
	NO_ROUND,
} from "../../services/load-team";
import { failureKey } from "../../services/network/failure";
import { hasFocus } from "../../services/overlays/focus";
import screen from "../../services/page/screen";
import { Translation } from "../../services/texts/translation";
import "../../atoms/icons/icons";
import "../no-peeking/no-peeking";
import "../player/player";
import "../substitutions/substitutions";
import { KEEPER_PLACE, Places } from "./places";
import template from "./template";

/**
 * A line-up on its sport's field, with the bench below. While a team is built, players are dragged to
 * their places on wide screens, and taps ask the host for the pick list or for what can be done with a
 * player. A host that builds teams imports `services/drag-and-drop`.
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
export class Field extends Places {
	declare fires: {
		"tap:fantasy-player": {
			fantasyPlayer: FantasyPlayer;
			gameweek: Gameweek | undefined;
			tournament: Tournament | undefined;
		};
		"open:sidemenu": {
			position: string | undefined;
			benchPosition: string | undefined;
		};
		"changed:fantasy-players": null;
	};

	/** The best players of a round, each shown with his points and price there. */
	dreamTeam?: readonly DreamTeamPlayer[] | undefined;
	$isLoading = false;
	/** Why the entry could not be loaded. */
	failure?: unknown;
	/** The entry may not be seen: it is somebody else's, and the round has not begun … */
	isForbidden = false;
	/** … or its tournament is private. */
	forbiddenPrivate = false;

	/** What the last load was asked for. */
	#subject = "";

	// --- entry -------------------------------------------------------------------------------

	override attached() {
		const again = soon(this, () => this.load(true));
		this.listen(emitter, "socket:reload", again);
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
			this.forbiddenPrivate = isUninvited(error);
			this.isForbidden =
				this.forbiddenPrivate || [HIDDEN, NO_ROUND].includes(failureKey(error));
			// What is there was true a moment ago.
			const isKnown = reload && this.fantasyPlayerCollection;
			if (!this.isForbidden && !isKnown) this.failure = error;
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

	// --- taps --------------------------------------------------------------------------------

	selectPlayer(fantasyPlayer: FantasyPlayer) {
		const { gameweek, tournament } = this;
		if (!this.isFixed)
			this.emit("tap:fantasy-player", { fantasyPlayer, gameweek, tournament });
	}

	openPlayers(position?: string, benchPosition?: string) {
		this.emit("open:sidemenu", { position, benchPosition });
	}

	/**
	 * Call it when somebody has left his place: if the focus was on the field, it goes on there, with who
	 * has come or with the empty mark.
	 */
	keepFocus(player: FantasyPlayer, hadFocus = hasFocus(this)) {
		if (!hadFocus) return;
		const { benchPosition, position } = player;
		const area = benchPosition === "field" ? position : benchPosition;
		const find = (selector: string) =>
			this.shadowRoot?.querySelector<HTMLElement>(selector);
		this.render(() => {
			if (hasFocus(this)) return;
			const cards = this.shadowRoot?.querySelectorAll("kv-player") ?? [];
			const card = [...cards].find((one) => one.player === player);
			const place = card ?? find(`.${area} .place`) ?? find(".place");
			place?.focus({ preventScroll: true });
		});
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
