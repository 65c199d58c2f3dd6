import "./live-updates";
import type { ComponentElement } from "../lib/component/element";
import type { MatchCollection } from "../models/match-collection";
import type { Season } from "../models/season";
import type { Tournament } from "../models/tournament";
import type { MatchUpdate } from "./live-updates";
import { Rooms } from "./rooms";
import webSocket from "./web-socket";

/** What a component brings along for the mixin. Without a season and a tournament it joins no room. */
export interface LiveResultsHost extends ComponentElement {
	season?: Season | undefined;
	tournament?: Tournament | undefined;
	/** Called with every update of any season that the page follows, whichever match it is about. */
	onLive?(update: MatchUpdate): void;
}

const roomOf = (season: Season) => `live-results#${season.id}`;

/** What one component holds between its attachment and its detachment. */
class Listening {
	readonly #host: LiveResultsHost;
	readonly #seasonRoom = new Rooms();
	readonly #tournamentRooms = new Rooms();
	#releaseTournament?: () => void;
	#releaseCollection?: () => void;

	constructor(host: LiveResultsHost) {
		this.#host = host;
		this.followTournament();
		this.followSeason();
		webSocket.on("matches:live", this.#hear);
	}

	#hear = (update: MatchUpdate) => {
		try {
			this.#host.onLive?.(update);
		} finally {
			this.#host.render();
		}
	};

	followSeason(): void {
		const { season } = this.#host;
		this.#seasonRoom.hold(season ? [roomOf(season)] : []);
	}

	/** The tournament may get its match collection, and this one its seasons, later on. */
	followTournament(): void {
		this.#release();
		const { tournament } = this.#host;
		if (!tournament) {
			this.#tournamentRooms.leave();
			return;
		}
		this.#releaseTournament = tournament.subscribe(({ matchCollection }) => {
			this.#releaseCollection?.();
			this.#releaseCollection = matchCollection?.subscribe(this.#joinSeasons);
		});
	}

	#joinSeasons = ({ seasons }: MatchCollection) => {
		if (seasons?.length) this.#tournamentRooms.hold(seasons.map(roomOf));
	};

	#release(): void {
		this.#releaseTournament?.();
		this.#releaseCollection?.();
		this.#releaseTournament = undefined;
		this.#releaseCollection = undefined;
	}

	end(): void {
		webSocket.off("matches:live", this.#hear);
		this.#release();
		this.#seasonRoom.leave();
		this.#tournamentRooms.leave();
	}
}

const listening = new WeakMap<LiveResultsHost, Listening>();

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
		listening.set(this, new Listening(this));
	},
	detached(this: LiveResultsHost) {
		listening.get(this)?.end();
		listening.delete(this);
	},
	tournamentChange(this: LiveResultsHost) {
		listening.get(this)?.followTournament();
	},
	seasonChange(this: LiveResultsHost) {
		listening.get(this)?.followSeason();
	},
};

export default liveResultsListener;
