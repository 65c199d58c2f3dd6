import "./live-updates";
import type { ComponentElement } from "../lib/component/element";
import type { Tournament } from "../models/tournament";
import { Rooms } from "./rooms";
import webSocket from "./web-socket";

/** What a component brings along for the mixin. */
export interface FantasyHost extends ComponentElement {
	tournament: Tournament | undefined;
}

const EVENTS = [
	"fantasy:live",
	"fantasy:participate",
	"fantasy:disqualified",
] as const;

/** What one component holds between its attachment and its detachment. */
class Listening {
	readonly #host: FantasyHost;
	readonly #room = new Rooms();

	constructor(host: FantasyHost) {
		this.#host = host;
		this.followTournament();
		for (const event of EVENTS) webSocket.on(event, this.#draw);
	}

	#draw = () => {
		this.#host.render();
	};

	followTournament(): void {
		const { tournament } = this.#host;
		this.#room.hold(tournament ? [`fantasy#${tournament.id}`] : []);
	}

	end(): void {
		for (const event of EVENTS) webSocket.off(event, this.#draw);
		this.#room.leave();
	}
}

const listening = new WeakMap<FantasyHost, Listening>();

/**
 * Mixin that keeps the entries, rounds and scores of a component's tournament up to date, and draws
 * the component with each update: `@mixin(fantasyListener)`.
 */
const fantasyListener = {
	attached(this: FantasyHost) {
		listening.set(this, new Listening(this));
	},
	detached(this: FantasyHost) {
		listening.get(this)?.end();
		listening.delete(this);
	},
	tournamentChange(this: FantasyHost) {
		listening.get(this)?.followTournament();
	},
};

export default fantasyListener;
