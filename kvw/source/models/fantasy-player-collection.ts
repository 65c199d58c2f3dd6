import type { SportName } from "../../../kelvane-rules";
import { mixin } from "../lib/mixin";
import { endpoint, hasMany, model, Resource } from "../lib/model";
import { Token } from "../lib/token";
import { positionKey } from "../services/sport-rules";
import type { BenchPosition, Captaincy, FantasyPlayer } from "./fantasy-player";
import { formation, type Players, sportOf } from "./formation";
import type { Gameweek } from "./gameweek";

/** Whoever may be picked: a membership, a player of another line-up, a dream-team player. */
export interface Candidate {
	readonly realPlayerId: number;
	readonly realTeamId?: number;
	readonly position?: string | null;
}

export interface AddOptions {
	ignoreTeamLimit?: boolean;
	/** Whose place is wanted: he goes as soon as the newcomer may come. */
	insteadOf?: FantasyPlayer;
}

/** Why a line-up can't be entered yet. */
export type LineUpStatus =
	| "needPlayers"
	| "needBench"
	| "needCaptain"
	| "needViceCaptain"
	| "missingPosition"
	| "exceedingPosition"
	| "ready";

/** A line-up as it stands in a team token: real player ids, negative when placed automatically. */
export interface TeamState {
	c?: number;
	vc?: number;
	f?: number[];
	1?: number;
	2?: number;
	3?: number;
	gb?: number;
}

const BENCH: readonly BenchPosition[] = ["sub1", "sub2", "sub3"];

/** What the formation says for a position; players without one go by "null". */
const limitOf = (limits: Players, position?: string | null): number =>
	limits[position || "null"] ?? Number.POSITIVE_INFINITY;

const isKeeper = ({ position }: { position?: string | null }) =>
	position === "goalkeeper";

const isOnField = ({ benchPosition }: FantasyPlayer) =>
	benchPosition === "field";

/** The line-up of an entry in one round, and the rules by which it is built. */
@model()
@endpoint("fantasy_player_collections")
@hasMany("gameweeks")
@hasMany("fantasyPlayers")
@mixin(formation)
export class FantasyPlayerCollection extends Resource {
	declare gameweeks: Gameweek[];
	declare fantasyPlayers: FantasyPlayer[];

	declare readonly minPlayers: Players;
	declare readonly maxPlayers: Players;
	declare readonly maxTotal: Players;

	declare gameType: string | undefined;
	/** Bench places for outfield players, 0 to 3. */
	declare substitutes: number | undefined;
	/** 1 adds a bench place for a goalkeeper. */
	declare goalkeeperSubstitutes: number | undefined;
	/** The most players of one real team; no limit without it. */
	declare maxPlayersPerTeam: number | null | undefined;
	/** 1 for a captain, 2 for a vice captain, too. */
	declare captains: number | undefined;
	/** How many players stand for a real player, and for a real team: lists ask for each row. */
	declare addedRealPlayers: Record<string, number> | undefined;
	declare addedRealTeams: Record<string, number> | undefined;

	get sport(): SportName | undefined {
		return sportOf(this.gameType);
	}

	positionKey(position?: string | null, namespace = "short"): string {
		return positionKey(this.sport, position, namespace);
	}

	// --- who stands where --------------------------------------------------------------------

	get fieldPlayers(): FantasyPlayer[] {
		return this.fantasyPlayers.filter(isOnField);
	}

	/** Those on the field who are no goalkeepers. */
	get outPlayers(): FantasyPlayer[] {
		return this.fieldPlayers.filter((player) => !isKeeper(player));
	}

	/** Those on the field in a position; in free cycling everybody rides in every one. */
	playersInFormation(position?: string | null): FantasyPlayer[] {
		if (this.gameType === "cycling_vm") return this.fieldPlayers;
		return this.playersInPosition(position).filter(isOnField);
	}

	/** Those of a position on field and bench. */
	playersInPosition(position?: string | null): FantasyPlayer[] {
		const name = position || "null";
		return this.fantasyPlayers.filter(
			(player) => (player.position || "null") === name,
		);
	}

	playersInTeam(team?: { id: number } | number | null): FantasyPlayer[] {
		const id = typeof team === "object" ? team?.id : team;
		return this.fantasyPlayers.filter(({ realTeamId }) => realTeamId === id);
	}

	/** The places on the bench, the goalkeeper's first. */
	get benchSlots(): readonly BenchPosition[] {
		const numbered = BENCH.slice(0, this.substitutes ?? 0);
		return this.goalkeeperSubstitutes
			? ["sub_goalkeeper", ...numbered]
			: numbered;
	}

	/** The pick of the same real player. */
	contains(player?: Candidate | null): FantasyPlayer | undefined {
		return this.fantasyPlayers.find(
			({ realPlayerId }) => realPlayerId === player?.realPlayerId,
		);
	}

	// --- what is full ------------------------------------------------------------------------

	get hasEnoughTotal(): boolean {
		return limitOf(this.maxTotal, "total") <= this.fantasyPlayers.length;
	}

	get hasEnoughBench(): boolean {
		const places = (this.substitutes ?? 0) + (this.goalkeeperSubstitutes ?? 0);
		return places <= this.fantasyPlayers.length - this.fieldPlayers.length;
	}

	get hasEnoughField(): boolean {
		return limitOf(this.maxPlayers, "total") <= this.fieldPlayers.length;
	}

	get hasEnoughOutPlayers(): boolean {
		return outfieldLimit(this.maxPlayers) <= this.outPlayers.length;
	}

	hasEnoughTeam(team?: { id: number } | number | null): boolean {
		const most = this.maxPlayersPerTeam;
		return Boolean(most) && this.playersInTeam(team).length >= Number(most);
	}

	hasEnoughPosition(position?: string | null): boolean {
		if (this.hasEnoughTotal) return true;
		const keepers = this.playersInPosition("goalkeeper").length;
		if (position === "goalkeeper")
			return keepers >= 1 + (this.goalkeeperSubstitutes ?? 0);

		const others = this.fantasyPlayers.length - keepers;
		if (others >= outfieldLimit(this.maxTotal)) return true;
		const all = this.playersInPosition(position).length;
		if (all >= limitOf(this.maxTotal, position)) return true;
		const onField = this.playersInFormation(position).length;
		return (
			onField >= limitOf(this.maxPlayers, position) &&
			!this.availableBenchSlots({ position }).length
		);
	}

	/** Whether the places left are all needed for the least players of other positions. */
	needsOtherPositionFilled(position?: string | null): boolean {
		if (!position || position === "goalkeeper") return false;
		const { minPlayers, outPlayers } = this;
		let needed = 0;
		for (const [other, least = 0] of Object.entries(minPlayers)) {
			if (other === "goalkeeper" || other === position) continue;
			const there = outPlayers.filter((player) => player.position === other);
			needed += Math.max(0, least - there.length);
		}
		// Bench places count as left, whoever sits there.
		const left =
			limitOf(this.maxTotal, "total") -
			(minPlayers.goalkeeper ?? 0) -
			outPlayers.length;
		return needed > 0 && needed >= left;
	}

	// --- joining -----------------------------------------------------------------------------

	/** Whether nobody of a position may come in now, whoever he is. */
	isClosedTo(position?: string | null): boolean {
		return (
			this.hasEnoughPosition(position) ||
			this.needsOtherPositionFilled(position)
		);
	}

	playerCanBeAdded(player: Candidate, options: AddOptions = {}): boolean {
		return !(
			this.isClosedTo(player.position) ||
			(!options.ignoreTeamLimit && this.hasEnoughTeam(player.realTeamId)) ||
			this.contains(player)
		);
	}

	/** The free bench places that a player may take, the first one first. */
	availableBenchSlots(player: Pick<Candidate, "position">): BenchPosition[] {
		const places: readonly BenchPosition[] = isKeeper(player)
			? this.goalkeeperSubstitutes
				? ["sub_goalkeeper"]
				: []
			: BENCH.slice(0, this.substitutes ?? 0);
		const taken = this.fantasyPlayers.map(({ benchPosition }) => benchPosition);
		return places.filter((place) => !taken.includes(place));
	}

	fieldAvailable(player: Pick<Candidate, "position">): boolean {
		if (isKeeper(player)) return !this.fieldPlayers.some(isKeeper);
		const there = this.playersInFormation(player.position).length;
		return (
			!this.hasEnoughField &&
			!this.hasEnoughOutPlayers &&
			there < limitOf(this.maxPlayers, player.position)
		);
	}

	/** The bench place asked for, if he may have it, else the field, else the first free place. */
	determineBenchPosition(
		player: Pick<Candidate, "position">,
		benchSlot?: string | null,
	): BenchPosition | undefined {
		const free = this.availableBenchSlots(player);
		const wanted = free.find((place) => place === benchSlot);
		if (wanted) return wanted;
		return this.fieldAvailable(player) ? "field" : free[0];
	}

	/**
	 * Picks a player, or moves one who is there: he then stands as a new pick, without his captaincy.
	 * Whoever the rules refuse stays where he was, and nothing is returned.
	 */
	add(
		player: Candidate,
		benchSlot?: string | null,
		options?: AddOptions,
	): FantasyPlayer | undefined {
		const before = this.contains(player);
		const leaving = [before, options?.insteadOf].filter(
			(other) => other !== undefined,
		);
		const others = leaving.length ? this.without(leaving) : this;
		if (!others.playerCanBeAdded(player, options)) return undefined;
		const benchPosition = others.determineBenchPosition(player, benchSlot);
		if (!benchPosition) return undefined;

		const { realPlayerId, realTeamId, position } = player;
		for (const other of leaving) other.remove();
		return FantasyPlayerCollection.models.FantasyPlayer.create({
			realPlayerId,
			realTeamId,
			position,
			fantasyPlayerCollectionId: this.id,
			benchPosition,
			captaincy: "non_captain",
		});
	}

	/** The line-up as if some players were not in it: good only for asking the rules. */
	private without(players: readonly FantasyPlayer[]): this {
		const { gameType, substitutes, goalkeeperSubstitutes, maxPlayersPerTeam } =
			this;
		const fantasyPlayers = this.fantasyPlayers.filter(
			(player) => !players.includes(player),
		);
		return Object.create(
			Object.getPrototypeOf(this),
			Object.getOwnPropertyDescriptors({
				gameType,
				substitutes,
				goalkeeperSubstitutes,
				maxPlayersPerTeam,
				fantasyPlayers,
			}),
		);
	}

	reset(): void {
		for (const player of [...this.fantasyPlayers].reverse()) player.remove();
	}

	/** Counts all players anew, after a line-up was filled from another one. */
	resetCounts(): void {
		this.addedRealPlayers = {};
		this.addedRealTeams = {};
		for (const player of this.fantasyPlayers) player.incrementCounts();
	}

	// --- readiness ---------------------------------------------------------------------------

	get status(): LineUpStatus {
		const captains = this.captains ?? 0;
		if (!this.hasEnoughTotal) return "needPlayers";
		if (!this.hasEnoughBench) return "needBench";
		if (captains >= 1 && !this.captain) return "needCaptain";
		if (captains >= 2 && !this.viceCaptain) return "needViceCaptain";
		if (this.missingPosition) return "missingPosition";
		if (this.exceedingPosition) return "exceedingPosition";
		return "ready";
	}

	/** The first position with too few players on the field. */
	get missingPosition(): string | undefined {
		const { minPlayers } = this;
		return Object.keys(minPlayers)
			.sort()
			.find(
				(position) =>
					this.playersInFormation(position).length <
					(minPlayers[position] ?? 0),
			);
	}

	/** The first position with too many players: in all, or on the field, where a swap can bring them. */
	get exceedingPosition(): string | undefined {
		const { maxTotal, maxPlayers } = this;
		return Object.keys(maxTotal)
			.sort()
			.find(
				(position) =>
					this.playersInPosition(position).length >
						limitOf(maxTotal, position) ||
					this.playersInFormation(position).length >
						limitOf(maxPlayers, position),
			);
	}

	// --- captains ----------------------------------------------------------------------------

	get captain(): FantasyPlayer | undefined {
		return this.holderOf("captain");
	}
	set captain(player: FantasyPlayer | null | undefined) {
		if (this.captains) this.pass("captain", player);
	}

	get viceCaptain(): FantasyPlayer | undefined {
		return this.holderOf("vice_captain");
	}
	set viceCaptain(player: FantasyPlayer | null | undefined) {
		if ((this.captains ?? 0) >= 2) this.pass("vice_captain", player);
	}

	private holderOf(role: Captaincy): FantasyPlayer | undefined {
		return this.fantasyPlayers.find(({ captaincy }) => captaincy === role);
	}

	private pass(role: Captaincy, player?: FantasyPlayer | null): void {
		const before = this.holderOf(role);
		if (before) before.captaincy = "non_captain";
		if (player) player.captaincy = role;
	}

	/** What a player becomes next when his captaincy is tapped. */
	captaincy(previous?: Captaincy): Captaincy {
		const captains = this.captains ?? 0;
		if (!captains) return "non_captain";
		if (previous !== "vice_captain" && !this.captain) return "captain";
		if (captains >= 2 && !this.viceCaptain) return "vice_captain";
		return "non_captain";
	}

	// --- team token --------------------------------------------------------------------------

	/** The line-up in the order in which it was picked. */
	get stateData(): TeamState {
		const state: TeamState = {};
		const players = [...this.fantasyPlayers].sort(
			(a, b) => Math.abs(a.id) - Math.abs(b.id),
		);
		for (const player of players) {
			const { realPlayerId, captaincy, benchPosition } = player;
			const id = player.$isVolatile ? -realPlayerId : realPlayerId;
			if (captaincy === "captain") state.c = id;
			else if (captaincy === "vice_captain") state.vc = id;
			else if (benchPosition === "sub_goalkeeper") state.gb = id;
			else if (benchPosition === "sub1") state[1] = id;
			else if (benchPosition === "sub2") state[2] = id;
			else if (benchPosition === "sub3") state[3] = id;
			else {
				state.f ??= [];
				state.f.push(id);
			}
		}
		return state;
	}

	/** The line-up as it stands in addresses. */
	get shareToken(): string {
		return Token.encode(this.stateData);
	}

	/** Replaces the line-up by that of a token, as far as the players are known and the rules allow. */
	buildFromToken(
		token: string | null | undefined,
		realTeamMemberships: readonly Candidate[],
	): void {
		this.reset();
		const members = new Map(
			realTeamMemberships.map((member) => [member.realPlayerId, member]),
		);
		const state = Token.decode(token);
		const field = Array.isArray(state.f) ? state.f : [];
		this.addFromToken(members, state.c, "captain");
		this.addFromToken(members, state.vc, "vice_captain");
		for (const id of field) this.addFromToken(members, id);
		for (const number of [1, 2, 3])
			this.addFromToken(members, state[number], `sub${number}`);
		this.addFromToken(members, state.gb, "sub_goalkeeper");
	}

	/** Adds the player of one entry of a token: to a bench place, or with a captaincy. */
	addFromToken(
		members: ReadonlyMap<number, Candidate>,
		id: unknown,
		slot?: string,
	): void {
		const member = members.get(Math.abs(Number(id)));
		if (!member) return;
		const isCaptaincy = slot?.includes("captain");
		const player = this.add(member, isCaptaincy ? undefined : slot, {
			ignoreTeamLimit: true,
		});
		if (!player) return;
		if (isCaptaincy) player.captaincy = slot as Captaincy;
		if (Number(id) < 0) player.$isVolatile = true;
	}
}

/** The most players who are no goalkeepers; without a limit where the formation knows none. */
const outfieldLimit = ({ total, goalkeeper }: Players): number =>
	total === undefined || goalkeeper === undefined
		? Number.POSITIVE_INFINITY
		: total - goalkeeper;

declare global {
	interface GameRecords {
		FantasyPlayerCollection: FantasyPlayerCollection;
	}
}
