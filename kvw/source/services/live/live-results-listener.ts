import "./live-updates";
import type { ComponentElement } from "../../lib/component/element";
import type { MatchCollection } from "../../models/match-collection";
import type { Season } from "../../models/season";
import type { Tournament } from "../../models/tournament";
import type { MatchUpdate } from "./live-updates";
import { Rooms } from "./rooms";
import webSocket from "./web-socket";

/** What a component brings along for the mixin. Without a season and a tournament it joins no room. */
export interface LiveResultsHost extends ComponentElement {
	season?: Season | undefined;
	tournament?: Tournament | undefined;
	/**
	 * Called with every update of any season that the page follows, whichever match it is about. A
	 * component that it changes nothing for answers `false`, and isn't drawn.
	 */
	onLive?(update: MatchUpdate): unknown;
}

const roomOf = (season: Season) => `live-results#${season.id}`;

/** The rooms that one component holds while it is in the page. */
class Following {
	readonly #seasonRoom = new Rooms();
	readonly #tournamentRooms = new Rooms();
	#releaseTournament?: (() => void) | undefined;
	#releaseCollection?: (() => void) | undefined;

	followSeason(season: Season | undefined): void {
		this.#seasonRoom.hold(season ? [roomOf(season)] : []);
	}

	/** The tournament may get its match collection, and this one its seasons, later on. */
	followTournament(tournament: Tournament | undefined): void {
		this.#releaseTournament?.();
		this.#releaseCollection?.();
		this.#releaseCollection = undefined;
		this.#releaseTournament = tournament?.subscribe(({ matchCollection }) => {
			this.#releaseCollection?.();
			this.#releaseCollection = matchCollection?.subscribe(this.#joinSeasons);
		});
		if (!tournament) this.#tournamentRooms.leave();
	}

	#joinSeasons = ({ seasons }: MatchCollection) => {
		if (seasons?.length) this.#tournamentRooms.hold(seasons.map(roomOf));
	};

	end(): void {
		this.followSeason(undefined);
		this.followTournament(undefined);
	}
}

const following = new WeakMap<LiveResultsHost, Following>();

/**
 * Mixin that keeps a component's real matches, match events and player statistics up to date, for
 * its season and for all seasons of its tournament:
 *
 *     @mixin(liveResultsListener)
 *
 * Each update is in the records when the component's `onLive` is called; then the component is drawn.
 */
const liveResultsListener = {
	attached(this: LiveResultsHost) {
		const rooms = new Following();
		following.set(this, rooms);
		rooms.followTournament(this.tournament);
		rooms.followSeason(this.season);
		this.listen(webSocket, "matches:live", (update: MatchUpdate) => {
			let answer: unknown;
			try {
				answer = this.onLive?.(update);
			} finally {
				if (answer !== false) this.render();
			}
		}).whileAttached(() => {
			rooms.end();
			following.delete(this);
		});
	},
	tournamentChange(this: LiveResultsHost) {
		following.get(this)?.followTournament(this.tournament);
	},
	seasonChange(this: LiveResultsHost) {
		following.get(this)?.followSeason(this.season);
	},
};

export default liveResultsListener;
